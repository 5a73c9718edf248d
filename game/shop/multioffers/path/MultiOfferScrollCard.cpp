/*
 * Shows one card of the path with its claimed mark and the arrows that lead on from it. Setup and
 * SetupArrows bring the card to its current state, and SwitchArrows then plays the arrows in or
 * out. After a purchase the card is marked first, then the rewards are shown, and only then does
 * the layout hear of it.
 */
#include "game/shop/multioffers/path/MultiOfferScrollCard.h"

#include "engine/animation/Animator.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/shop/offers/purchases/OfferPurchases.h"

namespace Zemlo {

TYPE(MultiOfferArrow, Component) {
  Field("_activeSwitch", &MultiOfferArrow::_activeSwitch);
  Field("_animator", &MultiOfferArrow::_animator);
  Field("_canvasGroup", &MultiOfferArrow::_canvasGroup);
  Field("_positionSwitch", &MultiOfferArrow::_positionSwitch).Optional();
}

void MultiOfferArrow::Setup(bool isActive, MultiOfferArrowPosition position) {
  SetStateSafe(_positionSwitch, position);
  _activeSwitch->SetState(isActive);
}

void MultiOfferArrow::Show(bool isShown) {
  // The request is dropped, not stored, if the animator is not running.
  if (_animator->IsRunning()) _animator->SetTrigger(isShown ? "Open" : "Close");
}

void MultiOfferArrow::Reset() {
  _canvasGroup->SetAlpha(0);
}

TYPE(MultiOfferScrollCard, MultiOfferCard) {
  Field("_claimedSwitch", &MultiOfferScrollCard::_claimedSwitch);
  Field("_sideArrow", &MultiOfferScrollCard::_sideArrow).Optional();
  Field("_downArrow", &MultiOfferScrollCard::_downArrow);
}

void MultiOfferScrollCard::Setup(const MultiOfferCardConfig& config) {
  MultiOfferCard::Setup(config);
  RefreshClaimed();
}

void MultiOfferScrollCard::RefreshClaimed() {
  _claimedSwitch->SetState(IsSoldOut());
  RefreshPrice();
}

void MultiOfferScrollCard::SetupArrows(const Arrows& arrows) {
  if (_sideArrow) _sideArrow->Setup(arrows.HasSideArrow, MultiOfferArrowPosition::Middle);
  // Remembered so that SwitchArrows plays the down arrow only where this row has one to show.
  _showDown = arrows.HasDownArrow && arrows.IsDownArrowShown;
  _downArrow->Setup(_showDown, arrows.DownArrow);
}

void MultiOfferScrollCard::SetupAnimator() {
  if (CardAnimator().IsRunning()) CardAnimator().SetBool("isCurrent", !IsLocked());
}

void MultiOfferScrollCard::SwitchArrows(bool areShown) {
  if (_sideArrow) _sideArrow->Show(areShown);
  if (_showDown) _downArrow->Show(areShown);
}

void MultiOfferScrollCard::ResetArrows() {
  if (_sideArrow) _sideArrow->Reset();
  _downArrow->Reset();
  // Until SetupArrows runs again, SwitchArrows leaves the down arrow alone.
  _showDown = false;
}

void MultiOfferScrollCard::OnOfferBought(HeldRewards held) {
  RefreshClaimed();
  OfferPurchases::ShowRewards(*Offer(), std::move(held), WhileAlive(this, [this] {
    // The layout may scroll in answer to this call, so it waits until the rewards have been shown.
    if (Config().OnBought) Config().OnBought(Index());
  }));
}

}  // namespace Zemlo
