/*
 * Rolls the dice with the real button and checks what the player is shown and what reaches the
 * server. The battle tests start with EnterBattle, which builds PlayerChanges and the processors
 * that the Shown helpers read, and most then choose a result with Force. A tap sends battle/move;
 * once the answer is merged, PlayerChanges raises counter events, and the processors tell how much
 * of each change is still held back from view. RollLog counts the dice, result and score events on
 * the same hub.
 */
#include <chrono>

#include "engine/controls/Dropdown.h"
#include "engine/controls/Pointer.h"
#include "engine/math/Random.h"
#include "engine/template/Templates.h"
#include "game/battle/roll/button/MissingEnergyLogic.h"
#include "game/battle/roll/button/PlayButton.h"
#include "game/battle/roll/button/RollMultiplier.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/home/levelup/PlayerLevelUpManager.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/contracts/ShellUpdateEvents.h"
#include "parts/core/counters/PlayerDataUpdates.h"
#include "server/game/World.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/model/NeutralBattleLogic.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Reports the player's changes to the counters after each merge.
class PlayerChanges : public Tracked {
 public:
  // The first Report runs while _isReady is false, so its events are dropped and the player's
  // starting values are not announced as gains. It must stay ahead of the subscription and the
  // flag.
  explicit PlayerChanges(Root& root) : _root(root) {
    Report();
    _isReady = true;
    root.AfterUpdateEvent().Subscribe(this, &PlayerChanges::Report);
  }

 private:
  void Report() {
    PlayerDataUpdateBase* const updates[] = {&_energy, &_gems, &_shields, &_xp};
    // CheckAndGenerate runs for each counter even when the event will not be raised; the readiness
    // test comes after it for that reason.
    for (PlayerDataUpdateBase* update : updates) {
      const auto event = update->CheckAndGenerate(*Services::Log(), _root.UpdateNumber(), *_root.Player);
      if (event && _isReady) Services::Core()->EventsHub->Rise(event);
    }
  }

  Root& _root;
  bool _isReady = false;
  PlayerEnergyUpdate _energy;
  PlayerGemsUpdate _gems;
  PlayerShieldsUpdate _shields;
  PlayerXpUpdate _xp;
};

// Counts what the battle screen hears of the rolls.
struct RollLog : Tracked,
                 IEventListener<DiceAnimationFinishedEventData>,
                 IEventListener<RollResultEventData>,
                 IEventListener<ScoreUpdateExecute> {
  void OnEvent(DiceAnimationFinishedEventData&) override { ++Finished; }
  void OnEvent(RollResultEventData& result) override {
    ++Results;
    Type = result.RewardType;
  }
  void OnEvent(ScoreUpdateExecute&) override { ++Scores; }

  int Finished = 0;
  int Results = 0;
  int Scores = 0;
  RollSlotType Type = RollSlotType::None;
};

// The dice and the roll button on a battle screen, against a real server. Time moves only in Play.
class RollTest : public ShellTest {
 protected:
  RollTest() {
    IsDeveloper = true;
    UseBlankPanel(PanelType::Battle, {"_isFullScreen", "_canBackToThisPanel"});
    for (const PanelType type :
         {PanelType::CritAttack, PanelType::GiftSend, PanelType::Shop, PanelType::SeasonPassBuyEnergyPanel}) {
      UseBlankPanel(type);
    }
  }

  void OnSceneCreated(SceneObject& canvas) override {
    Phone->Core->RemoveService<IBattleLogic>();
    Templates::Create("BattleLogic");
    Templates::Create("ItemViews", &canvas);
    canvas.AddComponent<PlayerLevelUpManager>();
  }

  void EnterBattle() {
    LogIn();
    _changes = std::make_unique<PlayerChanges>(Live());
    _energy = std::make_unique<PlayerEnergyUpdatesProcessor>(Phone->Core->Logger);
    _xp = std::make_unique<PlayerXpUpdatesProcessor>(Phone->Core->Logger);
    _gems = std::make_unique<PlayerGemsUpdatesProcessor>(Phone->Core->Logger);
    EventsHub& hub = *Phone->Core->EventsHub;
    hub.Subscribe<DiceAnimationFinishedEventData>(&Log);
    hub.Subscribe<RollResultEventData>(&Log);
    hub.Subscribe<ScoreUpdateExecute>(&Log);
    Phone->Game.LocalData->BattleUtilsEnabled->Set(true);
    SceneObject& view = Templates::Create("BattleRoll", &Blank(PanelType::Battle).Host());
    auto& battleId = view.AddComponent<BattleIdProperty>();
    battleId.Changed().Wire(*view.GetComponentInChildren<RollMultiplier>(true), "OnPropertyChanged");
    Open(PanelType::Battle);
    const auto battle = MyBattle();
    std::int32_t line = 0;
    while (battle->Actions()->IsLineFinished(line, GameServices::GetCurrentTimestamp())) ++line;
    Button().Setup(battle->Id, line);
    battleId.SetValue(battle->Id);
    Frame();
    Frame();
  }
  // GoogleTest calls this before any destructor runs. PlayerChanges goes first, so nothing raises
  // counter events while the processors are being freed.
  void TearDown() override {
    _changes = nullptr;
    _energy = nullptr;
    _xp = nullptr;
    _gems = nullptr;
  }

