#pragma once

#include "framework/ui/base/TextSetter.h"

namespace Zemlo {

// For text setters that a template may leave out. MultiSwitch.h has SetStateSafe for switches.
template <class... T>
void SafeSetText(const Ref<TextSetter>& textSetter, const T&... parameters) {
  if (textSetter) textSetter->SetText(parameters...);
}

}  // namespace Zemlo
