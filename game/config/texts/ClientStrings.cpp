/*
 * Turns localisation tags into text in the current language, with DEFAULT_LANG as the fallback. A
 * tag is resolved to an id, the id to an entry and the entry to a text; if that text contains a
 * {{NAME}} reference, Find and TryReplace call each other until a plain text is reached. Arguments
 * are formatted last. _currentLang and _isTest are shared by the lookups, so changing them affects
 * the calls that follow.
 */
#include "game/config/texts/ClientStrings.h"

#include "framework/core/ServiceLocator.h"
#include "framework/core/util/Converter.h"

namespace Zemlo {

namespace {

// Guards against cyclic references.
constexpr int DeepestReference = 8;

// Returns the name in the first "{{NAME}}", or an empty string.
std::string_view FindReference(std::string_view text) {
  constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_";
  // Moves on by one character, so the inner pair in "{{{A}}" is still found.
  for (std::size_t at = text.find("{{"); at != text.npos; at = text.find("{{", at + 1)) {
    const std::size_t end = text.find_first_not_of(letters, at + 2);
    // In "Hi {{B_YES}}!" the braces start at 3 and the name ends at 10, which yields B_YES. Empty
    // names and names with other characters are skipped. The result points into text and must not
    // outlive it.
    if (end != at + 2 && end != text.npos && text.substr(end, 2) == "}}") return text.substr(at + 2, end - at - 2);
  }
  return {};
}

// Locale-independent: language codes are ASCII.
std::string LowerCase(std::string_view text) {
  std::string lower(text);
  for (char& c : lower) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
  return lower;
}

}  // namespace

ClientStrings::ClientStrings(std::string name) : LazyMap(std::move(name)) {}

std::optional<ClientStrings::Text> ClientStrings::TryReplace(std::string_view text, int depth) {
  const std::string_view reference = FindReference(text);
  if (reference.empty()) return std::nullopt;
  // The referenced entry's text stands for the whole input, including whatever surrounds the
  // braces. An unknown reference yields its bare name.
  if (depth < DeepestReference) return Find(reference, depth + 1).value_or(Text{std::string(reference)});
  Services::Log()->Warning("cyclic reference in localized text", {text});
  // Find then falls back to the text it already has, so the chain ends with the reference still
  // visible.
  return std::nullopt;
}

std::string ClientStrings::ShownLang() {
  // Uses one common entry as a probe: if it has no text in the current language, the player is
  // assumed to be seeing the default one.
  const auto& sample = Get(FindId("B_YES"));
  return sample && TextOf(*sample).IsFallback ? std::string(DEFAULT_LANG) : _currentLang;
}

std::optional<ClientStrings::Text> ClientStrings::Find(std::string_view tag, int depth) {
  if (tag.empty() || tag == "0") {
    Services::Log()->Info("null or empty localisation tag");
    // An empty tag gives an empty text, while an unknown tag gives nullopt, which Translate turns
    // into the tag itself.
    return Text();
  }
  const auto& entry = Get(FindId(tag));
  if (!entry) {
    Services::Log()->Warning(Engine::Format("no localisation for key {0}", tag));
    return std::nullopt;
  }
  // Placed after the lookup so that unknown tags still stand out in test mode.
  if (_isTest) return Text{std::string(TEST)};
  const Text text = TextOf(*entry);
  return TryReplace(text.Value, depth).value_or(text);
}

std::string ClientStrings::Translate(std::string_view tag, TextArguments args) {
  // The tag may itself be a text with a reference, so this is tried before looking it up as a
  // name.
  if (const auto replaced = TryReplace(tag, 0)) return _isTest ? std::string(TEST) : FormatOr(*replaced, tag, args);
  const auto text = Find(tag, 0);
  return text ? FormatOr(*text, tag, args) : std::string(tag);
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
  // Unlike the string overload, this does not follow references inside the text.
  return _isTest ? std::string(TEST) : FormatOr(TextOf(*entry), name, args);
}

bool ClientStrings::TryTranslate(std::string& result, std::string_view tag, TextArguments args) {
  const bool isKnown = IsKnown(tag);
  // The result is set in both cases, so callers can show it even when false is returned.
  result = isKnown ? Translate(tag, args) : std::string(tag);
  return isKnown;
}

bool ClientStrings::IsKnown(std::string_view tag) const {
  // A text with a reference counts as known without checking that its target exists.
  return !FindReference(tag).empty() || _nameIndex.IndexToKey(tag);
}

std::int32_t ClientStrings::FindId(std::string_view tag) const {
  const auto id = _nameIndex.IndexToKey(tag);
  // A tag that is not a name is converted to a number, so "1234" can be used to reach entry 1234.
  return id ? *id : Converter::ConvertToObject<std::int32_t>(tag);
}

ClientStrings::Text ClientStrings::TextOf(const ClientString& entry) const {
  std::string text = entry.Get(_currentLang);
  // The flag records that the default language was used, so that formatting can follow the same
  // language as the text.
  return text.empty() ? Text{entry.Get(DEFAULT_LANG), true} : Text{std::move(text)};
}

const SmartStringsFormatter& ClientStrings::FormatterFor(bool isFallback) const {
  // Fallback texts need English plural rules; other languages may require forms that they lack.
  static const SmartStringsFormatter english([] { return std::string(DEFAULT_LANG); });
  return isFallback ? english : _formatter;
}

std::string ClientStrings::FormatOr(const Text& text, std::string_view tag, TextArguments args) const {
  // Without arguments the text skips the formatter, so any placeholders in it stay as they are.
  if (args.empty()) return text.Value;
  try {
    return FormatterFor(text.IsFallback).Format(text.Value, args);
  } catch (const FormatError& error) {
    Services::Log()->Warning(Engine::Format("cannot format client string: {0}", tag), {error.what()});
    return std::string(tag);
  }
}

std::string ClientStrings::Format(std::string_view translatedFormat, TextArguments args) {
  // A FormatError is not caught here, in contrast to FormatOr.
  return _formatter.Format(translatedFormat, args);
}

std::string ClientStrings::FormatForTag(std::string_view tag, std::string_view format, TextArguments args) {
  if (tag.empty()) return Format(format, args);
  std::optional<Text> text = TryReplace(tag, 0);
  // The IsKnown test avoids the warning that Find logs for an unknown tag. The text found serves
  // only to tell which language's rules apply to the format.
  if (!text && IsKnown(tag)) text = Find(tag, 0);
  // For an unknown tag the format is the template's own text, which is in the default language.
  return FormatterFor(!text || text->IsFallback).Format(format, args);
}

std::string ClientStrings::ReplaceTags(std::string_view message) {
  const auto replaced = TryReplace(message, 0);
  return replaced ? replaced->Value : std::string(message);
}

std::string ClientStrings::GetTag(std::int32_t id) const {
  return _nameIndex.KeyToIndex(id).value_or("");
}

std::string ClientStrings::GetFromDifferentLang(std::string_view lang, std::string_view tag, TextArguments args) {
  // The lookup reads _currentLang, so it is swapped for the duration of the call and then put
  // back.
  const std::string before = std::exchange(_currentLang, LowerCase(lang));
  std::string text = Translate(tag, args);
  _currentLang = before;
  return text;
}

void ClientStrings::SetLang(std::string_view lang) {
  std::string lower = LowerCase(lang);
  // An empty code keeps the current language.
  if (lower.empty() || lower == _currentLang) return;
  Services::Log()->Info("setting language to: " + lower);
  _currentLang = std::move(lower);
}

void ClientStrings::SetTest(bool on) {
  // Test mode cannot be switched on in a production build.
  _isTest = on && !DeviceInfo::IsProdBuild();
}

}  // namespace Zemlo
