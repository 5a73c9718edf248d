/*
 * Cuts a help text into text and picture parts in reading order, or collects just the picture
 * names. Both methods find the markers with the same pattern, so they agree on what a picture is.
 */
#include "game/shell/help/GuideMessageFormatter.h"

#include "framework/core/util/Regex.h"

namespace Zemlo {

namespace {

std::vector<RegexMatch> FindImages(std::string_view message) {
  // Built once, at the first call.
  static const Regex pattern(GuideMessageFormatter::IMAGE_PATTERN);
  return pattern.Matches(message);
}

std::string NameIn(const RegexMatch& marker) {
  constexpr std::string_view start = "[file=";
  // For "[file=dice.png]", 15 characters less 6 for the start and 1 for the bracket leave
  // "dice.png".
  return std::string(marker.Text().substr(start.size(), marker.Text().size() - start.size() - 1));
}

// Drops the line breaks that separate the text from the pictures around it.
void AddText(std::string_view text, std::vector<GuideMessageConfig>& parts) {
  // Only one break goes on each side, so further blank lines survive. A lone break between two
  // pictures yields no part.
  if (text.starts_with('\n')) text.remove_prefix(1);
  if (text.ends_with('\n')) text.remove_suffix(1);
  if (!text.empty()) parts.emplace_back(GuideMessageTextConfig{std::string(text)});
}

}  // namespace

std::vector<GuideMessageConfig> GuideMessageFormatter::FormatMessage(std::string_view message) {
  std::vector<GuideMessageConfig> parts;
  std::size_t textStart = 0;
  for (const RegexMatch& marker : FindImages(message)) {
    AddText(message.substr(textStart, marker.Start() - textStart), parts);
    parts.emplace_back(GuideMessageImageConfig{NameIn(marker)});
    textStart = marker.End();
  }
  AddText(message.substr(textStart), parts);
  return parts;
}

std::vector<std::string> GuideMessageFormatter::GetImages(std::string_view message) {
  std::vector<std::string> names;
  for (const RegexMatch& marker : FindImages(message)) names.push_back(NameIn(marker));
  return names;
}

}  // namespace Zemlo
