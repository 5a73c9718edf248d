#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "framework/ui/text/ILocalization.h"

namespace Halvik {

// Substitutes arguments into translated texts, with plural and gender forms:
//
//   {0}                            the argument as is; number formats such as N2 are ignored
//   {0:plural:[] coin|[] coins}    selected by the number, which replaces []
//   {0:gender:he|she}              selected by index
class SmartStringsFormatter {
 public:
  // `lang` returns the current language and is queried on each call.
  explicit SmartStringsFormatter(std::function<std::string()> lang) : _lang(std::move(lang)) {}

  // Throws FormatError if an argument is missing or a placeholder is malformed.
  std::string Format(std::string_view text, TextArguments args) const;

  static bool ContainsSmartFormat(std::string_view text);

 private:
  std::string FormatPlural(std::string_view forms, std::string text) const;

  std::function<std::string()> _lang;
};

}  // namespace Halvik
