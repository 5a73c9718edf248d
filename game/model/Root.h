#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/net/model/Root.h"
#include "game/model/chat/Chat.h"
#include "game/model/guilds/GuildRecruitment.h"
#include "game/model/league/LeagueRanking.h"
#include "game/model/player/Player.h"
#include "game/model/session/Answers.h"
#include "parts/core/gifts/GiftSelect.h"

namespace Parts {
class Gifts;
}

namespace Zemlo {

namespace Model {
class Offer;
}
class BattleLog;
class BattleMove;
class CritGame;
class GuildsHistory;
class LeaguePreview;
class Levels;
class LevelUpRewards;
class OfferRewards;
class Offers;
class PlayerItems;
class PlayerMessages;
class PlayersHistory;
class PlayersInfo;
class Season;
class Setup;
class ShopPromotions;

// All live data from the server. Members that have not been received are null or default; once created, a member keeps
// its identity. Features add members with Data::RootMember.
class Root : public Connection::Model::Root, public IYurtRootData {
 public:
  Root();
  ~Root() override;

  const YurtRootData* Yurt() override { return Get<YurtRootData>().get(); }
  const IYurtPlayer* YurtPlayer() override { return Player.get(); }

  bool IsBanned() const;  // false once the time of a temporary ban is over
  // True while a ban, a maintenance, a required update or an account deletion keeps the player out. The panel manager
  // shows a screen that says why.
  bool IsGameClosed() const;

  // Player
  std::shared_ptr<Zemlo::Player> Player;
  std::shared_ptr<Zemlo::PlayerItems> PlayerItems;
  std::shared_ptr<Map<std::uint64_t, std::uint64_t>> PredefinedItems;  // predefined item id to actual item id
  std::shared_ptr<Zemlo::PlayerMessages> PlayerMessages;
  Zemlo::UnreadMessagesCount UnreadMessagesCount;
  std::shared_ptr<Zemlo::Levels> Levels;
  std::shared_ptr<Zemlo::LevelUpRewards> LevelUpRewards;
  std::shared_ptr<Parts::Gifts> Gifts;
  std::shared_ptr<Parts::GiftSelect> GiftSelect;
  Zemlo::SetPlatformId SetPlatformId;

  // Other players
  std::shared_ptr<Zemlo::PlayersInfo> PlayersInfo;
  std::shared_ptr<Zemlo::PlayersHistory> PlayersHistory;
  std::shared_ptr<Zemlo::OnlinePlayers> OnlinePlayers;
  std::shared_ptr<Zemlo::LatestViewedPlayerProfile> LatestViewedPlayerProfile;

  // Guilds
  std::shared_ptr<Zemlo::Guilds> Guilds;
  std::shared_ptr<Zemlo::GuildsHistory> GuildsHistory;
  std::shared_ptr<Zemlo::GuildSearchResult> GuildSearchResult;
  Zemlo::GuildApplicationStatus GuildApplicationStatus;
  std::shared_ptr<Zemlo::GuildApplicationList> GuildApplicationList;
  std::shared_ptr<Zemlo::GuildInvitationList> GuildInvitationList;
  std::shared_ptr<Zemlo::NewGuildInvitation> NewGuildInvitation;
  Zemlo::GuildInvitationStatus GuildInvitationStatus;
  Zemlo::GuildRecommendationStatus GuildRecommendationStatus;
  std::shared_ptr<Zemlo::GuildsLeft> GuildsLeft;
  Primitive<bool> GuildMembersCountVisibility;  // treated as visible if not sent

  // Battles
  std::shared_ptr<Zemlo::BattleLog> BattleLog;
  std::shared_ptr<Zemlo::BattleMove> BattleMove;
  std::shared_ptr<Zemlo::CritGame> CritGame;

  // Chat
  std::shared_ptr<Zemlo::Chat> Chat;
  std::shared_ptr<Zemlo::ChatWriting> ChatWriting;
  std::shared_ptr<Zemlo::TranslatedChat> TranslatedChat;
  std::shared_ptr<Zemlo::ChatPinnedMessage> ChatPinnedMessage;
  Zemlo::PrivateChatBlocked PrivChatBlocked;

  // Season
  std::shared_ptr<Zemlo::Season> Season;
  std::shared_ptr<Zemlo::LeaguePreview> LeaguePreview;
  std::shared_ptr<Zemlo::LeagueRanking> LeagueRanking;
  std::shared_ptr<Zemlo::LeagueStatsGuildRanks> LeagueStatsGuildRanks;
  std::shared_ptr<Zemlo::PlayersSeasonRanking> PlayersSeasonRanking;
  Primitive<std::int32_t> PlayersRankingSeasonNo;

  // Shop
  std::shared_ptr<Zemlo::Offers> Offers;
  std::shared_ptr<Zemlo::OfferRewards> OfferRewards;
  std::shared_ptr<Zemlo::ShopPromotions> ShopPromotions;
  std::shared_ptr<Model::Offer> ExternalShopOffer;  // from the web shop

  // Session
  std::shared_ptr<Zemlo::Setup> Setup;
  std::shared_ptr<Zemlo::Login> Login;
  Zemlo::ForceInit ForceInit;
  Zemlo::VersionLatest VersionLatest;
  Zemlo::AssetsTimestamp AssetsTimestamp;
  Zemlo::CheckName CheckName;
  std::shared_ptr<Model::Console> Console;
  std::shared_ptr<Zemlo::DeepLinkReward> DeepLinkReward;
  Zemlo::DeepLinkStatus DeepLinkStatus;
  Zemlo::DeepLinkAvailableLevel DeepLinkAvailableLevel;
  std::shared_ptr<Array<std::string>> AppsflyerIds;  // ids already known to the server
  Primitive<std::int32_t> SkipTutorialButtonEnabled;
  Primitive<bool> Banned;
  Primitive<std::string> BanMessage;
  Primitive<std::uint64_t> BanExpirationTs;

 protected:
  void OnUpdate() override;

 private:
  void UpdateForeignMembers();
};

}  // namespace Zemlo
