#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/IEventListener.h"
#include "parts/dormant/clicker/model/stage/StageEvents.h"

namespace Halvik {
class TextSetter;
}

namespace Parts::ClickerMiniGames {

class CollectionOfStages;

// Hands out the score of a mini-game in equal shares, as its stages end.
class ShowScoreOnEndStage : public Component, public IEventListener<StageEndedEvent> {
 public:
  void Setup(std::int32_t endScore, std::shared_ptr<const CollectionOfStages> collectionOfStages);
  void OnEvent(StageEndedEvent& event) override;

  // Splits a value into parts that differ by 1 at most, the larger ones first.
  static std::vector<std::int32_t> Split(std::int32_t value, std::int32_t parts);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct ShowScoreOnEndStageType;
  void OnInstanceAnimationEnded();
  void DestroyInstance();

  Ref<TextSetter> _currentStageScoreTemplate;  // its animation ends with OnInstanceAnimationEnded
  Ref<TextSetter> _finalScoreText;

  std::vector<std::int32_t> _endScoreArray;
  std::shared_ptr<const CollectionOfStages> _collectionOfStages;
  std::int32_t _prevTotalScore = 0;
  Ref<TextSetter> _instance;
};

}  // namespace Parts::ClickerMiniGames
