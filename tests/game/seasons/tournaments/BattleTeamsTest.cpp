/*
 * Checks that the views of a battle agree on which team is on the left, what it is called and
 * which colour it has. The fixture sends the game six battles, and a gift for each, as server
 * messages. A test then makes a view from a template, gives it a battle or gift and reads a name
 * and a colour back as one text such as "Foxes blue". The expected texts stand in one table, so
 * the order of teams there is the rule that the views are held to.
 */
#include "engine/ui/graphic/Image.h"
#include "game/battle/crit/panels/CritAttackView.h"
#include "game/battle/logic/BattleLogic.h"
#include "game/seasons/season/league/LeagueSlots.h"
#include "game/seasons/tournaments/calendar/TournamentBattles.h"
#include "game/seasons/tournaments/logic/TournamentsBattleLogicModule.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/toasts/LocalNotificationSlot.h"
#include "tests/game/battle/crit/CritTestBase.h"

namespace Zemlo {
namespace {

// The player, 2, is in guild 9 and fights for Poland.
struct FoughtBattle {
  std::int64_t Id;
  std::string_view Left, Right;  // how every view shows the teams
  std::string_view Mine, Rival;  // empty if others fight
};
// The first team of a battle is on the left, whoever looks at it. Blue goes to the player's team,
// and to the left one if others fight. In 22 the player's guild comes second, so the left team is
// red: "Kickers red", "Foxes blue". In 23 the player has no team, so Kickers are blue as the
// first.
constexpr FoughtBattle Fought[] = {{21, "Foxes blue", "Kickers red", "Foxes", "Kickers"},
                                   {22, "Kickers red", "Foxes blue", "Foxes", "Kickers"},
                                   {23, "Kickers blue", "Bears red", "", ""},
                                   {31, "Poland blue", "Germany red", "Poland", "Germany"},
                                   {32, "Germany red", "Poland blue", "Poland", "Germany"},
                                   {33, "Germany blue", "France red", "", ""}};

class BattleTeamsTest : public CritTestBase {
 protected:
  BattleTeamsTest() {
    Application::AddContentFolder("tests/game/seasons/content");
    Templates::Forget();
    Set("change_sides_in_battle,true");
    Core->AddService<ILocalization>(Data->ClientStrings);
    // Numbers the lines, which are written without the number that ProcessLine gets in front: T_PL
    // becomes "1,T_PL,..." and the last line gets 6.
    int text = 0;
    // The countries' names are those in the table of battles. The three texts for a victory have
    // the same words, so the summary reads "Foxes won" whichever of them it picks.
    for (const std::string_view line :
         {R"(T_PL,{"en":"Poland"})", R"(T_DE,{"en":"Germany"})", R"(T_FR,{"en":"France"})",
          R"(T_BATTLE_SUMMARY_DESCRIPTION_WON_1,{"en":"{0} won"})",
          R"(T_BATTLE_SUMMARY_DESCRIPTION_WON_2,{"en":"{0} won"})",
          R"(T_BATTLE_SUMMARY_DESCRIPTION_WON_3,{"en":"{0} won"})"}) {
      Data->ClientStrings->ProcessLine(std::to_string(++text) + "," + std::string(line));
    }
    Data->Get<StaticTournaments>().ProcessLine(R"(2,{"m":"Continental","id":2,"s":2,"ss":1})");
    // The module is added by the name of its class and then put into a field of the battle logic
    // by reflection. The cast to void* gives the start of the whole object, whatever type the
    // pointer Logic has, and the field is located from there.
    const Type& type = *Type::Find("VuderiTournamentBattleLogicModule", Type::Of<Component>());
    auto& module = SceneObject::Create("Tournaments").AddComponent(type);
    const FieldInfo* field = Type::Of<BattleLogic>().FindField("_tournamentModule");
    field->Value->Refer(field->In(dynamic_cast<void*>(Logic)), &module);

    // The lists f1 and f2 hold the fighters of the countries. Player 2 is in f1 of battle 31, in
    // f2 of 32 and in neither list of 33, which agrees with the empty Mine and Rival there.
    Receive(R"({"player":{"id":2,"guild":9,"cc":"PL"},
        "guilds":{"5":{"n":"Kickers"},"7":{"n":"Bears"},"9":{"n":"Foxes"}},
        "tournament_map":{"2":[{"b":31,"g1":9,"g2":5,"cc1":"PL","cc2":"DE","f1":[2],"f2":[1]},
                               {"b":32,"g1":5,"g2":9,"cc1":"DE","cc2":"PL","f1":[1],"f2":[2]},
                               {"b":33,"g1":5,"g2":7,"cc1":"DE","cc2":"FR","f1":[1],"f2":[3]}]}})");
    // Added to the gifts of 31 and 32, with Poland first and then second. The text begins with a
    // comma because it continues an object that is already open. Battle 33 goes without, and the
    // summary test skips it.
    const std::string countries[] = {R"(,"cc":"PL","cc1":"PL","cc2":"DE")", R"(,"cc":"PL","cc1":"DE","cc2":"PL")"};
    // 21 and 22 have the same guilds in swapped places, as have 31 and 32. A view that put the
    // player's team on a fixed side would fail in one battle of each pair.
    AddBattle(21, 9, 5, R"("typ":"battle")");
    AddBattle(22, 5, 9, R"("typ":"battle")");
    AddBattle(23, 5, 7, R"("typ":"battle")");
    AddBattle(31, 9, 5, R"("typ":"tournament","eid":2)", countries[0]);
    AddBattle(32, 5, 9, R"("typ":"tournament","eid":2)", countries[1]);
    AddBattle(33, 5, 7, R"("typ":"tournament","eid":2)");
  }

