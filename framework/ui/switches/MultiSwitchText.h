#pragma once

#include <string>
#include <vector>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

struct TextSetterConfig {
  std::string TranslationTag;
  std::string DefaultValue;  // for a tag that nobody knows
};

// Gives a text setter another text for each state. One that wants parameters shows once it got them by SetText.
class MultiSwitchText : public BasicMultiSwitch {
 public:
  template <class... T>
  void SetText(const T&... parameters) {
    if (TextSetter* setter = Setter()) setter->SetText(parameters...);
  }
  const std::vector<TextSetterConfig>& TextConfigs() const { return _texts; }

 protected:
  void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode animationMode) override;

 private:
  friend struct MultiSwitchTextType;
  TextSetter* Setter();

  std::vector<TextSetterConfig> _texts;
  Ref<TextSetter> _textSetter;  // none: that of its own object
};

}  // namespace Halvik
