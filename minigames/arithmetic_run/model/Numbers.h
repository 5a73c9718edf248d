#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Namespaces.h"

namespace Zemlo::ArithmeticRun {

// Drops the decimals. A number outside the range of the result becomes its nearest end, and NaN becomes 0.
std::int32_t Truncate(double value);

// The shortest form, with the decimal separator of the device's language: "1,5" in Polish.
std::string DeviceNumber(float value);

}  // namespace Zemlo::ArithmeticRun