  PlayButton& Button() { return *Blank(PanelType::Battle).Host().GetComponentInChildren<PlayButton>(true); }
  // Chooses the result by the option's text, and the distance from the first option becomes the
  // index to set. The choice stays until the next call, so auto mode keeps rolling it. A failed
  // ASSERT leaves only this helper, not the test that called it.
  void Force(RollSlotType result) {
    auto& list = *Blank(PanelType::Battle).Host().GetComponentInChildren<Dropdown>(true);
    const auto named = std::ranges::find(list.Options(), NameOf(result), &DropdownOption::Text);
    ASSERT_NE(named, list.Options().end());
    list.SetValue(static_cast<int>(named - list.Options().begin()));
  }

  using ShellTest::Press;
  // Without the using line above, this overload would hide the inherited one that takes a path, as
  // in Press("stake").
  void Press() { Button().OnPointerDown(_finger); }
  void Release() { Button().OnPointerUp(_finger); }
  void Tap() {
    Press();
    Release();
  }
  // Settles before each frame, so that an answer can come in between any two of them. A rest
  // shorter than a frame still costs a whole one: 0.05 s takes two frames.
  void Play(double seconds) {
    constexpr double FrameLength = 1 / 30.0;
    for (; seconds > 0; seconds -= FrameLength) {
      Settle();
      Frame(FrameLength);
    }
  }
  int Rolls() const { return CountRequests("battle/move"); }

  // What the counters show.
  std::int64_t ShownEnergy() { return Live().Player->Energy.Value() - _energy->GetDelayedValue(); }
  // With 10 points in the player's data and 3 of them delayed, the counter shows 7.
  std::int64_t ShownXp() { return Live().Player->Xp.Value() - _xp->GetDelayedValue(); }
  // Gems are judged by their list of pending updates, not by a sum, so even updates that cancel
  // each other out count as not shown.
  bool IsAllShown() {
    return _energy->GetDelayedValue() == 0 && _xp->GetDelayedValue() == 0 && _gems->DelayedUpdates().empty();
  }

  RollLog Log;

 private:
  Pointer _finger;
  std::unique_ptr<PlayerChanges> _changes;
  std::unique_ptr<PlayerEnergyUpdatesProcessor> _energy;
  std::unique_ptr<PlayerXpUpdatesProcessor> _xp;
  std::unique_ptr<PlayerGemsUpdatesProcessor> _gems;
};

TEST_F(RollTest, ShowsThePriceAtOnceAndTheWinningsWithTheResult) {
  EnterBattle();
  const std::int64_t energy = ShownEnergy();
  const std::int64_t xp = ShownXp();
  Force(RollSlotType::Energy);
  Server->Faults.DelayFrames(std::chrono::seconds(2));  // the answer arrives after the second tap
  Tap();
  Frame();
  EXPECT_EQ(ShownEnergy(), energy - 1) << "before the server has answered";
  Tap();  // not a second roll
  Settle();
  // The answer is merged by now, so the data holds the winnings while the counter still shows only
  // the price taken off.
  ASSERT_GT(Live().Player->Energy.Value(), energy);
  EXPECT_EQ(ShownEnergy(), energy - 1);
  EXPECT_EQ(ShownXp(), xp);
  Play(0.8);
  EXPECT_EQ(ShownEnergy(), energy - 1) << "while the dice roll";
  Play(4);
  EXPECT_TRUE(IsAllShown());
  EXPECT_EQ(Rolls(), 1);
}

