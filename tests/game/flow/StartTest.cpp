#include "framework/core/ServiceLocator.h"
#include "game/model/Root.h"
#include "tests/game/flow/GameFixture.h"

namespace Zemlo {
namespace {

struct StartTest : GameTest {};

TEST_F(StartTest, TheFirstStartMakesAPlayerAndTheSecondFindsHim) {
  StartGame();
  ASSERT_TRUE(FramesUntil([&] { return IsLoggedIn(); })) << Phone->Shell.TakeStates();
  Frame();
  EXPECT_EQ(Phone->Shell.TakeStates(), "StaticDataDownloading StaticDataDownloaded PlayerCreated PlayerLoggedIn");
  const std::int64_t id = Live().Player->GetId();
  EXPECT_GT(id, 0);

  EndGame();
  StartGame();
  ASSERT_TRUE(FramesUntil([&] { return IsLoggedIn(); })) << Phone->Shell.TakeStates();
  Frame();
  EXPECT_EQ(Phone->Shell.TakeStates(), "PlayerLoggedIn");
  EXPECT_EQ(Live().Player->GetId(), id);
}

}  // namespace
}  // namespace Zemlo
