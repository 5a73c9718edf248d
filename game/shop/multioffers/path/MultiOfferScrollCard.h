#pragma once

#include "game/shop/multioffers/cards/MultiOfferCard.h"
#include "game/shop/multioffers/path/MultiOfferArrow.h"

namespace Zemlo {

// A card on the path. After a purchase it shows the rewards in a popup.
class MultiOfferScrollCard : public MultiOfferCard {
 public:
  struct Arrows {
    bool HasSideArrow = false;
    bool HasDownArrow = false;
    bool IsDownArrowShown = false;  // the last row on screen has none
    MultiOfferArrowPosition DownArrow = MultiOfferArrowPosition::Middle;
  };

  void Setup(const MultiOfferCardConfig& config) override;
  void SetupArrows(const Arrows& arrows);
  void SetupAnimator() override;
  void SwitchArrows(bool areShown);
  void ResetArrows();
  void ForceOpen() { PlayAnimation("Open"); }

 protected:
  void OnOfferBought(HeldRewards held) override;

 private:
  friend struct MultiOfferScrollCardType;

  void RefreshClaimed();

  Ref<MultiSwitch> _claimedSwitch;
  Ref<MultiOfferArrow> _sideArrow;
  Ref<MultiOfferArrow> _downArrow;

  bool _showDown = false;
};

}  // namespace Zemlo
