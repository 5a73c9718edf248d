/*
 * Adds up the score of a mini-game stage by stage and shows it. Setup splits the end score into
 * one share per stage, and each StageEndedEvent adds the share at that stage's index to the
 * running total. With a template, a copy first shows the share alone, and the total appears when
 * the copy's animation ends. Without one, the total is shown at once.
 */
#include "parts/dormant/clicker/view/components/ShowScoreOnEndStage.h"

#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/base/TextSetter.h"
#include "parts/dormant/clicker/model/stage/CollectionOfStages.h"

namespace Parts::ClickerMiniGames {

TYPE(ShowScoreOnEndStage, Component) {
  Field("_currentStageScoreTemplate", &ShowScoreOnEndStage::_currentStageScoreTemplate).Optional();
  Field("_finalScoreText", &ShowScoreOnEndStage::_finalScoreText);
  Handler("OnInstanceAnimationEnded", &ShowScoreOnEndStage::OnInstanceAnimationEnded);
}

void ShowScoreOnEndStage::OnEnable() {
  if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<StageEndedEvent>(this);
}

void ShowScoreOnEndStage::OnDisable() {
  if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<StageEndedEvent>(this);
  DestroyInstance();
}

std::vector<std::int32_t> ShowScoreOnEndStage::Split(std::int32_t value, std::int32_t parts) {
  if (parts < 1) return {};
  std::vector<std::int32_t> shares(static_cast<std::size_t>(parts), value / parts);
  // The remainder goes to the first parts: 11 in 3 parts gives 3 each with 2 left over, so the
  // shares are 4, 4 and 3.
  for (std::int32_t part = 0; part < value % parts; ++part) ++shares[static_cast<std::size_t>(part)];
  return shares;
}

void ShowScoreOnEndStage::Setup(std::int32_t endScore, std::shared_ptr<const CollectionOfStages> collectionOfStages) {
  _collectionOfStages = std::move(collectionOfStages);
  _endScoreArray = Split(endScore, _collectionOfStages->StagesCount());
  _prevTotalScore = 0;
  _finalScoreText->SetText(0);
}

void ShowScoreOnEndStage::OnEvent(StageEndedEvent& event) {
  if (!event.StageGame || !_collectionOfStages) return;
  const std::int32_t index = _collectionOfStages->GetStageIndex(*event.StageGame);
  // A negative index means that the stage has no share here. Other indexes must lie below the
  // StagesCount that Setup used.
  if (index < 0) return;
  const std::int32_t score = _endScoreArray[static_cast<std::size_t>(index)];
  // The total grows before any animation, so a copy that is cut short by the next stage loses no
  // score. With shares of 4, 4 and 3, the text may then go from 0 straight to 8.
  _prevTotalScore += score;
  DestroyInstance();
  if (!_currentStageScoreTemplate) {
    _finalScoreText->SetText(_prevTotalScore);
    return;
  }
  SceneObject& source = _currentStageScoreTemplate->Host();
  SceneObject& instance = ResourceManager::InstantiateInactive(source, source.Parent());
  _instance = instance.GetComponent<TextSetter>();
  _instance->SetText(score);
  instance.SetActive(true);
}

void ShowScoreOnEndStage::OnInstanceAnimationEnded() {
  if (!_instance) return;
  _finalScoreText->SetText(_prevTotalScore);
  DestroyInstance();
}

void ShowScoreOnEndStage::DestroyInstance() {
  if (_instance) ResourceManager::Destroy(_instance->Host());
  _instance = nullptr;
}

}  // namespace Parts::ClickerMiniGames
