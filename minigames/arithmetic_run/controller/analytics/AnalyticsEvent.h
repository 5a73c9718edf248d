/*
 * Declares the events that the trackers and the obstacle controllers send to the host as a name
 * with ordered pairs of key and text. AnalyticsEvent holds the data, and the classes derived from
 * it fill in their parameters while they are constructed. Those about an obstacle share a base
 * that also keeps the instance id as a number, by which AnalyticsController cancels a pending
 * report of evasion.
 */
#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "minigames/arithmetic_run/model/Gameplay.h"

namespace Zemlo::ArithmeticRun::Controller::Analytics {

// Something that the player did, as the host reports it.
class IAnalyticsEvent {
 public:
  using ParameterList = std::vector<std::pair<std::string, std::string>>;

  virtual ~IAnalyticsEvent() = default;
  // Both getters return references into the event, which is often a temporary, so a host that
  // needs the contents later has to copy them.
  virtual const std::string& Name() const = 0;
  virtual const ParameterList& Parameters() const = 0;  // the first one is the name
};

class AnalyticsEvent : public IAnalyticsEvent {
 public:
  explicit AnalyticsEvent(std::string name);

  const std::string& Name() const override { return _name; }
  const ParameterList& Parameters() const override { return _parameters; }
  void AddParam(std::string_view key, std::string value);

 private:
  ParameterList _parameters;
  std::string _name;
};

// Base class of the events about one obstacle. `position` is where the obstacle was, by default where it is now.
class ObstacleAnalyticsEvent : public AnalyticsEvent {
 public:
  // AnalyticsController finds the id by a cast to this class. An obstacle event that does not
  // derive from it would leave the obstacle open to a second report as evaded.
  const std::int32_t ObstacleInstanceId;

 protected:
  ObstacleAnalyticsEvent(std::string name, const IObstacleData& obstacle, std::int32_t score,
                         std::optional<Vector2> position);
};

class ArithmeticGateAnalyticsEvent : public ObstacleAnalyticsEvent {
 public:
  // Leave out `position` when the gate is reported at the moment it is dealt with; a late report
  // passes the stored one.
  ArithmeticGateAnalyticsEvent(const IArithmeticGateData& gate, std::int32_t score,
                               std::optional<Vector2> position = {});
};

class BonusBarObstacleAnalyticsEvent : public ObstacleAnalyticsEvent {
 public:
  BonusBarObstacleAnalyticsEvent(const IBonusBarData& bar, std::int32_t score, std::optional<Vector2> position = {});
};

class DamageOverTimeFieldAnalyticsEvent : public ObstacleAnalyticsEvent {
 public:
  // `isEntered` is false for a field that the player has passed by.
  DamageOverTimeFieldAnalyticsEvent(const IDamageOverTimeFieldData& field, std::int32_t score, bool isEntered,
                                    std::optional<Vector2> position = {});
};

class ThresholdEncounterAnalyticsEvent : public ObstacleAnalyticsEvent {
 public:
  ThresholdEncounterAnalyticsEvent(const IThresholdEncounterData& encounter, std::int32_t score,
                                   std::optional<Vector2> position = {});
};

class PlayerPathAnalyticsEvent : public AnalyticsEvent {
 public:
  explicit PlayerPathAnalyticsEvent(Vector2 position);
};

class LevelStateAnalyticsEvent : public AnalyticsEvent {
 public:
  LevelStateAnalyticsEvent(const std::string& levelId, LevelResult result, std::int32_t score);
};

class LevelStartedAnalyticsEvent : public LevelStateAnalyticsEvent {
 public:
  LevelStartedAnalyticsEvent(const std::string& levelId, std::int32_t score, std::size_t obstaclesAmount);
};

// "(0.50, 120.00)"
std::string PositionText(Vector2 position);

}  // namespace Zemlo::ArithmeticRun::Controller::Analytics
