#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "game/shop/multioffers/MultiOfferGroups.h"

namespace Engine {
class Animator;
class Sprite;
}  // namespace Engine

namespace Zemlo {

enum class MultiOfferAnimationState { Start, Opened, Closing, Closed };

// What the panel gives its layout. All actions are set.
struct MultiOfferLayoutConfig {
  std::shared_ptr<MultiOfferGroup> GroupOffer;
  std::function<void()> OnCombine;
  std::function<void(std::int32_t index)> OnBought;
  std::function<void()> OnClosed;
  std::function<void(bool isBlocked)> SwitchInputBlocker;
};

// Arranges the cards of a group. It is the root of the bundle that the group names. The cards are animated one after
// another.
class MultiOfferLayoutBase : public Component {
 public:
  void Setup(const MultiOfferLayoutConfig& config);
  virtual void Refresh() { Setup(_config); }  // shows the current state of the offers while the layout is open
  void PlayOpenAnimation(const std::string& trigger);
  // Calls `OnClosed` when the layout and all cards have closed, or at once if it was not open.
  void PlayCloseAnimation(const std::string& trigger);
  virtual void SetupSplash(const std::shared_ptr<Sprite>& splash) = 0;
  virtual void PlayCombineAnimation(const std::string& trigger) = 0;

 protected:
  using Offers = std::vector<std::shared_ptr<MultiOffersGroupOffer>>;
  enum class AnimationType { Open, Close, Combine };

  void OnDisable() override;

  virtual void SetupCards(const Offers& offers) = 0;
  virtual void SetupAnimators() = 0;
  // Calls `onAnimationPlayed`, if set, after each card.
  virtual Sequence PlayCards(std::string trigger, AnimationType type, std::function<void()> onAnimationPlayed) = 0;

  void OnCardClosed();
  // Runs the action after the delay between two cards, instead of the one that is still waiting.
  void ScheduleUnlock(std::function<void()> action);
  bool IsGroupBought() const;

  Animator& LayoutAnimator() const { return *_animator; }
  const MultiOfferLayoutConfig& Config() const { return _config; }
  float AnimationDelay() const { return _animationDelay; }

  std::int32_t CardsToClose = 0;

 private:
  friend struct MultiOfferLayoutBaseType;

  Sequence Delayed(std::function<void()> action);
  void OnCloseAnimationEnded();
  void TryFinishClosing();

  float _animationDelay = 0.2f;  // seconds
  Ref<Animator> _animator;

  MultiOfferLayoutConfig _config;
  MultiOfferAnimationState _state = MultiOfferAnimationState::Start;
  SequenceHandle _opening;
  SequenceHandle _closing;
  SequenceHandle _unlocking;
};

}  // namespace Zemlo
