#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Format.h"
#include "engine/scene/Component.h"
#include "framework/core/IEventListener.h"
#include "framework/ui/text/ILocalization.h"

namespace Engine {
class Label;
}

namespace Halvik {

// How parameters are shown: 12345 as "12345", "12.35k", "+12.35k", "12 345" or "+12 345".
enum class TextFormatting { None, NumberWithSymbols, NumberWithSymbolsSigned, LongNumber, LongNumberSigned };

// Isolates what a player wrote, or an Arabic name would turn the whole sentence around. For texts that are escaped as
// a whole; otherwise use PlayerText.
std::string IsolatedText(std::string_view text);

// Isolates and escapes a name or a message that a player wrote, so that tags in it are shown and not applied:
//
//   _winner->SetText(PlayerText(player.Name), player.Score);
std::string PlayerText(const FormatArgument& text);

// Shows a localized text: translates its tag, substitutes the parameters and updates when the language changes.
//
//   _attackLabel->SetText(fighter.Name, fighter.Score);
class TextSetter : public Component, public IEventListener<LocalizationChangedEvent> {
 public:
  // Stores the formatted parameters. Without a format string they are joined with spaces.
  template <class... T>
  void SetText(const T&... parameters) {
    const FormatArgument list[] = {FormatArgument(parameters)..., FormatArgument()};
    SetParameters({list, sizeof...(parameters)});
  }
  void SetParameters(TextArguments parameters);

  // Shows the text of a tag, with its parameters.
  template <class... T>
  void ShowTag(std::string translationTag, const T&... parameters) {
    Setup(std::move(translationTag), "");
    SetText(parameters...);
  }

  // Changes the text shown by the next SetText. `textFormat` is the fallback for an unknown tag.
  void Setup(std::string translationTag, std::string textFormat);

  const std::string& TranslationTag() const { return _translationTag; }
  const std::string& TextFormat() const { return _textFormat; }

  void OnEvent(LocalizationChangedEvent& arg) override;

 protected:
  void Awake() override;

 private:
  friend struct TextSetterType;

  void SetupInitial();
  void Translate(std::string otherwise);
  void Show();
  void Write(std::string text);
  void SetOne(const std::string& parameter) { SetText(parameter); }

  std::string _translationTag;
  std::string _textFormat;
  TextFormatting _formatting = TextFormatting::None;
  Ref<Label> _label;  // defaults to the one on this object

  std::vector<std::string> _parameters;  // already formatted
};

}  // namespace Halvik
