#pragma once

#include <string>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_event.h"
#include "engine/core/scene_object.h"
#include "services/chat/chat_managers.h"
#include "ui/lists/list_view.h"

namespace Tavro::Gameplay::Halvane {

std::string ChannelName(int64_t channelId);

struct ChannelUnitData {
    int64_t ChannelID = 0;
};

/// A channel to pick.
class ChannelUnit : public Engine::Component {
public:
    Engine::SceneEvent<int64_t> OnClick;

    void SetData(const ChannelUnitData& data);
    void SendChanelID() { OnClick(_channelID); }

    static void Describe(Engine::Type<ChannelUnit>& type);

private:
    int64_t _channelID = 0;
    Engine::Ref<Engine::Text> _textChannelName;
};

class ChannelListView : public Core::UI::ListView<ChannelUnit, ChannelUnitData> {
public:
    static void Describe(Engine::Type<ChannelListView>& type) { type.Inherit<ListViewBase>(); }
};

struct ChatUnitData {
    BoardChat::MessageData MessageData;
};

/// A message of a channel, in the player's own layout or in that of the others.
class ChatUnit : public Engine::Component {
public:
    struct ChatGroup {
        Engine::Ref<Engine::SceneObject> Root, MessageRootObj, StickerRootObj;
        Engine::Ref<Engine::Text> TextMessage, TextSendTime, TextPlayerName;
        Engine::Ref<Engine::CanvasImage> ImagePlayer, ImageSticker;

        static void Describe(Engine::Type<ChatGroup>& type);
    };

    /// On one line: the sum of its characters' advances, or what it takes as it is drawn if that is more.
    static float CalculateTextWidth(const Engine::Text& text, const std::string& message);

    void SetData(const ChatUnitData& data);

    static void Describe(Engine::Type<ChatUnit>& type);

private:
    void SetChatInfo(const ChatGroup& group, const BoardChat::MessageData& data) const;

    ChatGroup _self, _other;
    bool _isStickerLoadAsync = false;
    float _messageMaxWidth = 700;
    std::string _dateTimeFormat = "MM/dd HH:mm";
};

class ChatListView : public Core::UI::ListView<ChatUnit, ChatUnitData> {
public:
    static void Describe(Engine::Type<ChatListView>& type) { type.Inherit<ListViewBase>(); }
};

}  // namespace Tavro::Gameplay::Halvane
