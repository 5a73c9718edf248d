#include "game/config/texts/ClientStrings.h"

#include "framework/core/ServiceLocator.h"
#include "framework/core/util/Converter.h"

namespace Zemlo {

namespace {

// Texts that stand for each other would never end.
constexpr int DeepestReference = 8;

// The name in the first "{{NAME}}"; empty when there is none.
std::string_view FindReference(std::string_view text) {
  constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_";
  for (std::size_t at = text.find("{{"); at != text.npos; at = text.find("{{", at + 1)) {
    const std::size_t end = text.find_first_not_of(letters, at + 2);
    if (end != at + 2 && end != text.npos && text.substr(end, 2) == "}}") return text.substr(at + 2, end - at - 2);
  }
  return {};
}

// The game's language, not that of the device: only English letters occur in codes.
std::string LowerCase(std::string_view text) {
  std::string lower(text);
  for (char& c : lower) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
  return lower;
}

}  // namespace

ClientStrings::ClientStrings(std::string name) : LazyMap(std::move(name)) {}

std::optional<std::string> ClientStrings::Resolve(std::string_view text, int depth) {
  const std::string_view reference = FindReference(text);
  if (reference.empty()) return std::nullopt;
  if (depth < DeepestReference) return Translate(reference, {}, depth + 1);
  Services::Log()->Warning("texts refer to each other", {text});
  return std::nullopt;
}

std::string ClientStrings::Translate(std::string_view tag, TextArguments args) {
  return Translate(tag, args, 0);
}

std::string ClientStrings::Translate(std::string_view tag, TextArguments args, int depth) {
  if (const auto resolved = Resolve(tag, depth)) return _isTest ? std::string(TEST) : FormatOr(*resolved, tag, args);
  if (tag.empty() || tag == "0") {
    Services::Log()->Info("null or empty localisation tag");
    return {};
  }
  const auto& entry = Get(FindId(tag));
  if (!entry) {
    Services::Log()->Warning(Engine::Format("no localisation for key {0}", tag));
    return std::string(tag);
  }
  if (_isTest) return std::string(TEST);
  const std::string text = TextOf(*entry);
  return FormatOr(Resolve(text, depth).value_or(text), tag, args);
}

std::string ClientStrings::Translate(std::int32_t tag, TextArguments args) {
  if (tag == 0) {
    Services::Log()->Info("zero localisation tag");
    return {};
  }
  const std::string name = std::to_string(tag);
  const auto& entry = Get(tag);
  if (!entry) {
    Services::Log()->Warning("no localisation for key " + name);
    return name;
  }
  return _isTest ? std::string(TEST) : FormatOr(TextOf(*entry), name, args);
}

bool ClientStrings::TryTranslate(std::string& result, std::string_view tag, TextArguments args) {
  const bool isKnown = !FindReference(tag).empty() || _nameIndex.IndexToKey(tag);
  result = isKnown ? Translate(tag, args) : std::string(tag);
  return isKnown;
}

std::int32_t ClientStrings::FindId(std::string_view tag) const {
  const auto id = _nameIndex.IndexToKey(tag);
  return id ? *id : Converter::ConvertToObject<std::int32_t>(tag);
}

std::string ClientStrings::TextOf(const ClientString& entry) const {
  const std::string text = entry.Get(_currentLang);
  return text.empty() ? entry.Get(DEFAULT_LANG) : text;
}

std::string ClientStrings::FormatOr(std::string_view text, std::string_view tag, TextArguments args) {
  if (args.empty()) return std::string(text);
  try {
    return Format(text, args);
  } catch (const FormatError& error) {
    Services::Log()->Warning(Engine::Format("cannot format client string: {0}", tag), {error.what()});
    return std::string(tag);
  }
}

std::string ClientStrings::Format(std::string_view translatedFormat, TextArguments args) {
  return _formatter.Format(translatedFormat, args);
}

std::string ClientStrings::ReplaceTags(std::string_view message) {
  return Resolve(message, 0).value_or(std::string(message));
}

std::string ClientStrings::GetTag(std::int32_t id) const {
  return _nameIndex.KeyToIndex(id).value_or("");
}

std::string ClientStrings::GetFromDifferentLang(std::string_view lang, std::string_view tag, TextArguments args) {
  const std::string before = std::exchange(_currentLang, LowerCase(lang));
  std::string text = Translate(tag, args);
  _currentLang = before;
  return text;
}

void ClientStrings::SetLang(std::string_view lang) {
  std::string lower = LowerCase(lang);
  if (lower.empty() || lower == _currentLang) return;
  Services::Log()->Info("setting language to: " + lower);
  _currentLang = std::move(lower);
}

void ClientStrings::SetTest(bool on) {
  _isTest = on && !DeviceInfo::IsProdBuild();
}

}  // namespace Zemlo
