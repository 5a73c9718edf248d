#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "framework/ui/text/ILocalization.h"

namespace Halvik {

// Puts arguments into translated texts, in the form that the language wants:
//
//   {0}                            the argument as it is; number formats such as N2 are not for players
//   {0:plural:[] coin|[] coins}    by the number, which stands for []
//   {0:gender:he|she}              by 0, 1 ...
class SmartStringsFormatter {
 public:
  // `lang` tells the language at the time of each call.
  explicit SmartStringsFormatter(std::function<std::string()> lang) : _lang(std::move(lang)) {}

  // Throws FormatError when an argument is missing or a placeholder is broken.
  std::string Format(std::string_view text, TextArguments args) const;

  static bool ContainsSmartFormat(std::string_view text);

 private:
  std::string FormatPlural(std::string_view forms, std::string text) const;

  std::function<std::string()> _lang;
};

}  // namespace Halvik
