/*
 * Builds the list of steps that leads a new player from choosing a name through joining a guild to
 * three training battles. Get fills the list once; the steps then act through their OnStart and
 * OnFinish callbacks. An OnStart takes Hold, which makes the tutorial manager wait, and passes the
 * release to what ends the step, such as a shown panel or a condition; where it drops the release,
 * a tap on the step's tag is to end it. ReturnToStep names positions counted ahead in this list,
 * so whoever adds or removes a step must recount the NextIndex offsets.
 */
#include "game/tutorial/initial/InitialTutorial_Steps.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "framework/core/FindService.h"
#include "framework/ui/layout/Positioning.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/panels/InputOverlay.h"
#include "framework/ui/progress/InertProgressBar.h"
#include "game/battle/crit/panels/CritAttackPanelBase.h"
#include "game/battle/roll/dice/DiceController.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/home/main/MainPanel.h"
#include "game/model/Root.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/TutorialPanelType.h"
#include "game/shell/contracts/configs/GuildSearchPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/tutorial/initial/panels/TutorialBoxMessage.h"
#include "game/tutorial/initial/panels/TutorialBoxMessageBattleGoalsConfig.h"
#include "game/tutorial/initial/panels/TutorialBoxMessageCompletedConfig.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/runner/TutorialUtils.h"
#include "game/tutorial/training/Trainings.h"
#include "game/tutorial/training/panel/TrainingPlayButton.h"

