#pragma once

#include "engine/scene/Component.h"

namespace Zemlo {

// For a button that copies what the player needs to log in to the web store by hand.
class CopyTarnwickStoreToken : public Component {
 public:
  void CopyStoreToken();
};

}  // namespace Zemlo
