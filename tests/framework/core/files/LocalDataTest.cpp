/*
 * Tests the store that keeps settings as strings in one JSON file. A saved value can be loaded at
 * once, but the file is written later, on a tick or on quit. The tests therefore read the raw file
 * or open a second store on it to see what reached the disk. The last test does this against a
 * child process that is stopped and killed while saving.
 */
#include <csignal>
#include <random>
#include <thread>

#include <sys/prctl.h>
#include <sys/stat.h>
#include <sys/wait.h>

#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "framework/core/files/LocalDataSetting.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

class LocalDataTest : public CoreTest {
 protected:
  std::shared_ptr<JsonFileLocalDataStorage> Open() {
    return JsonFileLocalDataStorage::Create(*Core, "P", "local_data/storage.dat");
  }
  std::string FileText(const std::string& name = "storage.dat") {
    std::exception_ptr error;
    return LoadFile(*Storage, "halvik/local_data/" + name, error).value_or("none");
  }
};

TEST_F(LocalDataTest, WritesAFramesChangesTogetherAsStrings) {
  const auto store = Open();
  LocalDataGroup group(Core->Logger, "G", store);
  int calls = 0;
  const auto number = group.Create<std::int32_t>("t", 3, [&](auto& setting) { calls += setting.Get(); });
  const auto list = group.Create<std::vector<std::string>>("list");
  EXPECT_EQ(number->Get(), 3);
  number->Modify([](std::int32_t old) { return old + 2; });
  list->Modify([](auto& items) { items.push_back("a"); });
  store->Save("name", std::string("abc"));
  // The callback ran once, with 3 + 2 = 5. A call at creation would have added the default 3.
  EXPECT_EQ(calls, 5);
  EXPECT_FALSE(Storage->FileExists("halvik/local_data/storage.dat"));
  Core->Tick();
  // A key is the store's prefix, the group, two underscores and the tag: P, G, __, t. Even the
  // list is a string, holding JSON of its own.
  EXPECT_EQ(FileText(), "{\n  \"PG__list\": \"[\\\"a\\\"]\",\n  \"PG__t\": \"5\",\n  \"Pname\": \"abc\"\n}");

  const auto reopened = Open();
  EXPECT_EQ(reopened->Load<std::int32_t>("G__t"), 5);
  EXPECT_EQ(reopened->Load<std::string>("G__t"), "5");
  EXPECT_EQ(reopened->Load<std::string>("name"), "abc");
  EXPECT_EQ(reopened->Load<std::vector<std::string>>("G__list"), std::vector<std::string>{"a"});
  Logged();
  EXPECT_EQ(reopened->Load<std::int32_t>("name", 7), 7);
  const std::string logged = Logged();
  EXPECT_TRUE(logged.ends_with("[WARNING] [JSON_STORAGE] cannot load setting Pname of type Int32\n"));
  EXPECT_EQ(logged.find("abc"), std::string::npos) << logged;

  group.DeleteAll();
  EXPECT_EQ(number->Get(), 3);
  store->Tick();
  EXPECT_EQ(FileText(), "{\n  \"Pname\": \"abc\"\n}");
}

template <class T>
void ExpectKept(ILocalDataStorage& store, const T& value) {
  store.Save("value", value);
  EXPECT_EQ(store.Load<T>("value"), value) << store.Load<std::string>("value");
}

TEST_F(LocalDataTest, RoundTripsValuesOfManyTypes) {
  const auto store = Open();
  ExpectKept(*store, INT64_MIN);
  ExpectKept(*store, 0.1);
  ExpectKept(*store, std::string("a \"b\" \n \u0142"));
  ExpectKept(*store, std::optional<std::int32_t>());
  ExpectKept(*store, std::map<std::int64_t, std::string>{{-5, "token"}, {INT64_MAX, ""}});
  ExpectKept(*store, std::map<std::string, std::vector<bool>>{{"a", {true, false}}, {"b", {}}});
}

