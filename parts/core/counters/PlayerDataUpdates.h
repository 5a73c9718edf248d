/*
 * Turns changes in a player's counters into update events. The base class keeps the last value,
 * while a subclass supplies two steps: GetData reads the current number and GenerateEvent wraps
 * the difference in the event type of that counter. The saved value belongs to one tracker object,
 * so keep a separate object for each player and counter.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/counters/PlayerStats.h"

namespace Parts {

// Tracks one player value across updates.
class PlayerDataUpdateBase {
 public:
  virtual ~PlayerDataUpdateBase() = default;

  // Returns an event with the change since the last call, or null if there is no change.
  std::shared_ptr<IEventData> CheckAndGenerate(ILogger& logger, std::int32_t updateNumber, const IPlayer& player);

 protected:
  virtual std::int64_t GetData(const IPlayer& player) const = 0;
  virtual std::shared_ptr<PlayerStatUpdatedEventData> GenerateEvent(NumericalDiff diff,
                                                                    std::int32_t updateNumber) const = 0;

 private:
  std::int64_t _savedData = 0;
};

// Tracks a member of IPlayer.
template <auto Stat, class TEvent>
class PlayerStatUpdate : public PlayerDataUpdateBase {
 protected:
  // Stat is a pointer to a member of IPlayer fixed at compile time, so a member without Value()
  // fails to compile.
  std::int64_t GetData(const IPlayer& player) const override { return (player.*Stat).Value(); }
  std::shared_ptr<PlayerStatUpdatedEventData> GenerateEvent(NumericalDiff diff,
                                                            std::int32_t updateNumber) const override {
    return std::make_shared<TEvent>(diff.Value, updateNumber);
  }
};

class PlayerEnergyUpdate : public PlayerStatUpdate<&IPlayer::Energy, PlayerEnergyUpdatedEventData> {};
class PlayerGemsUpdate : public PlayerStatUpdate<&IPlayer::Gems, PlayerGemsUpdatedEventData> {};
class PlayerShieldsUpdate : public PlayerStatUpdate<&IPlayer::Shields, PlayerShieldsUpdatedEventData> {};
class PlayerXpUpdate : public PlayerStatUpdate<&IPlayer::Xp, PlayerXpUpdatedEventData> {};

}  // namespace Parts
