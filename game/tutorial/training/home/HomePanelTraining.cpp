/*
 * Runs the tutorial's home screen: an introduction that is skipped once it is no longer needed,
 * and in the guild version up to two battle slots and a season banner. Enabling the panel decides
 * about the introduction and fills the slots; later battle events fill them again.
 */
#include "game/tutorial/training/home/HomePanelTraining.h"

#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "game/flow/GameServices.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/tutorial/training/Trainings.h"

namespace Zemlo {

TYPE(HomePanelTrainingTutorialWithoutGuild, GamePanel) {
  Field("_animator", &HomePanelTrainingTutorialWithoutGuild::_animator);
  Handler("PlayNextStep", &HomePanelTrainingTutorialWithoutGuild::PlayNextStep);
}
TYPE(HomePanelTraining, HomePanelTrainingTutorialWithoutGuild) {
  Field("_battleSlot", &HomePanelTraining::_battleSlot);
  Field("_battleSlot2", &HomePanelTraining::_battleSlot2);
  Field("_newSeason", &HomePanelTraining::_newSeason);
}

namespace {

// The id of the first training battle, as ids are negated numbers.
constexpr std::int64_t FirstTraining = -1;

}  // namespace

// Who has read the introduction, or begun to train, does not need it again.
void HomePanelTrainingTutorialWithoutGuild::OnEnable() {
  GamePanel::OnEnable();
  // The step number starts at 1 and is 0 for an unknown battle, so only a value above 1 proves
  // that a roll was made. The panel's own memory counts only while IsSetUpAgain holds.
  _isIntroduced = (_isIntroduced && IsSetUpAgain()) || Trainings::PlayButtonStepNo(FirstTraining) > 1;
  if (_isIntroduced) PlayNextStep();
}

void HomePanelTrainingTutorialWithoutGuild::PlayNextStep() {
  _isIntroduced = true;
  _animator->SetBool("next_step", true);
}

void HomePanelTraining::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  Refresh();
}
void HomePanelTraining::OnEvent(BattleLog&) {
  // Several battle events in one frame lead to a single refresh.
  EventThrottler::OncePerFrame<BattleLog>([this] { Refresh(); }, this);
}

void HomePanelTraining::Refresh() {
  // Both stay empty without the battle logic, and then both slots are hidden.
  IBattleLogic::Battles running, finished;
  if (auto* logic = FindService<IBattleLogic>()) {
    logic->GetHomeBattles(GameServices::GetCurrentTimestamp(), running, finished);
  }
  // The two lists are never mixed: with one running and three finished battles, the first slot
  // shows the running one and the second is hidden.
  const IBattleLogic::Battles& battles = running.empty() ? finished : running;
  const auto show = [&](BattleSlot& slot, std::size_t index) {
    const bool exists = index < battles.size();
    // Filled before it is activated, so that it does not appear with old content.
    if (exists) slot.Setup(battles[index]);
    slot.SetMain(index == 0);
    slot.Host().SetActive(exists);
  };
  show(*_battleSlot, 0);
  show(*_battleSlot2, 1);
  _newSeason->Setup();
}

}  // namespace Zemlo