TEST_F(LocalDataTest, SavesPendingChangesOnQuit) {
  const auto store = Open();
  store->Save("key", true);
  Application->Quit();
  EXPECT_EQ(FileText(), "{\n  \"Pkey\": \"true\"\n}");
}

TEST_F(LocalDataTest, BacksUpAnUnreadableFileWithoutLoggingItsContent) {
  for (const char* broken :
       {"[\"secret\"]", "{\"Pa\": \"secret\", ", "{\"Pa\": {\"token\": \"secret\"}}", "secret", "null"}) {
    SaveFile(*Storage, "halvik/local_data/storage.dat", std::string_view(broken));
    Logged();
    const auto store = Open();
    const std::string logged = Logged();
    // The word null is valid JSON, so it gets past the parser and has a message of its own. It is
    // the one sample that begins with n.
    const std::string why =
        *broken == 'n' ? "data deserialized, but it is null: " : "cannot deserialize json storage: ";
    EXPECT_NE(logged.find("[ERROR] [JSON_STORAGE] " + why), std::string::npos) << broken;
    EXPECT_EQ(logged.find("secret"), std::string::npos) << logged;
    EXPECT_EQ(store->Load<std::string>("a", "none"), "none");
    Core->Tick();
    EXPECT_EQ(FileText(), "{}");
    // The name has the same number in each round, so a backup has to replace the one from the
    // round before.
    EXPECT_EQ(FileText("_backup_1700000000_storage.dat"), broken);
    // Otherwise this store would keep ticking in the next round, beside the new one for the same
    // file.
    Core->RemoveTicker(store.get());
  }
}

TEST_F(LocalDataTest, DoesNotOverwriteAnUnreadableFileUntilItIsBackedUp) {
  const std::string backup = "halvik/local_data/_backup_1700000000_storage.dat";
  SaveFile(*Storage, "halvik/local_data/storage.dat", std::string_view("broken"));
  Storage->CreateDirectory(backup);  // blocks the backup
  const auto store = Open();
  Core->Tick();
  EXPECT_EQ(FileText(), "broken");
  Storage->RemoveDirectory(backup, false);
  Clock->Step(5);
  Core->Tick();
  EXPECT_EQ(FileText(), "{}");
  EXPECT_EQ(FileText("_backup_1700000000_storage.dat"), "broken");
}

TEST_F(LocalDataTest, AnInvalidValueDoesNotAffectOtherSettings) {
  SaveFile(*Storage, "halvik/local_data/storage.dat", std::string_view(R"({"Pnone": null, "Ptoken": "kept"})"));
  // The text ends with the first byte of a two-byte UTF-8 character. After loading, a replacement
  // stands in its place.
  Open()->Save("name", std::string("cut \xC5"));
  Core->Tick();
  const auto reopened = Open();
  EXPECT_EQ(reopened->Load<std::string>("none", "default"), "default");
  EXPECT_EQ(reopened->Load<std::string>("name"), "cut |");
  EXPECT_EQ(reopened->Load<std::string>("token"), "kept");
}

TEST_F(LocalDataTest, RestoresAllOrSomeTagsFromABackup) {
  const auto store = Open();
  LocalDataGroup group(Core->Logger, "G", store);
  const auto setting = group.Create<std::int32_t>("a");
  setting->Set(1);
  store->Save("b", 1);
  store->MakeBackupFile("safe");
  setting->Set(2);
  store->Save("b", 2);
  store->Save("G__new", 2);
  store->LoadBackupFile("missing");
  EXPECT_EQ(store->Load<std::int32_t>("G__a"), 2);

  group.DeleteAll();
  store->LoadBackupFile("safe", "G__");
  // The group's tag comes back, b keeps 2 because it lies outside the prefix, and G__new is not in
  // the backup, so it loads as 0.
  EXPECT_EQ(setting->Get(), 1);
  EXPECT_EQ(store->Load<std::int32_t>("b"), 2);
  EXPECT_EQ(store->Load<std::int32_t>("G__new"), 0);
  store->LoadBackupFile("safe");
  EXPECT_EQ(store->Load<std::int32_t>("b"), 1);
}

