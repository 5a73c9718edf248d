/*
 * Decides from an operation's type and value whether a side counts as positive and what its label
 * says.
 */
#include "minigames/arithmetic_run/model/GateOperation.h"

#include <cmath>

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "minigames/arithmetic_run/model/Numbers.h"

namespace Zemlo::ArithmeticRun {

ENUM(ArithmeticGateOperationType, Addition, Multiplication, Division, None);

namespace {

// Hits change a value in small parts.
float WithTwoDecimals(float value) {
  // 1.456 becomes 145.6, then 146, then 1.46.
  return std::round(value * 100) / 100;
}

}  // namespace

bool IArithmeticGateOperation::IsPositive() const {
  switch (OperationType()) {
    case ArithmeticGateOperationType::Addition:
      return Value() >= 0;
    case ArithmeticGateOperationType::Division:
      // Division counts as negative whatever its value is.
      return false;
    default:
      return true;
  }
}

std::string IArithmeticGateOperation::GetValueAsText() const {
  switch (OperationType()) {
    case ArithmeticGateOperationType::Addition:
      // The sign comes from the format string, so the number goes in without its own. The fraction
      // is dropped, not rounded: -5.7 gives "-5".
      return Format(Value() >= 0 ? "+{0}" : "-{0}", Truncate(std::abs(Value())));
    case ArithmeticGateOperationType::Multiplication:
      return "x" + DeviceNumber(WithTwoDecimals(Value()));
    case ArithmeticGateOperationType::Division:
      return "÷" + DeviceNumber(WithTwoDecimals(Value()));
    default:
      return "";
  }
}

}  // namespace Zemlo::ArithmeticRun
