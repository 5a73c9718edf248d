/*
 * Drives the opening and closing of a group's cards, while derived classes fill the cards and play
 * them. Setup stores the config and must come first; PlayOpenAnimation then counts each card as it
 * is played, and PlayCloseAnimation plays them out. OnClosed reaches the panel once the layout's
 * own clip has ended and the counted cards have reported back, in whichever order that happens.
 */
#include "game/shop/multioffers/cards/MultiOfferLayoutBase.h"

#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/ServiceLocator.h"
#include "game/shop/multioffers/MultiOffers.h"

namespace Zemlo {

TYPE(MultiOfferLayoutBase, Component) {
  Field("_animationDelay", &MultiOfferLayoutBase::_animationDelay);
  Field("_animator", &MultiOfferLayoutBase::_animator);
  Handler("OnCloseAnimationEnded", &MultiOfferLayoutBase::OnCloseAnimationEnded);
}

void MultiOfferLayoutBase::Setup(const MultiOfferLayoutConfig& config) {
  _config = config;
  SetupCards(config.GroupOffer->Offers ? config.GroupOffer->Offers->Value() : Offers());
  SetupAnimators();
}

void MultiOfferLayoutBase::PlayOpenAnimation(const std::string& trigger) {
  // Once closing has begun, only OnDisable brings the state back to Start and lets the layout open
  // again.
  if (_state == MultiOfferAnimationState::Closing || _state == MultiOfferAnimationState::Closed) {
    Services::Log()->Info("Multi-offer layout: already closed");
    return;
  }
  _state = MultiOfferAnimationState::Opened;
  SetupAnimators();
  CardsToClose = 0;
  StopSequence(_opening);
  _opening = StartSequence(PlayCards(trigger, AnimationType::Open, [this] { ++CardsToClose; }));
}

void MultiOfferLayoutBase::PlayCloseAnimation(const std::string& trigger) {
  const bool wasOpened = _state == MultiOfferAnimationState::Opened;
  if (wasOpened) _state = MultiOfferAnimationState::Closing;
  // An inactive layout plays no clips, so nothing would report the end; the owner gets its answer
  // at once.
  if (!wasOpened || !Host().IsActiveInHierarchy()) {
    _config.OnClosed();
    return;
  }
  StopSequence(_opening);
  StopSequence(_closing);
  _closing = StartSequence(PlayCards(trigger, AnimationType::Close, {}));
}

void MultiOfferLayoutBase::OnCloseAnimationEnded() {
  _state = MultiOfferAnimationState::Closed;
  TryFinishClosing();
}

void MultiOfferLayoutBase::OnCardClosed() {
  --CardsToClose;
  TryFinishClosing();
}

void MultiOfferLayoutBase::TryFinishClosing() {
  // With two opened cards the count goes 2, 1, 0, and only the last step lets the layout finish.
  if (_state == MultiOfferAnimationState::Closed && CardsToClose < 1) _config.OnClosed();
}

void MultiOfferLayoutBase::ScheduleUnlock(std::function<void()> action) {
  StopSequence(_unlocking);
  _unlocking = StartSequence(Delayed(std::move(action)));
}

// The action is taken by value because the coroutine needs its own copy after the wait.
Sequence MultiOfferLayoutBase::Delayed(std::function<void()> action) {
  co_await Seconds(_animationDelay);
  action();
}

bool MultiOfferLayoutBase::IsGroupBought() const {
  return _config.GroupOffer && MultiOffersDataProvider::Offers()->IsGroupBought(_config.GroupOffer->Id());
}

// The animators forget their states too, so the layout can be opened again.
void MultiOfferLayoutBase::OnDisable() {
  StopSequence(_opening);
  StopSequence(_closing);
  StopSequence(_unlocking);
  _state = MultiOfferAnimationState::Start;
}

}  // namespace Zemlo