TEST_F(LocalDataTest, RetriesAFailedSave) {
  const auto store = Open();
  store->Save("a", 1);
  Core->Tick();
  std::filesystem::create_symlink("/dev/full", Folder / "halvik/local_data/storage.dat.new");
  store->Save("a", 2);
  Core->Tick();
  // The second tick changes nothing yet, since a retry waits for the clock to move on.
  Core->Tick();
  EXPECT_EQ(FileText(), "{\n  \"Pa\": \"1\"\n}");
  Clock->Step(5);
  Core->Tick();
  EXPECT_EQ(FileText(), "{\n  \"Pa\": \"2\"\n}");
}

// A child process that saves in a loop. Each save stores a number twice, around enough text to make a partial write
// likely.
class Saver {
 public:
  // The constructor returns in the parent only. In the child it goes on into the endless loop
  // below.
  explicit Saver(const std::shared_ptr<FileStorage>& files) : _process(fork()) {
    if (_process < 0) throw std::system_error(errno, std::generic_category(), "fork");
    if (_process != 0) return;
    // Ends the child if the test process dies, since no destructor would run to kill it then.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    JsonFileLocalDataStorage store(LoggerFor("TEST"), files, std::make_shared<UnixTimeProvider>(), "", "settings");
    // Continues from the saved number, so the values keep growing from one child to the next.
    for (auto number = store.Load<std::int64_t>("a") + 1;; ++number) {
      store.Save("a", number);
      store.Save("filling", std::string(20'000, 'x'));
      store.Save("z", number);
      store.Tick();
    }
  }
  ~Saver() { Send(SIGKILL); }

  void Send(int signal) {
    kill(_process, signal);
    // WUNTRACED makes the wait return for a stopped child as well as for a dead one, so the files
    // hold still while the caller reads them. A resumed child is in neither state, so waiting for
    // it could block.
    if (signal != SIGCONT) waitpid(_process, nullptr, WUNTRACED);
  }

 private:
  pid_t _process;
};

TEST(LocalDataKill, AlwaysLeavesTheOldOrTheNewSettings) {
  Console::SetTerminalLevel(LogType::Warning);
  TemporaryFolder folder;
  const auto files = std::make_shared<FileStorage>(folder.Path());
  std::minstd_rand random(1);
  std::int64_t last = 0;
  // Opens the file afresh and requires the two copies of the number to be equal and not below the
  // last sample. Without a file both are 0.
  auto expectWhole = [&] {
    JsonFileLocalDataStorage store(LoggerFor("TEST"), files, std::make_shared<UnixTimeProvider>(), "", "settings");
    const auto number = store.Load<std::int64_t>("a");
    EXPECT_GE(number, last);
    EXPECT_EQ(number, store.Load<std::int64_t>("z"));
    last = number;
  };
  for (int kills = 0; kills < 20 && !HasFailure(); ++kills) {
    {
      Saver saver(files);
      // A stopped process leaves the same files as a killed one, but can be resumed for another sample. A busy machine
      // needs more stops before the saver makes progress.
      const std::int64_t before = last;
      // Makes at least 50 stops, and more until the number has grown by 2. Over 20 children that
      // adds up to 40 or more, well above the 20 checked at the end.
      for (int stops = 0; (stops < 50 || last < before + 2) && !HasFailure(); ++stops) {
        // The random pause, under a millisecond, lets the stops fall at different points of a
        // save.
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 1000));
        saver.Send(SIGSTOP);
        expectWhole();
        saver.Send(SIGCONT);
      }
    }
    // The saver's destructor has killed the child and waited for it, so this checks what a real
    // kill leaves.
    expectWhole();
  }
  Console::SetTerminalLevel(LogType::Log);
  EXPECT_GT(last, 20);
}

}  // namespace
}  // namespace Halvik
