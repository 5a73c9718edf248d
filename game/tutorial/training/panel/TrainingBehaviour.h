#pragma once

#include "engine/scene/Component.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/battle/BattleMove.h"
#include "game/tutorial/training/TrainingData.h"
#include "parts/core/gifts/GiftSelect.h"

namespace Zemlo {

// Replaces the players that the server names in a training battle with its fighters: the opponent of a critical hit
// and the players who can get a gift.
class TrainingBehaviour : public ListeningTo<Component, BattleMove, Parts::GiftSelect> {
 public:
  void Setup(std::shared_ptr<const TrainingData> data) { _data = std::move(data); }

  void OnEvent(BattleMove& move) override;
  void OnEvent(Parts::GiftSelect& gifts) override;

 private:
  friend struct TrainingBehaviourType;

  std::optional<BattleData::Fighter> ChooseOpponent() const;

  bool _overrideCrits = true;
  bool _overrideGifts = true;
  std::shared_ptr<const TrainingData> _data;
};

}  // namespace Zemlo
