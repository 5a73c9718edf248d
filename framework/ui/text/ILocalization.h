#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Format.h"
#include "framework/core/ICustomService.h"
#include "framework/core/IEventData.h"

namespace Halvik {

using TextArguments = std::span<const FormatArgument>;

// Translates player-facing texts into the current language.
class ILocalization : public ICustomService {
 public:
  // Returns the tag's text with the arguments substituted, or the tag itself if it is unknown.
  virtual std::string Translate(std::string_view tag, TextArguments args = {}) = 0;
  virtual std::string Translate(std::int32_t tag, TextArguments args = {}) = 0;
  // Returns false and sets `result` to the tag if it is unknown.
  virtual bool TryTranslate(std::string& result, std::string_view tag, TextArguments args = {}) = 0;

  // Throws FormatError when an argument is missing.
  virtual std::string Format(std::string_view translatedFormat, TextArguments args) = 0;
  // Like Format, for a format that was looked up by `tag` or stands in for it. Plurals follow the language that the
  // format is written in, which is the default language if the current one has no text for the tag.
  virtual std::string FormatForTag(std::string_view /*tag*/, std::string_view format, TextArguments args) {
    return Format(format, args);
  }
};

// Published when the player chose another language, and when the texts were loaded.
struct LocalizationChangedEvent : IEventData {
  explicit LocalizationChangedEvent(std::string language) : Language(std::move(language)) {}

  std::string Language;
};

}  // namespace Halvik
