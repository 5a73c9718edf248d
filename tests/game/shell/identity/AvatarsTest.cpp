/*
 * Checks how avatars get their pictures: downloaded, shared between avatars of one player, stored
 * on the device, and replaced when damaged or outdated. An avatar shows the default sprite until
 * its picture arrives, and the tests take this as the sign that nothing has come yet. Faults set
 * on the test server spoil or refuse transfers, and a separate Peer acts as picture host where one
 * request has to hang. The last tests upload the player's own picture and tap avatars.
 */
#include "engine/base/File.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"
#include "engine/frame/Time.h"
#include "engine/template/Templates.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/graphic/Image.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "game/model/session/Setup.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/identity/UserAvatars.h"
#include "tests/framework/net/Peer.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class AvatarsTest : public ShellTest {
 protected:
  AvatarsTest() { UseBlankPanel(PanelType::HeroPreview); }

  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("IdentityServices", &canvas);
    Root = &canvas;
  }

  UserAvatar& NewAvatar(std::int64_t playerId) {
    auto& avatar = *Templates::Create("UserAvatar", Root.Get()).GetComponent<UserAvatar>();
    Show(avatar, playerId);
    return avatar;
  }
  static void Show(UserAvatar& avatar, std::int64_t playerId) {
    avatar.Setup(UserAvatarConfig(playerId, /*showLevel=*/false, /*showOnline=*/false));
  }
  // Returns a reference to the image's current sprite, so a caller who wants to compare with it
  // later has to copy it.
  static const std::shared_ptr<Sprite>& PictureOf(const UserAvatar& avatar) {
    return avatar.Host().Find("picture")->GetComponent<Image>()->CurrentSprite();
  }
  static bool ShowsDefault(const UserAvatar& avatar) {
    return PictureOf(avatar) == Sprites::Find("frames/avatar_default");
  }
  // A sprite other than the default ends the wait, so the picture for bots would count as well.
  bool WaitForPicture(const UserAvatar& avatar) {
    return FramesUntil([&] { return !ShowsDefault(avatar); });
  }
  // Picks from the guild's other members, in the order of the member map. It needs a login and at
  // least index + 1 such members.
  std::int64_t Member(int index) const {
    std::vector<std::int64_t> ids;
    for (const auto& [id, member] : MyGuild()->Members->Value()) {
      if (id != MyId()) ids.push_back(id);
    }
    return ids[static_cast<std::size_t>(index)];
  }
  // A folder that cannot be listed counts as one without pictures.
  std::vector<std::string> StoredPictures() const {
    return Phone->Core->FileStorage->GetAllFilesInDirectory("user_avatars", false).value_or(std::vector<std::string>());
  }

  Ref<SceneObject> Root;
};

TEST_F(AvatarsTest, APictureIsDownloadedOnceAndThenReadFromTheDevice) {
  LogIn();
  const std::int64_t player = Member(0);
  Server->Faults.CorruptDownloads("/avatar/");
  UserAvatar* avatars[] = {&NewAvatar(player), &NewAvatar(player), &NewAvatar(player)};
  ASSERT_TRUE(FramesUntil([&] { return Server->Faults.FaultyDownloads() > 0; }));
  // Leaves time for further attempts, so that the count below also rules out an immediate retry
  // after the spoiled download.
  Pass(5);
  EXPECT_EQ(Server->Faults.FaultyDownloads(), 1) << "the avatars share one download";
  for (const UserAvatar* avatar : avatars) EXPECT_TRUE(ShowsDefault(*avatar));

  // A later update of the game's data tries again.
  Server->Faults.Clear();
  const auto isLoadedAfterAnUpdate = [&](UserAvatar* avatar) {
    // Each attempt lets time pass and then hands the avatar the guild data, as an update from the
    // server would.
    Skip(31);
    avatar->OnEvent(*Live().Guilds);
    return !ShowsDefault(*avatar);
  };
  for (UserAvatar* avatar : avatars) ASSERT_TRUE(FramesUntil([&] { return isLoadedAfterAnUpdate(avatar); }));
  EXPECT_EQ(PictureOf(*avatars[0]), PictureOf(*avatars[2]));
  EXPECT_EQ(StoredPictures().size(), 1);

  // Downloads fail from here on, so after the new login the picture can come only from the stored
  // file.
  Server->Faults.FailHttp("/avatar/", 500);
  LogIn();
  EXPECT_TRUE(WaitForPicture(NewAvatar(player)));
}

TEST_F(AvatarsTest, PicturesThatAnOutageKeptAwayArriveWithTheConnection) {
  LogIn();
  Server->Faults.CorruptDownloads("/avatar/");
  const UserAvatar& avatar = NewAvatar(Member(0));
  ASSERT_TRUE(FramesUntil([&] { return Server->Faults.FaultyDownloads() > 0; }));
  Pass(5);
  Server->Faults.Clear();
  const double start = Time::UnscaledNow();
  // The test sends the avatar no event. The return of the connection has to start the new
  // download, and soon enough for the limit below.
  Server->Faults.CutConnections();
  EXPECT_TRUE(WaitForPicture(avatar));
  EXPECT_LT(Time::UnscaledNow(), start + 20);
}

