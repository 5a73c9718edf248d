/*
 * Follows battle rolls from the request to the events that listeners receive. The fixture logs in,
 * subscribes to BattleActionEventData and listens to one line; rolls and pushed messages then fill
 * Events. Much depends on telling the answer to the player's own roll, which waits for the dice,
 * from other updates, which are shown at once. Further tests cover refused rolls, the change of
 * lines, the score tracker and the capped roll result.
 */
#include "engine/base/Format.h"
#include "framework/net/NetworkEvents.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/battle/BattleDataHandler.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/flow/battle/BattleScoreTracker.h"
#include "game/flow/battle/BattleUtils.h"
#include "game/flow/player/PlayerActions.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"
#include "server/game/World.h"
#include "tests/game/flow/GameFixture.h"
#include "tests/server/ClientFixture.h"

namespace Zemlo {
namespace {

// A player watching the last line of the guild's battle.
struct BattleTest : GameTest, Tracked, IEventListener<BattleActionEventData> {
  // The login comes first, because the battle is read from the live data. The last line has the
  // index LinesCount - 1. Subscribing before ListenToBattle means that no event is missed.
  BattleTest() {
    LogIn();
    Id = MyBattle()->Id;
    Line = Battle()->LinesCount.Value() - 1;
    Phone->Core->EventsHub->Subscribe<BattleActionEventData>(this);
    Actions().ListenToBattle(Id, Line);
  }

  // Keeps the shared data, so that a test can look at it after the event itself is gone.
  void OnEvent(BattleActionEventData& event) override { Events.push_back({event.Data, event.ForceUpdate}); }

  std::shared_ptr<Zemlo::Battle> Battle() const { return Live().BattleLog->GetBattle(Id); }
  Logic::BattleActions& Actions() const { return *Play().BattleActions; }
  std::int64_t Me() const { return Live().Player->GetId(); }
  // Tells three outcomes apart: "refused" when the client does not accept the roll, "failed" when
  // the failure callback runs and "rolled" when an answer comes. The extra frame lets the events
  // of the answer reach OnEvent.
  std::string Roll(Logic::BattleActions::Roll roll) {
    std::string outcome;
    const bool isSent =
        Actions().BattleRollDices(roll, [&](ServerAnswer) { outcome = "rolled"; }, [&] { outcome = "failed"; });
    if (!isSent) return "refused";
    FramesUntil([&] { return !outcome.empty(); });
    Frame();
    return outcome;
  }
  // Forces an attack, so that a roll scores whatever the dice would have given.
  Logic::BattleActions::Roll Attack(std::int32_t multiplier = 1) const {
    return {.Multiplier = multiplier, .Line = Line, .BattleId = Id, .ForcedMove = RollSlotType::Attack};
  }

