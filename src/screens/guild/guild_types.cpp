#include "screens/chat/channel_chat.h"
#include "screens/chat/stickers.h"
#include "screens/guild/guild_board.h"
#include "screens/guild/guild_detail.h"
#include "screens/guild/guild_form.h"
#include "screens/guild/guild_messages.h"
#include "screens/guild/guild_search.h"
#include "screens/guild_battle/room_battle_entry.h"
#include "screens/social/social_data_provider.h"

namespace Tavro::Gameplay::Halvane {

void RegisterGuildTypes(Engine::TypeRegistry& types) {
    types.Add<UISocialDataProvider>();
    types.Add<GuildForm>();
    types.Add<UIGuildIntroUnit>();
    types.Add<UIGuildListGroup>();
    types.Add<UIGuildApplyHelper>();
    types.Add<UIGuildMemberUnit>();
    types.Add<UIGuildMemberListGroup>();
    types.Add<UIGuildDetailHelper>();
    types.Add<UIGuildMsgUnit>();
    types.Add<UIGuildMsgGroup>();
    types.Add<UIGuildBoardHelper>();
    types.Add<GuildPage>();
    types.Add<StickerUnit>();
    types.Add<StickerSelector>();
    types.Add<ChannelUnit>();
    types.Add<ChannelListView>();
    types.Add<ChatUnit>();
    types.Add<ChatListView>();
    types.Add<UIChannelChat>();
    types.Add<UIGuildChooseDeckHelper>();
    types.Add<UITournamentBattleCreate>();
    types.Add<UITournamentBattleApply>();
}

}  // namespace Tavro::Gameplay::Halvane
