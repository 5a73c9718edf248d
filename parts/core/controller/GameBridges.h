#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "framework/ui/text/ILocalization.h"

// Services that the game implements for its features.

namespace Parts {

class ShopOpenerBase : public Component {
 public:
  virtual void OpenShopEnergy() = 0;
};

class Translator : public Component {
 public:
  virtual std::string Translate(std::string_view translationTag, TextArguments arguments) = 0;
};

// Returns the translation of a tag, or an empty string if localization is not available.
std::string Localize(std::string_view tag, TextArguments arguments = {});
std::string Localize(std::int32_t tag, TextArguments arguments = {});

}  // namespace Parts
