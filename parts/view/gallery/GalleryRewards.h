#pragma once

#include <string>

#include "parts/view/counters/InventoryItemAmountWithAnimation.h"
#include "parts/view/counters/PlayerStatWithAnimation.h"
#include "parts/view/features/GameViews.h"

namespace Engine {
class Image;
}

// What the gallery's page about rewards needs beside its template.

namespace Parts {

// A purse that is filled here and not by a server. All else is as in the game.
class GalleryPurse : public PlayerStatWithAnimation {
 protected:
  std::shared_ptr<IPlayerUpdateProcessor> CreateProcessor() override;
  std::int64_t GetValue() const override { return _amount; }

 private:
  friend struct GalleryPurseType;
  void Win(int amount);  // its icons fly from where the player touches the screen

  std::int64_t _amount = 0;
  std::int32_t _updateNumber = 0;
};

// An item that nobody holds back: its counter counts at once.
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

// Rolls the number beside it.
class GalleryNumber : public Component {
 private:
  friend struct GalleryNumberType;
  void Roll(int value);
};

// Opens tooltips at its own place.
class GalleryTooltips : public Component {
 private:
  friend struct GalleryTooltipsType;
  void ShowText(const std::string& text);
  void ShowItems(int count);
};

}  // namespace Parts
