#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Namespaces.h"
#include "engine/math/Random.h"

namespace Zemlo::ArithmeticRun {

// Drops the decimals. A number outside the range of the result becomes its nearest end, and NaN becomes 0.
std::int32_t Truncate(double value);

// The shortest form, with the decimal separator of the device's language: "1,5" in Polish.
std::string DeviceNumber(float value);
std::string DeviceNumber(float value, int decimals);

// Draws everything random that can change the result of a level. Effects use Random::Shared() instead, so that the
// frame rate has no influence on it.
Engine::Random& LevelRandom();

}  // namespace Zemlo::ArithmeticRun
