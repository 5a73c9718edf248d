#pragma once

#include <optional>
#include <vector>

#include "framework/ui/panels/PanelSettings.h"
#include "framework/ui/panels/PanelType.h"

namespace Halvik {

// Which of the waiting panels comes next: popups that wait their turn before those that only came while another panel
// was loading, then by weight.
struct PanelShowPriority {
  bool ShowImmediately = false;
  std::optional<int> Weight;  // as the panel was asked for; none counts as 0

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
};

// Panels that were asked for and cannot be shown yet. Among equals, who came first goes first.
class PanelsQueue {
 public:
  void Add(QueuedPanelConfig panel);
  bool IsQueued(const PanelType& type) const;
  const QueuedPanelConfig* Next() const { return _panels.empty() ? nullptr : &_panels.front(); }
  QueuedPanelConfig Take();
  const std::vector<QueuedPanelConfig>& Panels() const { return _panels; }

 private:
  std::vector<QueuedPanelConfig> _panels;  // the next one first
};

}  // namespace Halvik
