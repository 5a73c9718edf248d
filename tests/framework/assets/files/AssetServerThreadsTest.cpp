/*
 * Runs a real game server over the packed content and downloads from it by HTTP. The constructor
 * starts the server, logs a new player in and takes the address of the assets from the answer. The
 * tests then check that the downloads are usable and that the faults the server can inject look to
 * a client like damaged, cut or hanging transfers.
 */
#include "engine/animation/Animator.h"
#include "engine/bundle/Bundle.h"
#include "engine/sound/AudioBank.h"
#include "engine/ui/Theme.h"
#include "framework/core/util/Crypto.h"
#include "framework/net/HttpClient.h"
#include "server/GameServer.h"
#include "tests/framework/assets/files/AssetFilesTest.h"

namespace Halvik {
namespace {

// Serves the game's packed content.
class AssetServerThreadsTest : public AssetFilesTest {
 protected:
  AssetServerThreadsTest() {
    // The base class has set an empty package; starting again without a content folder brings the
    // game's own content back.
    Engine::Application::Start({.DataFolder = Folder});
    Server.emplace(Server::Options{.Content = Engine::Application::ContentFolder()});
    AssetsUrl = Server->Ask(Server->CreatePlayer(), "logged/player/init").at("setup").at("assets_url");
  }

  // Turns "ui_shared" into "ui_shared_" plus digest and extension. Directory order is unspecified,
  // so the name should fit one file. A name without a match is returned as it is, which lets a
  // test ask for an unknown file.
  static std::string VersionedName(const std::string& name) {
    for (const auto& file : std::filesystem::directory_iterator(Engine::Application::ContentFolder() / "assets")) {
      if (file.path().filename().string().starts_with(name + "_")) return file.path().filename();
    }
    return name;
  }
  HttpResponse Download(const std::string& name) {
    // 16 << 20 is 16,777,216 bytes, the largest body accepted.
    return HttpClient::SendAndWait({.Url = AssetsUrl + "/" + VersionedName(name), .MaxResponseSize = 16 << 20});
  }

  std::optional<Server::GameServer> Server;
  std::string AssetsUrl;
};

TEST_F(AssetServerThreadsTest, ServesAPlayableBundleAndABankAtTheAnnouncedAddress) {
  EXPECT_EQ(AudioBank::Read(Download("wheel_fortune_music").Body)->Events.size(), 1u);
  EXPECT_EQ(Download("unknown").StatusCode, 404);

  Theme::Load(Engine::Application::ContentFolder() / "theme.json");
  const auto assets = Bundle::Open("chest", Download("chest_wooden_opening").Body)->LoadAllAssets();
  ASSERT_EQ(assets.size(), 1u);
  SceneObject& chest = dynamic_cast<SceneObject&>(*assets[0]).Clone();
  // 60 frames of 1/60 second give the animation one second to reach its final state.
  for (int frame = 0; frame < 60; ++frame) Frame();
  EXPECT_EQ(chest.GetComponent<Animator>()->CurrentState(), "open");
}

TEST_F(AssetServerThreadsTest, CorruptsTruncatesAndStallsDownloads) {
  const std::string whole = Download("ui_shared").Body;
  EXPECT_EQ(VersionedName("ui_shared"), "ui_shared_" + Crypto::GenerateMd5(whole) + ".bundle");

  Server->Faults.CorruptDownloads("ui_shared");
  const HttpResponse corrupted = Download("ui_shared");
  // Corruption keeps the status and the size, so only the content, or its digest, gives it away.
  EXPECT_TRUE(corrupted.IsSuccess());
  EXPECT_EQ(corrupted.Body.size(), whole.size());
  EXPECT_NE(corrupted.Body, whole);

  Server->Faults.TruncateDownloads("ui_shared");
  EXPECT_FALSE(Download("ui_shared").IsSuccess());

  Server->Faults.StallDownloads("ui_shared");
  HttpClient client(Core->Dispatcher);
  const HttpCall stalled = client.Send({.Url = AssetsUrl + "/" + VersionedName("ui_shared")});
  // The corrupted and the truncated download count as well, so 3 means that the stalled one has
  // reached the server.
  ASSERT_TRUE(FramesUntil([&] { return Server->Faults.FaultyDownloads() == 3; }));
  EXPECT_TRUE(Download("wheel_fortune_music").IsSuccess());
  // A frame runs first so that a response already waiting for the main thread would be delivered
  // before the check.
  Frame();
  EXPECT_TRUE(stalled.Response.IsPending());
  // Closing the server ends the hanging transfer, and the call must settle as a failure.
  Server.reset();
  ASSERT_TRUE(FramesUntil([&] { return !stalled.Response.IsPending(); }));
  EXPECT_FALSE(stalled.Response.Get().IsSuccess());
}

}  // namespace
}  // namespace Halvik
