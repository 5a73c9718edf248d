/*
 * Checks that local settings survive restarts and account changes. Play hands in a server message
 * and ticks Core, which delivers it and lets the store write. A login with another id switches the
 * account's settings but leaves the device's own, such as the language, alone. Backup files named
 * after server type and player id bring an account's settings back when it returns or when the
 * main file is lost.
 */
#include <fstream>

#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "game/flow/EventData.h"
#include "game/flow/settings/LocalDataManager.h"
#include "services/platform/CredentialStore.h"
#include "tests/game/model/ModelFixture.h"

namespace Zemlo {
namespace {

class LocalDataManagerTest : public ModelTest {
 protected:
  LocalDataManagerTest() { Start(); }

  // Acts as a restart of the application on the same files. Local goes first because it uses
  // Store. The Tick then gives the old store its chance to write, and only after that is it
  // removed from Core, so that it does not go on working beside the new one.
  void Start() {
    Local.reset();
    if (Store) {
      Core->Tick();
      Core->RemoveTicker(Store.get());
    }
    Store = JsonFileLocalDataStorage::Create(*Core, LocalDataManager::StorePrefix, LocalDataManager::StorePath);
    Local = std::make_unique<LocalDataManager>(
        Core->Logger, Store, std::make_shared<CredentialStore>(Storage, Elsewhere / "key"), Core->EventsHub, true);
  }

  void Play(std::string_view frame) {
    Receive(frame);
    Core->Tick();
  }
  void LogIn(int id) {
    Play(Format(R"({{"login": {{"id": {0}, "token": "secret{0}"}}, "player": {{"id": {0}, "name": "P{0}"}}}})", id));
  }
  std::string FileText(const std::string& name) {
    std::exception_ptr error;
    return LoadFile(*Storage, "halvik/local_data/" + name, error).value_or("none");
  }

