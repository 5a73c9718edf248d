#pragma once

#include "engine/scene/Component.h"
#include "framework/ui/panels/PanelType.h"

namespace Zemlo {

struct RollResultEventData;

// Chooses the panel for a critical hit.
class CritTypeProvider : public Component {
 public:
  virtual Halvik::PanelType Get(const RollResultEventData& result) const = 0;
};

}  // namespace Zemlo
