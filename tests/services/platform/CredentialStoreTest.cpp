/*
 * Tests a store of named secrets whose file can be read only with a key kept in another folder.
 * Open builds a new store for each call, so a value gets from one call to the next only through
 * the disk. Failures are produced with a wrong key, a changed byte, a blocked temporary file and a
 * simulated disk without free space.
 */
#include "engine/base/File.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "services/platform/CredentialStore.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

class CredentialStoreTest : public CoreTest {
 protected:
  CredentialStore Open(std::string_view key = "config/game/key") { return {Storage, Elsewhere / key}; }

  TemporaryFolder Elsewhere;
};

TEST_F(CredentialStoreTest, PersistsSecretsWithAnOwnerOnlyKey) {
  EXPECT_TRUE(Open().Keep("token", "abc"));
  EXPECT_TRUE(Open().Keep("password", ""));
  EXPECT_TRUE(Open().Delete("unknown"));
  EXPECT_EQ(Open().Read("token"), "abc");
  // An empty secret is a stored value and differs from a missing one, which reads as nullopt.
  EXPECT_EQ(Open().Read("password"), "");
  EXPECT_TRUE(Open().Delete("token"));
  EXPECT_EQ(Open().Read("token"), std::nullopt);

  namespace fs = std::filesystem;
  EXPECT_EQ(fs::status(Elsewhere / "config/game/key").permissions(), fs::perms::owner_read | fs::perms::owner_write);
  EXPECT_EQ(fs::status(Elsewhere / "config/game").permissions(), fs::perms::owner_all);
  // The key is the only entry, so writing it leaves no temporary file behind.
  EXPECT_EQ(std::distance(fs::directory_iterator(Elsewhere / "config/game"), {}), 1);
}

TEST_F(CredentialStoreTest, MovesAnUnreadableFileAside) {
  EXPECT_FALSE(Open().IsUnreadable());
  Open().Keep("token", "abc");
  EXPECT_FALSE(Open().IsUnreadable());
  EXPECT_EQ(Open("other").Read("token"), std::nullopt);
  EXPECT_TRUE(Open("other").IsUnreadable());
  // Moving the file back proves that the wrong key only set it aside: with the right key its
  // content is intact.
  ASSERT_TRUE(Storage->MoveFile(CredentialStore::UnreadablePath, CredentialStore::FilePath, true));
  EXPECT_EQ(Open().Read("token"), "abc");

  std::vector<std::byte> changed = *LoadFile(*Storage, CredentialStore::FilePath);
  changed.back() ^= std::byte{1};
  SaveFile(*Storage, CredentialStore::FilePath, changed);
  Logged();
  EXPECT_EQ(Open().Read("token"), std::nullopt);
  EXPECT_NE(Logged().find("[ERROR] [CREDENTIALS] cannot read stored credentials"), std::string::npos);
}

TEST_F(CredentialStoreTest, TwoKeysTakeTurns) {
  Open().Keep("token", "first");
  EXPECT_EQ(Open("other").Read("token"), std::nullopt);
  // Each key finds the file it fits, whether that is the current one or the one set aside, so
  // neither store destroys the secret of the other.
  EXPECT_EQ(Open().Read("token"), "first");
  Open("other").Keep("token", "second");
  EXPECT_FALSE(Open("other").IsUnreadable());
  EXPECT_EQ(Open().Read("token"), "first");
  EXPECT_EQ(Open("other").Read("token"), "second");
}

TEST_F(CredentialStoreTest, KeepsASecretInMemoryWhenWritingFails) {
  // /dev/null is not a directory, so no key can be created below it. Without a key nothing may be
  // written, and the secret lasts only as long as this object.
  CredentialStore store(Storage, "/dev/null/key");
  EXPECT_FALSE(store.ReserveSpace());
  EXPECT_FALSE(store.Keep("token", "abc"));
  EXPECT_EQ(store.Read("token"), "abc");
  EXPECT_FALSE(Storage->FileExists(CredentialStore::FilePath));
}

TEST_F(CredentialStoreTest, RetriesAFailedWriteLaterAndOnQuit) {
  // A directory in the place of the temporary file makes every write fail.
  const std::filesystem::path obstacle = Storage->GetAbsolutePath(CredentialStore::FilePath) + ".new";
  const auto store = CredentialStore::Create(*Core, Elsewhere / "config/game/key");
  const auto keepWhileWritesFail = [&](const std::string& token) {
    std::filesystem::create_directories(obstacle / "content");
    EXPECT_FALSE(store->Keep("token", token));
    Clock->Step(5);
    // This retry fails as well and starts the wait anew. That is why the next tick, at the same
    // time, does nothing although the obstacle is gone, and the one five seconds later succeeds.
    Core->Tick();
    std::filesystem::remove_all(obstacle);
  };

  keepWhileWritesFail("first");
  Core->Tick();
  EXPECT_EQ(Open().Read("token"), std::nullopt) << "a full disk is not tried in every frame";
  Clock->Step(5);
  Core->Tick();
  EXPECT_EQ(Open().Read("token"), "first");

  keepWhileWritesFail("second");
  // Quitting writes at once, without the wait that a tick observes.
  Application->Quit();
  EXPECT_EQ(Open().Read("token"), "second");
}

// The free space is shared by the whole process, so the destructor restores it even when a failed
// ASSERT leaves the test early.
struct FullDisk {
  FullDisk() { SimulatedDisk::FreeBytes = 0; }
  ~FullDisk() { SimulatedDisk::FreeBytes = SimulatedDisk::Unlimited; }
};

TEST_F(CredentialStoreTest, ForgetsACredentialOnAFullDisk) {
  for (const char* name : {"token", "other"}) ASSERT_TRUE(Open().Keep(name, "abc"));
  const FullDisk disk;
  EXPECT_TRUE(Open().Delete("token"));
  EXPECT_EQ(Open().Read("token"), std::nullopt);
  EXPECT_EQ(Open().Read("other"), "abc");
}

TEST_F(CredentialStoreTest, AReservedCredentialIsStoredOnAFullDisk) {
  const FullDisk disk;
  CredentialStore store = Open();
  EXPECT_FALSE(store.ReserveSpace());
  SimulatedDisk::FreeBytes = SimulatedDisk::Unlimited;
  EXPECT_TRUE(store.ReserveSpace());
  // The space reserved above must outlast a tick and then hold the 1000 characters, though the
  // disk has no free byte left.
  SimulatedDisk::FreeBytes = 0;
  Clock->Step(5);
  store.Tick();
  const std::string token(1000, 't');
  EXPECT_TRUE(store.Keep("token", token));
  EXPECT_TRUE(store.Keep("token", token)) << "nothing has to be written";
  EXPECT_EQ(Open().Read("token"), token);
}

}  // namespace
}  // namespace Halvik
