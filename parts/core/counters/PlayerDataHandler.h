#pragma once

#include <memory>
#include <vector>

#include "framework/core/ILogger.h"
#include "parts/core/controller/DataHandler.h"

namespace Parts {

class PlayerDataUpdateBase;

// Raises events with each merge's changes to the player's energy, gems, shields and experience.
class PlayerDataHandler : public DataHandler {
 public:
  PlayerDataHandler();

  // Registers a feature's own counter.
  void AddUpdate(std::shared_ptr<PlayerDataUpdateBase> update) { _updates.push_back(std::move(update)); }

  void OnDataRootUpdated(GameplayModel& model, std::int32_t updateNumber) override;

 private:
  std::vector<std::shared_ptr<PlayerDataUpdateBase>> _updates;
  std::shared_ptr<ILogger> _logger;
};

}  // namespace Parts
