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

// Gives every text that the player reads in the language of the game.
class ILocalization : public ICustomService {
 public:
  // The text behind a tag, with the arguments in its placeholders. An unknown tag gives itself.
  virtual std::string Translate(std::string_view tag, TextArguments args = {}) = 0;
  virtual std::string Translate(std::int32_t tag, TextArguments args = {}) = 0;
  // False, and the tag itself, when nobody knows it.
  virtual bool TryTranslate(std::string& result, std::string_view tag, TextArguments args = {}) = 0;

  // Throws FormatError when an argument is missing.
  virtual std::string Format(std::string_view translatedFormat, TextArguments args) = 0;
};

// Published when the player chose another language, and when the texts were loaded.
struct LocalizationChangedEvent : IEventData {
  explicit LocalizationChangedEvent(std::string language) : Language(std::move(language)) {}

  std::string Language;
};

}  // namespace Halvik