TEST_F(RollTest, ShowsEachKindOfResultOnce) {
  EnterBattle();
  // Gift and Crit expect no score event because the log is read while their popup is still open.
  struct Case {
    RollSlotType Result;
    PanelType Popup = PanelType::None;
    int Scores = 1;  // released before a popup closes
  };
  for (const Case& one :
       {Case{RollSlotType::Attack}, Case{RollSlotType::Energy}, Case{RollSlotType::Xp}, Case{RollSlotType::BigXp},
        Case{RollSlotType::Shield}, Case{RollSlotType::Gift, PanelType::GiftSend, 0},
        Case{RollSlotType::Crit, PanelType::CritAttack, 0}}) {
    SCOPED_TRACE(NameOf(one.Result));
    // The log lives as long as the fixture, so each case has to start from zero to expect single
    // events.
    Log.Finished = Log.Results = Log.Scores = 0;
    Force(one.Result);
    Tap();
    Play(5);
    EXPECT_EQ(Log.Type, one.Result);
    EXPECT_EQ(Log.Results, 1);
    EXPECT_EQ(Log.Finished, 1);
    EXPECT_EQ(Log.Scores, one.Scores);
    if (one.Popup != PanelType::None) {
      ASSERT_EQ(Stack(), "Main Battle " + std::string(NameOf(one.Popup)));
      const int rolls = Rolls();
      // The popup lies over the button, so this tap must not add a request.
      Tap();
      EXPECT_EQ(Rolls(), rolls) << "rolled behind the popup";
      Panels().ClosePanel(one.Popup);
      FinishAnimations();
    }
    // The popup results release their counters only after the close, so a little more time has to
    // pass before the check.
    Play(0.5);
    EXPECT_TRUE(IsAllShown());
  }
  // Seven cases make seven requests, which also shows that neither the taps behind the popups nor
  // the closing of them rolled.
  EXPECT_EQ(Rolls(), 7);
}

// Holding the button for 0.7 s turns auto mode on, and letting go does not turn it off. The frames
// from the server are then repeated, and a repeated answer must neither start a further roll nor
// show its result twice.
TEST_F(RollTest, AutoModeRollsOnceForEachAnswerUntilATap) {
  EnterBattle();
  Force(RollSlotType::Attack);
  Press();
  Play(0.7);
  Release();
  EXPECT_TRUE(Button().IsAutoMode());
  EXPECT_EQ(Rolls(), 1);
  Server->Faults.RepeatFrames(1);
  Play(12);
  EXPECT_GT(Rolls(), 3);
  // One roll may be under way at the moment of the check: with 5 sent, at least 4 must have
  // finished.
  EXPECT_LE(Rolls() - Log.Finished, 1);
  EXPECT_EQ(Log.Results, Log.Finished);

  Tap();
  EXPECT_FALSE(Button().IsAutoMode());
  const int rolls = Rolls();
  // Long enough for a roll that was under way at the tap to finish, so the finished count can
  // catch up with the requests.
  Play(6);
  EXPECT_EQ(Rolls(), rolls);
  EXPECT_EQ(Log.Finished, rolls);
}

TEST_F(RollTest, TheButtonLooksReadyAgainAfterTheScreenWasHiddenInAutoMode) {
  EnterBattle();
  Press();
  Play(0.7);
  Release();
  EXPECT_TRUE(IsShown("roll/auto"));
  // The object is kept in a reference, because the same one has to be hidden and shown again.
  SceneObject& view = Button().Host();
  view.SetActive(false);
  view.SetActive(true);
  Frame();
  EXPECT_FALSE(IsShown("roll/auto"));
}

// While the popup is open the button reports that auto mode is off, yet closing the popup turns it
// on again and rolls at once. A result that opens no popup must not leave the mode waiting for a
// close that never comes.
TEST_F(RollTest, AutoModeContinuesAfterAPopupAndWithoutOne) {
  EnterBattle();
  Force(RollSlotType::Crit);
  Press();
  Play(0.7);
  Release();
  Play(4);
  EXPECT_FALSE(Button().IsAutoMode());
  // Has to be chosen before the popup closes, since the close itself starts the second roll.
  Force(RollSlotType::Gift);
  Panels().ClosePanel(PanelType::CritAttack);
  FinishAnimations();
  EXPECT_TRUE(Button().IsAutoMode());
  EXPECT_EQ(Rolls(), 2);

  // The gift is gone before its result is shown, so no panel opens.
  Settle();
  // Settle comes first so that the answer to the gift roll is already in; an earlier clear could
  // be undone by it.
  Live().GiftSelect->Clear();
  Force(RollSlotType::Attack);
  Play(6);
  EXPECT_TRUE(Button().IsAutoMode());
  EXPECT_GT(Rolls(), 2);
}

