#pragma once

#include <functional>

#include "demos/gallery/pages/GalleryRows.h"
#include "framework/ui/pickers/PickerSlotData.h"
#include "framework/ui/switches/ReactiveProperty.h"
#include "framework/ui/widgets/Piece.h"

namespace Halvik {

class TextSetter;

// Base class of picker slots: a card, its state and a callback for requesting a new state.
template <class T>
class GallerySlot : public Component {
 public:
  void Show(int index, const T& state, std::function<void(const T&)> onChanged) {
    _card->Show(index);
    _state = state;
    _onChanged = std::move(onChanged);
    ShowState();
  }

 protected:
  virtual void ShowState() = 0;
  void Ask(const T& state) {
    const auto onChanged = _onChanged;  // copy: the picker calls Show, which replaces it
    onChanged(state);
  }

  Ref<GalleryRow> _card;
  T _state{};

 private:
  std::function<void(const T&)> _onChanged;
};

// A card that the player may choose.
class GalleryChoice : public GallerySlot<bool> {
  friend struct GalleryChoiceType;
  void ShowState() override { _look->SetState(_state); }
  void Toggle() { Ask(!_state); }

  Ref<MultiSwitch> _look;
};

// A card with a selectable amount.
class GalleryAmount : public GallerySlot<int> {
  friend struct GalleryAmountType;
  void ShowState() override;
  void Change(int by) { Ask(std::max(_state + by, 0)); }

  Ref<TextSetter> _amount;
};

// A card with selectable parts.
class GallerySet : public GallerySlot<ElementsSetState> {
  friend struct GallerySetType;
  void ShowState() override;
  void Toggle(int part);

  std::vector<Ref<MultiSwitch>> _looks;  // one per part
};

class GalleryCount : public Piece<int> {};

// Shows a count. Its state is true while the count is positive.
class GalleryTotal : public ReactiveProperty, public IPieceListener<GalleryCount> {
 public:
  void OnPieceChanged(const Ref<GalleryCount>& piece) override;

 private:
  friend struct GalleryTotalType;
  bool GetState() override { return _count > 0; }

  Ref<TextSetter> _text;
  int _count = 0;
};

// Fills the picker on its object with sample items.
class GalleryPicker : public Component {
 protected:
  void Start() override { Clear(); }

 private:
  friend struct GalleryPickerType;
  void Clear();
  template <class T, class TSlot>
  void Fill();
  void CountAmounts();

  int _count = 0;
  int _limit = 0;            // 0 means no limit
  Ref<GalleryCount> _total;  // of all amounts
};

}  // namespace Halvik
