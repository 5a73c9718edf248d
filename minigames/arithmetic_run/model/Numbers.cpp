/*
 * Converts numbers for the game: a saturating cast to integer, text with the decimal separator of
 * the device's language, and one shared random generator.
 */
#include "minigames/arithmetic_run/model/Numbers.h"

#include <cmath>
#include <limits>

#include <unicode/dcfmtsym.h>

#include "engine/app/DeviceFacts.h"
#include "engine/base/Format.h"

namespace Zemlo::ArithmeticRun {

std::int32_t Truncate(double value) {
  using Limits = std::numeric_limits<std::int32_t>;
  // Casting NaN or an out-of-range value to an integer is undefined, so these cases are settled
  // before the cast.
  if (std::isnan(value)) return 0;
  if (value <= Limits::min()) return Limits::min();
  if (value >= Limits::max()) return Limits::max();
  return static_cast<std::int32_t>(value);
}

namespace {

std::string WithDeviceSeparator(std::string number) {
  const std::size_t point = number.find('.');
  if (point == std::string::npos) return number;
  UErrorCode status = U_ZERO_ERROR;
  const icu::DecimalFormatSymbols symbols(icu::Locale(DeviceFacts::Get().Language.c_str()), status);
  // Without symbols for the language the number keeps its point.
  if (U_FAILURE(status)) return number;
  std::string separator;
  symbols.getConstSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol).toUTF8String(separator);
  return number.replace(point, 1, separator);
}

}  // namespace

std::string DeviceNumber(float value) {
  return WithDeviceSeparator(TextOf(value));
}
std::string DeviceNumber(float value, int decimals) {
  return WithDeviceSeparator(Format("{0:F" + std::to_string(decimals) + "}", value));
}

// Created on the first call; all callers draw from the same sequence, so an extra draw shifts
// later results.
Random& LevelRandom() {
  static Random random;
  return random;
}

}  // namespace Zemlo::ArithmeticRun
