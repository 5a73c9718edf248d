#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/scene/Component.h"
#include "framework/ui/pickers/PickerSlotData.h"
#include "game/cards/views/pickers/GroupedCollectibleData.h"

namespace Engine {
class Label;
}
namespace Halvik {
class ColorBroadcast;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

// A set in a picker, with its selectable cards. The picker sets it up again with the selection that it accepts.
class CollectiblesSetContent : public Component {
 public:
  using OnStateChanged = std::function<void(std::uint64_t setId, const ElementsSetState& newState)>;

  void Setup(std::shared_ptr<GroupedCollectibleData> contentData, ElementsSetState selectedData,
             OnStateChanged onStateChanged);

 private:
  friend struct CollectiblesSetContentType;

  void OnSelected(std::uint64_t cardId, bool isSelected) const;

  Ref<Label> _title;
  Ref<TextSetter> _amountSetter;  // {0}: cards that the player has, {1}: all
  Ref<ColorBroadcast> _setColor;
  Ref<Slots> _collectibles;

  ElementsSetState _selectedData;
  OnStateChanged _onStateChanged;
  std::shared_ptr<GroupedCollectibleData> _contentData;
};

}  // namespace Zemlo
