#pragma once

#include <memory>

#include "framework/core/ICustomService.h"
#include "framework/ui/panels/PanelType.h"

namespace Zemlo {

// One running measurement of a screen's loading time.
class IScreenLoadRecord {
 public:
  virtual ~IScreenLoadRecord() = default;

  virtual void End() = 0;
  virtual void Invalidate() = 0;  // discards the measurement
};

// Measures how long screens take to load.
class IScreenLoadMonitor : public ICustomService {
 public:
  // Returns null if nothing is measured.
  virtual std::unique_ptr<IScreenLoadRecord> OpenScreen(const Halvik::PanelType& type, bool coldStart) = 0;
  virtual void BeginBattleLoading(bool panelInCache) = 0;
  virtual void EndBattleLoading() = 0;
};

}  // namespace Zemlo
