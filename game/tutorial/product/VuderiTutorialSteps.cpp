/*
 * Builds the step lists for three forms of the first-start tutorial: guild first, guild first with
 * minigames, and training first with the guild last. Each Build adds steps in the order in which
 * they are played, so the order of calls is the script, and NextIndex must be read at the right
 * moment to give return points. AnimatedHomeSteps is shared by the three forms and leads from the
 * home screen into the first training. The form without a guild also overrides the home panel used
 * after a training.
 */
#include "game/tutorial/product/VuderiTutorialSteps.h"

#include <algorithm>
#include <array>

#include "game/shell/contracts/VuderiPanelType.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"
#include "game/tutorial/runner/TutorialUtils.h"

namespace Zemlo {

namespace {

constexpr float HomeAnimationSeconds = 1.2f;
constexpr std::int32_t BeyondTheEnd = 120;  // the tutorial counts as completed

struct ScriptedCrit {
  std::int32_t Training;
  std::int32_t Roll;
  VuderiPanelType Panel;
};
// Each pair of training and roll may occur once, since the lookup stops at the first match. The
// size is written out, so a new row needs a higher number.
constexpr std::array<ScriptedCrit, 12> ScriptedCrits{{{1, 3, VuderiPanelType::TakeOverCrit},
                                                      {1, 5, VuderiPanelType::DribbleCritAttack},
                                                      {1, 10, VuderiPanelType::DribbleCritAttack},
                                                      {2, 1, VuderiPanelType::TakeOverCrit},
                                                      {2, 10, VuderiPanelType::TakeOverCrit},
                                                      {2, 14, VuderiPanelType::LongPassCrit},
                                                      {2, 16, VuderiPanelType::ReversedPassAttack},
                                                      {3, 1, VuderiPanelType::TakeOverCrit},
                                                      {3, 10, VuderiPanelType::DribbleCritAttack},
                                                      {3, 16, VuderiPanelType::ReversedPassCrit},
                                                      {3, 32, VuderiPanelType::TakeOverCrit},
                                                      {3, 35, VuderiPanelType::DribbleCritAttack}}};

bool IsHomeAnimated() {
  auto* settings = StaticGameSettingsExtensions::Find();
  return settings != nullptr && settings->AnimatedHomeInTutorial.Value();
}

}  // namespace

// --- The guild first

void VuderiTutorialSteps_Default::Build() {
  ChooseName();
  EnterGuild();
  // NextIndex is read before AnimatedHomeSteps adds its steps, so both the home and the highlight
  // step return to the point where this group begins.
  AnimatedHomeSteps(VuderiPanelType::HomePanelTraining, NextIndex());
  PlayTrainings(ScriptOf(Training::First));
}

void VuderiTutorialSteps_Default::AnimatedHomeSteps(const Halvik::PanelType& home, std::int32_t returnTo) {
  TutorialStep& show = ShowPanel(home, "show animated main panel");
  show.ReturnToStep = returnTo;
  // The action that ShowPanel set is kept in the capture and run at the end; without that it would
  // be lost and the panel would not open.
  show.OnStart = [start = show.OnStart] {
    PanelsManager* panels = PanelsManager::Instance();
    // The way home must not lead back there.
    const auto isOpen = [panels](PanelType type) { return std::ranges::count(panels->BackStack(), type) > 0; };
    // The null test must come first, because isOpen uses panels unchecked. Without a manager,
    // start still runs.
    if (panels != nullptr && (isOpen(PanelType::GuildSearch) || isOpen(PanelType::Main))) panels->ForceCloseAllPanels();
    start();
  };
  TutorialStep& introduction = HighlightTutorialTag("next_step", "tap continue button");
  introduction.BlockInput = false;
  introduction.ReturnToStep = returnTo;

  TutorialStep& animation = Add("wait for animation");
  animation.BlockInput = true;  // a tap on the top menu would lead away from the next step
  animation.SendToBI = false;
  animation.SaveOnEndpoint = "";
  animation.OnStart = [] { TutorialUtils::WaitSeconds(HomeAnimationSeconds, Hold()); };
  // The right side of an assignment is evaluated first, so NextIndex does not count what
  // EnterTraining adds.
  EnterTraining(Training::First).ReturnToStep = NextIndex();
}

// --- The guild first, with minigames

void VuderiTutorialSteps_MiniGames::Build() {
  ChooseName();
  EnterGuild();
  if (IsHomeAnimated()) {
    AnimatedHomeSteps(VuderiPanelType::HomePanelTraining, NextIndex());
  } else {
    ShowHomeWithTips();
  }
  // The first attack is explained before the first minigame.
  PlayTrainings(
      {10,
       {{1, "TUTORIAL_3_BATTLE_1_TIP_1", "exp"}, {2, "TUTORIAL_3_BATTLE_1_TIP_2", "attack", /*HoldsInput=*/false}},
       /*EndsWithCrit=*/true});
}

Halvik::PanelType VuderiTutorialSteps_MiniGames::CritTypeOf(Training training, std::int32_t roll) const {
  const auto isIt = [&](const ScriptedCrit& crit) {
    return crit.Training == static_cast<std::int32_t>(training) && crit.Roll == roll;
  };
  // Training 2 with roll 14 gives LongPassCrit; roll 13 has no row and gives an empty panel type.
  const auto found = std::ranges::find_if(ScriptedCrits, isIt);
  return found == ScriptedCrits.end() ? Halvik::PanelType() : Halvik::PanelType(found->Panel);
}

// --- The guild last

void VuderiTutorialSteps_WithoutGuild::Build() {
  ChooseName();
  AnimatedHomeSteps(VuderiPanelType::HomePanelTrainingTutorialWithoutGuild, NextIndex());
  PlayTrainings(ScriptOf(Training::First));

  ShowChooseGuildPanel();
  // Has to follow ShowChooseGuildPanel directly, as Steps.back() must be a step added by it.
  Steps.back()->ReturnToStep = NextIndex(-1);
  JoinGuild(BeyondTheEnd);
  ShowWelcomeInGuildPanel();
  HighlightTutorialTag(WelcomeTag, "tap continue button");
  Finish(BeyondTheEnd);
}

TutorialStep& VuderiTutorialSteps_WithoutGuild::ShowMainPanel() {
  return ShowPanel(VuderiPanelType::HomePanelTutorialWithoutGuild, "show main panel");
}

InitialTutorial_Steps::Action VuderiTutorialSteps_WithoutGuild::AfterTraining() const {
  // The same panel as in ShowMainPanel, so the player comes back to one home screen either way.
  return [] { PanelsManager::Show(VuderiPanelType::HomePanelTutorialWithoutGuild); };
}

// From now on, the home screen is the last one that the player can go back to.
void VuderiTutorialSteps_WithoutGuild::Finish(std::int32_t returnTo) {
  TutorialStep& step = Add("finish");
  step.ReturnToStep = returnTo;
  step.OnStart = [] {
    // Taken before the panels change and released one frame after the main panel is asked for, so
    // the step lasts through the switch.
    const Action release = Hold();
    if (PanelsManager* panels = PanelsManager::Instance()) panels->ForceCloseAllPanels();
    PanelsManager::Show(PanelType::Main);
    TutorialUtils::WaitFrames(1, release);
  };
}

}  // namespace Zemlo
