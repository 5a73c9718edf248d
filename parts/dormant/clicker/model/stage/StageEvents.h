#pragma once

#include <memory>

#include "framework/core/IEventData.h"
#include "parts/dormant/clicker/model/stage/IStageGame.h"

// Events of the running stage for views that do not know it.
namespace Parts::ClickerMiniGames {

struct StageEventBase : IEventData {
  explicit StageEventBase(std::shared_ptr<IStageGameBase> stageGame) : StageGame(std::move(stageGame)) {}
  const std::shared_ptr<IStageGameBase> StageGame;
};

struct StageStartedEvent : StageEventBase {
  using StageEventBase::StageEventBase;
};

struct StageEndedEvent : StageEventBase {
  using StageEventBase::StageEventBase;
};

// The stage has acted on the button.
struct StageOnButtonActionEvent : StageEventBase {
  using StageEventBase::StageEventBase;
};

// A zone is used up.
struct DisableProgressElementEvent : StageEventBase {
  DisableProgressElementEvent(std::shared_ptr<IStageGameBase> stageGame,
                              std::shared_ptr<const IProgressBarActionElementConfig> element)
      : StageEventBase(std::move(stageGame)), Element(std::move(element)) {}
  const std::shared_ptr<const IProgressBarActionElementConfig> Element;
};

// The cursor was moved, and is on a zone of this type.
struct CurrentProgressBarTypeEvent : StageEventBase {
  CurrentProgressBarTypeEvent(std::shared_ptr<IStageGameBase> stageGame,
                              ClickerMiniGames::ProgressBarActionElementType type)
      : StageEventBase(std::move(stageGame)), ProgressBarActionElementType(type) {}
  const ClickerMiniGames::ProgressBarActionElementType ProgressBarActionElementType;
};

struct BonusChangedEvent : StageEventBase {
  BonusChangedEvent(std::shared_ptr<IStageGameBase> stageGame, float bonusNormalized01, float maxBonusValue)
      : StageEventBase(std::move(stageGame)), BonusNormalized01(bonusNormalized01), MaxBonusValue(maxBonusValue) {}
  const float BonusNormalized01;
  const float MaxBonusValue;  // the stage's maximum score
};

}  // namespace Parts::ClickerMiniGames
