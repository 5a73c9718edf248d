/*
 * Turns a Scalar into text by visiting its variant with ToText, which has one overload for each
 * alternative.
 */
#include "framework/core/util/Scalar.h"

#include "framework/core/util/DateTimeText.h"
#include "framework/core/util/FloatExtensions.h"

namespace Halvik {
namespace {

// An alternative added to Scalar::Content needs its own overload here, or the visit may fail to
// compile or pick a converting one. A missing value and an empty string both give empty text.
struct ToText {
  std::string operator()(std::monostate) const { return {}; }
  std::string operator()(bool value) const { return value ? "True" : "False"; }
  std::string operator()(std::int64_t value) const { return std::to_string(value); }
  std::string operator()(std::uint64_t value) const { return std::to_string(value); }
  std::string operator()(float value) const { return InvariantText(value); }
  std::string operator()(double value) const { return InvariantText(value); }
  std::string operator()(const std::string& value) const { return value; }
  std::string operator()(EnumValue value) const { return value.Text(); }
  std::string operator()(Scalar::DateTime value) const { return DateTimeText(value); }
};

}  // namespace

std::string Scalar::Text() const { return std::visit(ToText(), _content); }

}  // namespace Halvik