  // A battle and the gift for it. The player's guild has won and has the champion.
  void AddBattle(std::int64_t id, std::int64_t guild1, std::int64_t guild2, const std::string& type,
                 const std::string& countries = "") {
    // Opens two objects, the list and the entry with this id. The ends of both messages below must
    // close them. The battle and its gift share the id.
    const std::string key = "{\"" + std::to_string(id) + "\":{";
    const std::string sides = R"(,"side1":"Left","side2":"Right")";
    // Writes the two guilds under names with the given prefix: for battle 21, "guild" gives guild1
    // as 9 and guild2 as 5, and "g" gives g1 and g2.
    const auto guilds = [&](const std::string& prefix) {
      return std::string(",\"") + prefix + "1\":" + std::to_string(guild1) + ",\"" + prefix +
             "2\":" + std::to_string(guild2);
    };
    Receive(R"({"battle_log":)" + key + type + guilds("guild") + sides +
            R"(,"livets":1000,"linesec":600,"linescnt":3,"fighters":{"0":[]}}}})");
    // The higher score follows guild 9: r1 is 5 in battle 21, and r2 is 5 in battle 22. The
    // champion's guild is 9 and the tank's 5 in either order, so their colours can't be taken from
    // the side.
    Receive(R"({"gifts":)" + key + R"("layout":"Battle","pg":9,"champion_guild_id":9,"tank_guild_id":5,"tank_id":1)" +
            guilds("g") + (guild1 == 9 ? R"(,"r1":5,"r2":2)" : R"(,"r1":2,"r2":5)") + sides + countries + "}}}");
  }

  // Tries the path from the view itself, then from each child in depth-first order, so
  // "leftName/name" may start at any depth. The first match wins, and null means that there is
  // none.
  static SceneObject* FindPart(const SceneObject& view, std::string_view path) {
    SceneObject* found = view.Find(path);
    for (const auto& child : view.Children()) {
      if (found == nullptr) found = FindPart(*child, path);
    }
    return found;
  }
  // Throws if the part is absent, so a test fails with the path in its message instead of using a
  // null pointer.
  static SceneObject& Part(const SceneObject& view, std::string_view path) {
    SceneObject* found = FindPart(view, path);
    if (found == nullptr) throw std::runtime_error("no " + std::string(path));
    return *found;
  }

