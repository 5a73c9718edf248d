/*
 * Lists the names of the game's panels for the ENUM macro, which gives the enumeration its link
 * between values and names. The list repeats the enumerators of the header in the same order, from
 * None to ChatShareInfo, but without their numbers.
 */
#include "game/shell/contracts/PanelType.h"

namespace Zemlo {

// A panel added to the header needs its name here as well, at the same position. The last entry,
// ChatShareInfo, is 79 in the header, so the next panel would follow it in both places.
ENUM(PanelType, None, Loading, ChangePlayerName, Battle, LevelUp, BattlePreview, GiftSend, GuildChat, Gifts, Main,
     GuildSearch, GuildCreate, GuildJoin, Confirm, CritAttack, BattleRewards, SeasonBattles, Guild, Hero, GuildPreview,
     Shop, HeroPreview, GuildBannerCreator, SeasonPanel, SeasonPassPanel, SeasonPassBuyPanel, FlashOfferPopup,
     GuildApplicationPreview, SocialLogin, FacebookConnectPanel, Settings, AccountManagement, EnergyBattleOffer,
     ChainOfferPanel, PrivacyPolicy, GameUpdateRequired, ServerMaintenance, EditPlayer, ChatSearchGuildMember,
     BattleSummary, GuildEdit, SeasonSummary, GuildKicked, UpdateAvailable, DailyRewards,
     GuildRankingPositionChangedPanel, RewardsPopup, SeasonIndividualReward, SeasonGuildReward, SeasonIndividualTrophy,
     SeasonGuildTrophy, SeasonStartInfo, LanguagePanel, SeasonRewardsPopup, RateUsPopup, SeasonPassBuyEnergyPanel,
     GuildRecommendation, QmarkPanel, UseAttackPointsPanel, GuildApplications, OfferInfoPopup,
     ConfirmLowerDivisionTransfer, PlayerMessagesPopup, PlayerInvitationMessagePanel, GuildApplicationMessagePanel,
     SeasonIndividualTrophyAndRewards, SeasonGuildTrophyAndRewards, GlobalRanking, AccountDeletionInfoPopup,
     AccountMarkedForDeletion, NotificationsPanel, BanPanel, GuildWelcome, EnergyRefillInfoPopup,
     BattleSkirmishRewardPanel, ChatLikes, ChatsList, AdditionalFightersList, Competitions, ChatShareInfo);

}  // namespace Zemlo
