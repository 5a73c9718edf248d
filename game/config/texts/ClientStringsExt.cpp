/*
 * Forwards text lookups to the ClientStrings object in the static data, so that callers need
 * neither fetch it nor test it for null. The object is looked up anew on every call and nothing is
 * kept here. Two commands, registered at the end, use the same lookup to switch the language and
 * to translate a tag by hand.
 */
#include "game/config/texts/ClientStringsExt.h"

#include "engine/base/Command.h"
#include "framework/core/FindService.h"
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"

namespace Zemlo::ClientStringsExt {

namespace {

ClientStrings* Find() {
  auto* data = FindService<StaticData>();
  return data == nullptr ? nullptr : data->ClientStrings.get();
}

void SetLanguage(std::string language) {
  if (ClientStrings* strings = Find()) strings->SetLang(language);
}

std::string TranslateIn(std::string tag, std::optional<std::string> language, std::optional<std::string> first,
                        std::optional<std::string> second, std::optional<std::string> third) {
  // The switch outlasts this command: the previous language is not restored after the translation.
  if (language) SetLanguage(*language);
  // These strings have to live until Translate returns. A missing argument becomes an empty
  // string, so the text gets three arguments in either case.
  const std::string texts[] = {first.value_or(""), second.value_or(""), third.value_or("")};
  const FormatArgument args[] = {texts[0], texts[1], texts[2]};  // non-owning views of `texts`
  auto* localization = FindService<ILocalization>();
  return localization == nullptr ? std::string() : localization->Translate(tag, args);
}

}  // namespace

std::string TranslateList(std::string_view tag, TextArguments args) {
  ClientStrings* strings = Find();
  return strings == nullptr ? std::string() : strings->Translate(tag, args);
}
std::string TranslateList(std::int32_t tag, TextArguments args) {
  ClientStrings* strings = Find();
  return strings == nullptr ? std::string() : strings->Translate(tag, args);
}
std::string ReplaceTags(std::string_view text) {
  ClientStrings* strings = Find();
  return strings == nullptr ? std::string() : strings->ReplaceTags(text);
}
std::string GetTag(std::int32_t id) {
  ClientStrings* strings = Find();
  return strings == nullptr ? std::string() : strings->GetTag(id);
}

COMMANDS("localization.") {
  Command("set_language", &SetLanguage, "change game language", {"language"});
  Command("translate", &TranslateIn, {}, {"tag", "language", "arg0", "arg1", "arg2"});
}

}  // namespace Zemlo::ClientStringsExt
