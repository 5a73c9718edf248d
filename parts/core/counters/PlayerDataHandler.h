#pragma once

#include <memory>
#include <vector>

#include "framework/core/IEventData.h"
#include "parts/core/controller/DataHandler.h"

namespace Parts {

// Tells by how much each merge changed the player's energy, gems, shields and experience.
class PlayerDataHandler : public DataHandler {
 public:
  void OnDataRootUpdated(GameplayModel& model, std::int32_t updateNumber) override;

 private:
  template <class TUpdate>
  void Compare(std::string_view name, std::int64_t value, std::int64_t& saved, std::int32_t updateNumber);

  std::vector<std::shared_ptr<IEventData>> _changes;
  // As of the last update.
  std::int64_t _energy = 0;
  std::int64_t _gems = 0;
  std::int64_t _shields = 0;
  std::int64_t _xp = 0;
};

}  // namespace Parts
