#pragma once

#include <memory>
#include <optional>

#include "game/shell/binding/PlayerProperties.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

// A view of one battle reward, which is set up when the GiftIdProperty above it changes.
class BattleRewardCollectable : public Collectable {
 protected:
  virtual void Setup(const std::shared_ptr<Gift>& gift) = 0;  // null if the gift is unknown
  virtual void OnPropertyChanged(Ref<GiftIdProperty> property);

  std::shared_ptr<Gift> CurrentGift() const;

 private:
  friend struct BattleRewardCollectableType;

  std::optional<std::int64_t> _giftId;
};

}  // namespace Zemlo
