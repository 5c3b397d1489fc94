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
    types.Add<UISocialDataProvider, GuildForm, UIGuildIntroUnit, UIGuildListGroup, UIGuildApplyHelper,
              UIGuildMemberUnit, UIGuildMemberListGroup, UIGuildDetailHelper, UIGuildMsgUnit, UIGuildMsgGroup,
              UIGuildBoardHelper, GuildPage>();
    types.Add<StickerUnit, StickerSelector, ChannelUnit, ChannelListView, ChatUnit, ChatListView, UIChannelChat>();
    types.Add<UIGuildChooseDeckHelper, UITournamentBattleCreate, UITournamentBattleApply>();
}

}  // namespace Tavro::Gameplay::Halvane
