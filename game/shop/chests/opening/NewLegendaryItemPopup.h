#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/animation/Animator.h"
#include "framework/audio/PlayAudio.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/shell/items/ItemSlot.h"

namespace Zemlo {

// Presents new items of the highest quality one by one.
class NewLegendaryItemPopup : public Component {
 public:
  // `onFinish` runs after the last item. Without items the popup does nothing.
  void Setup(std::vector<std::uint64_t> items, std::function<void()> onFinish);
  void ShowNext();

 private:
  friend struct NewLegendaryItemPopupType;

  void OnEnable() override;
  void ShowItem();
  void ShowNextButton() { _nextButtonSwitch->SetState(1); }

  Ref<Animator> _animator;
  Ref<ItemSlot> _skin;
  Ref<MultiSwitch> _nextButtonSwitch;
  Ref<PlayAudio> _sound;

  std::vector<std::uint64_t> _items;
  std::function<void()> _onFinish;
  std::size_t _index = 0;
};

}  // namespace Zemlo
