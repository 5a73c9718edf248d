#pragma once

#include <functional>

#include "framework/ui/gallery/GalleryRows.h"

namespace Halvik {

class MultiSwitch;

// A card that the player may choose.
class GalleryChoice : public Component {
 public:
  void Show(int index, bool isChosen, std::function<void(bool isChosen)> onChosen);

 private:
  friend struct GalleryChoiceType;
  void Toggle() { _onChosen(!_isChosen); }

  Ref<GalleryRow> _card;
  Ref<MultiSwitch> _look;

  bool _isChosen = false;
  std::function<void(bool isChosen)> _onChosen;
};

// Fills the picker on its object.
class GalleryPicker : public Component {
 protected:
  void Start() override;

 private:
  friend struct GalleryPickerType;
  int _count = 0;
  int _limit = 0;  // 0: none
};

}  // namespace Halvik
