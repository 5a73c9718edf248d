#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "framework/ui/panels/PanelEnd.h"
#include "framework/ui/panels/PanelSettings.h"
#include "framework/ui/panels/PanelType.h"

namespace Halvik {

// Orders queued panels: prioritized popups before panels deferred by loading, then by weight.
struct PanelShowPriority {
  bool ShowImmediately = false;
  std::optional<int> Weight;  // the requested priority; unset counts as 0

  static PanelShowPriority QueuedPanelPriority(int weight) { return {false, weight}; }
  static PanelShowPriority ImmediateRetryPriority(std::optional<int> weight = {}) { return {true, weight}; }

  bool operator<(const PanelShowPriority& other) const {
    if (ShowImmediately != other.ShowImmediately) return other.ShowImmediately;
    return Weight.value_or(0) < other.Weight.value_or(0);
  }
};

struct QueuedPanelConfig {
  Halvik::PanelType PanelType;
  PanelConfigPtr Config;
  int TabIndex = 0;
  PanelShowPriority Priority;
  std::shared_ptr<PanelShowing> Showing;
};

// Panels that cannot be shown yet. Equal priorities are first in, first out.
class PanelsQueue {
 public:
  void Add(QueuedPanelConfig panel);
  bool IsQueued(const PanelType& type) const;
  QueuedPanelConfig Take(const QueuedPanelConfig& panel);
  const std::vector<QueuedPanelConfig>& Panels() const { return _panels; }

 private:
  std::vector<QueuedPanelConfig> _panels;  // the next one first
};

}  // namespace Halvik
