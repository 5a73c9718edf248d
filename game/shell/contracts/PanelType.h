#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelType.h"

namespace Zemlo {

// The game's screens and popups. A value's name is the name of its template, and the server's settings list panels by
// name. Its number is reported to analytics. Neither may change.
//
// Converts to Halvik::PanelType, which can also hold a panel of another module's enumeration.
enum class PanelType : std::int32_t {
  None = 0,
  Loading = 1,
  ChangePlayerName = 2,
  Battle = 3,
  LevelUp = 4,
  BattlePreview = 5,
  GiftSend = 6,
  GuildChat = 7,
  Gifts = 8,
  Main = 9,
  GuildSearch = 10,
  GuildCreate = 11,
  GuildJoin = 12,
  Confirm = 13,
  CritAttack = 14,
  BattleRewards = 15,
  SeasonBattles = 16,
  Guild = 17,
  Hero = 18,
  GuildPreview = 19,
  Shop = 20,
  HeroPreview = 21,
  GuildBannerCreator = 22,
  SeasonPanel = 23,
  SeasonPassPanel = 24,
  SeasonPassBuyPanel = 25,
  FlashOfferPopup = 26,
  GuildApplicationPreview = 27,
  SocialLogin = 28,
  FacebookConnectPanel = 29,
  Settings = 30,
  AccountManagement = 31,
  EnergyBattleOffer = 32,
  ChainOfferPanel = 33,
  PrivacyPolicy = 34,
  GameUpdateRequired = 35,
  ServerMaintenance = 36,
  EditPlayer = 37,
  ChatSearchGuildMember = 38,
  BattleSummary = 39,
  GuildEdit = 40,
  SeasonSummary = 41,
  GuildKicked = 42,
  UpdateAvailable = 43,
  DailyRewards = 44,
  GuildRankingPositionChangedPanel = 45,
  RewardsPopup = 46,
  SeasonIndividualReward = 47,
  SeasonGuildReward = 48,
  SeasonIndividualTrophy = 49,
  SeasonGuildTrophy = 50,
  SeasonStartInfo = 51,
  LanguagePanel = 52,
  SeasonRewardsPopup = 53,
  RateUsPopup = 54,
  SeasonPassBuyEnergyPanel = 55,
  GuildRecommendation = 56,
  QmarkPanel = 57,
  UseAttackPointsPanel = 58,
  GuildApplications = 59,
  OfferInfoPopup = 60,
  ConfirmLowerDivisionTransfer = 61,
  PlayerMessagesPopup = 62,
  PlayerInvitationMessagePanel = 63,
  GuildApplicationMessagePanel = 64,
  SeasonIndividualTrophyAndRewards = 65,
  SeasonGuildTrophyAndRewards = 66,
  GlobalRanking = 67,
  AccountDeletionInfoPopup = 68,
  AccountMarkedForDeletion = 69,
  NotificationsPanel = 70,
  BanPanel = 71,
  GuildWelcome = 72,
  EnergyRefillInfoPopup = 73,
  BattleSkirmishRewardPanel = 74,
  ChatLikes = 75,
  ChatsList = 76,
  AdditionalFightersList = 77,
  Competitions = 78,
  ChatShareInfo = 79,
};

}  // namespace Zemlo

namespace Wavecrest {
using Zemlo::PanelType;
}