  // The colour of a picture is in its name.
  static std::string ColorOf(const SceneObject& part) {
    // The name of the sprite goes before the tint. Without an image or a sprite the name is empty,
    // has neither ending, and the tint decides.
    const auto* image = part.GetComponent<Image>();
    const std::string name = image != nullptr && image->CurrentSprite() ? image->CurrentSprite()->Name() : "";
    if (name.ends_with("_blue")) return "blue";
    if (name.ends_with("_red")) return "red";
    // Equal red and blue, as in white or grey, give "none", which matches no expected team. The
    // part must have a Graphic.
    const Color ink = part.GetComponent<Graphic>()->Tint();
    return ink.B > ink.R ? "blue" : ink.R > ink.B ? "red" : "none";
  }
  // The name and the colour may come from different parts: the score board has the left name in
  // "leftTeam/name" and the left colour in "board". The named part must have a text.
  static std::string Team(const SceneObject& view, std::string_view name, std::string_view colored) {
    return *OnScreen::TextOf(Part(view, name)) + " " + ColorOf(Part(view, colored));
  }

  SceneObject& Create(std::string_view name) { return Templates::Create(name, Canvas); }
};

TEST_F(BattleTeamsTest, EveryViewOfABattleNamesAndColoursTheTeamsAlike) {
  struct View {
    std::string_view Template;
    std::string_view LeftName, LeftColor, RightName, RightColor;
  };
  const View views[] = {
      {"BattleSlot", "main/leftName/name", "main/leftName", "main/rightName/name", "main/rightName"},
      {"BattleSlot", "further/leftName", "further/leftTeam", "further/rightName", "further/rightTeam"},
      {"BattlePreviewHeader", "leftName/name", "leftName", "rightName/name", "rightName"},
      {"BattleLineSlot", "leftWon/text", "leftWon", "rightWon/text", "rightWon"},
      {"WiredScoreBoard", "leftTeam/name", "board", "rightTeam/name", "balanceBar"},
      {"ChatSharedBattleSlot", "leftName", "leftName", "rightName", "rightName"},
  };
  // One view shows the six battles in turn. The step from 21 to 22 therefore also checks that new
  // names and colours replace the old ones.
  for (const View& view : views) {
    SceneObject& shown = Create(view.Template);
    for (const FoughtBattle& battle : Fought) {
      shown.GetComponent<BattleIdProperty>()->SetValue(battle.Id);
      Frames(0.1);
      EXPECT_EQ(Team(shown, view.LeftName, view.LeftColor), battle.Left) << view.Template << " " << battle.Id;
      EXPECT_EQ(Team(shown, view.RightName, view.RightColor), battle.Right) << view.Template << " " << battle.Id;
    }
    shown.Destroy();
  }
}

TEST_F(BattleTeamsTest, AToastHasTheNameAndTheColourOfTheTeamThatHasWonTheLine) {
  for (const FoughtBattle& battle : Fought) {
    for (const bool isLeft : {true, false}) {
      const auto config = std::make_shared<NotificationSlotBattleConfig>();
      config->BattleId = battle.Id;
      config->LineNo = 1;
      // Won speaks of the left team, not of the player's: in battle 22 true gives "Kickers red"
      // and false "Foxes blue".
      config->Won = isLeft;
      SceneObject& toast = Create("BattleToast");
      toast.GetComponent<LocalNotificationSlotBase>()->Setup(config, {});
      EXPECT_EQ(Team(toast, "title", "plate"), isLeft ? battle.Left : battle.Right) << battle.Id;
      toast.Destroy();
    }
  }
}

TEST_F(BattleTeamsTest, ACriticalHitNamesTheRival) {
  auto& view = *Create("CritAttack").GetComponentInChildren<CritAttackView>(true);
  for (const FoughtBattle& battle : Fought) {
    // Battles of others have no rival to name. In the rest the rival is red on either side:
    // Kickers are second in 21 and first in 22, and both give "Kickers red".
    if (battle.Rival.empty()) continue;
    view.ShowPlayers(CritAttackConfig(std::make_shared<CritResult>(), false, 7, battle.Id, 0, nullptr));
    EXPECT_EQ(Team(view.Host(), "opponentGuild", "players/guild"), std::string(battle.Rival) + " red");
    EXPECT_TRUE(Part(view.Host(), "opponentBanner").IsActive());
  }
}

TEST_F(BattleTeamsTest, TheSummaryOfABattleNamesAndColoursTheTeamsAlike) {
  SceneObject& summary = Create("BattleSummary");
  for (const FoughtBattle& battle : Fought) {
    if (battle.Mine.empty()) continue;
    // The summary is opened by the id of the gift. The battle's id fits here because AddBattle
    // uses one id for both.
    summary.GetComponent<GiftIdProperty>()->SetValue(battle.Id);
    Frames(0.1);
    EXPECT_EQ(Team(summary, "leftName/name", "leftName"), battle.Left) << battle.Id;
    EXPECT_EQ(Team(summary, "rightName/name", "rightName"), battle.Right) << battle.Id;
    EXPECT_EQ(OnScreen::TextOf(Part(summary, "comment")), std::string(battle.Mine) + " won") << battle.Id;
    EXPECT_EQ(ColorOf(Part(summary, "fighters/champion")), "blue") << "of the player's team in " << battle.Id;
    EXPECT_EQ(ColorOf(Part(summary, "fighters/tank")), "red") << "of the rival in " << battle.Id;
  }
}

TEST_F(BattleTeamsTest, ACalendarShowsTheTeamsAsTheBattleDoes) {
  auto& row = *Create("ScheduledTournamentBattleSlot").GetComponent<ScheduledTournamentBattleSlot>();
  for (const FoughtBattle& battle : Fought) {
    const auto scheduled = TournamentsDataProvider::Calendar(2)->GetByBattleId(battle.Id);
    // The calendar of tournament 2 has just 31, 32 and 33. The guild battles 21 to 23 are not
    // found in it and are passed over.
    if (!scheduled) continue;
    row.Setup(2, scheduled, true);
    EXPECT_EQ(Team(row.Host(), "first/name", "first/name"), battle.Left) << battle.Id;
    EXPECT_EQ(Team(row.Host(), "second/name", "second/name"), battle.Right) << battle.Id;
  }

  // A cup between guilds.
  Receive(R"({"tournament_map":{"1":[{"s":0,"b":22,"g1":5,"g2":9,"ts":1000,"endTs":2000}]}})");
  // The same guilds in the same order as in battle 22 of the table, so the row must show the same
  // two teams.
  row.Setup(1, TournamentsDataProvider::Calendar(1)->GetByBattleId(22), true);
  EXPECT_EQ(Team(row.Host(), "first/name", "first/name"), "Kickers red");
  EXPECT_EQ(Team(row.Host(), "second/name", "second/name"), "Foxes blue");

  auto& league = *Create("ScheduledBattleSlot").GetComponent<ScheduledBattleSlot>();
  // A league battle is built by hand with nothing but its guilds. The viewer's guild, 9, is second
  // and must stay there, in blue.
  const auto own = std::make_shared<ScheduledBattle>();
  own->GuildId1.Update(5);
  own->GuildId2.Update(9);
  league.Setup(own, 9);
  EXPECT_EQ(Team(league.Host(), "first/name", "first/name"), "Kickers red");
  EXPECT_EQ(Team(league.Host(), "second/name", "second/name"), "Foxes blue");
}

}  // namespace
}  // namespace Zemlo
