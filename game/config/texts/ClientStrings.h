#pragma once

#include <optional>
#include <string>

#include "framework/data/Map.h"
#include "framework/staticdata/LazyMap.h"
#include "framework/ui/text/ILocalization.h"
#include "framework/ui/text/SmartStringsFormatter.h"

namespace Zemlo {

// The translations of one text, by language code.
class ClientString : public Map<std::string, std::string> {
 public:
  std::int32_t Key = 0;
  void SetKey(std::int32_t key) { Key = key; }

  // Languages missing from an update are removed.
  bool RemoveMissingKeysOnUpdate() const override { return true; }
};

// All localized texts, by tag name or id. A text can refer to another one: "{{T_OTHER_TAG}}".
class ClientStrings : public LazyMap<std::int32_t, ClientString>, public ILocalization {
 public:
  static constexpr std::string_view DEFAULT_LANG = "en";
  static constexpr std::string_view TEST = "###";

  explicit ClientStrings(std::string name);

  std::string Translate(std::string_view tag, TextArguments args = {}) override;
  std::string Translate(std::int32_t tag, TextArguments args = {}) override;
  bool TryTranslate(std::string& result, std::string_view tag, TextArguments args = {}) override;
  std::string Format(std::string_view translatedFormat, TextArguments args) override;
  std::string FormatForTag(std::string_view tag, std::string_view format, TextArguments args) override;

  // Returns the text that the message refers to, or the message itself if it has no reference.
  std::string ReplaceTags(std::string_view message);
  std::string GetTag(std::int32_t id) const;
  std::string GetFromDifferentLang(std::string_view lang, std::string_view tag, TextArguments args = {});

  const std::string& CurrentLang() const { return _currentLang; }
  std::string ShownLang();  // the default language if the texts are not translated into the current one
  const std::string& GetActiveLanguage() const { return _currentLang; }  // selects the plural rules
  void SetLang(std::string_view lang);
  // In test mode every translated text is replaced with TEST. Ignored in production builds.
  void SetTest(bool on);

 private:
  struct Text {
    std::string Value;
    bool IsFallback = false;  // English, because the translation is missing
  };

  // Returns nullopt if the text contains no reference.
  std::optional<Text> TryReplace(std::string_view text, int depth);
  std::optional<Text> Find(std::string_view tag, int depth);
  std::int32_t FindId(std::string_view tag) const;
  Text TextOf(const ClientString& entry) const;
  bool IsKnown(std::string_view tag) const;
  const SmartStringsFormatter& FormatterFor(bool isFallback) const;
  std::string FormatOr(const Text& text, std::string_view tag, TextArguments args) const;

  IndexData<std::int32_t, std::string>& _nameIndex = AddIndex<std::string>("NameIndex");
  SmartStringsFormatter _formatter{[this] { return GetActiveLanguage(); }};
  std::string _currentLang{DEFAULT_LANG};
  bool _isTest = false;
};

}  // namespace Zemlo
