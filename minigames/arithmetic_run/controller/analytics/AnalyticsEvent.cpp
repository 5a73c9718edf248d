/*
 * Turns what happened in a level into a name and a list of text parameters. Each event reads the
 * obstacle, score or level data in its constructor and stores it as text, so later changes of the
 * model do not alter it. Constructors run from base to derived, so the list begins with the name,
 * followed by the fields shared by obstacles or level states and then by those of the particular
 * kind.
 */
#include "minigames/arithmetic_run/controller/analytics/AnalyticsEvent.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "minigames/arithmetic_run/model/Numbers.h"

namespace Zemlo::ArithmeticRun::Controller::Analytics {

namespace {

std::string TrueOrFalse(bool value) {
  return value ? "True" : "False";
}

// Yields the underlying number, so reordering the enumerators would change what the host receives.
template <class TEnum>
std::string NumberOf(TEnum value) {
  return std::to_string(static_cast<std::int32_t>(value));
}

}  // namespace

std::string PositionText(Vector2 position) {
  return Format("({0:F2}, {1:F2})", position.X, position.Y);
}

AnalyticsEvent::AnalyticsEvent(std::string name) : _name(std::move(name)) {
  AddParam("bi_name", _name);
}

// Replaces the value of a known key in place, so keys stay unique and keep the order in which they
// were first added. Setting bi_name again would change the list but not Name().
void AnalyticsEvent::AddParam(std::string_view key, std::string value) {
  const auto known = std::ranges::find(_parameters, key, &std::pair<std::string, std::string>::first);
  if (known != _parameters.end()) {
    known->second = std::move(value);
  } else {
    _parameters.emplace_back(key, std::move(value));
  }
}

ObstacleAnalyticsEvent::ObstacleAnalyticsEvent(std::string name, const IObstacleData& obstacle, std::int32_t score,
                                               std::optional<Vector2> position)
    : AnalyticsEvent(std::move(name)), ObstacleInstanceId(obstacle.InstanceId()) {
  AddParam("bi_score", std::to_string(score));
  // A delayed report passes the place that the obstacle had earlier; otherwise the present one is
  // read.
  AddParam("bi_obs_pos", PositionText(position.value_or(obstacle.LevelPosition())));
  AddParam("bi_obs_s_id", std::to_string(obstacle.StaticId()));
  AddParam("bi_obs_i_id", std::to_string(obstacle.InstanceId()));
}

ArithmeticGateAnalyticsEvent::ArithmeticGateAnalyticsEvent(const IArithmeticGateData& gate, std::int32_t score,
                                                           std::optional<Vector2> position)
    : ObstacleAnalyticsEvent("arithmetic_gate", gate, score, position) {
  // Side 0, the left one, gives bi_ag_op_0 and bi_ag_val_0; side 1 gives bi_ag_op_1 and
  // bi_ag_val_1.
  for (std::size_t side = 0; side < gate.Operations().size(); ++side) {
    const IArithmeticGateOperation& operation = *gate.Operations()[side];
    AddParam(Format("bi_ag_op_{0}", side), TextOf(operation.OperationType()));
    AddParam(Format("bi_ag_val_{0}", side), TextOf(operation.Value()));
  }
  // The state is read now, so a gate has to be resolved before its event is built.
  AddParam("bi_ag_result", NumberOf(gate.State()));
}

BonusBarObstacleAnalyticsEvent::BonusBarObstacleAnalyticsEvent(const IBonusBarData& bar, std::int32_t score,
                                                               std::optional<Vector2> position)
    : ObstacleAnalyticsEvent("bonus_bar", bar, score, position) {
  AddParam("bi_bb_result", std::to_string(bar.SelectedIndex()));
  AddParam("bi_bb_bounce", TrueOrFalse(bar.Bouncing()));
  AddParam("bi_bb_t", DeviceNumber(bar.AnimationTime(), 2));
  std::string bonuses;
  for (const auto& bonus : bar.Bonuses()) {
    // The separator goes before each entry but the first, so two bonuses are joined by one comma
    // and a bar without bonuses gives "[]".
    if (!bonuses.empty()) bonuses += ", ";
    bonuses += Format("({0}{1}{2})", DeviceNumber(bonus->Min(), 3), DeviceNumber(bonus->Max(), 3), bonus->Value());
  }
  AddParam("bi_bb_bonuses", "[" + bonuses + "]");
}

// Whether the player went in is not read from the field but told by the caller; the report of an
// evaded field passes false.
DamageOverTimeFieldAnalyticsEvent::DamageOverTimeFieldAnalyticsEvent(const IDamageOverTimeFieldData& field,
                                                                     std::int32_t score, bool isEntered,
                                                                     std::optional<Vector2> position)
    : ObstacleAnalyticsEvent("dot_field", field, score, position) {
  AddParam("bi_dotf_dps", std::to_string(field.DamagePerSecond()));
  AddParam("bi_dotf_slow", std::to_string(field.SlowPercentage()));
  AddParam("bi_dotf_state", TrueOrFalse(isEntered));
}

ThresholdEncounterAnalyticsEvent::ThresholdEncounterAnalyticsEvent(const IThresholdEncounterData& encounter,
                                                                   std::int32_t score, std::optional<Vector2> position)
    : ObstacleAnalyticsEvent("threshold_encounter", encounter, score, position) {
  AddParam("bi_te_th", std::to_string(encounter.Threshold()));
  // A state other than Resolved is sent as False.
  AddParam("bi_te_result", TrueOrFalse(encounter.State() == ThresholdEncounterState::Resolved));
}

PlayerPathAnalyticsEvent::PlayerPathAnalyticsEvent(Vector2 position) : AnalyticsEvent("player_pos") {
  AddParam("bi_pos", PositionText(position));
}

LevelStateAnalyticsEvent::LevelStateAnalyticsEvent(const std::string& levelId, LevelResult result, std::int32_t score)
    : AnalyticsEvent("state") {
  AddParam("bi_l_id", levelId);
  AddParam("bi_l_state", NumberOf(result));
  AddParam("bi_score", std::to_string(score));
}

// Shares the name and the keys of the event that reports the result. The host can tell them apart
// by bi_l_state, which is Undecided here, and by the extra bi_l_obs.
LevelStartedAnalyticsEvent::LevelStartedAnalyticsEvent(const std::string& levelId, std::int32_t score,
                                                       std::size_t obstaclesAmount)
    : LevelStateAnalyticsEvent(levelId, LevelResult::Undecided, score) {
  AddParam("bi_l_obs", std::to_string(obstaclesAmount));
}

}  // namespace Zemlo::ArithmeticRun::Controller::Analytics