  TemporaryFolder Elsewhere;
  std::shared_ptr<JsonFileLocalDataStorage> Store;
  std::unique_ptr<LocalDataManager> Local;
};

TEST_F(LocalDataManagerTest, RestoresSettingsPerAccount) {
  LogIn(1);
  Local->SeenChests->Set({11});
  Local->PreferredLanguage->Set("pl");
  LogIn(2);
  EXPECT_EQ(Local->SeenChests->Get(), LocalDataManager::Ids());
  EXPECT_TRUE(Local->ShowPlayAsAGuestButton->Get());
  Local->SeenChests->Set({22});
  Local->PreferredLanguage->Set("ru");

  LogIn(1);
  EXPECT_EQ(Local->SeenChests->Get(), LocalDataManager::Ids{11});
  EXPECT_EQ(Local->PreferredLanguage->Get(), "ru") << "a login changed the device's own settings";
  Start();
  EXPECT_EQ(Local->SeenChests->Get(), LocalDataManager::Ids{11});
  EXPECT_EQ(Local->PreferredLanguage->Get(), "ru");
  EXPECT_EQ(Local->Token->Get(), "secret1");
  LogIn(1);
  EXPECT_EQ(Local->SeenChests->Get(), LocalDataManager::Ids{11}) << "the same account lost its latest settings";
}

TEST_F(LocalDataManagerTest, KeepsAccountsApartWhenALoginIsMergedWithLaterMessages) {
  LogIn(1);
  Local->SeenChests->Set({11});
  // 60 seconds make a backup due, so the backup and the account change fall into the same tick.
  // The settings of account 1 must be kept under its own id, not under the 2 that the merged
  // messages bring.
  Clock->Step(60);
  Receive(R"({"login": {"id": 2, "token": "secret2"}, "player": {"id": 2}})");
  Receive(R"({"player": {"gems": 5}})");
  Core->Tick();
  EXPECT_EQ(Local->PlayerId->Get(), 2);
  EXPECT_EQ(Local->Token->Get(), "secret2");
  EXPECT_EQ(Local->SeenChests->Get(), LocalDataManager::Ids());
  LogIn(1);
  EXPECT_EQ(Local->SeenChests->Get(), LocalDataManager::Ids{11});
}

TEST_F(LocalDataManagerTest, PlayerUpdateWithoutIdDoesNotSwitchAccount) {
  LogIn(1);
  Local->SeenChests->Set({11});
  // After Clear() the live player has no id until a message brings one. Taking that for another
  // account would swap out the settings of account 1.
  Live->Clear();  // a restart with a message still in flight
  Play(R"({"player": {"gems": 5}})");
  Play(R"({"player": {"id": 1}})");
  EXPECT_EQ(Local->SeenChests->Get(), LocalDataManager::Ids{11});
}

TEST_F(LocalDataManagerTest, IgnoresALoginWithoutAToken) {
  LogIn(1);
  Local->SeenChests->Set({11});
  Play(R"({"login": {"id": 2, "token": ""}})");
  EXPECT_EQ(Local->SeenChests->Get(), LocalDataManager::Ids{11});
  EXPECT_EQ(Local->Token->Get(), "secret1");
}

TEST_F(LocalDataManagerTest, PromotionsKeepTheirOrder) {
  // 9 is set before 3 and must still come first after loading, which a container sorted by key
  // would not give.
  PromotionEnds ends;
  ends.Set(9, 100);
  ends.Set(3, 200);
  Local->ShopPromotions->Set(ends);
  Start();
  EXPECT_EQ(ToJson(Local->ShopPromotions->Get()), R"({"9":100,"3":200})");
}

TEST_F(LocalDataManagerTest, BacksUpThePlayerEveryElevenSeconds) {
  // Moves the clock, stores a new season number and returns the digit found in the backup file, or
  // '-' if there is none. The searched text is 29 characters long, so at + 29 is the first
  // character of the value, and the numbers passed must have a single digit.
  const auto backupOf = [&](int seconds, int gems) {
    Clock->Step(seconds);
    Local->SavedSeasonNo->Set(gems);
    Play(Format(R"({{"player": {{"id": 5, "gems": {0}, "lvl": 3, "name": "Ann", "nj_ts": 77}}}})", gems));
    const std::string text = FileText("prod5_storage.dat");
    const auto at = text.find("BFPLAYER__saved_season_no\": \"");
    return at == text.npos ? '-' : text[at + 29];
  };
  EXPECT_EQ(backupOf(0, 1), '1');
  // Backups are made at seconds 0 and 11. The 2 set at second 10 comes too early and does not
  // reach the file.
  EXPECT_EQ(backupOf(10, 2), '1');
  EXPECT_EQ(backupOf(1, 3), '3');
  EXPECT_EQ(Local->LastPlayerName->Get(), "Ann");
  EXPECT_EQ(Local->LastPlayerLevel->Get(), 3);
  EXPECT_EQ(Local->DailyReloadTimestamp->Get(), 77);
  EXPECT_EQ(Local->LastPlayedTimestamp->Get(), Clock->GetUnixTimeSeconds());
}

TEST_F(LocalDataManagerTest, LostSettingsComeFromTheBackup) {
  const char* update = R"({"player": {"id": 5, "lvl": 3, "name": "Ann"}})";
  Play(update);
  Local->SavedSeasonNo->Set(9);
  // The first Play made a backup without the 9, and the next one is not due until 11 seconds
  // later.
  Clock->Step(11);
  Play(update);
  Storage->RemoveFile("halvik/local_data/storage.dat");
  Start();
  EXPECT_EQ(Local->SavedSeasonNo->Get(), 0);
  Play(update);
  EXPECT_EQ(Local->SavedSeasonNo->Get(), 9);
}

TEST_F(LocalDataManagerTest, WritesNoSecretIntoAnyFileOrLog) {
  SaveFile(*Storage, "halvik/local_data/storage.dat", std::string_view(R"({"BFPLAYER__token": "secret0"})"));
  SaveFile(*Storage, "halvik/local_data/prod2_storage.dat",
           std::string_view(R"({"BFPLAYER__token": "secret9", "BFPLAYER__saved_season_no": "4"})"));
  // With the old store detached and dropped, Start() skips its Tick, so that store gets no further
  // tick in which to write over the files prepared above.
  Core->RemoveTicker(Store.get());
  Store.reset();
  Start();
  EXPECT_EQ(Local->Token->Get(), "secret0") << "an older version's token was lost";
  Core->EventsHub->LoggingEnabled = true;  // as in development builds
  LogIn(1);
  LogIn(2);
  EXPECT_EQ(Local->SavedSeasonNo->Get(), 4);
  EXPECT_EQ(Local->Token->Get(), "secret2");
  // 20 seconds exceed the 11 between backups, so the next message also causes a backup, which the
  // search below then covers.
  Clock->Step(20);
  Play(R"({"player": {"id": 2, "gems": 5, "s_tkn": "secret of the store"}})");
  EXPECT_EQ(Live->Player->StoreToken.Value(), "secret of the store");
  Application->Quit();

  EXPECT_EQ(Logged().find("secret"), std::string::npos);
  int files = 0;
  for (const std::string& root : {Folder.Path(), Elsewhere.Path()}) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
      if (!entry.is_regular_file()) continue;
      ++files;
      std::ifstream file(entry.path(), std::ios::binary);
      const std::string text{std::istreambuf_iterator<char>(file), {}};
      EXPECT_EQ(text.find("secret"), text.npos) << entry.path();
    }
  }
  // Keeps the search from passing merely because it found no files.
  EXPECT_GE(files, 5);
}

