#include "minigames/arithmetic_run/model/Numbers.h"

#include <cmath>
#include <limits>

#include <unicode/dcfmtsym.h>

#include "engine/app/DeviceFacts.h"
#include "engine/base/Format.h"

namespace Zemlo::ArithmeticRun {

std::int32_t Truncate(double value) {
  using Limits = std::numeric_limits<std::int32_t>;
  if (std::isnan(value)) return 0;
  if (value <= Limits::min()) return Limits::min();
  if (value >= Limits::max()) return Limits::max();
  return static_cast<std::int32_t>(value);
}

std::string DeviceNumber(float value) {
  std::string text = TextOf(value);
  const std::size_t point = text.find('.');
  if (point == std::string::npos) return text;
  UErrorCode status = U_ZERO_ERROR;
  const icu::DecimalFormatSymbols symbols(icu::Locale(DeviceFacts::Get().Language.c_str()), status);
  if (U_FAILURE(status)) return text;
  std::string separator;
  symbols.getConstSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol).toUTF8String(separator);
  return text.replace(point, 1, separator);
}

}  // namespace Zemlo::ArithmeticRun
