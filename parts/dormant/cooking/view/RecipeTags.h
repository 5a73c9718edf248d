#pragma once

#include <span>
#include <string>
#include <string_view>

namespace Parts {

// Returns "#hot, #sweet" for the prefix "#" and the separator ", ". A tag that has a text, such as RECIPE_TAG_hot, is
// translated.
std::string JoinTags(std::span<const std::string> tags, std::string_view separator = ", ",
                     std::string_view prefix = "");

}  // namespace Parts
