/*
 * Takes one device through two accounts and a restart. The first account is linked to a platform
 * id, a second player is created on the same client, and the link then leads back to the first.
 * Seen chests must follow the account, the preferred language stays with the device, and no token
 * may be readable in the client's files.
 */
#include <fstream>

#include "game/flow/player/SocialActions.h"
#include "game/model/Root.h"
#include "game/net/StartRequests.h"
#include "tests/game/flow/GameFixture.h"

namespace Zemlo {
namespace {

struct TwoAccountsTest : GameTest {
  LocalDataManager& Local() const { return *Phone->Game.LocalData; }
  std::int64_t PlayerId() const { return Live().Player->GetId(); }

  // Returns the client's files that contain the text unencrypted.
  std::string FilesWith(const std::string& text) const {
    // The found paths are joined with spaces, so an empty result means that no file matched and a
    // failed check names the files.
    std::string found;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(Folder.Path())) {
      if (!entry.is_regular_file()) continue;
      std::ifstream file(entry.path(), std::ios::binary);
      const std::string content{std::istreambuf_iterator<char>(file), {}};
      if (content.find(text) != content.npos) found += entry.path().string() + " ";
    }
    return found;
  }
};

TEST_F(TwoAccountsTest, StaySeparateOnOneDevice) {
  LogIn();
  Services::Core()->EventsHub->LoggingEnabled = true;  // as in development builds
  const std::int64_t ann = PlayerId();
  const std::string annsToken = Local().Token->Get();
  bool isLinked = false;
  Play().SocialActions->SetPlatformId({.FacebookId = "ann"}, [&](bool isSuccess) { isLinked = isSuccess; });
  ASSERT_TRUE(FramesUntil([&] { return isLinked; }));
  Local().SeenChests->Set({11});
  Local().PreferredLanguage->Set("pl");

  ASSERT_TRUE(IsAnswered(Phone->Game.Client->Send(Messages::CreatePlayerMessage())));
  // The new token shows that the client has switched accounts; reading bobsToken earlier would
  // yield Ann's.
  ASSERT_TRUE(FramesUntil([&] { return Local().Token->Get() != annsToken; }));
  const std::string bobsToken = Local().Token->Get();
  EXPECT_NE(Local().PlayerId->Get(), ann);
  EXPECT_EQ(Local().SeenChests->Get(), LocalDataManager::Ids());
  EXPECT_EQ(Local().PreferredLanguage->Get(), "pl");
  Local().SeenChests->Set({22});

  bool isBack = false;
  Play().SocialActions->LoginByPlatformId({.FacebookId = "ann"}, [&](bool isSuccess) { isBack = isSuccess; });
  // Success of the callback is not enough: the stored id must also be Ann's before her chests are
  // compared.
  ASSERT_TRUE(FramesUntil([&] { return isBack && Local().PlayerId->Get() == ann; }));
  EXPECT_EQ(Local().SeenChests->Get(), LocalDataManager::Ids{11});

  EndGame();
  EXPECT_EQ(FilesWith(annsToken), "");
  EXPECT_EQ(FilesWith(bobsToken), "");
  StartGame();
  ASSERT_TRUE(FramesUntil([&] { return IsLoggedIn(); }));
  EXPECT_EQ(PlayerId(), ann);
  EXPECT_EQ(Local().SeenChests->Get(), LocalDataManager::Ids{11});
  EXPECT_EQ(FilesWith(Local().Token->Get()), "");
}

}  // namespace
}  // namespace Zemlo
