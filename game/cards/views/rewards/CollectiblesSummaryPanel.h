#pragma once

#include "game/cards/views/card/CollectiblesPresenter.h"
#include "game/shell/contracts/configs/CollectiblesSummaryPanelConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Shows which cards were received, requested or sent.
class CollectiblesSummaryPanel : public ConfiguredPanel<CollectiblesSummaryPanelConfig> {
 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  virtual void SetupInternal(const CollectiblesLayout::Cards& /*cards*/) {}

 private:
  friend struct CollectiblesSummaryPanelType;
  Ref<CollectiblesPresenter> _presenter;
};

}  // namespace Zemlo
