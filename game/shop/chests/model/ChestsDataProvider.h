#pragma once

#include <cstdint>
#include <memory>

namespace Zemlo {

class ChestResult;
class StaticChest;
class StaticChests;

// The chests' part of the game's data. Everything is null while the data is missing.
struct ChestsDataProvider {
  static std::shared_ptr<Zemlo::ChestResult> ChestResult();
  static const Zemlo::StaticChests* StaticChests();
  static std::shared_ptr<StaticChest> GetChest(std::int64_t id);
};

}  // namespace Zemlo
