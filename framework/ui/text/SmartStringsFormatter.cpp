/*
 * Fills placeholders in a text and, for the plural and gender keywords, picks one of several forms
 * separated by bars. Format turns each argument into text first; the form helpers then parse that
 * text back into a number, so they work on what the player would see. If the text cannot be used
 * as a number, it is returned as it is.
 */
#include "framework/ui/text/SmartStringsFormatter.h"

#include <algorithm>
#include <vector>

#include "framework/core/util/Converter.h"
#include "framework/ui/text/UnicodePluralRules.h"

namespace Halvik {

namespace {

// Keeps empty forms, because the position selects the form: "a||b" gives three, and an empty text
// gives one. The views point into `text`, so its characters must outlive them.
std::vector<std::string_view> SplitForms(std::string_view text) {
  std::vector<std::string_view> forms;
  for (std::size_t bar = text.find('|'); bar != text.npos; bar = text.find('|')) {
    forms.push_back(text.substr(0, bar));
    text.remove_prefix(bar + 1);
  }
  forms.push_back(text);
  return forms;
}

// The text must be a whole number from 0 up, or it is returned unchanged. With "he|she", 1 gives
// "she" and 2 gives an empty string.
std::string FormatGender(std::string_view forms, std::string text) {
  const auto gender = Converter::TryConvert<std::int32_t>(std::string_view(text));
  if (!gender || *gender < 0) return text;
  const auto all = SplitForms(forms);
  const auto index = static_cast<std::size_t>(*gender);
  return index < all.size() ? std::string(all[index]) : std::string();
}

// Setting bit 0x20 turns an ASCII capital into its small letter, so "Plural" matches too.
// `lowerCase` must already be in small letters.
bool IsKeyword(std::string_view text, std::string_view lowerCase) {
  return std::ranges::equal(text, lowerCase, [](char a, char b) { return (a | 0x20) == b; });
}

}  // namespace

std::string SmartStringsFormatter::FormatPlural(std::string_view forms, std::string text) const {
  std::string digits = text;
  std::erase(digits, ' ');  // long numbers are shown in groups: "1 234 567"
  const auto number = PluralNumber::Parse(digits);
  if (!number) return text;
  const auto all = SplitForms(forms);
  const std::string language = _lang ? _lang() : std::string();
  const std::size_t index = UnicodePluralRules::GetPluralRule(language.empty() ? "en" : language)(*number, all.size());
  // A rule may ask for more forms than the translation has; the bare number is shown then.
  if (index >= all.size()) return text;
  std::string result;
  std::string_view form = all[index];
  for (std::size_t at = form.find("[]"); at != form.npos; at = form.find("[]")) {
    // Inserts the original text and not `digits`, so the grouping survives: "1 234" with "[]
    // coin|[] coins" gives "1 234 coins" in English.
    result.append(form.substr(0, at)).append(text);
    form.remove_prefix(at + 2);
  }
  return result.append(form);
}

std::string SmartStringsFormatter::Format(std::string_view text, TextArguments args) const {
  const auto isAbsent = [](const FormatArgument& argument) {
    return std::holds_alternative<std::monostate>(argument.Value);
  };
  if (std::ranges::any_of(args, isAbsent)) throw FormatError("format argument is null");
  return FormatList(text, args, [this](const FormatArgument& argument, std::string_view format, std::string& out) {
    out = TextOf(argument);
    const std::size_t colon = format.find(':');
    // Without a keyword, as in "N2", or with nothing after the colon, the argument's plain text
    // stands.
    if (colon == format.npos || colon + 1 == format.size()) return true;
    const std::string_view keyword = format.substr(0, colon);
    const std::string_view forms = format.substr(colon + 1);
    if (IsKeyword(keyword, "plural")) out = FormatPlural(forms, std::move(out));
    if (IsKeyword(keyword, "gender")) out = FormatGender(forms, std::move(out));
    return true;
  });
}

bool SmartStringsFormatter::ContainsSmartFormat(std::string_view text) {
  return text.find("{0:plural") != text.npos || text.find("{0:gender") != text.npos;
}

}  // namespace Halvik
