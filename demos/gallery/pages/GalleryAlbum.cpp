// Components of the gallery's collections page: a slot, a collection, a selection and a filter.

#include "demos/gallery/pages/GalleryRows.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/pickers/collections/GridCollectionFilter.h"

namespace Halvik {
namespace {

// A hero's kind is its index modulo this number, so heroes 1, 7 and 13 are of the same kind.
constexpr int Kinds = 6;

// The filter shows the first hero of each kind as its option.
struct AlbumHero : FilterConfig {
  explicit AlbumHero(int index) : Index(index) {}
  int Index;
};
using AlbumHeroes = std::vector<std::shared_ptr<AlbumHero>>;

// The indices run from 0 without gaps, so the first Kinds heroes hold one of each kind. Spawn
// relies on this.
AlbumHeroes MakeHeroes(int count) {
  AlbumHeroes heroes;
  for (int index = 0; index < count; ++index) heroes.push_back(std::make_shared<AlbumHero>(index));
  return heroes;
}

class GalleryAlbumSlot : public SelectableGridCollectionSlot<AlbumHero> {
  void SetupItem(const ConfigPtr&, const ItemPtr& item) override {
    Host().GetComponentInChildren<GalleryRow>(true)->Show(item->Index);
  }
};
// Adds nothing to its base, but gives this instance of the template a name to register and to look
// up by.
class GalleryAlbumGrid : public ExtendableGridCollection<AlbumHero> {};
class GalleryAlbumChoice : public SelectableGridCollectionExtension<AlbumHero> {};

// Must be on the same object as the collection of its options.
class GalleryAlbumFilter : public FilterBase<AlbumHero, AlbumHero> {
 public:
  void Spawn() override {
    Spawned = MakeHeroes(Kinds);
    Grid().Setup({}, Spawned);
  }
  void ApplyFilters(AlbumHeroes& items) override {
    // No selection means no filter. Without this return, none_of over the empty selection would be
    // true for each hero and the list would be emptied.
    if (Selected.empty()) return;
    // A hero stays if it matches at least one selected option. With options 2 and 5 selected, hero
    // 14 stays (14 % 6 is 2) and hero 15 goes (15 % 6 is 3).
    std::erase_if(items, [this](const auto& hero) {
      return std::ranges::none_of(Selected, [&](const Option& option) { return Equals(*option, *hero); });
    });
  }

 private:
  GridCollectionBase<AlbumHero>& Grid() override { return *Host().GetComponent<GalleryAlbumGrid>(); }
  GalleryAlbumChoice& SelectableGrid() override { return *Host().GetComponent<GalleryAlbumChoice>(); }
  bool Equals(const AlbumHero& first, const AlbumHero& second) const override {
    return first.Index % Kinds == second.Index % Kinds;
  }
};

// Connects the filter to the album. A changed selection refreshes the album, and the album hands
// its items to Filter, which removes the unwanted ones in place and shows how many are left.
class GalleryAlbum : public Component {
 protected:
  void Start() override {
    _filter->Spawn();
    _filter->SelectedFiltersChangedEvent().Subscribe(this, &GalleryAlbum::Refresh);
    // Subscribed before Setup, so that filtering during the first fill already reaches Filter and
    // sets the count.
    _album->ApplyItemsFilterEvent().Subscribe(this, &GalleryAlbum::Filter);
    _album->Setup({}, MakeHeroes(600));
  }

 private:
  friend struct GalleryAlbumType;

  void Refresh() { _album->Refresh(); }
  void Filter(GalleryAlbumGrid::Filtering& filtering) {
    _filter->ApplyFilters(filtering.ShownItems);
    // Counted after the filter has run: 600 with nothing selected, 100 with one of the six kinds.
    _count->SetText(Format("{0} heroes", filtering.ShownItems.size()));
  }

  Ref<GalleryAlbumGrid> _album;
  Ref<GalleryAlbumFilter> _filter;
  Ref<Label> _count;
};

TYPE(GalleryAlbumSlot, SelectableGridCollectionSlot<AlbumHero>) {}
TYPE(GalleryAlbumGrid, BasicGridCollection<AlbumHero>) {}
TYPE(GalleryAlbumChoice, SelectableGridCollectionExtension<AlbumHero>) {}
TYPE(GalleryAlbumFilter, Component) {}
TYPE(GalleryAlbum, Component) {
  Field("_album", &GalleryAlbum::_album);
  Field("_filter", &GalleryAlbum::_filter);
  Field("_count", &GalleryAlbum::_count);
}

}  // namespace
}  // namespace Halvik
