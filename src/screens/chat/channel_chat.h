#pragma once

#include <string>
#include <vector>

#include "engine/canvas/input_field.h"
#include "framework/ui_scene.h"
#include "screens/chat/chat_lists.h"

namespace Tavro::Gameplay::Halvane {

/// The public channels, in which everybody may talk.
class UIChannelChat : public Core::LoadUISceneSystem::UIScene {
public:
    void SwitchChannel(int64_t channelId);
    void RefreshChannelListView();
    void SendMessage();
    /// The picture's path, without its extension.
    void SendSticker(std::string spritePath) { Post(std::string(ChatManager::StickerKeyword) + spritePath); }
    void GotoNewestChat() { _chatListView->ScrollToEnd(); }

    static void Describe(Engine::Type<UIChannelChat>& type);

private:
    void OnStart() override;
    void OnDestroy() override;
    static void Post(const std::string& message);

    void OnChannelHaveNewMessage();
    /// Fills the list from the first answer, and leaves its panel closed.
    void PreLoadData();
    void RefreshNewestMessageText(const BoardChat::MessageData& newest);
    void RefreshChatListView();
    void AssignChatData();

    Engine::Ref<ChatListView> _chatListView;
    Engine::Ref<ChannelListView> _channelListView;
    Engine::Ref<Engine::Text> _currentChannel, _newestMessage;
    Engine::Ref<Engine::InputField> _messageInput;
    Engine::Ref<Engine::SceneObject> _empty;
    int _maxMessage = 60;
    bool _preLoadData = true;
    std::vector<ChannelUnitData> _channelUnitData{{1}, {2}, {3}, {4}, {5}};
};

}  // namespace Tavro::Gameplay::Halvane
