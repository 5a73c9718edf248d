#pragma once

#include <string>
#include <vector>

#include "engine/controls/PointerHandlers.h"
#include "engine/scene/Component.h"

namespace Halvik {

// Knows what to do with some of the links in texts.
class LinkHandler : public Component {
 public:
  virtual bool CanHandle(const std::string& url) const = 0;
  virtual void Handle(const std::string& url) = 0;
};

// Opens the link of its object's label that was tapped. What no handler knows goes to the system, if it is an address
// of the web or of mail: players write texts too.
class LinkOpener : public Component, public IPointerClickHandler {
 public:
  void OnPointerClick(Pointer& pointer) override;

 private:
  friend struct LinkOpenerType;

  std::vector<Ref<LinkHandler>> _linkHandlers;  // the first that can handles it
};

}  // namespace Halvik
