/*
 * Defines the season, the base for timed events within it and the trophies shown on hero cards. An
 * event's state depends only on its timestamps and the time passed in, so callers ask again when
 * one of the update timestamps is reached. Chests come from a replaceable function, which keeps
 * this header free of their implementation.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/data/Bridge.h"
#include "framework/data/updates/ITimedEvent.h"
#include "parts/core/contracts/SeasonContracts.h"

namespace Zemlo {

// A forward declaration is enough, as the class is used here only through shared pointers.
class StaticTrophy;

class Season : public Bridge, public ISeason {
 public:
  Primitive<std::int32_t> No;
  Primitive<std::int64_t> StartTimestamp;
  Primitive<std::int64_t> EndTimestamp;

  // Returns null unless a feature has set GetChests.
  std::shared_ptr<ISeasonChests> SeasonChests() override { return GetChests ? GetChests(*this) : nullptr; }
  // One function serves all seasons and gets the season in question as its argument. While it is
  // empty, SeasonChests() returns null.
  static std::function<std::shared_ptr<ISeasonChests>(Season&)> GetChests;
};

enum class SeasonEventState { Future, Active, Finished };

// Base class for events that run during part of the season.
class SeasonEvent : public Bridge, public ITimedEvent {
 public:
  Primitive<std::uint64_t> Id;
  Primitive<std::int64_t> StartTimestamp;  // 0 if unbounded
  // The event is already finished at this time. Zero or less means that it has no end.
  Primitive<std::int64_t> EndTimestamp;

  SeasonEventState GetState(std::int64_t currentTimestamp) const;
  // Returns the times at which the state changes.
  std::vector<std::int64_t> GetUpdateTimestamps() const override {
    // Both values are passed on as they are, so a side without a bound appears as 0.
    return {StartTimestamp.Value(), EndTimestamp.Value()};
  }
};

// A trophy on a hero's card.
class IHeroTrophy {
 public:
  virtual ~IHeroTrophy() = default;
  virtual std::string Name() const = 0;  // a translation tag
  virtual std::int32_t Place() const = 0;
  virtual std::int32_t SeasonNo() const = 0;
  // The method hides the class name in this scope, so the return type has to be qualified.
  virtual std::shared_ptr<Zemlo::StaticTrophy> StaticTrophy() const = 0;
  virtual bool Owned() const = 0;
};

// A trophy whose values are fixed at construction; the constant fields also rule out assignment.
// The name is the same for every place and season, so these have to be shown from Place() and
// SeasonNo().
class SeasonHeroTrophy : public IHeroTrophy {
 public:
  SeasonHeroTrophy(std::int32_t place, std::int32_t seasonNo, std::shared_ptr<Zemlo::StaticTrophy> staticTrophy,
                   bool owned)
      : _place(place), _seasonNo(seasonNo), _staticTrophy(std::move(staticTrophy)), _owned(owned) {}

  std::string Name() const override { return "T_SEASON_TROPHY"; }
  std::int32_t Place() const override { return _place; }
  std::int32_t SeasonNo() const override { return _seasonNo; }
  std::shared_ptr<Zemlo::StaticTrophy> StaticTrophy() const override { return _staticTrophy; }
  bool Owned() const override { return _owned; }

 private:
  const std::int32_t _place;
  const std::int32_t _seasonNo;
  const std::shared_ptr<Zemlo::StaticTrophy> _staticTrophy;
  const bool _owned;
};

}  // namespace Zemlo
