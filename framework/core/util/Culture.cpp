/*
 * Compares, matches and capitalizes text and finds the decimal separator, through ICU. Except for
 * the prefix match, results follow the device's language, which is read anew on each call.
 * Collators and separators are cached per thread under that language, so a language change takes
 * effect at the next call and no locking is needed.
 */
#include "framework/core/util/Culture.h"

#include <map>
#include <memory>

#include <unicode/coll.h>
#include <unicode/dcfmtsym.h>
#include <unicode/unistr.h>

#include "engine/text/ShapedText.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/device/ILocale.h"

namespace Halvik::Culture {

namespace {

std::string DeviceLanguage() {
  return Services::Initialized() ? Services::Core()->DeviceInfo->Locale()->LanguageCode() : std::string();
}

icu::Locale DeviceLocale() {
  return icu::Locale(DeviceLanguage().c_str());
}

icu::UnicodeString Decode(std::string_view text) {
  return icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())});
}

// Null if the language data is missing.
const icu::Collator* DeviceCollator() {
  thread_local std::map<std::string, std::unique_ptr<icu::Collator>> collators;  // by language
  const auto [held, isNew] = collators.try_emplace(DeviceLanguage());
  if (isNew) {
    UErrorCode error = U_ZERO_ERROR;
    held->second.reset(icu::Collator::createInstance(icu::Locale(held->first.c_str()), error));
    // The null entry stays in the map, so missing data is looked up once per thread and language.
    // Compare then falls back to byte order.
    if (U_FAILURE(error)) held->second.reset();
  }
  return held->second.get();
}

}  // namespace

int Compare(std::string_view one, std::string_view other) {
  const icu::Collator* collator = DeviceCollator();
  if (collator == nullptr) return one.compare(other);
  UErrorCode error = U_ZERO_ERROR;
  return collator->compare(Decode(one), Decode(other), error);
}

// Folding can change lengths: "ß" folds to "ss", so "Strasse" starts with "straß".
bool StartsWithIgnoringCase(std::string_view text, std::string_view prefix) {
  return Decode(text).foldCase().startsWith(Decode(prefix).foldCase());
}

std::string ToUpper(std::string_view text) {
  std::string upper;
  Decode(text).toUpper(DeviceLocale()).toUTF8String(upper);
  return upper;
}

std::string Initial(std::string_view text) {
  const auto starts = CharacterStarts(text);
  // The second character's start serves as the byte length of the first.
  return ToUpper(text.substr(0, starts.size() > 1 ? starts[1] : text.size()));
}

std::string DecimalSeparator() {
  thread_local std::map<std::string, std::string> separators;  // by language
  const auto [held, isNew] = separators.try_emplace(DeviceLanguage(), ".");
  if (isNew) {
    UErrorCode error = U_ZERO_ERROR;
    const icu::DecimalFormatSymbols symbols(icu::Locale(held->first.c_str()), error);
    const icu::UnicodeString separator = symbols.getSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol);
    // toUTF8String appends, so the default has to be cleared first, or a comma would come out as
    // ".,". On failure the default stays.
    if (U_SUCCESS(error)) separator.toUTF8String(held->second = "");
  }
  return held->second;
}

}  // namespace Halvik::Culture
