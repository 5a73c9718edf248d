#pragma once

#include <memory>

#include "game/shell/binding/PlayerProperties.h"
#include "parts/core/gifts/Gift.h"

namespace Zemlo {

// The home screen's slot of a finished battle whose reward waits to be claimed. Its child views read the gift from the
// GiftIdProperty.
class BattleRewardSlot : public Component {
 public:
  void Setup(const std::shared_ptr<Gift>& gift) { _id->SetValue(gift ? gift->Id : 0); }

 private:
  friend struct BattleRewardSlotType;

  void Claim();

  Ref<GiftIdProperty> _id;
};

}  // namespace Zemlo
