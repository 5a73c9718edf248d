/*
 * Keeps waiting panels in a vector sorted by ascending priority, so the front is next.
 */
#include "framework/ui/panels/PanelsQueue.h"

#include <algorithm>

namespace Halvik {

void PanelsQueue::Add(QueuedPanelConfig panel) {
  // Lands behind equal priorities, keeping them first in, first out: a new weight 2 joins 1, 2, 3
  // at index 2.
  const auto place = std::ranges::upper_bound(_panels, panel.Priority, std::less<>(), &QueuedPanelConfig::Priority);
  _panels.insert(place, std::move(panel));
}

bool PanelsQueue::IsQueued(const PanelType& type) const {
  return std::ranges::find(_panels, type, &QueuedPanelConfig::PanelType) != _panels.end();
}

QueuedPanelConfig PanelsQueue::Take(const QueuedPanelConfig& panel) {
  // The index comes from the address, so `panel` must be an element of Panels(), not a copy.
  const auto place = _panels.begin() + (&panel - _panels.data());
  QueuedPanelConfig taken = std::move(*place);
  _panels.erase(place);
  return taken;
}

}  // namespace Halvik
