#pragma once

#include <string>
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

// Every text that a player reads: finds it by its tag in the language of the game, puts parameters into it, and does
// both again when the language changes.
//
//   _attackLabel->SetText(fighter.Name, fighter.Score);
class TextSetter : public Component, public IEventListener<LocalizationChangedEvent> {
 public:
  // The parameters' texts are kept; without a text to put them into they are shown side by side.
  template <class... T>
  void SetText(const T&... parameters) {
    const FormatArgument list[] = {FormatArgument(parameters)..., FormatArgument()};
    SetParameters({list, sizeof...(parameters)});
  }
  void SetParameters(TextArguments parameters);

  // Another text, shown with the next SetText. The format is for a tag that nobody knows.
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
  Ref<Label> _label;  // none: that of its own object

  std::vector<std::string> _parameters;  // as they are shown
};

}  // namespace Halvik
