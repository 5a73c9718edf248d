/*
 * Shows the trophies collected from a list of providers, either the best ones on shelves or those
 * of one season in a list. The views listen to the providers only while enabled, and each change
 * makes them collect and lay out everything again. A HeroTrophy draws a single trophy and passes
 * it on to its optional tooltip. The trophies are owned by the collected list, and the slots
 * receive plain pointers during their Setup only.
 */
#include "game/home/profile/HeroTrophyViews.h"

#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/config/season/StaticTrophies.h"
#include "game/config/texts/ClientStringsExt.h"

namespace Zemlo {

TYPE(HeroTrophyTooltip, Tooltip) {
  Field("_label", &HeroTrophyTooltip::_label);
}
TYPE(HeroTrophy, Component) {
  Field("_ownedSwitch", &HeroTrophy::_ownedSwitch);
  Field("_trophy", &HeroTrophy::_trophy);
  Field("_seasonNo", &HeroTrophy::_seasonNo);
  Field("_tooltip", &HeroTrophy::_tooltip).Optional();
}
TYPE(BestHeroTrophiesShelfView, Component) {
  Field("_trophies", &BestHeroTrophiesShelfView::_trophies);
}
TYPE(BestHeroTrophiesView, Collectable) {
  Field("_trophiesProviders", &BestHeroTrophiesView::_trophiesProviders);
  Field("_shelfParent", &BestHeroTrophiesView::_shelfParent);
  Field("_shelfTemplate", &BestHeroTrophiesView::_shelfTemplate).With<BestHeroTrophiesShelfView>();
  Field("_shelves", &BestHeroTrophiesView::_shelves);
  Handler("OnPropertyChanged", &BestHeroTrophiesView::OnPropertyChanged);
}
TYPE(SeasonHeroTrophiesView, Component) {
  Field("_trophiesProviders", &SeasonHeroTrophiesView::_trophiesProviders);
  Field("_trophies", &SeasonHeroTrophiesView::_trophies).ListOf<HeroTrophy>();
}

namespace {

// The list may contain null providers, which all three helpers skip.
template <class TView>
void SubscribeToProviders(const std::vector<Ref<HeroTrophiesProvider>>& providers, TView* view,
                          void (TView::*refresh)()) {
  for (const auto& provider : providers) {
    if (provider) provider->RefreshEvent.Subscribe(view, refresh);
  }
}
// Must be given the same view and method as the subscription, so the two calls have to be changed
// together.
template <class TView>
void UnsubscribeFromProviders(const std::vector<Ref<HeroTrophiesProvider>>& providers, TView* view,
                              void (TView::*refresh)()) {
  for (const auto& provider : providers) {
    if (provider) provider->RefreshEvent.Unsubscribe(view, refresh);
  }
}

// Joins the results in the order of the providers, so their order in the template decides the
// order on screen.
template <class F>
HeroTrophiesProvider::Trophies Collect(const std::vector<Ref<HeroTrophiesProvider>>& providers, F find) {
  HeroTrophiesProvider::Trophies all;
  for (const auto& provider : providers) {
    if (provider) std::ranges::move(find(*provider), std::back_inserter(all));
  }
  return all;
}

}  // namespace

void HeroTrophyTooltip::Setup(const IHeroTrophy* trophy) {
  std::string text = trophy == nullptr ? "" : ClientStringsExt::Translate(trophy->Name());
  if (trophy != nullptr && trophy->Owned()) {
    text += " " + ClientStringsExt::Translate("T_SEASON_PARAMETER", trophy->SeasonNo());
  }
  _label->SetText(text);
}

// Every part is set on each call, because slots are reused and would otherwise keep traits of the
// former trophy.
void HeroTrophy::Setup(const IHeroTrophy* trophy) {
  const auto known = trophy == nullptr ? nullptr : trophy->StaticTrophy();
  // A trophy without static data loads asset 0 instead of being dereferenced.
  _trophy->LoadAssetAsync(known ? known->AssetId : 0);
  _seasonNo->SetText(trophy == nullptr ? 0 : trophy->SeasonNo());
  _ownedSwitch->SetState(trophy != nullptr && trophy->Owned());
  if (_tooltip) _tooltip->Setup(trophy);
}

void BestHeroTrophiesView::OnEnable() {
  SubscribeToProviders(_trophiesProviders, this, &BestHeroTrophiesView::Refresh);
  // Catches up with changes that were raised while the view was disabled and not subscribed.
  Refresh();
}

void BestHeroTrophiesView::OnDisable() {
  UnsubscribeFromProviders(_trophiesProviders, this, &BestHeroTrophiesView::Refresh);
}

void BestHeroTrophiesView::OnPropertyChanged(Ref<HeroIdProperty> property) {
  _heroId = property ? property->Value() : 0;
  Refresh();
}

// Deals the trophies out in order, filling one shelf before the next. With 5 trophies and 3 slots
// per shelf, the first shelf takes 3, the second takes 2 and hides its last slot.
void BestHeroTrophiesView::Refresh() {
  const auto trophies =
      Collect(_trophiesProviders, [&](const HeroTrophiesProvider& provider) { return provider.Get(_heroId); });
  std::size_t next = 0;
  // Goes on past the last trophy until all existing shelves have been visited, so that shelves
  // left from a hero with more trophies are hidden.
  for (std::size_t shelf = 0; next < trophies.size() || shelf < _shelves.size(); ++shelf) {
    BestHeroTrophiesShelfView& view = Shelf(shelf);
    view.Host().SetActive(next < trophies.size());
    // A shelf without slots never advances next, and the loop would create shelves without end.
    if (view.Trophies().empty()) return;
    for (const auto& slot : view.Trophies()) {
      const bool isUsed = next < trophies.size();
      // The test must be stored before next moves on, since the slot's visibility below depends on
      // the same answer.
      if (isUsed) slot->Setup(trophies[next++].get());
      slot->Host().SetActive(isUsed);
    }
  }
}

// Creates a shelf only when the index is one past the end. The caller must therefore count up from
// 0 without gaps. Shelves are kept for reuse and are not destroyed here.
BestHeroTrophiesShelfView& BestHeroTrophiesView::Shelf(std::size_t index) {
  if (index == _shelves.size()) {
    SceneObject& shelf = ResourceManager::Instantiate(*_shelfTemplate, _shelfParent.Get(), false);
    _shelves.emplace_back(shelf.GetComponent<BestHeroTrophiesShelfView>());
  }
  return *_shelves[index];
}

void SeasonHeroTrophiesView::Setup(std::int64_t heroId, std::int32_t seasonNo) {
  _heroId = heroId;
  _seasonNo = seasonNo;
  Refresh();
}

// Only subscribes: the hero and the season are not known until Setup, which does the first Refresh
// itself.
void SeasonHeroTrophiesView::OnEnable() {
  SubscribeToProviders(_trophiesProviders, this, &SeasonHeroTrophiesView::Refresh);
}

void SeasonHeroTrophiesView::OnDisable() {
  UnsubscribeFromProviders(_trophiesProviders, this, &SeasonHeroTrophiesView::Refresh);
}

// Also runs when a provider raises its event, and then uses the hero and season remembered from
// the last Setup.
void SeasonHeroTrophiesView::Refresh() {
  const auto trophies = Collect(_trophiesProviders, [&](const HeroTrophiesProvider& provider) {
    return provider.GetBySeason(_heroId, _seasonNo);
  });
  _trophies->RebuildSlots<HeroTrophy>(trophies,
                                      [&](HeroTrophy& slot, const auto& trophy) { slot.Setup(trophy.get()); });
}

}  // namespace Zemlo
