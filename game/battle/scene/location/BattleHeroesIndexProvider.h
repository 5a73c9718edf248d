#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Zemlo {

// Chooses the place of each fighter of a team, in the order in which they are placed.
class BattleHeroesIndexProviderBase : public Component {
 public:
  virtual void ResetData() = 0;
  virtual std::int32_t GetNextPositionIndex(bool lineOwner) = 0;
};

// Keeps the first places for line owners.
class BattleHeroesIndexProvider : public BattleHeroesIndexProviderBase {
 public:
  void ResetData() override;
  std::int32_t GetNextPositionIndex(bool lineOwner) override { return lineOwner ? _ownerIndex++ : _positionIndex++; }

 private:
  friend struct BattleHeroesIndexProviderType;

  std::int32_t _ownerPositionIndex = 0;
  std::int32_t _startPositionIndex = 2;
  std::int32_t _positionIndex = 0;
  std::int32_t _ownerIndex = 0;
};

// Fills the places without gaps.
class NoOwnersBattleHeroesIndexProvider : public BattleHeroesIndexProviderBase {
 public:
  void ResetData() override { _index = 0; }
  std::int32_t GetNextPositionIndex(bool) override { return _index++; }

 private:
  std::int32_t _index = 0;
};

}  // namespace Zemlo
