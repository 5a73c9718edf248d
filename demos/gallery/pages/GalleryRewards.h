#pragma once

#include <string>

#include "parts/view/counters/InventoryItemAmountWithAnimation.h"
#include "parts/view/counters/PlayerStatWithAnimation.h"
#include "parts/view/widgets/GameViews.h"

namespace Engine {
class Image;
}

// Components for the gallery's rewards page.

namespace Parts {

// A real currency counter driven by local data instead of the server.
class GalleryPurse : public PlayerStatWithAnimation {
 protected:
  std::shared_ptr<IPlayerUpdateProcessor> CreateProcessor() override;
  std::int64_t GetValue() const override { return _amount; }

 private:
  friend struct GalleryPurseType;
  void Win(int amount);  // icons fly from the pointer position

  std::int64_t _amount = 0;
  std::int32_t _updateNumber = 0;
};

// An item counter whose updates are never delayed.
class GalleryKeys : public InventoryItemAmountWithAnimation {
 protected:
  std::uint64_t ItemId() const override { return 1; }
  std::int64_t GetValue() const override { return _amount; }

 private:
  friend struct GalleryKeysType;
  void Win(int amount);

  std::int64_t _amount = 0;
  std::int32_t _updateNumber = 0;
};

class GalleryReward : public GenericItemSlot {
 public:
  void Setup(const std::shared_ptr<IItemConfig>& reward) override;

 private:
  friend struct GalleryRewardType;
  Ref<Image> _picture;
  Ref<TextSetter> _amount;
};

// Animates the number on the same object.
class GalleryNumber : public Component {
 private:
  friend struct GalleryNumberType;
  void Roll(int value);
};

// Opens tooltips at this object's position.
class GalleryTooltips : public Component {
 private:
  friend struct GalleryTooltipsType;
  void ShowText(const std::string& text);
  void ShowItems(int count);
};

}  // namespace Parts
