/*
 * Opens the raid and sabotage panels on test data and checks that they send one request at a time
 * and report their end exactly once. Show builds a panel with a config whose callbacks write into
 * Ends or Outcomes. Answers and refusals come through the test client, and switching off a panel's
 * object plays the part of the player leaving.
 */
#include "parts/dormant/homeroll/panels/RaidPanels.h"
#include "parts/dormant/homeroll/panels/SabotagePanel.h"
#include "tests/parts/dormant/homeroll/HomeRollTest.h"

namespace Parts {
namespace {

// A grid of three cells with the first already open.
constexpr std::string_view Raid = R"({"raid": {"pl": 5, "sc_max": 900, "mul": 2, "grid": [true, false, false]}})";

class HomeRollPanelsTest : public HomeRollTest {
 protected:
  // The body runs before the members are destroyed, so Ends and Outcomes still exist when the
  // callbacks write to them.
  ~HomeRollPanelsTest() override { SceneTree::DestroyAll(); }  // the panels report their end

  template <class TPanel, class TConfig>
  TPanel& Show(const std::shared_ptr<TConfig>& config) {
    // Created inactive so that Setup hands over the config before the panel is activated.
    SceneObject& object = SceneObject::Create("panel", Root, false);
    auto& panel = object.AddComponent<TPanel>();
    panel.Setup(config, 0);
    object.SetActive(true);
    return panel;
  }
  std::shared_ptr<RaidPanelConfig> RaidConfig() {
    auto config = std::make_shared<RaidPanelConfig>();
    // Records the call even without a position, so the size of Ends is the number of reported
    // ends.
    config->OnFinishAction = [this](std::optional<Vector2> start) { Ends.push_back(start); };
    return config;
  }
  std::shared_ptr<SabotagePanelConfig> SabotageConfig() {
    auto config = std::make_shared<SabotagePanelConfig>();
    config->SuccessAction = [this](std::optional<Vector2>, std::shared_ptr<const SabotageResult> result) {
      Outcomes.push_back(result->SoftCurrencyStolen);
    };
    // -1 marks a failure and cannot be mistaken for a stolen amount.
    config->FailedAction = [this] { Outcomes.push_back(-1); };
    return config;
  }

  std::vector<std::optional<Vector2>> Ends;
  std::vector<std::int64_t> Outcomes;
};

TEST_F(HomeRollPanelsTest, RaidSendsOneRequestAtATime) {
  SetMiniGames(Raid);
  auto& panel = Show<RaidPanel>(RaidConfig());
  // Cells are numbered from 1: 1 is the open one and 4 lies outside the grid.
  panel.OnClickExecuteRaid(1);
  panel.OnClickExecuteRaid(4);
  EXPECT_TRUE(Client->Sent.empty()) << "an open cell, and none";
  panel.OnClickExecuteRaid(2);
  // Ignored while the first request waits for its answer.
  panel.OnClickExecuteRaid(3);
  EXPECT_EQ(Client->Sent.size(), 1u);
  Client->Answers.back().Reject("lost");
  panel.OnClickExecuteRaid(3);
  EXPECT_EQ(Client->Sent.size(), 2u) << "the player can try again";
}

TEST_F(HomeRollPanelsTest, RaidReportsItsEndOnce) {
  Show<RaidPanel>(RaidConfig());
  EXPECT_EQ(Ends.size(), 1u) << "there is no raid";

  SetMiniGames(Raid);
  // Switching the panel off in the middle of a raid must report the end as well.
  Show<RaidPanel>(RaidConfig()).Host().SetActive(false);
  EXPECT_EQ(Ends.size(), 2u) << "the player has left";

  auto& panel = Show<RaidPanel>(RaidConfig());
  panel.OnClickExecuteRaid(2);
  // The raid is won, but the end is not reported yet: first the win panel is shown with the loot.
  Answer(*Model->Raid, R"({"slot_no": 2, "pl": 5, "is_key": "1", "sc_bon": 500})", 3);
  EXPECT_EQ(Ends.size(), 2u);
  const auto end = std::dynamic_pointer_cast<const RaidPanelConfig>(Panels->Shown["RaidWin"]);
  ASSERT_TRUE(end);
  EXPECT_EQ(end->SoftCurrencyStolen, 500);
  // The shown config is const, so the win panel gets a copy of its own.
  auto& won = Show<RaidWinPanel>(std::make_shared<RaidPanelConfig>(*end));
  // Two clicks and the closing of both panels together may add just one end.
  won.OnClickOk();
  won.OnClickOk();
  won.Host().SetActive(false);
  panel.Host().SetActive(false);
  EXPECT_EQ(Ends.size(), 3u);
}

TEST_F(HomeRollPanelsTest, RaidClosesIfItEndedWithoutAnAnswer) {
  SetMiniGames(Raid);
  auto& panel = Show<RaidPanel>(RaidConfig());
  panel.OnClickExecuteRaid(2);
  // A lost answer leaves the panel open, since the player may try again.
  Client->Answers.back().Reject("lost");
  EXPECT_TRUE(Ends.empty());
  // All cells are open now, so the raid must have ended on the server, and the panel closes once
  // the controller passes on the new data.
  SetMiniGames(R"({"raid": {"pl": 5, "sc_max": 900, "mul": 2, "grid": [true, true, true]}})");
  Controller->OnEvent(*Model->MiniGames);
  EXPECT_EQ(Ends.size(), 1u);
}

TEST_F(HomeRollPanelsTest, SabotageReportsItsEndOnce) {
  Show<SabotagePanel>(SabotageConfig());
  EXPECT_EQ(Outcomes, (std::vector<std::int64_t>{-1})) << "there is nobody to sabotage";

  OfferSabotage(5, PartsContainer::GetCurrentTimestamp() + 5);
  auto& panel = Show<SabotagePanel>(SabotageConfig());
  // Closing is ignored while the offer stands: no outcome is reported, and a request can still be
  // sent.
  panel.OnClickClose();
  panel.Reveal(0);
  panel.Reveal(1);
  ASSERT_EQ(Client->Sent.size(), 1u);
  Client->Answers.back().Reject("lost");
  panel.Reveal(1);
  ASSERT_EQ(Client->Sent.size(), 2u) << "the player can choose again";
  Answer(*Model->Sabotage, R"({"pl": 5, "block": false, "sh": 1, "sc_stolen": 250})", 4);
  // The offer ran for 5 seconds, so 10 take it past its end. This must not turn the success into a
  // failure.
  Clock->Step(10);
  Play(3);
  EXPECT_EQ(Outcomes.size(), 1u) << "the offer has ended, but the loot is still shown";
  // The loot is reported when the panel goes away, as 250 and without a further -1.
  panel.Host().SetActive(false);
  EXPECT_EQ(Outcomes, (std::vector<std::int64_t>{-1, 250}));
}

}  // namespace
}  // namespace Parts
