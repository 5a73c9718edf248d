/*
 * Declares the view that shows a gift's season day out of 30; Setup is defined with the other
 * summary views.
 */
#pragma once

#include "framework/ui/base/TextSetter.h"
#include "game/home/battles/BattleRewardCollectable.h"

namespace Zemlo {

// The battle's number in the season.
class BattleSummarySkirmishNumber : public BattleRewardCollectable {
 public:
  const Ref<TextSetter>& SkirmishNumber() const { return _skirmishNumber; }

 protected:
  void Setup(const std::shared_ptr<Gift>& gift) override;

 private:
  friend struct BattleSummarySkirmishNumberType;

  // Shown as the total beside the day.
  static constexpr int SeasonDays = 30;

  Ref<TextSetter> _skirmishNumber;
};

}  // namespace Zemlo
