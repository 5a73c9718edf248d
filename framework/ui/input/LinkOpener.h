#pragma once

#include <string>
#include <vector>

#include "engine/controls/PointerHandlers.h"
#include "engine/scene/Component.h"

namespace Halvik {

// Handles some of the links in texts.
class LinkHandler : public Component {
 public:
  virtual bool CanHandle(const std::string& url) const = 0;
  virtual void Handle(const std::string& url) = 0;
};

// Opens links tapped in its object's label. Unhandled links go to the system only if they are web or mail URLs, because
// players can write texts too.
class LinkOpener : public Component, public IPointerClickHandler {
 public:
  void OnPointerClick(Pointer& pointer) override;

 private:
  friend struct LinkOpenerType;

  std::vector<Ref<LinkHandler>> _linkHandlers;  // the first matching handler is used
};

}  // namespace Halvik
