#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Halvik::DevConsole {

struct UserInputSplitter {
  // Splits a line at the spaces outside double quotes and strips the quotes around each word. A line with an odd number
  // of quotes is one word.
  static std::vector<std::string> Split(std::string_view text);
  // The inverse of Split: quotes the words that need it.
  static std::string Join(std::span<const std::string> words);
};

std::string JoinTexts(std::span<const std::string> texts, std::string_view separator);
std::string LongestCommonPrefix(std::span<const std::string> texts);
std::string ToLowerCase(std::string_view text);  // independent of the locale

}  // namespace Halvik::DevConsole
