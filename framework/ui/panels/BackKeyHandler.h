#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Halvik {

// Takes the back key from the panel while its object is shown. For explanations that open inside a panel.
class BackKeyHandler : public Component {
 public:
  void OnBackKey() { _onBackKey.Invoke(); }

 private:
  friend struct BackKeyHandlerType;
  Event<> _onBackKey;
};

}  // namespace Halvik
