/*
 * Spreads a group's offers over a fixed set of cards and passes the cards' callbacks on to the
 * layout's config. A purchase first reaches OnOfferBought, which notes the index, reports it and
 * schedules the unlocking of the next card. When the buy animation ends, Combine reports the group
 * only if that card was the latest one bought. PlayCombineAnimation then turns on the splash state
 * and triggers the cards one after another.
 */
#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "game/shop/multioffers/cards/MultiOfferCard.h"
#include "game/shop/multioffers/cards/MultiOfferLayoutBase.h"

namespace Zemlo {

// One card for each offer. When the last offer has been bought, the cards turn into the group's picture.
class MultiOfferLayout : public MultiOfferLayoutBase {
 public:
  void SetupSplash(const std::shared_ptr<Sprite>& splash) override;
  void PlayCombineAnimation(const std::string& trigger) override;

 protected:
  void OnDisable() override;
  void SetupCards(const Offers& offers) override;
  void SetupAnimators() override;
  Sequence PlayCards(std::string trigger, AnimationType type, std::function<void()> onAnimationPlayed) override;

 private:
  friend struct MultiOfferLayoutType;

  void OnOfferBought(std::int32_t index);
  void Combine(std::int32_t index);

  std::vector<Ref<MultiOfferCard>> _cards;

  // No card has the index -1, so it stands for no purchase yet.
  std::int32_t _lastBought = -1;
  SequenceHandle _combining;
};

TYPE(MultiOfferLayout, MultiOfferLayoutBase) {
  Field("_cards", &MultiOfferLayout::_cards);
}

void MultiOfferLayout::SetupCards(const Offers& offers) {
  auto next = offers.begin();
  // The index counts places in _cards, while `next` moves only when a card takes an offer. With an
  // empty second place and two offers, the cards at 0 and 2 get them. Cards left over are hidden.
  for (std::int32_t index = 0; index < std::ssize(_cards); ++index) {
    const Ref<MultiOfferCard>& card = _cards[static_cast<std::size_t>(index)];
    if (!card) continue;
    card->Host().SetActive(next != offers.end());
    if (next == offers.end()) continue;
    if (const auto& offer = *next++) {
      card->Setup({.Index = index,
                   .GroupOffer = offer,
                   .Combine = [this](std::int32_t bought) { Combine(bought); },
                   .OnBought = [this](std::int32_t bought) { OnOfferBought(bought); },
                   .OnClosed = [this] { OnCardClosed(); }});
    }
  }
}

void MultiOfferLayout::SetupAnimators() {
  // A group that is already bought goes straight to the splash state.
  if (LayoutAnimator().IsRunning()) LayoutAnimator().SetBool("isSplash", IsGroupBought());
  for (const Ref<MultiOfferCard>& card : _cards) {
    if (card) card->SetupAnimator();
  }
}

// The trigger is taken by value because the sequence goes on after the caller has returned. The
// callback runs when a card's animation is started, not when it ends. With a delay of 0.1 seconds,
// three active cards start at about 0, 0.1 and 0.2.
Sequence MultiOfferLayout::PlayCards(std::string trigger, AnimationType, std::function<void()> onAnimationPlayed) {
  LayoutAnimator().ResetTrigger(trigger);
  LayoutAnimator().SetTrigger(trigger);
  for (std::size_t index = 0; index < _cards.size(); ++index) {
    if (!_cards[index] || !_cards[index]->Host().IsActive()) continue;
    _cards[index]->PlayAnimation(trigger);
    if (onAnimationPlayed) onAnimationPlayed();
    co_await Seconds(AnimationDelay());
  }
}

void MultiOfferLayout::SetupSplash(const std::shared_ptr<Sprite>& splash) {
  for (const Ref<MultiOfferCard>& card : _cards) {
    if (card) card->SetupSplash(splash);
  }
}

void MultiOfferLayout::PlayCombineAnimation(const std::string& trigger) {
  LayoutAnimator().SetBool("isSplash", true);
  // Stops an earlier run first, so that two runs do not trigger the same cards.
  StopSequence(_combining);
  _combining = StartSequence(PlayCards(trigger, AnimationType::Combine, {}));
}

void MultiOfferLayout::OnOfferBought(std::int32_t index) {
  _lastBought = index;
  Config().OnBought(index);
  ScheduleUnlock([this, next = static_cast<std::size_t>(index) + 1] {
    // After the last card there is nothing to unlock: with three cards, index 2 makes `next` 3 and
    // the test fails.
    if (next < _cards.size() && _cards[next]) _cards[next]->UpdateLock();
  });
}

// Offers can be bought faster than their animations play, so only the latest purchase may complete the group.
void MultiOfferLayout::Combine(std::int32_t index) {
  // If card 1 and then card 2 are bought before the first animation ends, _lastBought is 2. The
  // end of card 1's animation is ignored and that of card 2 calls OnCombine.
  if (index == _lastBought) Config().OnCombine();
}

void MultiOfferLayout::OnDisable() {
  // Keeps a sequence that is waiting between two cards from triggering the rest after the layout
  // is disabled.
  StopSequence(_combining);
  MultiOfferLayoutBase::OnDisable();
}

}  // namespace Zemlo
