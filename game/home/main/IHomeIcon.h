#pragma once

#include "engine/scene/Event.h"

namespace Zemlo {

// An icon of the home screen that is not always there, such as that of an event. Its column hides with the last one.
class IHomeIcon {
 public:
  virtual bool IsEnabled() const = 0;
  virtual Event<bool>& OnEnabledChanged() = 0;

 protected:
  ~IHomeIcon() = default;
};

}  // namespace Zemlo
