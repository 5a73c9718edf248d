/*
 * Keeps the game's named settings on the device and swaps them when the player changes accounts.
 * CreateSettings binds each setting to a key, a default and often an event, in one of three
 * groups: secrets, player and shared. Player and login messages from the events hub lead to
 * SwitchAccount, which backs up the player group to a file for that account and loads the file of
 * the next one. Player messages also refresh the stored id, name and level, and make a backup from
 * time to time. Without a hub the settings still work, but no events are raised or received.
 */
#include "game/flow/settings/LocalDataManager.h"

#include "framework/core/LoggerWrapper.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/device/ILocale.h"
#include "framework/ui/text/ILocalization.h"
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/EventData.h"
#include "game/flow/shop/UnseenPurchase.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "services/platform/CredentialStore.h"
#include "services/platform/SecretsStorage.h"

namespace Zemlo {

namespace {

constexpr const char* PlayerGroup = "PLAYER";
// The tag of a player setting is the group name, two underscores and the key, as TokenTag shows. A
// change to PlayerGroup has to be repeated in both constants.
constexpr const char* PlayerTags = "PLAYER__";
constexpr const char* TokenTag = "PLAYER__token";
constexpr std::int64_t SecondsBetweenBackups = 11;

// Returns true if the last merged message contained login data.
bool IsPartOfLogin() {
  const Root* root = DataProvider::CurrentRoot();
  return root != nullptr && std::ranges::any_of(root->GetLastUpdated(), [](const UpdatedData& updated) {
           return dynamic_cast<const Login*>(updated.Data.get()) != nullptr;
         });
}

// The event is raised on every Set, even if the value is unchanged.
template <class TEvent>
auto Raises(const std::shared_ptr<EventsHub>& hub) {
  // The hub is captured by value, so the callback shares ownership of it for as long as the
  // setting holds the callback.
  return [hub](auto& setting) {
    if (!hub) return;
    // An event that can be built without arguments is raised bare. Others receive the value that
    // was just set.
    if constexpr (std::is_default_constructible_v<TEvent>) {
      hub->Rise(std::make_shared<TEvent>());
    } else {
      hub->Rise(std::make_shared<TEvent>(setting.Get()));
    }
  };
}

void SwitchLanguage(LocalDataSetting<std::string>& setting) {
  const std::string& language = setting.Get();
  if (!Services::Initialized()) return;
  // The strings change before the event is raised, so that listeners who fetch their texts again
  // get the new language.
  if (StaticData* data = DataProvider::CurrentStaticData()) data->ClientStrings->SetLang(language);
  Services::Core()->EventsHub->Rise(std::make_shared<LocalizationChangedEvent>(language));
}

}  // namespace

void PromotionEnds::ReadJson(JsonReader& reader) {
  reader.ReadObject([&](std::string_view name, JsonReader& end) {
    std::int64_t product = 0;
    // Names in the JSON object are product ids written as text. A name that cannot be read as a
    // number makes no entry.
    if (ReadTextForm(name, product)) ReadValue(end, Obtain(product));
  });
}
void PromotionEnds::WriteJson(JsonWriter& writer) const {
  WriteValue(writer, static_cast<const KeyTable&>(*this));
}

// Members are initialized in the order of their declaration, so _logger, _storage and _credentials
// have to be declared before the three groups that use them.
LocalDataManager::LocalDataManager(const std::shared_ptr<ILogger>& logger, std::shared_ptr<ILocalDataStorage> storage,
                                   std::shared_ptr<CredentialStore> credentials,
                                   std::shared_ptr<EventsHub> changeNotifier, bool deviceLanguage)
    : _logger(std::make_shared<LoggerWrapper>(logger, "LOCAL_DATA")),
      _storage(std::move(storage)),
      _credentials(std::move(credentials)),
      _changeNotifier(std::move(changeNotifier)),
      _deviceLanguage(deviceLanguage),
      _secrets(_logger, PlayerGroup, std::make_shared<SecretsStorage>(_credentials, StorePrefix)),
      _player(_logger, PlayerGroup, _storage),
      _shared(_logger, "SHARED", _storage) {
  if (_changeNotifier) {
    _changeNotifier->Subscribe<Player>(this);
    _changeNotifier->Subscribe<Login>(this);
    _changeNotifier->Subscribe<GameStateEventData>(this);
  }
  CreateSettings();
  ProtectToken();
}

LocalDataManager::~LocalDataManager() = default;

// The group decides how long a value lives: the player group is emptied on each account switch,
// the shared one only by ClearAll. The key is the name under which the value is saved, so a
// renamed key starts again from its default.
void LocalDataManager::CreateSettings() {
  const auto in = [](LocalDataGroup& group) {
    // T is deduced from the setting alone. type_identity_t keeps the default out of the deduction,
    // so a plain 0 can serve an int64 setting and {} an empty list.
    return [&group]<class T>(Setting<T>& setting, const char* key, std::type_identity_t<T> defaultValue = {},
                             typename LocalDataSetting<T>::OnSet onSet = {}) {
      setting = group.Create<T>(key, std::move(defaultValue), std::move(onSet));
    };
  };
  const auto player = in(_player);
  const auto shared = in(_shared);
  const auto& hub = _changeNotifier;
  const std::string server = DeviceInfo::IsProdBuild() ? "prod" : "dev";

  in(_secrets)(Token, "token");
  player(DailyReloadTimestamp, "daily_reload_timestamp");
  player(PlayerId, "player_id");
  // Legacy key, kept so that it is deleted with its group.
  player(_oldServerType, "server_type", server, Raises<ServerChangedEventData>(hub));
  player(ChatLastReadMessages, "chat_last_read_messages", {}, Raises<ChatReadMessagesEventData>(hub));
  player(ChatLastReadEventMessages, "chat_last_read_event_messages", {}, Raises<ChatReadMessagesEventData>(hub));
  player(GiftsLastSeenTs, "gifts_last_seen_ts", 0, Raises<GiftsSeenEventData>(hub));
  player(SeasonPointsChangedTs, "season_points_changed_ts", 0, Raises<SeasonPointsChangedEventData>(hub));
  player(SeasonPassPanelSeenTs, "season_pass_panel_seen_ts", 0, Raises<SeasonPassPanelSeenEventData>(hub));
  player(SeasonPassLastReachedMilestoneNo, "season_pass_last_reached_milestone_no");
  shared(AskedForNotifications, "asked_for_notifications");
  player(ScheduledNotifications, "scheduled_notifications");
  player(UseLocalNotifications, "use_local_notifications_v2", true);
  player(EnabledNotificationTypes, "enabled_notification_types_v3");
  shared(SocialLoginUserId, "social_login_user_id");
  shared(SocialLoginUserName, "social_login_user_name");
  player(ShopPromotions, "shop_promotions", {}, Raises<ShopPromotionsChangedEventData>(hub));
  player(SeenItems, "seen_items", {}, Raises<SeenItemsEventData>(hub));
  player(PlayerItems, "player_items");
  player(SeenItemGroups, "seen_item_groups");
  player(HeroPanelSeenTs, "hero_panel_seen_ts", 0, Raises<HeroPanelSeenEventData>(hub));
  player(HeroEditPanelSeenTs, "hero_edit_panel_seen_ts", 0, Raises<HeroEditPanelSeenEventData>(hub));
  player(NewItemTs, "new_item_ts");
  player(SeenEnergyOffers, "seen_energy_offers");
  player(SeenGemOffers, "seen_gem_offers");
  player(SeenFlashOffers, "seen_flash_offers");
  player(SeenPromoOffers, "seen_promo_offers");
  player(SeenChainOffers, "seen_chain_offers");
  player(UnseenPurchases, "unseen_purchases");
  shared(PrivacyPolicyAccepted, "privacy_policy_accepted");
  player(ServerType, "server_type_v2", server, Raises<ServerChangedEventData>(hub));
  shared(StreamingAssetsInstalledVersion, "streaming_assets_installed_version");
  player(SeenChests, "seen_chests");
  player(SeenGuildInvitation, "seen_guild_invitation");
  player(SeenGuildRecommendation, "seen_guild_recommendation");
  shared(FirstGameStartEver, "first_game_start_ever", true);
  player(ChangeServer, "change_server");
  shared(NextUpdateReminderTs, "next_update_reminder");
  player(SavedSeasonNo, "saved_season_no");
  player(SeenSeasonPlayerRankingRewards, "seen_season_player_ranking_rewards", false,
         Raises<SeenPlayerRankingRewardsEventData>(hub));
  player(SeenFriends, "seen_friends_ids", {}, Raises<FriendsSeenEventData>(hub));
  player(SeenFriendsPanelTs, "seen_friends_panel_ts", 0, Raises<FriendsPanelSeenEventData>(hub));
  // The default is worked out while the constructor runs, so _deviceLanguage must be set by then.
  shared(PreferredLanguage, "preferred_language_v4", GetDefaultLanguage(), SwitchLanguage);
  player(SeasonInfoShown, "season_info_shown");
  player(NextRateUsPopupTs, "next_rate_us_popup");
  player(RateUsPopupShownCount, "rate_us_shown_count");
  player(ShowPlayAsAGuestButton, "show_play_as_a_guest_button", true);
  player(SeenGuildApplications, "seen_guild_applications");
  player(SeenGuildChatWelcome, "seen_guild_chat_welcome", {}, Raises<ChatSeenEventData>(hub));
  player(SeenEventChatWelcome, "seen_event_chat_welcome", {}, Raises<ChatSeenEventData>(hub));
  player(SeenPrivateChatWelcome, "seen_private_chat_welcome", {}, Raises<ChatSeenEventData>(hub));
  player(SeenTournamentChatWelcome, "seen_tournament_chat_welcome", {}, Raises<ChatSeenEventData>(hub));
  player(SaidGuildChatHello, "said_guild_chat_hello");
  player(SaidEventChatHello, "said_event_chat_hello");
  player(SaidPrivateChatHello, "said_private_chat_hello");
  player(SaidTournamentChatHello, "said_tournament_chat_hello");
  player(SeasonPassNoEnergyPopupCooldownTs, "season_pass_no_energy_popup_cooldown_ts");
  player(SeasonPassNoEnergyForceChance, "season_pass_no_energy_force_chance");
  player(SeenSeasonEventPopups, "seen_season_events_popups");
  player(SeenEventsSkirmishPopups, "seen_events_skirmish_popups");
  // Starts as true, and is set to false when the game state reports a newly created player.
  player(SaidMyChatHello, "said_my_chat_hello", true);
  player(BattleUtilsEnabled, "battle_utils_enabled", false, Raises<BattleUtilsEnabledEventData>(hub));
  player(IsFirstFacebookConnect, "is_first_connect", true);
  player(RollMultipliers, "roll_multipliers");
  shared(LastVersion, "last_version");
  player(LastPlayerName, "last_player_name");
  player(LastPlayerLevel, "last_player_level");
  player(LastPlayedTimestamp, "last_login_date");
  player(DisplayedFinishedCollectiblesSets, "displayed_finished_collectibles_sets");
  player(CollectiblesHubSeenTs, "collectibles_hub_seen_ts");
  player(SeenCollectibleEventInfoPopups, "seen_collectible_events_info_popups");
  player(ChestOpeningPanelSeenItems, "chest_opening_panel_seen_items");
  player(SeenAchievementGroupsPopups, "seen_achievements_groups_popups");
  player(SeenTransferWindows, "seen_transfer_windows");
  player(PinnedPrivateChats, "pinned_private_chats");
  player(SeenAcademyInvite, "seen_academy_invite");
  player(LastGuildAcademies, "last_guild_academy_id");
  player(SeenLotteryEventInfoPopups, "seen_lottery_event_info_p");
  player(SeenItemsCacheValid, "seen_items_cache_valid");
  player(AutoActionEnabled, "auto_action_enabled");
  player(SeasonSummaryGiftTs, "season_summary_gift_ts");
  player(SeenHitThreeEventInfoPopups, "seen_h3_event_popups");
  player(AnnouncedLotteryRun, "announced_lottery_run");
  player(AnnouncedHitThreeRun, "announced_h3_run");
  player(AnnouncedCollectibleEventRun, "announced_collectible_event_run");
  player(WonRunLevels, "won_run_levels");
  player(HitThreeEventGiftsLastSeenTs, "h3_gifts_last_seen_ts", 0, Raises<GiftsSeenEventData>(hub));
}

// Migrates a token that older versions stored in plain text. Never overwrites a newer token.
void LocalDataManager::ProtectToken() {
  const std::string inTheClear = _storage->Load<std::string>(TokenTag);
  if (inTheClear.empty()) return;
  const std::string name = std::string(StorePrefix) + TokenTag;
  // The plain copy is deleted only once the credential store holds a token. If storing fails it
  // stays where it is, and the next start tries again.
  if (!_credentials->Read(name) && !_credentials->Keep(name, inTheClear)) return;
  _storage->Delete(TokenTag);
}

std::string LocalDataManager::GetDefaultLanguage() const {
  std::string language;
  // Before the services are up, or when the device reports no language code, the default language
  // of ClientStrings is used.
  if (_deviceLanguage && Services::Initialized()) language = Services::Core()->DeviceInfo->Locale()->LanguageCode();
  return language.empty() ? std::string(ClientStrings::DEFAULT_LANG) : language;
}

void LocalDataManager::Write() {
  _storage->Write();
}

// Shared settings, such as the preferred language, survive this. The token goes with the secrets.
void LocalDataManager::ClearPlayer() {
  _logger->Info("clearing player data");
  _secrets.DeleteAll();
  _player.DeleteAll();
}

void LocalDataManager::ClearAll() {
  _logger->Info("clearing all data");
  _secrets.DeleteAll();
  _player.DeleteAll();
  _shared.DeleteAll();
}

void LocalDataManager::OnEvent(Player& player) {
  const std::int64_t id = player.GetId();
  if (id < 1) return;  // empty after a restart, until the server sends the player
  // A new player's data can arrive before the login, and other listeners already write per-player settings.
  const std::int64_t owner = PlayerId->Get();
  // No stored owner although a backup for this player exists means that the settings were lost,
  // and switching to the same player restores them. With owner 0 and no backup the current
  // settings are simply taken over, and with owner 7 and id 42 the account is switched.
  const bool isLost = owner == 0 && _storage->HasBackupFile(BackupName(id));  // with the file of settings
  if (isLost || (owner > 0 && owner != id)) SwitchAccount(id);
  // A message that carries login data is left to the Login handler, and the values below are not
  // written from it.
  if (IsPartOfLogin()) return;

  if (_changeNotifier) {
    _changeNotifier->Rise(std::make_shared<DailyReloadTimestampChangedEventData>(DailyReloadTimestamp->Get()));
  }
  DailyReloadTimestamp->Set(player.DailyReloadTimestamp.Value());
  PlayerId->Set(id);
  LastPlayerName->Set(player.Name.Value());
  LastPlayerLevel->Set(player.Level.Value());
  // BackUpIfDue takes this value as the current time and PlayerId for the file name, so both are
  // set before it runs.
  LastPlayedTimestamp->Set(Services::Core()->UnixTimeProvider->GetUnixTimeSeconds());
  BackUpIfDue();
}

void LocalDataManager::BackUpIfDue() {
  const std::int64_t now = LastPlayedTimestamp->Get();
  // The device clock may have been set back.
  if (std::abs(now - _lastBackup) < SecondsBetweenBackups) return;
  _lastBackup = now;
  _storage->MakeBackupFile(BackupName(PlayerId->Get()));
}

// Server and player id together name the file, for example prod42, so equal ids on two servers do
// not share a backup.
std::string LocalDataManager::BackupName(std::int64_t playerId) const {
  return ServerType->Get() + std::to_string(playerId);
}

void LocalDataManager::OnEvent(Login& login) {
  // Both the token and the id are needed. A login message without one of them changes nothing.
  if (login.Token.Value().empty() || !login.Id.IsSent()) return;
  SwitchAccount(login.Id.Value());
  _logger->Info("setting token");
  // The token belongs to _secrets, which SwitchAccount leaves alone, so it has to be replaced here
  // for the new account.
  Token->Set(login.Token.Value());
}

// Backs up the current account's settings and restores those of the new account.
void LocalDataManager::SwitchAccount(std::int64_t playerId) {
  // These lists and the flag are plain members rather than stored settings, so emptying the player
  // group does not reset them. A new login of the same player keeps them.
  if (PlayerId->Get() != playerId) {
    for (Ids* ids : {&ObservedBattles, &SeenFlashOfferPopups, &SeenOfferInfoPopups, &SeenMultiOfferPopups})
      ids->clear();
    ShowGuildRecommendationPanel = false;
  }
  // Read before DeleteAll, which removes the stored server along with the rest of the player
  // group.
  const std::string server = ServerType->Get();
  // Has to come before DeleteAll, or the backup would hold the emptied settings. An id of 0 means
  // that there is no account to back up.
  if (PlayerId->Get() > 0) _storage->MakeBackupFile(BackupName(PlayerId->Get()));
  _player.DeleteAll();
  // In development builds the selected server is kept across accounts.
  const std::string backup = (DeviceInfo::IsProdBuild() ? ServerType->Get() : server) + std::to_string(playerId);
  // Restores the player's settings after the old ones are gone, so that values of the previous
  // account cannot remain under keys the backup lacks.
  _storage->LoadBackupFile(backup, PlayerTags);
  // The loaded backup may bring a server of its own, so the selected one is written again after
  // loading.
  if (!DeviceInfo::IsProdBuild()) ServerType->Set(server);
  // Set after loading, because the deletion removed the id and an account without a backup brings
  // none.
  PlayerId->Set(playerId);

  if (_storage->Load<std::string>(TokenTag).empty()) return;
  _storage->Delete(TokenTag);  // left in a backup by an older version
  // Writes the file again without the token. Otherwise the next switch to this account would load
  // the plain token once more.
  _storage->MakeBackupFile(backup);
}

void LocalDataManager::OnEvent(GameStateEventData& state) {
  if (state.Is<GameStatePlayerCreated>()) SaidMyChatHello->Set(false);
}

}  // namespace Zemlo
