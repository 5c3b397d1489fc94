#include "screens/screens_types.h"

namespace Tavro {

namespace Gameplay::Halvane {

// What the _types.cpp of each feature adds.
void RegisterARTypes(Engine::TypeRegistry& types);
void RegisterLobbyTypes(Engine::TypeRegistry& types);
void RegisterDeckChoiceTypes(Engine::TypeRegistry& types);
void RegisterCollectionTypes(Engine::TypeRegistry& types);
void RegisterCardDetailTypes(Engine::TypeRegistry& types);
void RegisterDeckTypes(Engine::TypeRegistry& types);
void RegisterDeckEditorTypes(Engine::TypeRegistry& types);
void RegisterRewardTypes(Engine::TypeRegistry& types);
void RegisterPackTypes(Engine::TypeRegistry& types);
void RegisterShopTypes(Engine::TypeRegistry& types);
void RegisterQuestTypes(Engine::TypeRegistry& types);
void RegisterSignInTypes(Engine::TypeRegistry& types);
void RegisterMailTypes(Engine::TypeRegistry& types);
void RegisterSettingsTypes(Engine::TypeRegistry& types);
void RegisterNotificationTypes(Engine::TypeRegistry& types);
void RegisterLeaderboardTypes(Engine::TypeRegistry& types);
void RegisterProfileTypes(Engine::TypeRegistry& types);
void RegisterReportTypes(Engine::TypeRegistry& types);
void RegisterAnnouncementTypes(Engine::TypeRegistry& types);
void RegisterHelpTypes(Engine::TypeRegistry& types);
void RegisterRunThroughTypes(Engine::TypeRegistry& types);
void RegisterRoomTypes(Engine::TypeRegistry& types);
void RegisterRankTypes(Engine::TypeRegistry& types);
void RegisterReplayTypes(Engine::TypeRegistry& types);
void RegisterTutorialTypes(Engine::TypeRegistry& types);
void RegisterDialogueTypes(Engine::TypeRegistry& types);
void RegisterStoryTypes(Engine::TypeRegistry& types);
void RegisterGuildTypes(Engine::TypeRegistry& types);
void RegisterConsoleTypes(Engine::TypeRegistry& types);

}  // namespace Gameplay::Halvane

void RegisterScreensTypes(Engine::TypeRegistry& types) {
    using namespace Gameplay::Halvane;
    RegisterARTypes(types);
    RegisterLobbyTypes(types);
    RegisterDeckChoiceTypes(types);
    RegisterCollectionTypes(types);
    RegisterCardDetailTypes(types);
    RegisterDeckTypes(types);
    RegisterDeckEditorTypes(types);
    RegisterRewardTypes(types);
    RegisterPackTypes(types);
    RegisterShopTypes(types);
    RegisterQuestTypes(types);
    RegisterSignInTypes(types);
    RegisterMailTypes(types);
    RegisterSettingsTypes(types);
    RegisterNotificationTypes(types);
    RegisterLeaderboardTypes(types);
    RegisterProfileTypes(types);
    RegisterReportTypes(types);
    RegisterAnnouncementTypes(types);
    RegisterHelpTypes(types);
    RegisterRunThroughTypes(types);
    RegisterRoomTypes(types);
    RegisterRankTypes(types);
    RegisterReplayTypes(types);
    RegisterTutorialTypes(types);
    RegisterDialogueTypes(types);
    RegisterStoryTypes(types);
    RegisterGuildTypes(types);
    RegisterConsoleTypes(types);
}

}  // namespace Tavro
