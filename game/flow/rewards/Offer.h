#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "game/config/rewards/Config.h"

namespace Zemlo {

class StaticGameSettings;
class StaticShopProduct;

namespace Model {
class Offer;
}

namespace Logic {

// An offer of the shop as screens and the store see it. What the server has not sent, or has taken back, reads as 0 or
// empty. Pictures are ids of graphic files.
class Offer {
 public:
  explicit Offer(std::shared_ptr<Model::Offer> data, std::shared_ptr<Model::Offer> replacedOffer = {});

  const std::shared_ptr<Model::Offer> Data;
  const std::shared_ptr<Model::Offer> ReplacedOffer;  // in whose place this one stands for a while; or none

  bool IsFree() const;
  std::int32_t Id() const;
  std::uint32_t SubId() const;
  std::string StoreProductId() const;
  std::string Name() const { return {}; }
  std::int32_t Price() const;
  std::string Type() const;
  std::uint64_t GraphicAssetId() const;
  std::uint64_t ForegroundAssetId() const;
  std::uint64_t HomeAssetId() const;
  std::uint64_t PopupAssetId() const;
  std::uint64_t InfoPopupAssetId() const;
  std::int64_t EndTimestamp() const;  // server time; 0: it stays
  bool IsFeatured() const;
  std::int64_t MultiOfferGroupId() const;
  bool MultiOfferBlocked() const;

  bool IsActive(std::int64_t now) const;
  bool CanBeBought() const;
  Configs GetRewards() const;

  // The picture depends on how many offers share the row: 1, 2 or more.
  std::uint64_t GetShopImage(std::int32_t offersAmount, StaticGameSettings* settings) const;
  bool ShowNewSpecialOffer(std::int32_t offersAmount, StaticGameSettings* settings) const;

  void SendBiOfferClickMessage() const;  // tells the game's makers of a tap

  // What a tap on its icon on the home screen does.
  const std::function<void()>& OnHomeIconClicked() const { return _onHomeIconClicked; }  // may be empty
  void AssignOnHomeIconClickedAction(std::function<void()> action) { _onHomeIconClicked = std::move(action); }

 private:
  std::function<void()> _onHomeIconClicked;
};

}  // namespace Logic

// What gems buy, perhaps in a promotion.
class ShopProduct {
 public:
  explicit ShopProduct(std::shared_ptr<StaticShopProduct> product, std::shared_ptr<ShopProduct> replacedProduct = {},
                       std::int64_t endTimestamp = 0)
      : Product(std::move(product)), ReplacedProduct(std::move(replacedProduct)), _endTimestamp(endTimestamp) {}

  const std::shared_ptr<StaticShopProduct> Product;
  const std::shared_ptr<ShopProduct> ReplacedProduct;

  std::int64_t EndTimestamp() const { return _endTimestamp; }  // of the promotion; 0: it is none
  bool IsActive(std::int64_t now) const { return _endTimestamp < 1 || now < _endTimestamp; }
  void SendBiOfferClickMessage() const;

 private:
  const std::int64_t _endTimestamp;
};

}  // namespace Zemlo
