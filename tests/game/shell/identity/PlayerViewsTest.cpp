/*
 * Checks the avatar view, the online check and the country flags inside a logged-in test game. The
 * scene hook creates the identity services and then the avatar. The tests change guild or player
 * data, set the avatar up and read the outcome from the screen by object path. Another guild
 * member plays the observed player, so the checks do not depend on what holds for the player's own
 * account.
 */
#include <algorithm>
#include <fstream>

#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "game/config/season/Divisions.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/model/player/PlayersInfo.h"
#include "game/model/session/Answers.h"
#include "game/shell/identity/CountryFlags.h"
#include "game/shell/identity/OnlineMarkers.h"
#include "game/shell/identity/UserAvatar.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class PlayerViewsTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("IdentityServices", &canvas);
    Avatar = Templates::Create("UserAvatar", &canvas).GetComponent<UserAvatar>();
  }
  // Takes the first guild member with another id than the player's own, so it needs a finished
  // login. It gives null if the player is alone in the guild, and the tests use the result without
  // a check.
  std::shared_ptr<GuildMember> AnyMember() const {
    for (const auto& [id, member] : MyGuild()->Members->Value()) {
      if (id != MyId()) return member;
    }
    return nullptr;
  }
  static OnlineMarkers& Markers() { return *GameServices::GetService<OnlineMarkers>(); }

  Ref<UserAvatar> Avatar;
};

TEST_F(PlayerViewsTest, TheLevelIsLimitedToTheDivisionsCapOnlyWhereAsked) {
  LogIn();
  const auto member = AnyMember();
  member->Level.Update(63);
  MyGuild()->Division.Update(6);
  const std::int32_t cap = Phone->Game.DataProvider->StaticData->DivisionSettings->GetCap(6);
  // The cap has to lie strictly between 0 and 63, or the limited and the unlimited text could not
  // be told apart below.
  ASSERT_TRUE(cap > 0 && cap < 63) << cap;
  const auto levelWith = [&](bool checksCap, const char* setting) {
    Phone->Game.DataProvider->StaticData->GameSettings->ProcessLine(setting);
    // Emptying the avatar first makes the text come from the new setup and not from the case
    // before. The cap shows only when both the setting and the config ask for it.
    Avatar->Setup(std::nullopt);
    Avatar->Setup(UserAvatarConfig(member->Id, true, false, true, checksCap));
    return TextAt("UserAvatar/levelText");
  };
  EXPECT_EQ(levelWith(true, "division_limits_enabled,1"), std::to_string(cap));
  EXPECT_EQ(levelWith(false, "division_limits_enabled,1"), "63");
  EXPECT_EQ(levelWith(true, "division_limits_enabled,0"), "63");

  Avatar->Setup(UserAvatarConfig(77, true, false));
  EXPECT_FALSE(IsShown("UserAvatar/levelText")) << "an unknown player";
}

TEST_F(PlayerViewsTest, APlayerIsOnlineIfListedOrSeenInTheLastMinute) {
  LogIn();
  const auto member = AnyMember();
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // With no list of online players, the member's timestamp alone decides.
  Live().OnlinePlayers = nullptr;
  const auto isOnlineWhenSeen = [&](std::int64_t secondsAgo) {
    member->SetOnlineTimestamp(now - secondsAgo);
    return Markers().IsOnline(member->Id);
  };
  EXPECT_TRUE(isOnlineWhenSeen(59));
  // A negative age is a time in the future, up to 59 seconds of which still counts as online.
  EXPECT_TRUE(isOnlineWhenSeen(-59)) << "the clocks differ";
  EXPECT_FALSE(isOnlineWhenSeen(60));
  EXPECT_TRUE(Markers().IsOnline(MyId()));
  EXPECT_FALSE(Markers().IsOnline(0));
  EXPECT_FALSE(Markers().IsOnline(77));

  // The member was last seen 60 seconds ago and thus offline. Being listed also moves the
  // timestamp to now, which is why the empty list below leaves the member online.
  Push(Format(R"({{"onids":[{0}]}})", member->Id));
  EXPECT_TRUE(Markers().IsOnline(member->Id));
  EXPECT_EQ(member->LastTimestamp(), now);
  Push(R"({"onids":[]})");
  EXPECT_TRUE(Markers().IsOnline(member->Id)) << "seen just now";
}

TEST_F(PlayerViewsTest, TheOnlineMarkerFollowsThePlayer) {
  LogIn();
  const auto member = AnyMember();
  Live().OnlinePlayers = nullptr;
  member->SetOnlineTimestamp(GameServices::GetCurrentTimestamp() - 58);
  Avatar->Setup(UserAvatarConfig(member->Id, false, true));
  const auto picture = [] { return OnScreen::Get("UserAvatar/marker").GetComponent<Image>()->CurrentSprite()->Name(); };
  EXPECT_EQ(picture(), "dot_online");
  // 58 seconds and 4 more make 62, past the minute, and the picture has to change without another
  // setup.
  Pass(4);
  EXPECT_EQ(picture(), "dot_offline");
}

TEST_F(PlayerViewsTest, EveryOfferedCountryHasAFlagAndAName) {
  LogIn();
  std::set<std::string> codes;
  const auto& flags = *GameServices::GetService<CountryFlags>();
  for (int region = 0; region < 5; ++region) {
    for (const std::string& code : flags.GetCountyCodes(static_cast<CountryFlagRegion>(region))) {
      EXPECT_NE(flags.GetFlag(code), nullptr) << code;
      // One set collects the codes of the five regions, so a country listed in two regions fails
      // too.
      EXPECT_TRUE(codes.insert(code).second) << code << " is listed twice";
    }
  }
  std::set<std::string> named;
  std::ifstream texts("content/texts/en/countries.txt");
  for (std::string line; std::getline(texts, line);) {
    // From "T_PL Poland" this takes two characters after the prefix, as the space is at 4. A line
    // without a space gives all that follows the prefix.
    if (line.starts_with("T_")) named.insert(line.substr(2, line.find(' ') - 2));
  }
  // std::ranges::includes needs both ranges sorted, which std::set provides. If the text file
  // cannot be opened, the names stay empty and the check fails.
  EXPECT_TRUE(std::ranges::includes(named, codes));
  for (const std::string& code : named) EXPECT_NE(flags.GetFlag(code), nullptr) << code;
  for (const char* unknown : {"", "XX", "../PL", "P L"}) EXPECT_EQ(flags.GetFlag(unknown), nullptr) << unknown;
}

}  // namespace
}  // namespace Zemlo
