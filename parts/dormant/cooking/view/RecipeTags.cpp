/*
 * Turns recipe tags into one line of display text, translating each tag before it is joined to the
 * others.
 */
#include "parts/dormant/cooking/view/RecipeTags.h"

#include "framework/core/FindService.h"
#include "framework/ui/text/ILocalization.h"

namespace Parts {

static std::string NameOfTag(const std::string& tag) {
  std::string name;
  auto* texts = FindService<ILocalization>();
  // Without a localization service or a text for the tag, the raw tag is shown.
  return texts != nullptr && texts->TryTranslate(name, "RECIPE_TAG_" + tag) ? name : tag;
}

std::string JoinTags(std::span<const std::string> tags, std::string_view separator, std::string_view prefix) {
  std::string joined;
  for (const std::string& tag : tags) {
    if (!joined.empty()) joined += separator;
    joined.append(prefix).append(NameOfTag(tag));
  }
  return joined;
}

}  // namespace Parts