TEST_F(RollTest, AutoModeWaitsUnderAnotherPanel) {
  EnterBattle();
  Force(RollSlotType::Attack);
  Press();
  Play(0.7);
  Release();
  Open(PanelType::Shop);
  Play(8);
  // The one request was sent before the shop opened. Eight seconds would be enough for several
  // more rolls.
  EXPECT_EQ(Rolls(), 1) << "the player could not stop it";
  Panels().ClosePanel(PanelType::Shop);
  Play(3);
  EXPECT_TRUE(Button().IsAutoMode());
  EXPECT_GT(Rolls(), 1);
}

TEST_F(RollTest, AutoModeWaitsForTheLevelUpPanel) {
  EnterBattle();
  // Brings the player close to the next level, so that the first roll is followed by the LevelUp
  // panel.
  ServerCommand("addxp 99");
  Force(RollSlotType::Energy);
  Press();
  Play(0.7);
  Release();
  Play(4);
  ASSERT_EQ(Stack(), "Main Battle LevelUp");
  EXPECT_FALSE(Button().IsAutoMode());
  EXPECT_FALSE(IsAllShown()) << "the panel releases the energy";
  EXPECT_EQ(Rolls(), 1);
  Press("LevelUp/collect");
  EXPECT_TRUE(Button().IsAutoMode());
  // No Play stands between the press and this check: collecting starts the next roll directly.
  EXPECT_EQ(Rolls(), 2);
  // Stops auto mode. Otherwise a new roll could be holding back its price when the counters are
  // checked.
  Tap();
  Play(5);
  EXPECT_TRUE(IsAllShown());
}

// Two panels follow one roll here, the gift first and the level after it. Closing the gift must
// not roll, because LevelUp is still to come; only collecting brings the count to 2.
TEST_F(RollTest, AutoModeWaitsForTheLevelUpAfterAGift) {
  EnterBattle();
  ServerCommand("addxp 99");
  Force(RollSlotType::Gift);
  Press();
  Play(0.7);
  Release();
  Play(4);
  ASSERT_EQ(Stack(), "Main Battle GiftSend");
  Panels().ClosePanel(PanelType::GiftSend);
  Play(2);
  ASSERT_EQ(Stack(), "Main Battle LevelUp");
  EXPECT_EQ(Rolls(), 1);
  Press("LevelUp/collect");
  EXPECT_EQ(Rolls(), 2);
}

TEST_F(RollTest, ARefusedRollGivesEverythingBack) {
  EnterBattle();
  const std::int64_t energy = ShownEnergy();
  Server->Faults.Refuse("battle/move", "The dice are hot");
  // The button is held for a full second, longer than auto mode needs, so the refusal must also
  // keep the mode from starting.
  Press();
  Play(1);
  EXPECT_FALSE(Button().IsAutoMode());
  EXPECT_EQ(ShownEnergy(), energy);
  EXPECT_TRUE(IsAllShown());
  Release();
  Server->Faults.Clear();
  Play(2);
  // Counted anew after the server accepts rolls again, so that only the request of the next tap
  // matters.
  const int rolls = Rolls();
  Tap();
  EXPECT_EQ(Rolls(), rolls + 1);
}

TEST_F(RollTest, AnAnswerWithoutThreeSymbolsFreesTheButton) {
  ExpectError("wrong roll result");
  EnterBattle();
  // The answer carries one slot where three are needed. It must show no result and give the price
  // back.
  Server->Faults.AnswerWith("battle/move", Server::Json::parse(R"({"move":{"type":"Attack","slots":["Attack"]}})"));
  Press();
  Play(3);
  Release();
  EXPECT_FALSE(Button().IsAutoMode());
  EXPECT_EQ(Log.Results, 0);
  EXPECT_TRUE(IsAllShown());
  Server->Faults.Clear();
  Tap();
  Play(5);
  // The log is not reset in this test, so 1 means that only the good roll finished and the wrong
  // answer did not.
  EXPECT_EQ(Log.Finished, 1);
}

// Leaves twice: first while the dice are rolling, then straight after the tap. Both times nothing
// may stay held back, although no dice animation is left to release it.
TEST_F(RollTest, LeavingInMidRollReleasesTheCounters) {
  EnterBattle();
  Force(RollSlotType::Energy);
  Tap();
  Play(0.5);
  ASSERT_FALSE(IsAllShown());
  Panels().ClosePanel(PanelType::Battle);
  FinishAnimations();
  Play(0.2);
  EXPECT_TRUE(IsAllShown());

  // The answer comes after the player has left.
  Open(PanelType::Battle);
  Play(2);
  Tap();
  Panels().ClosePanel(PanelType::Battle);
  FinishAnimations();
  Play(0.2);
  EXPECT_TRUE(IsAllShown());
}

