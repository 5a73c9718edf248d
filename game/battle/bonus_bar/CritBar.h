#pragma once

#include <memory>
#include <optional>

#include "game/battle/bonus_bar/CritBonusBarController.h"

namespace Zemlo {

// What a crit bar needs from the live data.
struct CritBar {
  std::shared_ptr<const ICritBonusBarInitData> InitData;
  std::shared_ptr<const IBonusBarSettings> Settings;
  std::shared_ptr<const ICritBonusResultGameplayModel> Result;
  BonusBarController::Clock ServerTime;

  static std::optional<CritBar> OfLastRoll();  // nullopt if the roll has none

  // Returns null if the last roll has no bar.
  template <class TController>
  static std::shared_ptr<TController> Create(BonusBarView& view) {
    const std::optional<CritBar> bar = OfLastRoll();
    if (!bar) return nullptr;
    return std::make_shared<TController>(view, bar->InitData, bar->Settings, bar->Result, bar->ServerTime);
  }
};

// The server's answer in the live data.
class CritGameResultModelAdapter : public ICritBonusResultGameplayModel {
 public:
  const ICritBonusResultData* Data() const override;
};

}  // namespace Zemlo
