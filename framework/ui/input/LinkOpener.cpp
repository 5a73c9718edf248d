#include "framework/ui/input/LinkOpener.h"

#include <algorithm>

#include "engine/app/SystemLinks.h"
#include "engine/base/Type.h"
#include "engine/controls/Pointer.h"
#include "engine/ui/graphic/Label.h"

namespace Halvik {

TYPE(LinkHandler, Component) {}
TYPE(LinkOpener, Component) {
  Requires<Label>();
  Field("_linkHandlers", &LinkOpener::_linkHandlers);
}

void LinkOpener::OnPointerClick(Pointer& pointer) {
  const auto* label = Host().GetComponent<Label>();
  const auto url = label == nullptr ? std::nullopt : label->LinkAt(pointer.Position);
  if (!url) return;
  const auto handler = std::ranges::find_if(
      _linkHandlers, [&](const Ref<LinkHandler>& known) { return known && known->CanHandle(*url); });
  if (handler != _linkHandlers.end()) {
    (*handler)->Handle(*url);
  } else {
    SystemLinks::Open(*url);
  }
}

}  // namespace Halvik
