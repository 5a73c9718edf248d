/*
 * Declares the values through which parts of the calendar share the tournament, group, stage and
 * round. The stage and the round also drive a number switch.
 */
#pragma once

#include <cstdint>
#include <optional>

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/shell/binding/Property.h"

namespace Zemlo {

class TournamentIdProperty : public ComparedProperty<std::int64_t> {};  // a static id
class TournamentGroupProperty : public ComparedProperty<std::int32_t> {};

// 0 is the group phase.
class TournamentStageProperty : public ComparedProperty<std::optional<std::int32_t>> {
 protected:
  // The switch gets 0 for an empty value, so it looks the same as in the group phase. Code that
  // must tell them apart reads Value().
  void OnValueChanged() override { _currentStage = Value().value_or(0); }

 private:
  friend struct TournamentStagePropertyType;

  NumberMultiSwitchProperty _currentStage;
};

// A round of the group phase, from 0.
class TournamentStageRoundProperty : public ComparedProperty<std::optional<std::int32_t>> {
 protected:
  void OnValueChanged() override { _currentStageRound = Value().value_or(0); }

 private:
  friend struct TournamentStageRoundPropertyType;

  NumberMultiSwitchProperty _currentStageRound;
};

}  // namespace Zemlo
