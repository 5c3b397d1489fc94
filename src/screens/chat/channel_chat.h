#pragma once

#include <string>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "framework/ui_scene.h"
#include "services/chat/chat_managers.h"
#include "ui/framework/lists/list_view.h"

namespace Tavro::Gameplay::Halvane {

/// The picture that a sticker message names; empty unless that is a plain path inside the game's content.
std::string StickerPicturePath(std::string_view message);

/// A message of a channel, in the player's own layout or in that of the others.
class ChatUnit : public Engine::Component {
public:
    struct ChatGroup {
        Engine::Ref<Engine::SceneObject> Root, StickerRootObj;
        Engine::Ref<Engine::Text> TextMessage, TextSendTime, TextPlayerName;
        Engine::Ref<Engine::CanvasImage> ImageSticker;

        static void Describe(Engine::Type<ChatGroup>& type);
    };

    void SetData(const BoardChat::MessageData& data);

    static void Describe(Engine::Type<ChatUnit>& type);

private:
    ChatGroup _self, _other;
    std::string _dateTimeFormat = "MM/dd HH:mm";
};

class ChatListView : public Core::UI::ListView<ChatUnit, BoardChat::MessageData> {
public:
    static void Describe(Engine::Type<ChatListView>& type) { type.Inherit<ListViewBase>(); }
};

/// The public channels, in which everybody may talk.
class UIChannelChat : public Core::LoadUISceneSystem::UIScene {
public:
    void SwitchChannel(int channelId);
    void SendMessage();
    /// The picture's path, without its extension.
    void SendSticker(std::string spritePath) { Post(std::string(ChatManager::StickerKeyword) + spritePath); }
    void GotoNewestChat() { _chatListView->ScrollToEnd(); }

    static void Describe(Engine::Type<UIChannelChat>& type);

private:
    void OnStart() override;
    void OnDestroy() override;
    void OnChannelHaveNewMessage();
    static void Post(const std::string& message);

    Engine::Ref<ChatListView> _chatListView;
    Engine::Ref<Engine::Text> _currentChannel, _newestMessage;
    Engine::Ref<Engine::InputField> _messageInput;
    int _maxMessage = 60;
};

}  // namespace Tavro::Gameplay::Halvane
