/*
 * Follows a home roll from the request through the server's answer to the presented reward. Tests
 * call Roll, let Answer deliver a move and raise the events that the screen would raise. Counters
 * are held from the answer until the reward is presented or the roll ends in another way, so that
 * they do not show the result too early. The remaining tests check multipliers, sabotage and picky
 * clients read from the model.
 */
#include "tests/parts/dormant/homeroll/HomeRollTest.h"

namespace Parts {
namespace {

constexpr std::string_view EnergyMove = R"({"type": "Energy", "slots": ["Energy", "Energy", "Energy"], "val": 4})";

struct MainPanel : GamePanel<> {};
TYPE(MainPanel, GamePanel<>) {}

// Records null moves too, since a roll without a result is also announced.
struct Results : Tracked, IEventListener<HomeRollResultEventData> {
  void OnEvent(HomeRollResultEventData& result) override { Moves.push_back(result.Move); }
  std::vector<std::shared_ptr<const HomeMove>> Moves;
};

TEST_F(HomeRollTest, StepsThroughTheMultipliersThatTheEnergyAllows) {
  EXPECT_EQ(Controller->Multiplier(), 2) << "the second entry is the default";
  struct Case {
    std::int64_t Energy;
    std::vector<std::int32_t> Next;
    std::int32_t Highest;
  };
  // The multiplier carries over from case to case, so their order matters. The first starts at the
  // default 2 and wraps to 1; each later list starts from the 1 that the one before left. With 60
  // energy the steps are 2, 5 and back to 1.
  for (const auto& [energy, next, highest] : {Case{30, {1, 2, 1}, 2}, Case{60, {2, 5, 1}, 5}, Case{10, {1, 1}, 1}}) {
    Model->ThePlayer->Energy.Update(energy);
    EXPECT_EQ(Controller->GetMaxMultiplier(), highest) << energy;
    for (const std::int32_t expected : next) {
      Controller->NextMultiplier();
      EXPECT_EQ(Controller->Multiplier(), expected) << energy;
    }
  }
  // A multiplier beyond one that is out of reach does not count.
  Statics->Settings.ProcessLine("home_roll_multiplier_req_energy,[[1],[3,100,7],[2,10]]");
  // 50 energy would do for the multiplier 2, which needs 10, but 3 stands before it and needs 100.
  // The search stops there and leaves 1.
  Model->ThePlayer->Energy.Update(50);
  EXPECT_EQ(Controller->GetMaxMultiplier(), 1);
}

TEST_F(HomeRollTest, HoldsTheCountersUntilTheRewardIsPresented) {
  ASSERT_TRUE(Controller->Roll("", true));
  EXPECT_NE(Client->Sent.back().find(R"("multiplier":2,"isAuto":1)"), std::string::npos) << Client->Sent.back();
  EXPECT_EQ(Client->Sent.back().find("dev_force_move"), std::string::npos);
  // The answer, not the request, makes the controller hold the counters. The price they get is 2,
  // the multiplier of the roll.
  Answer(*Model->Move, EnergyMove, 41);
  EXPECT_EQ(Counters.Held.size(), 5u);
  EXPECT_EQ(Counters.Price, 2);
  Rise<HomeRollRewardPresented>(nullptr, Vector2(3, 4));
  EXPECT_TRUE(Counters.Held.empty());
  EXPECT_EQ(Counters.Start, Vector2(3, 4));
}

TEST_F(HomeRollTest, ReleasesTheCountersHoweverARollEnds) {
  auto& main = Add<MainPanel>("Main");
  // The map is sorted by its keys, so the exits run in alphabetical order and not as written. Each
  // must release the counters without relying on the one before.
  const std::map<std::string, std::function<void()>> exits{
      {"the home screen closes", [&] { Panels->ClosedEvent.Raise(main); }},
      {"the pots are stopped", [&] { Rise<HomeRollEventData>(HomeRollEventData::ActionType::Error); }},
      {"the next roll is presented first",
       [&] {
         Controller->Roll("", false);
         Answer(*Model->Move, EnergyMove, 99);
         Rise<HomeRollRewardPresented>(nullptr);
       }},
  };
  std::int32_t number = 50;
  for (const auto& [name, exit] : exits) {
    Controller->Roll("", false);
    Answer(*Model->Move, EnergyMove, ++number);
    EXPECT_EQ(Counters.Held.size(), 5u) << name;
    exit();
    // Gives the controller a moment to react before the counters are checked.
    Play(0.05);
    EXPECT_TRUE(Counters.Held.empty()) << name;
  }

  // Here the screen closes between request and answer, so the late answer must not hold anything.
  Controller->Roll("", false);
  Panels->ClosedEvent.Raise(main);
  Answer(*Model->Move, EnergyMove, 70);
  EXPECT_TRUE(Counters.Held.empty()) << "nobody is left to present the reward";
}

TEST_F(HomeRollTest, PresentsEachMoveOnce) {
  Results results;
  Core->EventsHub->Subscribe<HomeRollResultEventData>(&results);
  // Dice shown before any home roll must not announce a result.
  Rise<DicesShowResultEvent>();
  EXPECT_TRUE(results.Moves.empty()) << "the dice of a battle";

  Controller->Roll("", false);
  Answer(*Model->Move, EnergyMove, 1);
  // The second event finds the move already presented and adds nothing.
  Rise<DicesShowResultEvent>();
  Rise<DicesShowResultEvent>();
  ASSERT_EQ(results.Moves.size(), 1u);
  EXPECT_EQ(results.Moves[0]->Value, 4);

  // An answer without a move, and a refusal
  Controller->Roll("", false);
  // The roll has ended without a move, yet the next dice event must still report once, with null.
  // The same holds for the refusal below.
  Client->Answers.back().Resolve(ServerAnswer(2));
  Play(0.05);
  Rise<DicesShowResultEvent>();
  Controller->Roll("", false);
  Client->Answers.back().Reject("refused");
  Play(0.05);
  Rise<DicesShowResultEvent>();
  ASSERT_EQ(results.Moves.size(), 3u);
  EXPECT_EQ(results.Moves[1], nullptr) << "not the last move again";
  EXPECT_EQ(results.Moves[2], nullptr);
  EXPECT_EQ(Counters.Held.size(), 5u) << "only those of the first roll";
}

TEST_F(HomeRollTest, ReadsTheRestaurants) {
  EXPECT_TRUE(Controller->GetElementsStatusInPlayerRestaurant().empty());
  Model->ThePlayer->SetExtensionData("sab", std::vector<std::int32_t>{0, 3});
  SetMiniGames(R"({"sabotage": {"pl": 0, "exp": 0, "repair": [40, 80]}})");
  Model->ThePlayer->SoftCurrency.Update(50);
  // The value 0 means intact and 3 destroyed. An index outside the list, such as 3 below, counts
  // as not destroyed.
  EXPECT_EQ(Controller->GetElementsStatusInPlayerRestaurant(), (std::vector<bool>{false, true}));
  EXPECT_FALSE(Controller->IsElementDestroyedInPlayerRestaurant(0));
  EXPECT_FALSE(Controller->IsElementDestroyedInPlayerRestaurant(3));

  // Elements are numbered from 1 here: the first is intact, and the second costs 80, the second
  // entry of the repair list, against 50 in hand. Having exactly 80 is enough.
  Controller->RepairSabotage(1);
  Controller->RepairSabotage(2);
  EXPECT_TRUE(Client->Sent.empty()) << "intact, or too expensive";
  Model->ThePlayer->SoftCurrency.Update(80);
  Controller->RepairSabotage(2);
  EXPECT_EQ(Client->Sent.size(), 1u);

  const std::int64_t now = PartsContainer::GetCurrentTimestamp();
  // An offer that ends right now is already over, and the player id 0 means that there is no one
  // to sabotage.
  for (const auto& [player, end, isPossible] :
       {std::tuple{5, now + 1, true}, std::tuple{5, now, false}, std::tuple{0, now + 1, false}}) {
    OfferSabotage(player, end);
    EXPECT_EQ(Controller->CanDoSabotageAction(), isPossible) << player << " " << end;
  }
}

TEST_F(HomeRollTest, ListsTheClientsThatStillWait) {
  const std::int64_t now = PartsContainer::GetCurrentTimestamp();
  const auto order = [](std::int64_t end) { return R"({"r": 1, "e": )" + std::to_string(end) + "}"; };
  // Slots keep their number, counted from 1, when others drop out: the first has just expired and
  // the third is empty, which leaves 2 and 4.
  SetMiniGames(R"({"picky_slots": [)" + order(now) + "," + order(now + 60) + ",null," + order(now + 60) + "]}");
  std::vector<std::int32_t> numbers;
  for (const auto& [number, order] : Controller->GetValidPickyClients()) numbers.push_back(number);
  EXPECT_EQ(numbers, (std::vector<std::int32_t>{2, 4}));
}

}  // namespace
}  // namespace Parts
