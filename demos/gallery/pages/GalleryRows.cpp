/*
 * Shows numbered sample heroes in whichever tabs, list or grid component shares the object. Start,
 * Add and Remove all go through Fill, which stores the count and rebuilds the view from it. Every
 * path ends in GalleryRow::Show, which derives the whole content from the index, so a row can be
 * shown again with another index at any time.
 */
#include "demos/gallery/pages/GalleryRows.h"

#include <array>

#include "engine/base/Type.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/grids/LoopGridController.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "framework/ui/tabs/TabsViewDynamic.h"

namespace Halvik {

TYPE(GalleryRow, Component) {
  Field("_name", &GalleryRow::_name).Optional();
  Field("_place", &GalleryRow::_place).Optional();
  Field("_picture", &GalleryRow::_picture).Optional();
}
TYPE(GalleryAnswer, GalleryRow) {}
TYPE(GalleryRows, Component) {
  Field("_count", &GalleryRows::_count);
  Field("_templates", &GalleryRows::_templates);
  Handler("Add", &GalleryRows::Add);
  Handler("Remove", &GalleryRows::Remove);
}

void GalleryRow::Show(int index) {
  struct Hero {
    std::string_view Name;
    std::string_view Picture;
  };
  constexpr std::array<Hero, 6> heroes{{{"Knight", "heroes/hero_knight"},
                                        {"Ninja", "heroes/hero_ninja"},
                                        {"Pirate", "heroes/hero_pirate"},
                                        {"Cook", "heroes/hero_cook"},
                                        {"Goblin", "heroes/hero_goblin"},
                                        {"Astronaut", "heroes/hero_astronaut"}}};
  // The heroes repeat after six, while the number goes on: index 7 shows "Ninja 8". The index must
  // not be negative, as the cast would turn it into a huge number.
  const Hero& hero = heroes[static_cast<std::size_t>(index) % heroes.size()];
  const std::string place = std::to_string(index + 1);
  // The fields are optional, so a template may have just some of them.
  if (_name) _name->SetText(std::string(hero.Name) + " " + place);
  if (_place) _place->SetText(place);
  if (_picture) _picture->SetSprite(Sprites::Find(hero.Picture));
}

void GalleryRows::Fill(int count) {
  // Remove on an empty list asks for -1, which becomes 0 here.
  _count = std::max(count, 0);
  if (auto* tabs = Host().GetComponent<TabsViewDynamic>()) {
    // A Slots component on the same object holds the tab buttons.
    tabs->Setup(_count, [](SceneObject& page, int index) {
      if (auto* row = page.GetComponent<GalleryRow>()) row->Show(index);
    });
    // Going on would let the Slots branch below rebuild the tab buttons as rows.
    return;
  }
  const auto show = [](GalleryRow& row, int index) { row.Show(index); };
  if (auto* slots = Host().GetComponent<Slots>()) slots->RebuildSlots<GalleryRow>(_count, show);
  if (auto* slots = Host().GetComponent<ScrolledSlots>()) slots->RebuildSlots<GalleryRow>(_count, show);
  // Without templates the remainder below would divide by zero. With three templates, index 4 uses
  // template 1.
  if (auto* slots = Host().GetComponent<SlotsWithDifferentTemplates>(); slots != nullptr && !_templates.empty()) {
    slots->RebuildSlots<GalleryRow>(_count, show, [this](int index) {
      return _templates[static_cast<std::size_t>(index) % _templates.size()].Get();
    });
  }
  if (auto* grid = Host().GetComponent<LoopGridController>()) {
    grid->Setup<GalleryRow>(_count, this, &GalleryRows::OnSetupSlot);
  }
}

void GalleryRows::OnSetupSlot(const InfinityGridElement& element) {
  // The number comes from the element itself, since the grid passes no separate index.
  element.GetBehaviourAs<GalleryRow>()->Show(element.Index);
}

}  // namespace Halvik