TEST_F(RollTest, TheDiceShowOnlyTheLastRoll) {
  EnterBattle();
  Force(RollSlotType::Attack);
  Server->Faults.DelayFrames(std::chrono::seconds(2));
  Tap();
  Panels().ClosePanel(PanelType::Battle);  // before the answer
  FinishAnimations();
  Open(PanelType::Battle);
  // With no cooldown the second tap can roll, however recent the first one was.
  GameServices::StaticData()->GameSettings->ProcessLine("dice_roll_cooldown,0");
  Skip(2);
  Force(RollSlotType::Shield);
  Tap();
  Play(6);
  EXPECT_EQ(Rolls(), 2);
  // Two requests but one result: the answer to the first roll belongs to a screen that was closed,
  // and must not be played on the reopened one.
  EXPECT_EQ(Log.Results, 1);
  EXPECT_EQ(Log.Type, RollSlotType::Shield);
  EXPECT_TRUE(IsAllShown());
}

TEST_F(RollTest, OffersACriticalHitAfterThePlayerHasLeft) {
  EnterBattle();
  Force(RollSlotType::Crit);
  Tap();
  Panels().ClosePanel(PanelType::Battle);
  FinishAnimations();
  // Gives the result time to arrive while only Main is open. The popup must wait for the battle
  // screen.
  Play(4);
  EXPECT_EQ(Stack(), "Main");
  Open(PanelType::Battle);
  Play(1);
  EXPECT_EQ(Stack(), "Main Battle CritAttack");
  Panels().ClosePanel(PanelType::CritAttack);
  FinishAnimations();

  // Only once.
  Panels().ClosePanel(PanelType::Battle);
  FinishAnimations();
  Open(PanelType::Battle);
  Play(1);
  EXPECT_EQ(Stack(), "Main Battle");
}

TEST_F(RollTest, TheStakeSetsThePrice) {
  EnterBattle();
  Press("stake");
  EXPECT_EQ(TextAt("stake/price"), "2");
  const std::int64_t energy = ShownEnergy();
  Server->Faults.DelayFrames(std::chrono::seconds(2));  // the answer arrives after the next lines
  Tap();
  Frame();
  EXPECT_EQ(ShownEnergy(), energy - 2);
  // The stake has to be in the request too, or the server would charge a price other than the one
  // shown.
  EXPECT_NE(Phone->Game.LastJsonOf("battle/move").find(R"("multiplier":2)"), std::string::npos);

  Play(5);
  // The roll is played out before the service is replaced. The stake was 2, so the 1 shows that
  // the button falls back when there is no table.
  Phone->Core->RemoveService<IBattleLogic>();
  Phone->Core->AddService<IBattleLogic>(std::make_shared<NeutralBattleLogic>());  // without a table of multipliers
  EXPECT_EQ(Button().Multiplier(), 1);
}

TEST_F(RollTest, OffersEnergyInsteadOfRollingWithoutIt) {
  EnterBattle();
  StaticGameSettings& settings = *GameServices::StaticData()->GameSettings;
  // A chance of 100 makes the first offer certain, so the test does not depend on a draw.
  settings.ProcessLine(R"(season_pass_no_energy_chances,"[100]")");
  settings.ProcessLine("offer_popup_after_season_pass,false");
  Push(R"({"player":{"id":)" + std::to_string(MyId()) + R"(,"en":0}})");
  Tap();
  WaitForPanel(PanelType::SeasonPassBuyEnergyPanel);
  Panels().ClosePanel(PanelType::SeasonPassBuyEnergyPanel);
  FinishAnimations();

  Tap();  // the season pass is not offered again so soon
  WaitForPanel(PanelType::Shop);
  EXPECT_EQ(Alert(), Translated("I_NOT_ENOUGH_ENERGY"));
  EXPECT_EQ(Rolls(), 0);
}

TEST_F(RollTest, OffersTheSeasonPassWithTheSetChance) {
  LogIn();
  StaticGameSettings& settings = *GameServices::StaticData()->GameSettings;
  settings.ProcessLine(R"(season_pass_no_energy_chances,"[90,10]")");  // a new player has reached one tier with energy
  // A fixed seed gives the same draws on each run.
  Random::Shared().Seed(7);
  int shown = 0;
  for (int count = 0; count < 2000; ++count) shown += MissingEnergyLogic::ShouldShowSeasonPassPopup(nullptr) ? 1 : 0;
  // The draw is won up to twice the chance.
  EXPECT_NEAR(shown, 400, 80);
}

}  // namespace
}  // namespace Zemlo
