/*
 * Registers the messages as commands, one COMMANDS block for each area of the game. Messages
 * declared through the Request templates go through AddAll, which reads the argument types and
 * names from their declaration, so a changed parameter list needs no change here. The others are
 * registered by hand with Creator::Add, where the types must match a constructor and the names
 * must follow in the same order. A new message becomes a command only once it is listed in one of
 * the blocks.
 */
#include "framework/net/NetworkCommandsCreator.h"
#include "game/net/BattleRequests.h"
#include "game/net/ChatRequests.h"
#include "game/net/GuildRequests.h"
#include "game/net/PlayerRequests.h"
#include "game/net/ShopRequests.h"
#include "game/net/StartRequests.h"

namespace Zemlo::Messages {

namespace {

using Creator = NetworkCommandsCreator;
using String = std::string;
using Int = std::int32_t;
using Id = std::int64_t;

// Passing a message pointer lets the compiler convert it to its RequestIn base and deduce the
// parameters from that. The pointer is null and unnamed because only its type matters.
// GuildJoinMessage, for example, yields a 64-bit integer, an optional one and a string, named
// guild_id, invitation_id and bi_join_type. A type without a RequestIn base doesn't compile here
// and must be registered by hand.
template <class TMessage, class TGroup, Key N, class... TParameters>
void AddOne(CommandList& commands, const RequestIn<TGroup, N, TParameters...>*) {
  if constexpr (sizeof...(TParameters) == 0) {
    Creator::Add<TMessage>(commands);
  } else {
    // Both packs expand in the same order, so each name lands next to its own type. Name is a
    // string_view, which needs the explicit conversion to a string.
    Creator::Add<TMessage, typename TParameters::Argument...>(commands, {CommandArg(String(TParameters::Name))...});
  }
}
template <class... TMessages>
void AddAll(CommandList& commands) {
  (AddOne<TMessages>(commands, static_cast<const TMessages*>(nullptr)), ...);
}

}  // namespace

COMMANDS("m.") {
  AddAll<CheckForMaintenanceMessage, CheckLatestVersion, NoopMessage, GetClientStringsMessage, GetFilesInfoMessage,
         PlayerVoidMessage, BackgroundRestoreMessage>(*this);
  // A different type from NoopMessage in the list above; the names differ only in case.
  Creator::Add<NoOpMessage>(*this);
  Creator::Add<StartupConfigMessage>(*this);
  Creator::Add<GetStaticDataMessage, Id>(*this, {"ts"});
  Creator::Add<GetStaticDataAbMessage>(*this);
  Creator::Add<CreatePlayerMessage>(*this);
  Creator::Add<CheckNameMessage, String, std::optional<String>>(*this, {"name", "token"});
  Creator::Add<PlayerInitMessage>(*this);
}

COMMANDS("m.") {
  AddAll<ChangePlayerName, PlayerSetInfoMessage, PlayerActivateMountMessage, PlayerAddPredefinedItemMessage,
         PlayerGetProfileMessage, PlayerGetProfilesMessage, PlayerGetHistoryMessage, CollectDailyRewardsMessage,
         CollectGiftCodeMessage, ClaimPlayerMessageRewardsMessage, MarkMessageAsReadMessage,
         PlayerSetNotificationOptMessage, PlayerSetNotificationEnabledMessage, PlayerSendNotificationTokenMessage,
         SaveTutorialStepMessage, SkipTutorialMessage, RateGameMessage, DeleteAccountMessage,
         PlayerSendAppsFlyerDataMessage, PlayerUseDeepLinkMessage, PlayerUserFriendCodeMessage,
         PlayerFacebookFriendsMessage, ClaimFacebookFriendsRewardMessage, ForgeUpgradeMessage, PlayerNetTest>(*this);
}

COMMANDS("m.") {
  AddAll<GuildJoinMessage, ApplyToGuildMessage, GetApplicationListMessage, GuildApplicationHandleMessage,
         GetInvitationListMessage, InviteToGuildMessage, RejectInvitationToGuildMessage, JoinPopupStatusMessage,
         GuildLeftListMessage, GuildGetOtherGuildMessage, GetGuildsMessage, GetGuildHistoryMessage, GuildGetInfoMessage,
         GuildGetMembersMessage, GuildGiveOwnerMessage, GuildMakeDeputyMessage, GuildDemoteDeputyMessage,
         GuildRemoveMemberMessage, PlayerGetGiftsMessage>(*this);
  Creator::Add<GuildSearchMessage, String, String>(*this, {"query", "country"});
  // These names label the command's arguments and need not match the wire: the banner is sent as
  // banner_csv.
  Creator::Add<GuildCreateMessage, String, String, String, std::optional<std::vector<Int>>, Int, bool>(
      *this, {"name", "country", "desc", "banner", "req_level", "is_open"});
  // Has no banner argument, although the message derives from GuildCreateMessage, because its own
  // constructor takes none.
  Creator::Add<GuildEditMessage, String, String, String, Int, bool>(
      *this, {"name", "country", "desc", "req_level", "is_open"});
  Creator::Add<GuildSetBannerMessage, std::optional<std::vector<Int>>>(*this, {"banner"});
  // One message type with two constructors needs two registrations. The suffixes _v1 and _v2 tell
  // the single gift from the list.
  Creator::Add<PlayerCollectGiftMessage, Id, std::optional<Id>>(*this, {"gift_id", "battle_id"}, "_v1");
  Creator::Add<PlayerCollectGiftMessage, std::vector<Id>, std::optional<std::vector<std::uint64_t>>>(
      *this, {"gift_ids", "card_ids"}, "_v2");
}

COMMANDS("m.") {
  AddAll<GuildGetChatMessage, GuildReportWritingChat, GuildTranslateChatMessage, ChatLikeMessage, PinChatMessage>(
      *this);
  // Covers only text posts; the constructors that share a game object are not offered as commands.
  Creator::Add<GuildAddChatMessage, String, std::optional<std::vector<Id>>>(*this, {"msg", "mention_tags"});
  Creator::Add<ChatMessage, String>(*this, {"msg"});
  Creator::Add<ChatMultiTestMessage, String>(*this, {"msg"});
}

COMMANDS("m.") {
  AddAll<TrainingMoveMessage, BattleGetBattleMessage, BattleGetLineMessage, BattleSendGiftMessage,
         DeleteBattleObserverMessage, ClaimSkirmishEnergyMessage, ClaimTournamentSkirmishEnergyMessage, UseEmojiMessage,
         BattleGetLeagueMessage, BattleGetLeagueStatsMessage, BattleGetLeagueRankingMessage, PlayerGetLeagueMessage,
         PlayerGetIndividualSeasonRankingMessage, ClaimSeasonPassRewardsMessage>(*this);
  // The types follow the constructor, with 32-bit multiplier and line but a 64-bit battle id.
  Creator::Add<BattleMoveMessage, Int, Int, Id, RollSlotType, bool>(
      *this, {"multiplier", "line", "battle_id", "forced_move", "is_auto"});
  Creator::Add<BattleGetBattlesInfoMessage, std::optional<std::vector<Id>>>(*this, {"bids"});
}

COMMANDS("m.") {
  AddAll<OfferGetOffersMessage, BuyFreeOfferMessage, PlayerShopBuyMessage, BiPopupClickMessage>(*this);
  // Derives from Request, yet can't go into AddAll: its constructor takes the invitation second,
  // while its parameter list, which AddAll would follow, puts it last.
  Creator::Add<BiGuildJoinFailMessage, Id, std::optional<Id>, String, String>(
      *this, {"guild_id", "invitation_id", "join_type", "fail_reason"});
  Creator::Add<BiOfferClickMessage, Id, bool>(*this, {"offer_id", "is_product"});
}

}  // namespace Zemlo::Messages
