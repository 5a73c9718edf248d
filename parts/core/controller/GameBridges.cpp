/*
 * Implements the two Localize overloads, which find the localization service on each call and pass
 * it the tag and arguments.
 */
#include "parts/core/controller/GameBridges.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"

namespace Parts {

TYPE(ShopOpenerBase, Component) {}
TYPE(Translator, Component) {}

namespace {

// One body serves text and numeric tags; the type of the tag selects the Translate overload.
template <class TTag>
std::string Translated(TTag tag, TextArguments arguments) {
  auto* texts = FindService<ILocalization>();
  return texts == nullptr ? std::string() : texts->Translate(tag, arguments);
}

}  // namespace

std::string Localize(std::string_view tag, TextArguments arguments) {
  return Translated(tag, arguments);
}
std::string Localize(std::int32_t tag, TextArguments arguments) {
  return Translated(tag, arguments);
}

}  // namespace Parts
