#pragma once

#include <optional>
#include <string>

#include "engine/base/Format.h"

namespace Zemlo {

// A value for a placeholder of a translated text. Unlike FormatArgument it owns its string, so it can be stored.
class TextParameter {
 public:
  template <class T>
  TextParameter(const T& value) : _value(value) {
    if (const auto* text = std::get_if<std::string_view>(&_value.Value)) _text = *text;
  }

  // Valid while this object lives.
  FormatArgument Argument() const { return _text ? FormatArgument(*_text) : _value; }

 private:
  FormatArgument _value;
  std::optional<std::string> _text;
};

}  // namespace Zemlo
