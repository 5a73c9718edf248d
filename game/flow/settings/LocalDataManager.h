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
#include "services/notifications/NotificationData.h"

namespace Halvik {
class CredentialStore;
struct GameStateEventData;
}  // namespace Halvik

namespace Zemlo {

class Login;
class Player;
struct UnseenPurchase;

// Promotion end times by product id, in server order. The first active one is shown.
struct PromotionEnds : KeyTable<std::int64_t, std::int64_t> {
  void ReadJson(JsonReader& reader);
  void WriteJson(JsonWriter& writer) const;
};

// All settings stored on the device, e.g. LocalData->SeenChests->Get(). Most are per player and are backed up and
// restored when the account changes. The rest are per device.
class LocalDataManager : public ICustomService,
                         public Tracked,
                         public IEventListener<Player>,
                         public IEventListener<Login>,
                         public IEventListener<GameStateEventData> {
 public:
  // Arguments for opening the storage.
  static constexpr const char* StorePrefix = "BF";
  static constexpr const char* StorePath = "local_data/storage.dat";

  // `logger` may be null. Without `changeNotifier`, no change events are raised and the current player is not tracked.
  // With `deviceLanguage`, the default language is the device's.
  LocalDataManager(const std::shared_ptr<ILogger>& logger, std::shared_ptr<ILocalDataStorage> storage,
                   std::shared_ptr<CredentialStore> credentials, std::shared_ptr<EventsHub> changeNotifier,
                   bool deviceLanguage = false);
  ~LocalDataManager() override;

  bool DeviceLanguage() const { return _deviceLanguage; }
  std::string GetDefaultLanguage() const;

  // Saves all changes now instead of in the next frame.
  void Write();
  // Reset settings to their defaults without raising events.
  void ClearPlayer();
  void ClearAll();

  template <class T>
  using Setting = std::shared_ptr<LocalDataSetting<T>>;
  using Ids = std::vector<std::int64_t>;
  using ItemIds = std::vector<std::uint64_t>;

  // Account
  Setting<std::string> Token;      // login token, empty until a player exists; never stored in plain text
  Setting<std::int64_t> PlayerId;  // the owner of the per-player settings
  Setting<std::int64_t> DailyReloadTimestamp;
  Setting<std::string> LastPlayerName;
  Setting<std::int32_t> LastPlayerLevel;
  Setting<std::int64_t> LastPlayedTimestamp;  // device time
  Setting<bool> IsFirstFacebookConnect;
  Setting<bool> ShowPlayAsAGuestButton;
  Setting<std::string> SocialLoginUserId;    // per device
  Setting<std::string> SocialLoginUserName;  // per device

  // Application
  Setting<std::string> ServerType;  // "prod", "dev" or "timeshift"
  Setting<bool> ChangeServer;
  Setting<std::string> PreferredLanguage;                // per device
  Setting<bool> PrivacyPolicyAccepted;                   // per device
  Setting<std::string> StreamingAssetsInstalledVersion;  // per device
  Setting<bool> FirstGameStartEver;                      // per device
  Setting<std::int64_t> NextUpdateReminderTs;            // per device
  Setting<std::string> LastVersion;                      // per device
  Setting<std::int64_t> NextRateUsPopupTs;
  Setting<std::int32_t> RateUsPopupShownCount;

  // Notifications
  Setting<bool> AskedForNotifications;  // per device
  Setting<std::vector<NotificationData>> ScheduledNotifications;
  Setting<bool> UseLocalNotifications;
  Setting<std::map<std::string, bool>> EnabledNotificationTypes;

  // Chat. Channels are keyed by guild, event or player id; the player's own guild is 0.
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
  Setting<Ids> LastGuildAcademies;  // the guild, followed by its academies
  Setting<std::vector<std::string>> SeenTransferWindows;

  // Gifts and items
  Setting<std::int64_t> GiftsLastSeenTs;
  Setting<std::int64_t> HitThreeEventGiftsLastSeenTs;
  Setting<std::int64_t> SeasonSummaryGiftTs;
  Setting<ItemIds> SeenItems;
  Setting<ItemIds> PlayerItems;  // items owned at the last update
  Setting<ItemIds> SeenItemGroups;
  Setting<bool> SeenItemsCacheValid;
  Setting<std::int64_t> NewItemTs;
  Setting<std::int64_t> HeroPanelSeenTs;
  Setting<std::int64_t> HeroEditPanelSeenTs;
  Setting<Ids> SeenChests;

  // Shop
  Setting<PromotionEnds> ShopPromotions;
  Setting<Ids> SeenEnergyOffers;
  Setting<Ids> SeenGemOffers;
  Setting<Ids> SeenFlashOffers;
  Setting<Ids> SeenPromoOffers;
  Setting<Ids> SeenChainOffers;
  Setting<std::vector<UnseenPurchase>> UnseenPurchases;

  // Season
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
  Setting<std::map<std::string, std::int32_t>> RollMultipliers;  // last selection per battle type

  // Cards, quests and events
  Setting<ItemIds> DisplayedFinishedCollectiblesSets;
  Setting<std::int64_t> CollectiblesHubSeenTs;
  Setting<ItemIds> SeenCollectibleEventInfoPopups;
  Setting<ItemIds> ChestOpeningPanelSeenItems;
  Setting<ItemIds> SeenAchievementGroupsPopups;
  Setting<std::vector<std::uint32_t>> SeenLotteryEventInfoPopups;
  Setting<ItemIds> SeenHitThreeEventInfoPopups;
  Setting<std::int64_t> AnnouncedLotteryRun;  // the start of the last run that was presented
  Setting<std::int64_t> AnnouncedHitThreeRun;
  Setting<std::int64_t> AnnouncedCollectibleEventRun;
  Setting<std::int32_t> WonRunLevels;

  // Not persisted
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
