/*
 * Decides where the first-start tutorial resumes, whether it is already over and which screen
 * opens first. The step list, built on first use, is the common source: the resume index, the
 * battle and roll numbers and the reported total are all read from it. On start, the training data
 * is set up from the resume step before a panel is shown. The panel helpers then hold the tutorial
 * through TutorialManager until the screen is open or the player has a guild.
 */
#include "game/tutorial/initial/InitialTutorial_WV.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/core/FindService.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shell/contracts/TutorialPanelType.h"
#include "game/shell/contracts/configs/GuildSearchPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/tutorial/initial/InitialTutorial_ServerData.h"
#include "game/tutorial/initial/TutorialRoot.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/runner/TutorialUtils.h"
#include "game/tutorial/training/Trainings.h"
#include "game/tutorial/training/panel/TutorialTrainingInfoService.h"

namespace Zemlo {

namespace {

constexpr std::int32_t FirstStepAfterWelcome = 5;

const Player* FindPlayer() {
  return Live().Player.get();
}

bool IsInGuild() {
  const Player* player = FindPlayer();
  return player != nullptr && player->GuildId.Value() > 0;
}

}  // namespace

// Older versions saved the tap on the welcome panel, which a restart has closed.
std::int32_t InitialTutorial_WV::InitStep() const {
  const auto save = TutorialRoot::TutorialSave();
  const std::int32_t saved = save ? save->ReturnToStep.Value() : 0;
  const auto step = GetStep(saved);
  return step && step->Tag == InitialTutorial_Steps::WelcomeTag ? saved - 1 : saved;
}

// A save with version 1 or higher ends the tutorial when its version differs from the current one
// or its step lies outside the list. With version 2, a list of 90 steps and a saved step of 90, it
// is completed; step 89 falls through to the player's flag. That flag counts only once it has been
// sent, so a player who isn't loaded yet is not taken as finished.
bool InitialTutorial_WV::IsCompleted() const {
  if (const auto save = TutorialRoot::TutorialSave(); save && save->TutorialVersion.Value() >= 1) {
    const std::int32_t version = save->TutorialVersion.Value();
    const std::int32_t step = save->ReturnToStep.Value();
    if (version != Version() || step < 0 || step >= std::ssize(Steps())) {
      Services::Log()->Info(
          Format("Tutorial completed\nsave version: {0}, version: {1}\nsave step: {2}, stepsCount: {3}", version,
                 Version(), save->ReturnToStep.IsSent() ? std::to_string(step) : "", Steps().size()));
      return true;
    }
  }
  const Player* player = FindPlayer();
  return player != nullptr && player->IsTutorialUser.IsSent() && !player->IsTutorialUser.Value();
}

const Tutorial::StepList& InitialTutorial_WV::Steps() const {
  // Creation waits for the first call because CreateSteps is virtual, and a subclass's override
  // could not be reached from this class's constructor.
  if (!_steps) _steps = CreateSteps();
  return _steps->Get();
}

std::int32_t InitialTutorial_WV::TotalSteps() const {
  if (!_totalSteps) {
    // Counted once and kept, so the list must not change after the first call.
    _totalSteps = static_cast<std::int32_t>(std::ranges::count_if(Steps(), &TutorialStep::SendToBI));
  }
  return *_totalSteps;
}

Halvik::PanelType InitialTutorial_WV::BattlePanelType() const {
  return TutorialPanelType::TrainingPanel;
}

std::unique_ptr<InitialTutorial_Steps> InitialTutorial_WV::CreateSteps() const {
  return std::make_unique<InitialTutorial_Steps>(BattlePanelType());
}

std::shared_ptr<TrainingsDataInitializer> InitialTutorial_WV::CreateTrainingsDataInitializer(
    std::int32_t battleNo, std::int32_t rollNo) const {
  return std::make_shared<TrainingsDataInitializer>(battleNo, rollNo);
}

// Up to the welcome, the steps themselves lead on.
bool InitialTutorial_WV::AfterJoinedGuild() {
  const auto* tutorials = FindService<TutorialManager>();
  // True for step indexes 0 to 4 and false from 5 on, or when there is no manager.
  return tutorials != nullptr && tutorials->CurrentStepIndex() < FirstStepAfterWelcome;
}

// --- The start

void InitialTutorial_WV::OnStart() {
  InitialTutorialBase::OnStart();
  InitialTutorial_ServerData::Setup();
  if (auto* trainings = FindService<TutorialTrainingInfoService>()) {
    trainings->Initialize(GetTrainingBattlesStepBounds());
  }
  // Both numbers come from the resume step, so that the training data matches the battle and roll
  // at which the player continues.
  const auto [battleNo, rollNo] = GetBattleState();
  Trainings::Initialize(CreateTrainingsDataInitializer(battleNo, rollNo));
  ShowStartPanel();
}

// The tutorial may end at any step.
void InitialTutorial_WV::OnFinish() {
  InitialTutorialBase::OnFinish();
  InitialTutorial_Steps::LockBattleList(false);
}

std::vector<std::int32_t> InitialTutorial_WV::GetTrainingBattlesStepBounds() const {
  std::vector<std::int32_t> bounds;
  std::int32_t battleNo = 1;
  // A step without a battle number inherits the last one given. Steps with none, none, 2, none, 3
  // yield 1, 1, 2, 2, 3, one entry per step.
  for (const auto& step : Steps()) bounds.push_back(battleNo = step->BattleNo.value_or(battleNo));
  return bounds;
}

std::pair<std::int32_t, std::int32_t> InitialTutorial_WV::GetBattleState() const {
  std::int32_t battleNo = 1, rollNo = 1;
  // Replays the list up to and including the resume step, carrying the two numbers forward
  // separately. If roll 4 is followed by a step that sets only battle 2, the result is {2, 4}.
  // With nothing set on the way it stays {1, 1}.
  for (std::int32_t index = 0; index <= InitStep(); ++index) {
    const auto step = GetStep(index);
    if (!step) break;
    battleNo = step->BattleNo.value_or(battleNo);
    rollNo = step->BattleRollNo.value_or(rollNo);
  }
  return {battleNo, rollNo};
}

bool InitialTutorial_WV::ShouldOpenMainScreen() const {
  const auto step = GetStep(InitStep());
  return step && step->OpenMainScreenOnInit;
}

void InitialTutorial_WV::ShowStartPanel() {
  if (!ShouldOpenMainScreen()) return;
  const Player* player = FindPlayer();
  if (IsInGuild()) {
    // The guild is checked first, so a member goes to the main panel whatever the kicked field
    // holds.
    ShowMainPanel();
  } else if (player != nullptr && player->KickedFromGuild.IsSent() && player->KickedFromGuild.Value() == 0) {
    JoinGuild(PanelType::GuildSearch, std::make_shared<GuildSearchPanelConfig>(false, false, false));
  } else {
    // Also reached when the player is missing or the kicked field has not been sent.
    JoinGuild(PanelType::GuildKicked, nullptr);
  }
}

void InitialTutorial_WV::ShowMainPanel() {
  const Ref<TutorialManager> tutorials = FindService<TutorialManager>();
  if (!tutorials) return;
  // The hold is set before the panel is requested, so that the tutorial is already waiting while
  // it opens.
  tutorials->SetShouldWait(true);
  const auto release = [tutorials] { tutorials->SetShouldWait(false); };
  PanelsManager::Show(PanelType::Main);
  // Show may have put the panel on screen already. In that case one frame is enough; otherwise the
  // release waits for the opening.
  if (TutorialUtils::IsPanelShown(PanelType::Main)) {
    TutorialUtils::WaitFrames(1, release);
  } else {
    TutorialUtils::WaitForPanelOpened(PanelType::Main, release);
  }
}

void InitialTutorial_WV::JoinGuild(const Halvik::PanelType& panel, PanelConfigPtr config) {
  const Ref<TutorialManager> tutorials = FindService<TutorialManager>();
  if (!tutorials) return;
  tutorials->SetShouldWait(true);
  PanelsManager::Show(panel, std::move(config));
  // The release depends on the guild id becoming positive, not on the panel being closed.
  TutorialUtils::WaitUntil(IsInGuild, [tutorials] { tutorials->SetShouldWait(false); });
}

}  // namespace Zemlo