template <class TEvent>
struct SettingsCounter : Tracked, IEventListener<TEvent> {
  explicit SettingsCounter(EventsHub& hub) { hub.Subscribe<TEvent>(this); }
  void OnEvent(TEvent& event) override {
    ++Count;
    Last = std::make_unique<TEvent>(event);
  }
  int Count = 0;
  std::unique_ptr<TEvent> Last;
};

TEST_F(LocalDataManagerTest, RaisesEventsOnSetButNotOnClear) {
  SettingsCounter<SeenItemsEventData> items(*Core->EventsHub);
  SettingsCounter<BattleUtilsEnabledEventData> utils(*Core->EventsHub);
  SettingsCounter<DailyReloadTimestampChangedEventData> reload(*Core->EventsHub);
  SettingsCounter<LocalizationChangedEvent> language(*Core->EventsHub);
  Local->SeenItems->Set({5});
  // Setting an equal value raises the event again, hence the count of 2, while ClearAll() restores
  // defaults without adding to these counts.
  Local->SeenItems->Set({5});
  Local->BattleUtilsEnabled->Set(true);
  Local->PreferredLanguage->Set("pl");
  Local->FirstGameStartEver->Set(false);
  Local->ClearAll();
  Core->Tick();
  EXPECT_EQ(items.Count, 2);
  ASSERT_TRUE(utils.Last);
  EXPECT_TRUE(utils.Last->Enabled);
  EXPECT_EQ(language.Count, 1);
  EXPECT_EQ(Data->ClientStrings->CurrentLang(), "pl");
  EXPECT_TRUE(Local->FirstGameStartEver->Get());

  LogIn(1);
  EXPECT_EQ(reload.Count, 0);
  Play(R"({"player": {"nj_ts": 100}})");
  Play(R"({"player": {"nj_ts": 200}})");
  EXPECT_EQ(reload.Count, 2);
  EXPECT_EQ(reload.Last->PreviousReloadTimestamp, 100);
}

TEST_F(LocalDataManagerTest, KeepsTheDevelopmentServerAcrossAccounts) {
  // Has to exist before Start(), because the new manager takes its default server type from it.
  const DeviceInfo forDevelopers(true, {.IsProdBuild = false});
  Start();
  EXPECT_EQ(Local->ServerType->Get(), "dev");
  Local->ServerType->Set("timeshift");
  LogIn(1);
  Core->Tick();
  // Subscribed after the first login has been processed, so Last can only come from the change to
  // account 2.
  SettingsCounter<ServerChangedEventData> server(*Core->EventsHub);
  LogIn(2);
  Core->Tick();
  EXPECT_EQ(Local->ServerType->Get(), "timeshift");
  ASSERT_TRUE(server.Last);
  EXPECT_EQ(server.Last->ServerType, "timeshift");
  EXPECT_NE(FileText("timeshift1_storage.dat"), "none");
}

TEST_F(LocalDataManagerTest, WorksWithoutLoggerAndNotifier) {
  Local = std::make_unique<LocalDataManager>(nullptr, Store,
                                             std::make_shared<CredentialStore>(Storage, Elsewhere / "key"), nullptr);
  Local->SeenItems->Set({5});
  // The manager was given no events hub, so the login does not reach it and SeenItems is not
  // switched to another account.
  LogIn(1);
  EXPECT_EQ(Local->SeenItems->Get(), LocalDataManager::ItemIds{5}) << "the current player is not tracked";
  Local->ClearPlayer();
  EXPECT_EQ(Local->SeenItems->Get(), LocalDataManager::ItemIds());
}

TEST_F(LocalDataManagerTest, ResetsChatHelloForANewPlayer) {
  EXPECT_TRUE(Local->SaidMyChatHello->Get());
  EnterGameState(std::make_shared<GameStateMaintenance>());
  Core->Tick();
  EXPECT_TRUE(Local->SaidMyChatHello->Get());
  // The flag starts as true, and of the two states entered here only GameStatePlayerCreated turns
  // it to false.
  EnterGameState(std::make_shared<GameStatePlayerCreated>());
  Core->Tick();
  EXPECT_FALSE(Local->SaidMyChatHello->Get());
}

}  // namespace
}  // namespace Zemlo
