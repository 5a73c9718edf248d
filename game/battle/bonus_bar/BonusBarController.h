#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "framework/core/WeakEvent.h"
#include "game/battle/bonus_bar/BonusBarView.h"
#include "parts/core/contracts/BonusBarContracts.h"

namespace Zemlo {

// A timing game: a cursor moves along a bar until the player stops it. Its position depends only on the server's clock
// and on start data, so the server can judge the tap by its time. The owner keeps the controller while the bar is
// shown.
class BonusBarController : public Tracked {
 public:
  using Clock = std::function<std::int64_t()>;  // milliseconds; the server's time if the server judges the press

  BonusBarController(BonusBarView& view, std::shared_ptr<const IBonusBarInitData> initData,
                     std::shared_ptr<const IBonusBarSettings> settings, Clock serverTime);
  virtual ~BonusBarController() = default;

  void Tick();  // call it in every frame
  // The fraction of the period that has passed, from 0 to 1. It repeats, also backwards from the start.
  float CurrentRatio() const;

 protected:
  // Starts the game, or starts it again.
  void Setup(std::function<void()> onFinish);
  // The player has stopped the bar at this time.
  virtual void ShowResult(std::uint64_t nanoSeconds) = 0;

  std::uint64_t CurrentNanoSeconds() const;

  const Ref<BonusBarView> View;
  const std::shared_ptr<const IBonusBarInitData> InitData;
  const std::shared_ptr<const IBonusBarSettings> Settings;
  std::function<void()> OnFinish;

 private:
  void OnUserClicked();

  const Clock _serverTime;
  bool _isFinished = true;
};

struct IFieldsBarSettings : IBonusBarSettings {
  virtual ~IFieldsBarSettings() = default;
  virtual std::vector<IFieldSetting> StaticFields() const = 0;
};

// A bar with several fields, whose result needs no server.
class FieldsBonusBarController : public BonusBarController {
 public:
  FieldsBonusBarController(BonusBarView& view, std::shared_ptr<const IBonusBarInitData> initData,
                           std::shared_ptr<const IFieldsBarSettings> settings, Clock serverTime)
      : BonusBarController(view, std::move(initData), settings, std::move(serverTime)), _fields(std::move(settings)) {}

  void Setup(std::function<void()> onFinish, const BonusBarView::CustomBonusSetup& customBonusViewSetup = {});

  WeakEvent<const std::int32_t> OnResultIndexChanged;  // the field that was hit, if any

 protected:
  void ShowResult(std::uint64_t nanoSeconds) override;

 private:
  const std::shared_ptr<const IFieldsBarSettings> _fields;
};

}  // namespace Zemlo
