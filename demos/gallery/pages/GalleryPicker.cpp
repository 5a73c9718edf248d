/*
 * Fills the pickers on one object with numbered sample heroes and adds up the chosen amounts.
 * Clear runs Fill for three state types, a bool, an int and a set of parts, and each run acts only
 * if the object has a picker of that type. A slot does not change its own state: its handler sends
 * a wish through Ask to the picker's callback. When a selected state changes, CountAmounts writes
 * the new sum to a GalleryCount, and GalleryTotal shows the values of such pieces.
 */
#include "demos/gallery/pages/GalleryPicker.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/pickers/ItemPickerDataProviderBase.h"
#include "framework/ui/pickers/ItemsPicker.h"

namespace Halvik {

TYPE(GalleryChoice, Component) {
  Field("_card", &GalleryChoice::_card);
  Field("_look", &GalleryChoice::_look);
  Handler("Toggle", &GalleryChoice::Toggle);
}
TYPE(GalleryAmount, Component) {
  Field("_card", &GalleryAmount::_card);
  Field("_amount", &GalleryAmount::_amount);
  Handler("Change", &GalleryAmount::Change);
}
TYPE(GallerySet, Component) {
  Field("_card", &GallerySet::_card);
  Field("_looks", &GallerySet::_looks);
  Handler("Toggle", &GallerySet::Toggle);
}
TYPE(GalleryCount, PieceBase) {}
TYPE(GalleryTotal, ReactiveProperty) {
  Field("_text", &GalleryTotal::_text);
  Handler("OnPieceChanged", &GalleryTotal::OnPieceChanged);
}
TYPE(GalleryPicker, Component) {
  Field("_count", &GalleryPicker::_count);
  Field("_limit", &GalleryPicker::_limit);
  Field("_total", &GalleryPicker::_total).Optional();
  Handler("Clear", &GalleryPicker::Clear);
}

namespace {

struct Hero : IIdentifiable {
  explicit Hero(int index) : Index(index) {}
  // Ids are one higher than indexes, so hero 0 has id 1 and no hero has id 0.
  std::uint64_t GetId() const override { return static_cast<std::uint64_t>(Index) + 1; }
  int Index;
};

struct Heroes : ItemPickerDataProviderBase<Hero> {
  explicit Heroes(int count) : Count(count) {}
  std::vector<std::shared_ptr<Hero>> GetDataInternal() override {
    std::vector<std::shared_ptr<Hero>> heroes;
    for (int index = 0; index < Count; ++index) heroes.push_back(std::make_shared<Hero>(index));
    return heroes;
  }
  int Count;
};

}  // namespace

void GalleryAmount::ShowState() {
  _amount->SetText(_state);
}

void GallerySet::ShowState() {
  for (std::size_t part = 0; part < _looks.size(); ++part) _looks[part]->SetState(_state.Data().contains(part));
}

void GallerySet::Toggle(int part) {
  ElementsSetState::Ids parts = _state.Data();
  const auto [place, isNew] = parts.insert(static_cast<std::uint64_t>(part));
  // A failed insert means that the part was already chosen, and place then points at it. With {0,
  // 2}, Toggle(2) asks for {0} and Toggle(1) asks for {0, 1, 2}.
  if (!isNew) parts.erase(place);
  Ask(ElementsSetState(std::move(parts)));
}

void GalleryTotal::OnPieceChanged(const Ref<GalleryCount>& piece) {
  // A piece without a value counts as 0. GetState reads _count, so it is stored before Refresh.
  _count = piece->Value().value_or(0);
  _text->SetText(_count);
  Refresh();
}

template <class T, class TSlot>
void GalleryPicker::Fill() {
  auto* picker = Host().GetComponent<ItemsPicker<T>>();
  if (picker == nullptr) return;
  const auto show = [](const PickerSlotData<T>& data, TSlot& slot, const auto& onStateChanged) {
    // The slot keeps this callback after show has returned, so the id and onStateChanged are
    // captured by value.
    const auto ask = [onStateChanged, id = data.Id()](const T& state) { onStateChanged(id, state); };
    slot.Show(data.template GetDataAs<Hero>()->Index, data.State, ask);
  };
  const std::optional<int> limit = _limit == 0 ? std::nullopt : std::optional(_limit);
  picker->template Setup<TSlot>(std::make_shared<Heroes>(_count), show, nullptr, {}, limit);
  picker->SelectedStateChangedEvent().Subscribe(this, &GalleryPicker::CountAmounts);
}

void GalleryPicker::Clear() {
  Fill<bool, GalleryChoice>();
  Fill<int, GalleryAmount>();
  Fill<ElementsSetState, GallerySet>();
  CountAmounts();
}

void GalleryPicker::CountAmounts() {
  const auto* picker = Host().GetComponent<MultiSelectItemsPicker>();
  if (picker == nullptr || !_total) return;
  int total = 0;
  // Amounts of 2 and 3 give a total of 5, and an empty selection gives 0.
  for (const PickerSlotData<int>& item : picker->SelectedItems()) total += item.State;
  _total->SetValue(total);
}

}  // namespace Halvik
