#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <utility>

#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/panels/HomePopup.h"
#include "parts/core/gifts/Gifts.h"

namespace Halvik {
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

struct SeasonSummaryConfig : HomePopupConfig {
  explicit SeasonSummaryConfig(std::int64_t giftId = 0, std::function<void()> onFinish = {})
      : HomePopupConfig(std::move(onFinish)), GiftId(giftId) {}

  std::int64_t GiftId;
};

// What the player has achieved in the last season, one card at a time.
class SeasonSummaryPanel : public HomePopup {
 public:
  using Config = SeasonSummaryConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;

 protected:
  void Awake() override { RefreshCardIndex(0); }

 private:
  friend struct SeasonSummaryPanelType;
  void RefreshCardIndex(int index);
  void SortCards();

  Ref<GiftIdProperty> _giftId;
  Ref<TextSetter> _seasonNo;
  Ref<MultiSwitch> _cardIndexSwitch;
};

// A number from the summary, and its growth since the season before in per cent.
class SeasonSummaryCard : public Collectable {
 public:
  bool IsAnythingAchieved() const { return Value() > 0; }

 protected:
  virtual float Value() const = 0;
  virtual float Percent() const = 0;
  // Returns 0 if the summary has no such number.
  float Read(std::string_view member) const;

 private:
  friend struct SeasonSummaryCardType;

  void OnPropertyChanged(Ref<GiftIdProperty> property);

  Ref<TextSetter> _value;
  Ref<TextSetter> _percent;
  Ref<MultiSwitch> _percentSwitch;

  std::shared_ptr<Gift> _gift;
};

}  // namespace Zemlo
