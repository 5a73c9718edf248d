#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "parts/dormant/clicker/model/stage/IStageGame.h"

namespace Parts::ClickerMiniGames {

// The stages of one mini-game, in playing order.
class CollectionOfStages {
 public:
  explicit CollectionOfStages(std::vector<std::shared_ptr<IStageGameBase>> stages) : _collection(std::move(stages)) {}

  std::int32_t CurrentStageIndex = -1;  // -1 before the first stage

  std::int32_t StagesCount() const { return static_cast<std::int32_t>(_collection.size()); }
  std::shared_ptr<IStageGameBase> GetStage(std::int32_t index) const;  // null if there is none
  std::shared_ptr<IStageGameBase> GetCurrentStage() const { return GetStage(CurrentStageIndex); }
  std::shared_ptr<IStageGameBase> GetNextStageAndMoveToIt() { return GetStage(++CurrentStageIndex); }
  bool IsLastStage() const { return CurrentStageIndex >= StagesCount(); }  // true once the last stage has been left
  std::int32_t GetStageIndex(const IStageGameBase& stage) const;           // -1 if it is not in the collection

  // One for each stage; 0 for those that have not ended.
  std::vector<float> GetBonusesFloat() const;
  std::vector<std::int32_t> GetBonuses() const;  // in percent
  std::int32_t GetBonusAvg() const;              // in percent

 private:
  const std::vector<std::shared_ptr<IStageGameBase>> _collection;
};

}  // namespace Parts::ClickerMiniGames
