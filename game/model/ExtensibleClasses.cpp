#include "engine/base/UndeclaredKeys.h"
#include "game/config/items/Item.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/battle/BattleLines.h"
#include "game/model/chat/Chat.h"
#include "game/model/chat/ChatEntry.h"
#include "game/model/guilds/GuildMembers.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/league/Season.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayersInfo.h"
#include "game/model/session/Setup.h"
#include "parts/core/gifts/Gift.h"

namespace Zemlo {

// The server adds data of single features to these classes. The features read it with GetExtensionData.
static const bool areExtensible =
    UndeclaredKeys::Allow<Root, Setup, Season, Player, PlayerInfo, Guild, GuildMember, FighterLog, Battle, ChatEntry,
                          ChatWriting, Parts::Gift, Item>();

}  // namespace Zemlo
