/*
 * Shows the text configured for the current state by handing its tag and fallback to a TextSetter,
 * which is looked up on first use. Plain texts appear at once, while texts with a parameter wait
 * for the caller's values.
 */
#include "framework/ui/switches/MultiSwitchText.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {

TYPE(TextSetterConfig, void) {
  Field("TranslationTag", &TextSetterConfig::TranslationTag);
  Field("DefaultValue", &TextSetterConfig::DefaultValue);
}
TYPE(MultiSwitchText, BasicMultiSwitch) {
  Field("_texts", &MultiSwitchText::_texts);
  Field("_textSetter", &MultiSwitchText::_textSetter).OrOnSameObject();
}

void MultiSwitchText::SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) {
  TextSetter* setter = Setter();
  if (oldValue == newValue || setter == nullptr || newValue < 0 || newValue >= static_cast<int>(_texts.size())) return;
  const TextSetterConfig& text = _texts[static_cast<std::size_t>(newValue)];
  setter->Setup(text.TranslationTag, text.DefaultValue);
  // A text such as "Level {0}" is only prepared here, because its value comes with a later SetText
  // call.
  if (text.DefaultValue.find("{0}") == text.DefaultValue.npos) setter->SetText();
}

TextSetter* MultiSwitchText::Setter() {
  if (!_textSetter) _textSetter = Host().GetComponent<TextSetter>();
  return _textSetter.Get();
}

}  // namespace Halvik