  std::int64_t Id = 0;
  std::int32_t Line = 0;
  struct Event {
    std::shared_ptr<const BattleData> Data;
    bool IsShownAtOnce;
  };
  std::vector<Event> Events;
};

TEST_F(BattleTest, DelaysOwnRollAndShowsOtherRollsImmediately) {
  const std::int64_t energy = Live().Player->Energy.Value();
  ASSERT_EQ(Roll(Attack(2)), "rolled");
  // The multiplier is also the price: a roll with 2 costs 2 energy.
  EXPECT_EQ(Live().Player->Energy.Value(), energy - 2);
  const auto mine = std::ranges::find_if(Events, [](const Event& event) { return event.Data->IsMyPlayerData; });
  ASSERT_NE(mine, Events.end());
  EXPECT_FALSE(mine->IsShownAtOnce);
  const std::int64_t change = mine->Data->TryGetLinePlayerScoreChange(Line, Me()).value_or(0);
  EXPECT_GT(change, 0);
  // This is the player's first score on the line, so the change equals the whole score.
  EXPECT_EQ(change, Battle()->Actions()->GetFighterAtLine(Me(), Line)->Score.Value());
  const auto team = mine->Data->TryGetLineScoreChange(Line).value_or(BattleData::Score());
  // Adding both teams avoids having to know the player's side; it also shows that the other team
  // did not move.
  EXPECT_EQ(team.Team1 + team.Team2, change);

  // Another player rolls on the same line.
  Events.clear();
  Server::Tests::Client other(Server->Port());
  other.Login();
  // Puts the second player into the same guild. The old guild's list has to be cleaned first,
  // while mover.Guild still names it.
  Server->WithWorld([&](Server::World& world) {
    auto& mover = world.Players[other.Id];
    std::erase(world.Guilds[mover.Guild].Members, mover.Id);
    mover.Guild = Live().Player->GuildId.Value();
    world.Guilds[mover.Guild].Members.push_back(mover.Id);
  });
  const auto otherRolls = [&] {
    // Goes to the server directly, past the client's own checks, with the same forced attack.
    other.Ask("logged/battle/move",
              {{"multiplier", 1}, {"line", Line}, {"battle_id", Id}, {"dev_force_move", "Attack"}});
  };
  otherRolls();
  // Searches anew at each call, since Events grows between frames and an older iterator may no
  // longer be valid.
  const auto others = [&] {
    return std::ranges::find_if(Events, [&](const Event& event) {
      return event.Data->TryGetLinePlayerScoreChange(Line, other.Id).value_or(0) > 0;
    });
  };
  ASSERT_TRUE(FramesUntil([&] { return others() != Events.end(); }));
  EXPECT_TRUE(others()->IsShownAtOnce);
  EXPECT_FALSE(others()->Data->IsMyPlayerData);

  // The other roll arrives between the player's request and its response, and must not be mistaken for the response.
  Events.clear();
  // This roll is made before the player's own, so its update is already on the way when the
  // player's request goes out.
  otherRolls();
  ASSERT_EQ(Roll(Attack()), "rolled");
  ASSERT_GE(Events.size(), 2u);
  EXPECT_EQ(others(), Events.begin());
  EXPECT_FALSE(Events[0].Data->IsMyPlayerData);
  // The first event belongs to the other player, and the second is still recognised as the answer
  // that waits for the dice.
  EXPECT_TRUE(Events[1].Data->IsMyPlayerData);
  EXPECT_FALSE(Events[1].IsShownAtOnce);
}

TEST_F(BattleTest, DoesNotSendInvalidRolls) {
  EXPECT_EQ(Roll({.Multiplier = 100'000, .Line = Line, .BattleId = Id}), "refused");
  // The same multiplier is turned down at once without ForEnergyOffer. With it the call is
  // accepted and ends in the failure callback.
  EXPECT_EQ(Roll({.Multiplier = 100'000, .Line = Line, .BattleId = Id, .ForEnergyOffer = true}), "failed");
  EXPECT_EQ(Roll({.Line = Line, .BattleId = 5}), "refused");
  int made = 0;
  auto own = Attack();
  // Counts how often the roll asks for its move message. It hands back null, and the roll still
  // goes through.
  own.CreateMoveMessage = [&] { return ++made, nullptr; };
  EXPECT_EQ(Roll(own), "rolled");
  EXPECT_EQ(made, 1);
}

TEST_F(BattleTest, RollsMoveToTheNextLineWhenALineEnds) {
  // Lines count from 0, so the number of finished lines is also the index of the running one.
  const std::int32_t line = Battle()->FinishedLinesCount.Value();
  EXPECT_EQ(Roll({.Line = line, .BattleId = Id}), "rolled");
  const std::int64_t end = Battle()->Actions()->GetLineTimestamps(line).End;
  // Skips to one second before the end. The client still sends the roll there, so the outcome is
  // "failed"; at the end itself the client no longer does, which gives "refused".
  Skip(static_cast<double>(end - 1 - Live().ServerTimestamp.GetCurrentTimestamp()));
  EXPECT_EQ(Roll({.Line = line, .BattleId = Id}), "failed") << "the server rejects rolls in the last second";
  Skip(1);
  EXPECT_EQ(Roll({.Line = line, .BattleId = Id}), "refused");
  EXPECT_TRUE(FramesUntil([&] { return Battle()->FinishedLinesCount.Value() == line + 1; }));
  EXPECT_EQ(Roll({.Line = line + 1, .BattleId = Id}), "rolled");
}

TEST_F(BattleTest, DiffsMessagesAgainstLiveData) {
  // The second guild is on the left. Later fighter updates omit the sides.
  Push(
      R"({"battle_log":{"7":{"typ":"battle","guild1":901,"guild2":902,"side1":"Right","side2":"Left","fighters":{"2":[)"
      R"({"id":1,"tm":1,"sc":10},{"id":2,"tm":2,"sc":5,"ow":1},{"id":3,"tm":2,"sc":30}]}}}})");
  // Battle 7 has its first guild on the right, so the sides are swapped. There is no battle 8 yet,
  // which counts as not swapped.
  EXPECT_TRUE(BattleUtils::SwapSide(7));
  EXPECT_FALSE(BattleUtils::SwapSide(8));
  Actions().ListenToBattle(7, 2);
  // Pushes one message and writes its events as text: whose it is, whether it is shown at once,
  // the scores before and after, and the left team's fighters with their gains.
  const auto eventsFor = [&](const std::string& message) {
    Events.clear();
    Push(message);
    std::string text;
    for (const auto& [data, isShownAtOnce] : Events) {
      text += std::string(data->IsMyPlayerData ? "mine" : "theirs") + (isShownAtOnce ? " at once" : "");
      for (const BattleData::Line& line : data->Lines) {
        text += Format(", {0}:{1} to {2}:{3}, left", line.PrevScoreTeam1, line.PrevScoreTeam2, line.CurrentScoreTeam1,
                       line.CurrentScoreTeam2);
        for (const auto& fighter : line.FullTeam1) text += Format(" {0}+{1}", fighter.Id, fighter.ScoreDiff());
      }
    }
    return text;
  };
  const auto fighters = [](const std::string& lines) { return R"({"battle_log":{"7":{"fighters":{)" + lines + "}}}}"; };
  const auto me = [&](int score) {
    return fighters(R"("2":[{"tm":1,"id":)" + Format("{0},\"sc\":{1}", Me(), score) + "}]");
  };

  // The left side is team 2 with 5 + 30 = 35 points against 10. Fighter 4 is new and brings 30,
  // which makes 65, and fighter 1 rises from 10 to 12. Fighters without a change are listed with
  // +0.
  EXPECT_EQ(eventsFor(fighters(R"("2":[{"id":4,"tm":2,"sc":30},{"id":1,"tm":1,"sc":12}])")),
            "theirs at once, 35:10 to 65:12, left 2+0 3+0 4+30");
  EXPECT_EQ(eventsFor(fighters(R"("3":[{"id":1,"tm":1,"sc":1}],"2":[{"id":1,"tm":1,"sc":12}])")), "")
      << "only the first line is checked";
  EXPECT_EQ(eventsFor(R"({"battle_log":{"8":{"typ":"battle"},"7":{"fighters":{"2":[{"id":1,"tm":1,"sc":12}]}}}})"), "")
      << "only the first battle is checked";
  // A message about the player without any battle still gives an event, but one without lines.
  EXPECT_EQ(eventsFor(R"({"player":{"en":7,"id":)" + std::to_string(Me()) + "}}"), "mine");

  // Puts a request id in front by cutting off the message's opening brace and writing a new one,
  // so the message has to begin with a brace.
  const auto answer = [](int request, const std::string& message) {
    return Format("{{\"req_id\":{0},", request) + message.substr(1);
  };
  // From here on request 1000 is awaited. Another fighter's update, the player's update without an
  // id and the answer to 999 all leave it waiting. The answer to 1000 uses it up, so the update
  // after it is shown at once again.
  Play().BattleDataHandler->BattleMoveSent(1000);
  EXPECT_EQ(eventsFor(fighters(R"("2":[{"id":1,"tm":1,"sc":13}])")),
            "theirs at once, 65:12 to 65:13, left 2+0 3+0 4+0");
  EXPECT_TRUE(eventsFor(me(1)).starts_with("mine at once")) << "attack points have no dice";
  EXPECT_TRUE(eventsFor(answer(999, me(2))).starts_with("mine at once")) << "an earlier roll";
  EXPECT_TRUE(eventsFor(answer(1000, me(3))).starts_with("mine,")) << "waits for the dice";
  EXPECT_TRUE(eventsFor(me(4)).starts_with("mine at once"));
}

TEST_F(BattleTest, ShowsOwnUpdateImmediatelyAfterAFailedRoll) {
  Phone->Game.RefusedRequest = "battle/move";
  EXPECT_EQ(Roll(Attack()), "failed");
  // Drops what the failed roll left behind, so that the event found below comes from the pushed
  // score.
  Events.clear();
  const std::string news = R"({"battle_log":{")" + std::to_string(Id) + R"(":{"fighters":{")" + std::to_string(Line) +
                           R"(":[{"id":)" + std::to_string(Me()) + R"(,"tm":1,"sc":5000}]}}}})";
  // The message carries no request id, and after the failure no roll is left for it to wait for.
  Server->Faults.Push(news);
  const auto mine = [&] {
    return std::ranges::find_if(Events, [&](const Event& event) { return event.Data->IsMyPlayerData; });
  };
  ASSERT_TRUE(FramesUntil([&] { return mine() != Events.end(); }));
  EXPECT_TRUE(mine()->IsShownAtOnce);
}

TEST_F(BattleTest, ScoreTrackerReportsTheScoringGuild) {
  std::vector<BattleScoreChangedConfig> changes;
  BattleScoreTracker tracker(
      Phone->Game.DataProvider->Root, Phone->Core->EventsHub.get(), [&] { return Id; },
      [&](const BattleScoreChangedConfig& change) { changes.push_back(change); });
  const auto score = [&](int first, int second) {
    Server->Faults.Push(R"({"battle_log":{")" + std::to_string(Id) + R"(":{"r1":)" + std::to_string(first) +
                        R"(,"r2":)" + std::to_string(second) + "}}}");
    ASSERT_TRUE(
        FramesUntil([&] { return Battle()->TotalScore1.Value() == first && Battle()->TotalScore2.Value() == second; }));
    // The extra frame gives the tracker time to report the new score.
    Frame();
  };
  score(3, 2);
  // The first score just sets the starting point; whether it was reported does not matter.
  changes.clear();
  score(3, 4);
  // A score that falls is not reported, so the change from 3:2 to 3:4 stays the single one.
  score(2, 4);
  ASSERT_EQ(changes.size(), 1u);
  EXPECT_EQ(changes[0].GuildId, Battle()->Guild2Id.Value());
  // The sums, 3 + 2 and 3 + 4, are the same whichever guild is listed first.
  EXPECT_EQ(changes[0].OldScore1 + changes[0].OldScore2, 5);
  EXPECT_EQ(changes[0].Score1 + changes[0].Score2, 7);
}

// A value of 8 cut to 5 keeps 8 as the uncapped value. When both are 5 nothing was cut, and there
// is none.
TEST(RollResult, HasUncappedValueOnlyWhenCapped) {
  RollResultEventData result;
  result.SetUncappedValue(8);
  result.Value = 5;
  EXPECT_EQ(result.UncappedValue(), 8);
  result.SetUncappedValue(5);
  EXPECT_EQ(result.UncappedValue(), std::nullopt);
}

}  // namespace
}  // namespace Zemlo
