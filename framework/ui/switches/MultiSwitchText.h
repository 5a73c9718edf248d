#pragma once

#include <string>
#include <vector>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

struct TextSetterConfig {
  std::string TranslationTag;
  std::string DefaultValue;  // fallback for an unknown tag
};

// Sets a different text for each state. A text with parameters appears after SetText is called.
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
  Ref<TextSetter> _textSetter;  // defaults to the one on this object
};

}  // namespace Halvik
