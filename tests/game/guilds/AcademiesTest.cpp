/*
 * Puts guild ties into the live data as server JSON and reads the verdicts of AcademiesLogic,
 * including the text key that explains a refusal. The player is made guild master first, and
 * SetTies then sets the guild's academies and its senior guild in one push. The last test sends
 * real requests and watches the input block.
 */
#include "engine/base/Format.h"
#include "framework/core/InputBlock.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/guilds/academies/AcademiesLogic.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class AcademiesTest : public ShellTest {
 protected:
  void LogInAsMaster() {
    LogIn();
    const std::int64_t master = MyGuild()->Members->GetGuildMaster()->Id;
    // Takes the role from the old master in the same push, so the guild never has two masters.
    // Doubled braces are Format's way to write one brace. Guild 45 already holds an open
    // invitation from 43.
    Push(Format(R"({{"guilds":{{"{0}":{{"members":{{"{1}":{{"gm":false}},"{2}":{{"gm":true}}}}}},
                    "42":{{"n":"Owls"}},"43":{{"n":"Hens"}},"45":{{"n":"Cats","acof":{{"g":43,"is":0}}}}}}}})",
                MyGuild()->Id, master, MyPlayerId()));
    ASSERT_TRUE(AmIGuildMaster());
  }
  void SetTies(const std::string& academies, const std::string& senior) {
    // In a tie, "g" is the other guild, with 0 for none, and "is" tells an open invitation (0)
    // from an accepted one (1).
    Push(Format(R"({{"guilds":{{"{0}":{{"n":"{1}","acs":{2},"acof":{3}}}}}}})", MyGuild()->Id, MyGuild()->Name.Value(),
                academies, senior));
  }
  std::string WhyNot(std::int64_t guildId) const {
    std::string reason;
    return AcademiesLogic::Instance().CanAddAcademy(MyGuild()->Id, guildId, reason) ? "allowed" : reason;
  }
};

TEST_F(AcademiesTest, ExplainsWhichGuildsCanBecomeAcademies) {
  LogInAsMaster();
  SetTies("[]", R"({"g":0,"is":0})");
  EXPECT_EQ(WhyNot(42), "allowed");
  EXPECT_EQ(WhyNot(45), "T_GUILD_HAS_ALREADY_ACADEMY_INVITE");
  // The player's own guild is refused without a reason, hence the empty text rather than
  // "allowed".
  EXPECT_EQ(WhyNot(MyGuild()->Id), "");
  SetTies(R"([{"g":42,"is":0}])", R"({"g":0,"is":0})");
  EXPECT_EQ(WhyNot(42), "T_GUILD_ALREADY_INVITED");
  EXPECT_EQ(WhyNot(43), "allowed");
  EXPECT_EQ(AcademiesLogic::Instance().GetAcademiesPreview(MyGuild()->Id).size(), 1);
  Push(R"({"guilds":{"43":{"n":"Owls","acs":[{"g":42,"is":0}]}}})");
  EXPECT_TRUE(AcademiesLogic::Instance().GetAcademiesPreview(43).empty()) << "only its own master sees the invitation";
  // An open invitation counts towards the limit as well: 42 and 44 fill it, whereas 42 alone still
  // left room for 43.
  SetTies(R"([{"g":42,"is":0},{"g":44,"is":1}])", R"({"g":0,"is":0})");
  EXPECT_EQ(WhyNot(43), "T_ACADEMIES_LIMIT_REACHED");
  SetTies("[]", R"({"g":43,"is":0})");
  EXPECT_EQ(WhyNot(42), "T_FIRST_YOU_HAVE_TO_CANCEL_ACADEMY_INVITE");
  EXPECT_FALSE(AcademiesLogic::Instance().DidISeeAcademyInvite());
  EXPECT_FALSE(AcademiesLogic::Instance().CanGiveUpAcademy());
  SetTies("[]", R"({"g":43,"is":1})");
  EXPECT_TRUE(AcademiesLogic::Instance().DidISeeAcademyInvite());
  EXPECT_TRUE(AcademiesLogic::Instance().CanGiveUpAcademy());
  EXPECT_FALSE(AcademiesLogic::Instance().ShouldDisplayAcademyTab(MyGuild()->Id));
}

// The server refuses these, because there is no invitation.
TEST_F(AcademiesTest, BlocksInputUntilTheServerHasAnswered) {
  LogInAsMaster();
  const AcademiesLogic& logic = AcademiesLogic::Instance();
  const std::function<void()> actions[] = {[&] { logic.Accept({}); }, [&] { logic.Reject({}); },
                                           [&] { logic.RemoveAcademy(42); }};
  for (const auto& act : actions) {
    act();
    EXPECT_TRUE(InputBlock::IsAnyActive());
    // Each block must end before the next action starts, or the check above would pass because of
    // the previous action.
    EXPECT_TRUE(FramesUntil([] { return !InputBlock::IsAnyActive(); }));
  }
}

}  // namespace
}  // namespace Zemlo