TEST_F(AvatarsTest, ADamagedFileIsReplacedAndOldPicturesAreRemoved) {
  LogIn();
  const std::int64_t player = Member(0);
  const std::string id = std::to_string(player);
  const auto timestamp = std::to_string(MyGuild()->Members->GetMember(player)->AvatarTimestamp.Value());
  IFileStorage& storage = *Phone->Core->FileStorage;
  // Three files are prepared: a damaged one under the current timestamp, an older one of the same
  // player, and one of a player whose id merely ends in the same digits, as 142 does for 42. The
  // last must survive the removal of old pictures.
  SaveFile(storage, "user_avatars/" + id + "_" + timestamp + ".png",
           ReadFile("tests/support/hostile/endless.png").value());
  SaveFile(storage, "user_avatars/" + id + "_5.png", "an old picture");
  SaveFile(storage, "user_avatars/1" + id + "_5.png", "another player's picture");
  EXPECT_TRUE(WaitForPicture(NewAvatar(player)));
  EXPECT_FALSE(storage.FileExists("user_avatars/" + id + "_5.png"));
  // The replaced picture and the other player's file are left.
  EXPECT_EQ(StoredPictures().size(), 2);
}

TEST_F(AvatarsTest, APictureThatNeverArrivesDoesNotDelayTheOthers) {
  const std::string picture = Picture(8, 8, {1, 2, 3, 255}).EncodePng();
  LogIn();
  Peer host;
  // The address set below puts the player's id directly after the slash, which is how the host
  // recognises the first member's request and leaves it unanswered.
  host.OnHttp = [&, slow = "/" + std::to_string(Member(0))](const Peer::Request& request, Peer::Response& response) {
    if (request.target().starts_with(slow)) host.HoldOn();
    response.body() = picture;
  };
  Live().Setup->AvatarUrl.Update(host.Url("http", "/{0}"));
  const UserAvatar& stuck = NewAvatar(Member(0));
  EXPECT_TRUE(WaitForPicture(NewAvatar(Member(1))));
  EXPECT_TRUE(ShowsDefault(stuck));
}

TEST_F(AvatarsTest, AReusedAvatarNeverShowsThePreviousPlayer) {
  LogIn();
  UserAvatar& avatar = NewAvatar(Member(0));
  ASSERT_TRUE(WaitForPicture(avatar));
  Show(avatar, Member(1));
  EXPECT_TRUE(ShowsDefault(avatar));
  // Changes the player again before the picture of Member(1) was awaited. If that picture arrives
  // late, it must not end up in this avatar.
  Show(avatar, Member(2));
  ASSERT_TRUE(WaitForPicture(avatar));
  // The new avatar gets no frames to load in, so a picture that is already loaded has to be there
  // at once.
  EXPECT_EQ(PictureOf(avatar), PictureOf(NewAvatar(Member(2))));

  Show(avatar, -3);
  EXPECT_EQ(PictureOf(avatar), Sprites::Find("frames/avatar_bot"));
  // The id 0 is ignored: the avatar keeps the configuration of the bot. An absent configuration,
  // in contrast, resets it to the default picture.
  Show(avatar, 0);
  EXPECT_EQ(avatar.Config()->Id(), -3);
  avatar.Setup(std::nullopt);
  EXPECT_TRUE(ShowsDefault(avatar));
}

TEST_F(AvatarsTest, ThePlayersOwnPictureIsUploadedAndShown) {
  // Exchanges the leading "ws" of the address for "http" and keeps the rest, so "wss" turns into
  // "https".
  const std::string http = "http" + Settings->Servers[0].WebService.substr(2) + "/";
  Settings->Servers[0].Http = Settings->Servers[1].Http = http;
  LogIn();
  UserAvatar& mine = NewAvatar(MyId());
  std::string states;
  auto& avatars = *GameServices::GetService<UserAvatars>();
  // Records the calls in order. The upload begins with a sprite; a successful one ends without,
  // while the refused one further down ends with a sprite.
  avatars.SetOnAvatarUploaded([&](bool isUploading, const std::shared_ptr<Sprite>& sprite) {
    states += (isUploading ? "uploading " : "done ") + std::string(sprite ? "picture " : "");
    mine.OnEvent(*Live().Player);  // an update that does not announce the picture yet
  });
  avatars.OnAvatarTextureLoaded(std::make_shared<Texture>(Picture(1024, 768, {200, 30, 40, 255})));
  avatars.GetAvatar(MyId(), mine);
  // This has to be a copy. A reference would follow the image, and the wait below would compare
  // the sprite with itself.
  const auto chosen = PictureOf(mine);
  EXPECT_FALSE(ShowsDefault(mine)) << "shown at once";
  ASSERT_TRUE(FramesUntil([&] { return PictureOf(mine) != chosen; }));
  EXPECT_FALSE(ShowsDefault(mine)) << "replaced by the downloaded one";
  EXPECT_EQ(states, "uploading picture done ");
  // The 1024 by 768 picture comes back from the server as a square of 256, with its colour
  // unchanged.
  EXPECT_EQ(PictureOf(mine)->Size(), Vector2(256, 256));
  EXPECT_EQ(PictureOf(mine)->Page()->Pixels()->At(9, 9), (Pixel{200, 30, 40, 255}));

  states.clear();
  Server->Faults.FailHttp("uploadavatar", 403);
  avatars.OnAvatarTextureLoaded(std::make_shared<Texture>(Picture(20, 40, {1, 2, 3, 255})));
  EXPECT_TRUE(FramesUntil([&] { return states == "uploading picture done "; })) << states;
}

TEST_F(AvatarsTest, ATapOpensTheProfileOfAPlayerButNotOfABot) {
  LogIn();
  // A negative id is a bot, so the tap must leave the home screen alone on the stack.
  NewAvatar(-3).ShowHero();
  EXPECT_EQ(Stack(), "Main");
  NewAvatar(Member(0)).ShowHero();
  WaitForPanel(PanelType::HeroPreview);
}

}  // namespace
}  // namespace Zemlo
