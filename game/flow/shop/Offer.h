#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "game/config/rewards/RewardConfigs.h"
#include "services/payments/IOffer.h"

namespace Zemlo {

class StaticGameSettings;
class StaticShopProduct;

namespace Model {
class Offer;
}

namespace Logic {

// A shop offer as used by screens and the store. Missing or cleared fields read as 0 or empty. Asset ids refer to
// graphic files.
class Offer : public IOffer {
 public:
  explicit Offer(std::shared_ptr<Model::Offer> data, std::shared_ptr<Model::Offer> replacedOffer = {});

  // A copy keeps what is on offer now. A restart and the server can clear the live record.
  std::shared_ptr<Offer> Copy() const;

  const std::shared_ptr<Model::Offer> Data;
  const std::shared_ptr<Model::Offer> ReplacedOffer;  // the offer temporarily replaced; may be null

  bool IsFree() const override;
  std::int32_t Id() const override;
  std::uint32_t SubId() const override;
  std::string StoreProductId() const override;
  std::string Name() const override { return {}; }
  std::int32_t Price() const override;
  std::string Type() const override;
  std::uint64_t GraphicAssetId() const override;
  std::uint64_t ForegroundAssetId() const;
  std::uint64_t HomeAssetId() const;
  std::uint64_t PopupAssetId() const;
  std::uint64_t InfoPopupAssetId() const;
  std::int64_t EndTimestamp() const;  // server time; 0 if it never ends
  bool IsFeatured() const;
  std::int64_t MultiOfferGroupId() const;
  bool MultiOfferBlocked() const;

  bool IsActive(std::int64_t now) const;
  bool CanBeBought() const;
  Configs GetRewards() const;

  // The image depends on the number of offers in the row: 1, 2 or more.
  std::uint64_t GetShopImage(std::int32_t offersAmount, StaticGameSettings* settings) const;
  bool ShowNewSpecialOffer(std::int32_t offersAmount, StaticGameSettings* settings) const;

  void SendBiOfferClickMessage() const;  // reports a click to analytics

  // The click handler of the offer's home screen icon.
  const std::function<void()>& OnHomeIconClicked() const { return _onHomeIconClicked; }  // may be empty
  void AssignOnHomeIconClickedAction(std::function<void()> action) { _onHomeIconClicked = std::move(action); }

 private:
  std::function<void()> _onHomeIconClicked;
};

}  // namespace Logic

// A product sold for gems, possibly as a promotion.
class ShopProduct {
 public:
  explicit ShopProduct(std::shared_ptr<StaticShopProduct> product, std::shared_ptr<ShopProduct> replacedProduct = {},
                       std::int64_t endTimestamp = 0)
      : Product(std::move(product)), ReplacedProduct(std::move(replacedProduct)), _endTimestamp(endTimestamp) {}

  const std::shared_ptr<StaticShopProduct> Product;
  const std::shared_ptr<ShopProduct> ReplacedProduct;

  std::int64_t EndTimestamp() const { return _endTimestamp; }  // 0 if not a promotion
  bool IsActive(std::int64_t now) const { return _endTimestamp < 1 || now < _endTimestamp; }
  void SendBiOfferClickMessage() const;

 private:
  const std::int64_t _endTimestamp;
};

}  // namespace Zemlo
