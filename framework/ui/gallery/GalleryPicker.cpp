/*
 * Fills a single-select picker with numbered sample heroes and connects each card to it. The
 * picker asks Heroes for data and calls the show function for a slot, which gives the card its
 * state and a callback bound to the hero's id.
 */
#include "framework/ui/gallery/GalleryPicker.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/pickers/ItemPickerDataProviderBase.h"
#include "framework/ui/pickers/ItemsPicker.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

TYPE(GalleryChoice, Component) {
  Field("_card", &GalleryChoice::_card);
  Field("_look", &GalleryChoice::_look);
  Handler("Toggle", &GalleryChoice::Toggle);
}
TYPE(GalleryPicker, Component) {
  Field("_count", &GalleryPicker::_count);
  Field("_limit", &GalleryPicker::_limit);
}

namespace {

struct Hero : IIdentifiable {
  explicit Hero(int index) : Index(index) {}
  // Ids start at 1, so the hero at index 0 does not get id 0.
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

// Toggle only reports the opposite of the state stored here; the card changes when Show is called
// again.
void GalleryChoice::Show(int index, bool isChosen, std::function<void(bool isChosen)> onChosen) {
  _card->Show(index);
  _isChosen = isChosen;
  _look->SetState(isChosen);
  _onChosen = std::move(onChosen);
}

void GalleryPicker::Start() {
  const auto show = [](const PickerSlotData<bool>& data, GalleryChoice& choice, const auto& onStateChanged) {
    // Captures copies, because the card calls this after the show function has returned.
    const auto choose = [onStateChanged, id = data.Id()](bool isChosen) { onStateChanged(id, isChosen); };
    choice.Show(data.GetDataAs<Hero>()->Index, data.State, choose);
  };
  Host().GetComponent<SingleSelectItemsPicker>()->Setup<GalleryChoice>(
      std::make_shared<Heroes>(_count), show, nullptr, {}, _limit == 0 ? std::nullopt : std::optional(_limit));
}

}  // namespace Halvik
