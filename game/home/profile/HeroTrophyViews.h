/*
 * Declares the views that turn a hero's trophies into pictures, from a single trophy with its
 * tooltip up to the shelves. The two top views differ in how they learn about the hero: one is
 * told by a property, the other by a call to Setup. Both remember the hero, because a provider's
 * event brings no data and they have to ask again.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/ui/graphic/Label.h"
#include "game/home/profile/HeroTrophiesProvider.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/rewards/Tooltip.h"

namespace Halvik {
class AssetImage;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

// Names a trophy and its season.
class HeroTrophyTooltip : public Tooltip {
 public:
  void Setup(const IHeroTrophy* trophy);

 private:
  friend struct HeroTrophyTooltipType;

  Ref<Label> _label;
};

// Draws one trophy and can be set up any number of times.
class HeroTrophy : public Component {
 public:
  void Setup(const IHeroTrophy* trophy);  // may be null

 private:
  friend struct HeroTrophyType;

  Ref<MultiSwitch> _ownedSwitch;
  Ref<AssetImage> _trophy;
  Ref<TextSetter> _seasonNo;
  Ref<HeroTrophyTooltip> _tooltip;
};

// Only holds its slots; BestHeroTrophiesView fills and hides them. The number of slots sets how
// many trophies fit on the shelf.
class BestHeroTrophiesShelfView : public Component {
 public:
  const std::vector<Ref<HeroTrophy>>& Trophies() const { return _trophies; }

 private:
  friend struct BestHeroTrophiesShelfViewType;

  std::vector<Ref<HeroTrophy>> _trophies;
};

// Puts the hero's best trophies on as many shelves as they need. Wire it to a HeroIdProperty.
class BestHeroTrophiesView : public Collectable {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct BestHeroTrophiesViewType;

  void OnPropertyChanged(Ref<HeroIdProperty> property);
  void Refresh();
  // May append to _shelves, but the reference it returns points to the shelf itself and not into
  // the vector.
  BestHeroTrophiesShelfView& Shelf(std::size_t index);

  std::vector<Ref<HeroTrophiesProvider>> _trophiesProviders;
  Ref<SceneObject> _shelfParent;
  Ref<SceneObject> _shelfTemplate;
  // Can start with shelves placed in the template and grows when they are not enough.
  std::vector<Ref<BestHeroTrophiesShelfView>> _shelves;

  std::int64_t _heroId = 0;
};

// The hero's trophies of one season.
class SeasonHeroTrophiesView : public Component {
 public:
  void Setup(std::int64_t heroId, std::int32_t seasonNo);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct SeasonHeroTrophiesViewType;

  void Refresh();

  std::vector<Ref<HeroTrophiesProvider>> _trophiesProviders;
  Ref<Slots> _trophies;

  // Stays 0 until Setup; Refresh passes it to the providers as it is.
  std::int64_t _heroId = 0;
  std::int32_t _seasonNo = 0;
};

}  // namespace Zemlo
