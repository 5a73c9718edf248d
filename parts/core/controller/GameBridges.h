#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "framework/ui/text/ILocalization.h"

// What a game does for its features.

namespace Parts {

class ShopOpenerBase : public Component {
 public:
  virtual void OpenShopEnergy() = 0;
};

class Translator : public Component {
 public:
  virtual std::string Translate(std::string_view translationTag, TextArguments arguments) = 0;
};

// The text behind a tag; empty while there are no texts.
std::string Localize(std::string_view tag, TextArguments arguments = {});
std::string Localize(std::int32_t tag, TextArguments arguments = {});

}  // namespace Parts
