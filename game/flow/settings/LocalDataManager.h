#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/EventsHub.h"
#include "framework/core/ICustomService.h"
#include "framework/core/files/LocalDataSetting.h"
#include "framework/data/KeyTable.h"

namespace Halvik {
class CredentialStore;
struct GameStateEventData;
}  // namespace Halvik

namespace Zemlo {

class Login;
class Player;

// A value of any JSON type, as its text.
struct JsonValue {
  std::string Text = "null";

  void ReadJson(JsonReader& reader);
  void WriteJson(JsonWriter& writer) const;
  bool operator==(const JsonValue&) const = default;
};

// When the shop's promotions end, by product, in the server's order: the first that runs is the one to show.
struct PromotionEnds : KeyTable<std::int64_t, std::int64_t> {
  void ReadJson(JsonReader& reader);
  void WriteJson(JsonWriter& writer) const;
};

// Everything that the game remembers on this device: LocalData->SeenChests->Get(). Most settings belong to the player
// and change with him; each account that has played here finds its own ones again. The others are the device's.
class LocalDataManager : public ICustomService,
                         public Tracked,
                         public IEventListener<Player>,
                         public IEventListener<Login>,
                         public IEventListener<GameStateEventData> {
 public:
  // With these the game opens its store.
  static constexpr const char* StorePrefix = "BF";
  static constexpr const char* StorePath = "local_data/storage.dat";

  // The logger may be none. Without a notifier nobody hears of changes, and the manager follows no player. With
  // `deviceLanguage` the game speaks the device's language until the player chooses one.
  LocalDataManager(const std::shared_ptr<ILogger>& logger, std::shared_ptr<ILocalDataStorage> storage,
                   std::shared_ptr<CredentialStore> credentials, std::shared_ptr<EventsHub> changeNotifier,
                   bool deviceLanguage = false);
  ~LocalDataManager() override;

  bool DeviceLanguage() const { return _deviceLanguage; }
  std::string GetDefaultLanguage() const;

  // Back to the defaults; raises no events.
  void ClearPlayer();
  void ClearAll();

  template <class T>
  using Setting = std::shared_ptr<LocalDataSetting<T>>;
  using Ids = std::vector<std::int64_t>;
  using ItemIds = std::vector<std::uint64_t>;

  // The account
  Setting<std::string> Token;      // of the login; empty: there is no player yet. Never in a file in the clear
  Setting<std::int64_t> PlayerId;  // whose settings these are
  Setting<std::int64_t> DailyReloadTimestamp;
  Setting<std::string> LastPlayerName;
  Setting<std::int32_t> LastPlayerLevel;
  Setting<std::int64_t> LastPlayedTimestamp;  // by the device's clock
  Setting<bool> IsFirstFacebookConnect;
  Setting<bool> ShowPlayAsAGuestButton;
  Setting<std::string> SocialLoginUserId;    // of the device
  Setting<std::string> SocialLoginUserName;  // of the device

  // The game on this device
  Setting<std::string> ServerType;  // "prod", "dev" or "timeshift"
  Setting<bool> ChangeServer;
  Setting<std::string> PreferredLanguage;                // of the device
  Setting<bool> PrivacyPolicyAccepted;                   // of the device
  Setting<std::string> StreamingAssetsInstalledVersion;  // of the device
  Setting<bool> FirstGameStartEver;                      // of the device
  Setting<std::int64_t> NextUpdateReminderTs;            // of the device
  Setting<std::string> LastVersion;                      // of the device
  Setting<std::int64_t> NextRateUsPopupTs;
  Setting<std::int32_t> RateUsPopupShownCount;

  // Notifications
  Setting<bool> AskedForNotifications;  // of the device
  Setting<std::vector<std::map<std::string, JsonValue>>> ScheduledNotifications;
  Setting<bool> UseLocalNotifications;
  Setting<std::map<std::string, bool>> EnabledNotificationTypes;

  // Chat: channels by the guild, event or player they belong to, the own guild's under 0
  Setting<std::map<std::int64_t, std::uint64_t>> ChatLastReadMessages;
  Setting<std::map<std::int64_t, std::uint64_t>> ChatLastReadEventMessages;
  Setting<Ids> SeenGuildChatWelcome;
  Setting<Ids> SeenEventChatWelcome;
  Setting<Ids> SeenPrivateChatWelcome;
  Setting<Ids> SeenTournamentChatWelcome;
  Setting<bool> SaidMyChatHello;
  Setting<std::map<std::int64_t, bool>> SaidGuildChatHello;
  Setting<std::map<std::int64_t, bool>> SaidEventChatHello;
  Setting<std::map<std::int64_t, bool>> SaidPrivateChatHello;
  Setting<std::map<std::int64_t, bool>> SaidTournamentChatHello;
  Setting<Ids> PinnedPrivateChats;

  // Friends and guilds
  Setting<Ids> SeenFriends;
  Setting<std::int64_t> SeenFriendsPanelTs;
  Setting<Ids> SeenGuildInvitation;
  Setting<Ids> SeenGuildRecommendation;
  Setting<Ids> SeenGuildApplications;
  Setting<std::int64_t> SeenAcademyInvite;
  Setting<Ids> LastGuildAcademies;
  Setting<std::vector<std::string>> SeenTransferWindows;

  // Gifts and items
  Setting<std::int64_t> GiftsLastSeenTs;
  Setting<std::int64_t> HitThreeEventGiftsLastSeenTs;
  Setting<std::int64_t> SeasonSummaryGiftTs;
  Setting<ItemIds> SeenItems;
  Setting<ItemIds> PlayerItems;  // owned at the last look
  Setting<ItemIds> SeenItemGroups;
  Setting<bool> SeenItemsCacheValid;
  Setting<std::int64_t> NewItemTs;
  Setting<std::int64_t> HeroPanelSeenTs;
  Setting<std::int64_t> HeroEditPanelSeenTs;
  Setting<Ids> SeenChests;

  // The shop
  Setting<PromotionEnds> ShopPromotions;
  Setting<Ids> SeenEnergyOffers;
  Setting<Ids> SeenGemOffers;
  Setting<Ids> SeenFlashOffers;
  Setting<Ids> SeenPromoOffers;
  Setting<Ids> SeenChainOffers;

  // The season
  Setting<std::int32_t> SavedSeasonNo;
  Setting<std::int32_t> SeasonInfoShown;
  Setting<bool> SeenSeasonPlayerRankingRewards;
  Setting<std::int64_t> SeasonPointsChangedTs;
  Setting<std::int64_t> SeasonPassPanelSeenTs;
  Setting<std::int32_t> SeasonPassLastReachedMilestoneNo;
  Setting<std::int64_t> SeasonPassNoEnergyPopupCooldownTs;
  Setting<std::int32_t> SeasonPassNoEnergyForceChance;
  Setting<Ids> SeenSeasonEventPopups;
  Setting<Ids> SeenEventsSkirmishPopups;

  // Battles
  Setting<bool> BattleUtilsEnabled;
  Setting<bool> AutoActionEnabled;
  Setting<std::map<std::string, std::int32_t>> RollMultipliers;  // the last choice by kind of battle

  // Cards, quests and events
  Setting<ItemIds> DisplayedFinishedCollectiblesSets;
  Setting<std::int64_t> CollectiblesHubSeenTs;
  Setting<ItemIds> SeenCollectibleEventInfoPopups;
  Setting<ItemIds> ChestOpeningPanelSeenItems;
  Setting<ItemIds> SeenAchievementGroupsPopups;
  Setting<std::vector<std::uint32_t>> SeenLotteryEventInfoPopups;
  Setting<ItemIds> SeenHitThreeEventInfoPopups;

  // Of this run only
  Ids ObservedBattles;
  Ids SeenFlashOfferPopups;
  Ids SeenOfferInfoPopups;
  Ids SeenMultiOfferPopups;
  bool ShowGuildRecommendationPanel = false;  // after a purchase
  bool FirstGameLoadingPanel = true;
  std::optional<std::int64_t> PreviousAmountOfCollectiblePoints;

  void OnEvent(Player& player) override;
  void OnEvent(Login& login) override;
  void OnEvent(GameStateEventData& state) override;

 private:
  void CreateSettings();
  void ProtectToken();
  void SwitchAccount(std::int64_t playerId);
  std::string BackupName(std::int64_t playerId) const;
  void BackUpIfDue();

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<ILocalDataStorage> _storage;
  const std::shared_ptr<CredentialStore> _credentials;
  const std::shared_ptr<EventsHub> _changeNotifier;
  const bool _deviceLanguage;
  LocalDataGroup _secrets;
  LocalDataGroup _player;
  LocalDataGroup _shared;
  Setting<std::string> _oldServerType;
  std::int64_t _lastBackup = 0;
};

}  // namespace Zemlo
