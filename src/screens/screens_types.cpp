#include "screens/screens_types.h"

#include "screens/announcements/announcement_types.h"
#include "screens/ar/ar_types.h"
#include "screens/card_detail/card_detail_types.h"
#include "screens/collection/collection_types.h"
#include "screens/console/console_types.h"
#include "screens/deck_choice/deck_choice_types.h"
#include "screens/deck_editor/deck_editor_types.h"
#include "screens/decks/deck_types.h"
#include "screens/dialogue/dialogue_types.h"
#include "screens/guild/guild_types.h"
#include "screens/help/help_types.h"
#include "screens/leaderboard/leaderboard_types.h"
#include "screens/lobby/lobby_types.h"
#include "screens/mail/mail_types.h"
#include "screens/notifications/notification_types.h"
#include "screens/packs/pack_types.h"
#include "screens/profile/profile_types.h"
#include "screens/quests/quest_types.h"
#include "screens/ranks/rank_types.h"
#include "screens/replays/replay_types.h"
#include "screens/report/report_types.h"
#include "screens/rewards/reward_types.h"
#include "screens/rooms/room_types.h"
#include "screens/run_through/run_through_types.h"
#include "screens/settings/settings_types.h"
#include "screens/shop/shop_types.h"
#include "screens/sign_in/sign_in_types.h"
#include "screens/story/story_types.h"
#include "screens/tutorial/tutorial_types.h"

namespace Tavro {

void RegisterScreensTypes(Engine::TypeRegistry& types) {
    // A line for each feature.
    RegisterARTypes(types);
    RegisterLobbyTypes(types);
    RegisterDeckChoiceTypes(types);
    RegisterCollectionTypes(types);
    RegisterCardDetailTypes(types);
    RegisterDeckTypes(types);
    RegisterDeckEditorTypes(types);
    Gameplay::Halvane::RegisterRewardTypes(types);
    Gameplay::Halvane::RegisterPackTypes(types);
    Gameplay::Halvane::RegisterShopTypes(types);
    Gameplay::Halvane::RegisterQuestTypes(types);
    Gameplay::Halvane::RegisterSignInTypes(types);
    Gameplay::Halvane::RegisterMailTypes(types);
    Gameplay::Halvane::RegisterSettingsTypes(types);
    Gameplay::Halvane::RegisterNotificationTypes(types);
    Gameplay::Halvane::RegisterLeaderboardTypes(types);
    Gameplay::Halvane::RegisterProfileTypes(types);
    Gameplay::Halvane::RegisterReportTypes(types);
    Gameplay::Halvane::RegisterAnnouncementTypes(types);
    Gameplay::Halvane::RegisterHelpTypes(types);
    Gameplay::Halvane::RegisterRunThroughTypes(types);
    Gameplay::Halvane::RegisterRoomTypes(types);
    Gameplay::Halvane::RegisterRankTypes(types);
    Gameplay::Halvane::RegisterReplayTypes(types);
    RegisterTutorialTypes(types);
    RegisterDialogueTypes(types);
    RegisterStoryTypes(types);
    Gameplay::Halvane::RegisterGuildTypes(types);
    Gameplay::Halvane::RegisterConsoleTypes(types);
}

}  // namespace Tavro