namespace Zemlo {

namespace {

constexpr const char* BoxMessageTag = "box_message_continue";
constexpr Vector2 AboveTarget{0.5f, 0};  // the pivot of a box that stands on its target
// The hand waits for players who know what to do.
constexpr float HandDelay = 3, FirstRollHandDelay = 1.5f, LongHandDelay = 7;
constexpr float LevelUpTimeout = 10;

// The minus sign in a tag such as "training_slot_-{0}" is plain text in front of the number:
// training 2 gives "training_slot_-2", and its battle id is -2.
std::string BattleTag(const char* format, auto training) {
  return Format(format, static_cast<int>(training));
}

template <class TComponent>
TComponent* FindObject(const std::string& key) {
  SceneObject* object = TutorialUtils::GetTutorialObject(key);
  return object == nullptr ? nullptr : object->GetComponent<TComponent>();
}

bool AreKnown(const std::string& first, const std::string& second) {
  return TutorialUtils::GetTutorialObject(first) != nullptr && TutorialUtils::GetTutorialObject(second) != nullptr;
}

std::function<Vector3()> PositionOf(SceneObject* object) {
  return [target = Ref(object)] {
    const Vector2 position = target ? target->Rect().WorldPosition() : Vector2();
    return Vector3{position.X, position.Y, 0};
  };
}

void CentreInBattleList(const std::string& key) {
  Positioning::ScrollToCenterTarget(FindObject<ScrollRectEx>("battles_scroll"), TutorialUtils::GetTutorialObject(key),
                                    ScrollAxis::Vertical);
}

void EndAutoMode() {
  if (auto* button = FindObject<TrainingPlayButton>("training_play_button")) button->DisableAutoRoll();
}

// Returns a function rather than the number, so the goal is read when it is asked for and not
// while the steps are built. Without a training or a goal it gives 0.
std::function<std::int64_t()> GoalOf(std::int64_t battleId) {
  return [battleId] {
    const auto training = Trainings::Get(battleId);
    return training && training->Goal ? training->Goal->Points : 0;
  };
}

bool HasTrainingReward() {
  return GameServices::Game()->GiftsInventory->GetFirstGiftOrDefault(GiftGroup::TrainingFinished) != nullptr;
}

}  // namespace

// The list is built on the first call. Some steps capture `this`, so the object must live as long
// as its steps are in use.
const Tutorial::StepList& InitialTutorial_Steps::Get() {
  if (Steps.empty()) Build();
  return Steps;
}

// --- Parts of the script

void InitialTutorial_Steps::Build() {
  ChooseName();
  EnterGuild();
  ShowHomeWithTips();
  PlayTrainings(ScriptOf(Training::First));
}

// Gives the number of rolls, the tips by roll, and whether the last roll leads to a crit: the
// first training has 10 rolls with tips at 1 and 3 and no crit. A tip has to lie before the last
// roll, because PlayTraining does not look for one there.
InitialTutorial_Steps::TrainingScript InitialTutorial_Steps::ScriptOf(Training training) {
  switch (training) {
    case Training::First:
      return {10, {{1, "TUTORIAL_3_BATTLE_1_TIP_1", "exp"}, {3, "TUTORIAL_3_BATTLE_1_TIP_2", "attack"}}, false};
    case Training::Second:
      return {19, {{4, "TUTORIAL_3_BATTLE_2_TIP_1", "crit"}, {9, "TUTORIAL_3_BATTLE_2_TIP_2", "shields"}}, true};
    case Training::Third:
      break;
  }
  return {36, {{8, "TUTORIAL_3_BATTLE_3_TIP_1", "gift"}}, true};
}

void InitialTutorial_Steps::ChooseName() {
  ShowCharacterCreator();
  WaitForCharacterCreated();
}

// A restart after the join shows the welcome again, because its button is the next target.
void InitialTutorial_Steps::EnterGuild() {
  ShowChooseGuildPanel();
  JoinGuild(NextIndex(1));
  ShowWelcomeInGuildPanel();
  HighlightTutorialTag(WelcomeTag, "tap continue button").ReturnToStep = NextIndex(1);
}

void InitialTutorial_Steps::ShowHomeWithTips() {
  // C++ evaluates the right side first, so NextIndex() is taken before the step is added and names
  // this very step. A restart from here opens the home screen again.
  ShowMainPanel().ReturnToStep = NextIndex();
  ScrollBattles();
  ShowBoxMessage1();
  CloseBoxMessage("close box message 1");
  ShowBoxMessage2();
  ShowMainPanel();
  EnterTraining(Training::First).ReturnToStep = NextIndex();
}

void InitialTutorial_Steps::PlayTrainings(const TrainingScript& first) {
  PlayTraining(Training::First, first);
  for (const Training next : {Training::Second, Training::Third}) {
    ShowMainPanel();
    EnterTraining(next);
    PlayTraining(next, ScriptOf(next));
  }
}

void InitialTutorial_Steps::PlayTraining(Training training, const TrainingScript& script) {
  WaitForBattlePanelLoaded();
  ShowBattleGoals(training);
  CloseBattleGoals(training);
  // The last roll is added after the loop, because it leads to the end of the battle. The 10 rolls
  // and 2 tips of the first training become 14 steps: 10 taps, and 2 steps for each tip.
  for (std::int32_t roll = 1; roll < script.Rolls; ++roll) {
    const auto tip = std::ranges::find(script.Tips, roll, &Tip::Roll);
    const bool hasTip = tip != script.Tips.end();
    // A restart after the roll goes on at the next tap: one step ahead, or three where the
    // dialogue and its closing lie between. The explanation is not repeated.
    TapPlayButton(training, roll, hasTip && tip->HoldsInput, NextIndex(hasTip ? 3 : 1));
    if (!hasTip) continue;
    ShowBattleDialogue(tip->TranslationTag, tip->Name);
    CloseBattleDialogue();
  }
  // The target is the claiming of the reward. From this tap it is 5 steps on with a crit (opened,
  // closed, animation, completed, claim) and 3 without.
  TapPlayButton(training, script.Rolls, /*holdsInput=*/true, NextIndex(script.EndsWithCrit ? 5 : 3));
  if (script.EndsWithCrit) {
    WaitForCritOpened();
    WaitForCritClosed();
  }
  WaitForAnimationToFinish(training);
  ShowBattleCompleted(training);
  // Between the battles, the home screen is shown once more.
  ClaimBattleRewards(NextIndex(training == Training::Third ? 2 : 3));
  // This step counts in the offset above. From the claim, 3 steps pass this one and the home
  // screen and reach the entry of the next training; after the third training, 2 steps lead just
  // past the end of the list.
  WaitForLevelUpClosed();
}

// --- Holding and releasing

InitialTutorial_Steps::Action InitialTutorial_Steps::Hold() {
  const Ref<TutorialManager> tutorials = FindService<TutorialManager>();
  if (!tutorials) return [] {};
  tutorials->SetShouldWait(true);
  // The release works only for its own step. Several steps give one release to two waits; the
  // second may fire when a later step already holds, and must not end that one.
  return [tutorials, step = tutorials->CurrentStep()] {
    if (tutorials && tutorials->ShouldWait() && tutorials->CurrentStep() == step) tutorials->SetShouldWait(false);
  };
}

void InitialTutorial_Steps::ReleaseWhenShown(const Halvik::PanelType& type, const Action& release) {
  // A panel that is already up will not report its opening again, so this case is released on the
  // next frame.
  if (TutorialUtils::IsPanelShown(type)) {
    TutorialUtils::WaitFrames(1, release);
  } else {
    TutorialUtils::WaitForPanelOpened(type, release);
  }
}

void InitialTutorial_Steps::LockBattleList(bool isLocked) {
  if (auto* scroll = FindObject<ScrollRectEx>("battles_scroll")) scroll->SetEnabled(!isLocked);
}

// True while the battle panel is in the back stack, even beneath another one; IsTrainingShown also
// wants it to be on the screen.
bool InitialTutorial_Steps::IsTraining() const {
  const PanelsManager* panels = PanelsManager::Instance();
  const auto stack = panels == nullptr ? std::vector<Halvik::PanelType>() : panels->BackStack();
  return std::ranges::find(stack, _battlePanelType) != stack.end();
}

bool InitialTutorial_Steps::IsTrainingShown() const {
  return IsTraining() && TutorialUtils::IsPanelShown(_battlePanelType);
}

// --- Panels

TutorialStep& InitialTutorial_Steps::Add(std::string name) {
  // The list holds pointers, so the returned reference stays valid while more steps are appended.
  TutorialStep& step = *Steps.emplace_back(std::make_shared<TutorialStep>());
  step.Name = std::move(name);
  step.SendToBI = true;
  return step;
}

TutorialStep& InitialTutorial_Steps::ShowPanel(const Halvik::PanelType& type, std::string name,
                                               std::function<PanelConfigPtr()> config) {
  TutorialStep& step = Add(std::move(name));
  step.BlockInput = true;
  step.OnStart = [type, config = std::move(config)] {
    // The hold comes before Show, so the tutorial already waits while the panel opens. The config
    // is made now, not when the list was built.
    const Action release = Hold();
    if (PanelsManager::Show(type, config ? config() : nullptr)) {
      ReleaseWhenShown(type, release);
    } else {
      // Nothing opened, so a wait for the panel might never end.
      TutorialUtils::WaitFrames(1, release);
    }
  };
  return step;
}

void InitialTutorial_Steps::ShowCharacterCreator() {
  ShowPanel(TutorialPanelType::HeroCreationPanel, "show character creator");
}

// The panel reports the click when the server has accepted the name.
void InitialTutorial_Steps::WaitForCharacterCreated() {
  TutorialStep& step = Add("wait for character created");
  step.Tag = "create_character";
  step.ShowHand = true;
  step.ShowMarkerDelay = LongHandDelay;
  step.OnStart = [] { Hold(); };
}

TutorialStep& InitialTutorial_Steps::ShowMainPanel() {
  return ShowPanel(PanelType::Main, "show main panel");
}

// Callers may replace OnStart on the returned step. The new one then has to call Hold itself, as
// in CloseBoxMessage and EnterTraining, or the step would not wait for the tap.
TutorialStep& InitialTutorial_Steps::HighlightTutorialTag(std::string tag, std::string name) {
  TutorialStep& step = Add(std::move(name));
  step.Tag = std::move(tag);
  step.BlockInput = true;
  step.ShowHand = true;
  step.ShowMarkerDelay = HandDelay;
  step.OnStart = [] { Hold(); };
  return step;
}

// --- The guild

void InitialTutorial_Steps::ShowChooseGuildPanel() {
  ShowPanel(PanelType::GuildSearch, "show choose guild panel",
            [] { return std::make_shared<GuildSearchPanelConfig>(false, false, false); });
}

// A guild may refuse the player, so a tap is not enough. The game reloads after joining, and would cover the welcome.
void InitialTutorial_Steps::JoinGuild(std::int32_t returnTo) {
  TutorialStep& step = Add("join guild");
  step.Tag = "join_guild";
  step.ShowHand = true;
  step.ReturnToStep = returnTo;
  step.SaveOnEndpoint = "guild/join";
  const auto hasJoined = [] { return FindMyGuild() != nullptr && !InputOverlay::IsAnyShown(); };
  step.OnStart = [hasJoined] { TutorialUtils::WaitUntil(hasJoined, Hold()); };
}

void InitialTutorial_Steps::ShowWelcomeInGuildPanel() {
  // A restart after the join begins at this step, so it has the main screen opened first. The
  // other steps that ReturnToStep names do the same or show the main panel themselves.
  ShowPanel(PanelType::GuildWelcome, "show guild welcome panel").OpenMainScreenOnInit = true;
}

// --- The home screen

void InitialTutorial_Steps::ScrollBattles() {
  TutorialStep& step = Add("scroll battles");
  step.SendToBI = false;
  step.OnStart = [] {
    // Hold runs here, as the lambda is made, so the tutorial waits from now on and not first when
    // the list is scrolled.
    const auto scroll = [release = Hold()] {
      CentreInBattleList("training1_scroll_target");
      release();
    };
    TutorialUtils::WaitUntil([] { return AreKnown("battles_scroll", "training1_scroll_target"); }, scroll);
  };
}

// Explains the first battle of the guild.
void InitialTutorial_Steps::ShowBoxMessage1() {
  TutorialStep& step = Add("show box message 1");
  step.BlockInput = true;
  step.OnStart = [] {
    const auto show = [release = Hold()] {
      const auto* home = dynamic_cast<MainPanel*>(PanelsManager::Instance()->FindCurrentPanel(PanelType::Main));
      const auto battle = home == nullptr ? std::nullopt : home->LiveBattles().FirstBattle();
      // Without a battle there is nothing to explain. No box opens, and the step from
      // CloseBoxMessage, which comes next, sees that and lets the tutorial go on.
      if (!battle) {
        release();
        return;
      }
      CentreInBattleList("battle_scroll_target");
      TutorialBoxMessage::ShowPanelOrReconfigure({.TranslationTag = "TUTORIAL_3_TIP_1",
                                                  .ShowButton = true,
                                                  .Pivot = AboveTarget,
                                                  .PositionProvider = battle->BattleSlotPositionProvider,
                                                  .CanvasRoot = battle->BattleObject});
      ReleaseWhenShown(TutorialPanelType::TutorialBoxMessage, release);
    };
    TutorialUtils::WaitFrames(1, show);
  };
}

void InitialTutorial_Steps::CloseBoxMessage(std::string name) {
  HighlightTutorialTag(BoxMessageTag, std::move(name)).OnStart = [] {
    const Action release = Hold();
    // Without a box there is no button to tap, so the step ends itself a frame later.
    if (!TutorialUtils::IsPanelShown(TutorialPanelType::TutorialBoxMessage)) TutorialUtils::WaitFrames(1, release);
  };
}

// Points at the first training battle. The box stays open until the player enters it.
void InitialTutorial_Steps::ShowBoxMessage2() {
  TutorialStep& step = Add("show box message 2");
  step.BlockInput = true;
  step.BattleNo = 1;
  step.OnStart = [] {
    const auto show = [release = Hold()] {
      CentreInBattleList("training1_scroll_target");
      SceneObject* position = TutorialUtils::GetTutorialObject("training1_tip_position");
      TutorialBoxMessage::ShowPanelOrReconfigure({.TranslationTag = "TUTORIAL_3_TIP_2",
                                                  .Pivot = AboveTarget,
                                                  .PositionProvider = PositionOf(position),
                                                  .CanvasRoot = TutorialUtils::GetTutorialObject("training1_rect")});
      ReleaseWhenShown(TutorialPanelType::TutorialBoxMessage, release);
    };
    TutorialUtils::WaitUntil([] { return AreKnown("training1_tip_position", "training1_rect"); }, show);
  };
}

TutorialStep& InitialTutorial_Steps::EnterTraining(Training training) {
  TutorialStep& step =
      HighlightTutorialTag(BattleTag("training_slot_-{0}", training), BattleTag("enter training {0}", training));
  step.ShowMarkerDelay = 0;
  step.OpenMainScreenOnInit = true;
  // The list is locked so that the player cannot scroll the marked battle away; OnFinish must
  // unlock it.
  step.OnStart = [] {
    Hold();
    LockBattleList(true);
  };
  step.OnFinish = [training] {
    auto* scroll = FindObject<ScrollRectEx>("battles_scroll");
    if (training == Training::First && scroll != nullptr) scroll->SetVerticalPosition(1);
    LockBattleList(false);
  };
  return step;
}

// --- A training battle

void InitialTutorial_Steps::WaitForBattlePanelLoaded() {
  TutorialStep& step = Add("wait for battle panel");
  step.SendToBI = false;
  step.BlockInput = true;
  // The panel type is copied when the list is built, so _battlePanelType has to be set before the
  // first Get.
  step.OnStart = [type = _battlePanelType] { ReleaseWhenShown(type, Hold()); };
}

void InitialTutorial_Steps::ShowBattleGoals(Training training) {
  const auto number = static_cast<std::int32_t>(training);
  ShowPanel(TutorialPanelType::TutorialBoxMessageBattleGoals, Format("show goals {0}", number), [number] {
    return std::make_shared<TutorialBoxMessageBattleGoalsConfig>(Format("TUTORIAL_3_BATTLE_{0}_DESCRIPTION", number),
                                                                 GoalOf(-number), number);
  });
}

void InitialTutorial_Steps::CloseBattleGoals(Training training) {
  TutorialStep& step = HighlightTutorialTag("battle_goals_continue", BattleTag("close goals {0}", training));
  step.OnFinish = [] { PanelsManager::Close(TutorialPanelType::TutorialBoxMessageBattleGoals); };
}

// The step has no part in the roll: it ends when the server has answered it. The tag is only for the hand, which leads
// from the home screen back into the battle.
TutorialStep& InitialTutorial_Steps::TapPlayButton(Training training, std::int32_t roll, bool holdsInput,
                                                   std::int32_t returnTo) {
  const auto number = static_cast<std::int32_t>(training);
  TutorialStep& step = Add(Format("tap play button - {0}", roll));
  step.Tag = Format("training_roll_-{0}", number);
  step.ShowHand = true;
  step.ShowMarkerDelay = roll == 1 ? FirstRollHandDelay : LongHandDelay;
  step.OpenMainScreenOnInit = true;
  step.ReturnToStep = returnTo;
  step.SaveOnEndpoint = "battle/tutorial";
  step.BattleNo = number;
  step.BattleRollNo = roll;
  step.BlockInputOnStartRolling = holdsInput;
  step.ShowEnergyInfo = training == Training::Third;
  // Read by FlashOfferOpenerDuringTutorialRequirement as well: flash offers can open at the taps
  // that leave the input free, not at those that hold it.
  step.CanShowEnergyInfoOnHome = !holdsInput;
  step.CritType = CritTypeOf(training, roll);
  step.OnStart = [battle = -number, roll] {
    const auto isRolled = [battle, roll] {
      // With PlayButtonStepNo at 3, roll 3 is still due and the step waits; at 4 it ends. If the
      // goal is reached earlier than the script expects, the remaining taps end too instead of
      // waiting for rolls.
      return roll < Trainings::PlayButtonStepNo(battle) || Trainings::AchievedGoal(battle);
    };
    TutorialUtils::WaitUntil(isRolled, Hold());
  };
  return step;
}

void InitialTutorial_Steps::ShowBattleDialogue(const std::string& translationTag, const std::string& name) {
  TutorialStep& step = Add("show dialogue - " + name);
  step.BlockInput = true;
  step.OnStart = [this, translationTag] {
    const Action release = Hold();
    // Reset before the event goes out, because a true left over from an earlier tip would tell the
    // dice that they may go on. CloseBattleDialogue sets it again once the player has read the
    // explanation.
    _dicesAnimationPlaying = false;
    Services::Core()->EventsHub->Rise(std::make_shared<SetupDicesRollPauseActionEvent>(
        [=, this] { PauseRoll(translationTag, release); }, [this] { return _dicesAnimationPlaying; }));
    // Behind another screen, the dice never call for the explanation.
    TutorialUtils::WaitUntil([this] { return !IsTrainingShown(); }, release);
  };
}

void InitialTutorial_Steps::PauseRoll(const std::string& translationTag, const Action& release) {
  SceneObject* position = TutorialUtils::GetTutorialObject("dices_tip_positioner");
  if (position == nullptr) {
    // The close step that follows finds no box and ends itself, and its OnFinish sets the flag for
    // the dice.
    TutorialUtils::WaitFrames(1, release);
    return;
  }
  TutorialBoxMessage::ShowPanelOrReconfigure({.TranslationTag = translationTag,
                                              .ShowButton = true,
                                              .ShowArrow = true,
                                              .Pivot = AboveTarget,
                                              .PositionProvider = PositionOf(position),
                                              .CanvasRoot = TutorialUtils::GetTutorialObject("dices_rect")});
  // Stops the game's clock while the player reads. CloseBattleDialogue sets it back to 1, so the
  // two steps must stay together.
  Time::SetTimeScale(0);
  ReleaseWhenShown(TutorialPanelType::TutorialBoxMessage, release);
}

void InitialTutorial_Steps::CloseBattleDialogue() {
  CloseBoxMessage("close dialogue");
  // Steps.back() is the step that CloseBoxMessage has just added, so no other step may be added in
  // between.
  Steps.back()->OnFinish = [this] {
    PanelsManager::Close(TutorialPanelType::TutorialBoxMessage);
    _dicesAnimationPlaying = true;
    Time::SetTimeScale(1);
  };
}

void InitialTutorial_Steps::WaitForCritOpened() {
  TutorialStep& step = Add("wait for crit opened");
  step.BlockInput = true;
  step.OnStart = [this] {
    const Action release = Hold();
    EndAutoMode();
    TutorialUtils::WaitForPanelOpened<CritAttackPanelBase>(release);
    // If the player leaves the battle screen, the crit panel may not open; this second wait then
    // ends the step. The release ignores whichever comes later.
    TutorialUtils::WaitUntil([this] { return !IsTrainingShown(); }, release);
  };
}

void InitialTutorial_Steps::WaitForCritClosed() {
  TutorialStep& step = Add("close crit");
  step.SendToBI = false;
  step.OnStart = [this] {
    const Action release = Hold();
    TutorialUtils::WaitForPanelClosed<CritAttackPanelBase>(release);
    // The crit panel can lie over the battle, so the test is IsTraining: the battle need only be
    // open, not on the screen.
    TutorialUtils::WaitUntil([this] { return !IsTraining(); }, release);
  };
}

// The battle is over when the bar is full. A restart then prepares the next one.
void InitialTutorial_Steps::WaitForAnimationToFinish(Training finished) {
  TutorialStep& step = Add("wait for animation to finish");
  step.SendToBI = false;
  step.BlockInput = true;
  step.BattleNo = static_cast<std::int32_t>(finished) + 1;
  step.BattleRollNo = 1;
  step.OnStart = [this] {
    EndAutoMode();
    // A bar at 0.8 keeps the step waiting, 1 ends it. A missing bar, a bar without a value and a
    // battle no longer on the screen count as full, because waiting for them might not end.
    const auto isFull = [this] {
      const auto* bar = FindObject<InertProgressBar>("training_score_bar");
      return bar == nullptr || !IsTrainingShown() || bar->DisplayedValue().value_or(1) >= 1;
    };
    TutorialUtils::WaitUntil(isFull, Hold());
  };
}

void InitialTutorial_Steps::ShowBattleCompleted(Training training) {
  const auto number = static_cast<std::int32_t>(training);
  ShowPanel(TutorialPanelType::TutorialBoxMessageCompleted, Format("show completed {0}", number),
            [number, onFinish = AfterTraining()] {
              return std::make_shared<TutorialBoxMessageCompletedConfig>(number, GoalOf(-number), onFinish);
            });
}

// The server's answer can get lost after it has handed over the reward. Then there is nothing left to claim.
void InitialTutorial_Steps::ClaimBattleRewards(std::int32_t returnTo) {
  TutorialStep& step = Add("claim rewards");
  step.Tag = "training_battle_summary_continue";
  step.ShowHand = true;
  step.ShowMarkerDelay = HandDelay;
  step.ReturnToStep = returnTo;
  step.OpenMainScreenOnInit = true;
  step.SaveOnEndpoint = "player/collectgift";
  step.OnStart = [] {
    // The collected gift alone is not enough: the step also waits until the summary and the
    // completed panel are closed, so the next step does not start beneath them.
    const auto isClaimed = [] {
      return !HasTrainingReward() && !TutorialUtils::IsPanelShown(TutorialPanelType::TrainingBattleSummaryPanel) &&
             !TutorialUtils::IsPanelShown(TutorialPanelType::TutorialBoxMessageCompleted);
    };
    TutorialUtils::WaitUntil(isClaimed, Hold());
  };
}

void InitialTutorial_Steps::WaitForLevelUpClosed() {
  TutorialStep& step = Add();
  step.SendToBI = false;
  step.OnStart = [] {
    const Action release = Hold();
    TutorialUtils::WaitForPanelClosed(PanelType::LevelUp, release);
    // If no level-up panel opens, none closes either, so after 10 seconds the step ends by itself.
    // If the panel is up at that moment, its closing ends the step.
    TutorialUtils::WaitSeconds(LevelUpTimeout, [release] {
      if (!TutorialUtils::IsPanelShown(PanelType::LevelUp)) release();
    });
  };
}

}  // namespace Zemlo
