#pragma once

#include <string>
#include <string_view>

#include "framework/ui/text/ILocalization.h"

// Shortcuts to the ClientStrings service. They return an empty string while there is no static data.
namespace Zemlo::ClientStringsExt {

std::string TranslateList(std::string_view tag, TextArguments args);
std::string TranslateList(std::int32_t tag, TextArguments args);

// Example: Translate("T_AGO_FORMATTED", 5)
template <class TTag, class... TArgs>
std::string Translate(const TTag& tag, const TArgs&... args) {
  const FormatArgument list[] = {FormatArgument(args)..., FormatArgument()};
  return TranslateList(tag, {list, sizeof...(args)});
}

std::string ReplaceTags(std::string_view text);
std::string GetTag(std::int32_t id);

}  // namespace Zemlo::ClientStringsExt
