#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "game/flow/shop/Offer.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shop/multioffers/MultiOfferGroups.h"

namespace Engine {
class Animator;
class Image;
class Label;
class Sprite;
}  // namespace Engine
namespace Halvik {
class AssetImage;
class MultiSwitch;
class Slots;
}  // namespace Halvik

namespace Zemlo {

// The actions are optional. Those with an argument get the card's index.
struct MultiOfferCardConfig {
  std::int32_t Index = 0;
  std::shared_ptr<MultiOffersGroupOffer> GroupOffer;
  std::function<void(std::int32_t index)> Combine;  // the buy animation has ended
  std::function<void(std::int32_t index)> OnBought;
  std::function<void()> OnClosed;  // the close animation has ended
};

// One offer of a group. Its animator shows whether the offer is locked, for sale or sold out; the clips call
// OnBoughtAnimationEnded and OnCloseAnimationEnded.
class MultiOfferCard : public Component {
 public:
  virtual void Setup(const MultiOfferCardConfig& config);
  virtual void SetupAnimator();
  void SetupSplash(const std::shared_ptr<Sprite>& splash);
  // The server unlocks an offer when the previous one has been bought.
  void UpdateLock();
  void PlayAnimation(const std::string& trigger);
  void Buy();

  std::int32_t Index() const { return _config.Index; }
  bool IsLocked() const { return _isLocked; }

 protected:
  void OnEnable() override { RefreshPrice(); }
  // The counters change when `held` is released.
  virtual void OnOfferBought(HeldRewards held);

  void RefreshPrice();
  bool IsSoldOut() const { return _offer && !_offer->CanBeBought(); }
  const std::shared_ptr<Logic::Offer>& Offer() const { return _offer; }
  const MultiOfferCardConfig& Config() const { return _config; }
  Animator& CardAnimator() const { return *_animator; }

 private:
  friend struct MultiOfferCardType;

  void OnBoughtAnimationEnded();
  void OnCloseAnimationEnded();

  Ref<Animator> _animator;
  Ref<Slots> _rewards;
  Ref<Label> _price;
  Ref<MultiSwitch> _priceLoading;
  Ref<AssetImage> _foreground;
  Ref<AssetImage> _background;
  Ref<Image> _splash;  // the card's part of the group's picture
  Ref<MultiSwitch> _isFree;

  MultiOfferCardConfig _config;
  std::shared_ptr<Logic::Offer> _offer;
  bool _isLocked = true;
};

}  // namespace Zemlo
