/*
 * Shows a group of cards in the layout made for exactly that many. The presenter picks the layout,
 * hides the others, fills it and then fits the parent to its size.
 */
#include "game/cards/views/card/CollectiblesPresenter.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "game/cards/views/card/CollectibleBehaviour.h"

namespace Zemlo {

TYPE(CollectiblesLayout, Component) {
  Field("_collectibleSlots", &CollectiblesLayout::_collectibleSlots);
  Field("_rect", &CollectiblesLayout::_rect).Optional();
}
TYPE(CollectiblesPresenter, Component) {
  Field("_layouts", &CollectiblesPresenter::_layouts);
  Field("_parentRect", &CollectiblesPresenter::_parentRect).Optional();
}

Vector2 CollectiblesLayout::Dimensions() const {
  // A layout without a rect reports a zero size.
  return _rect ? _rect->Rect().Size() : Vector2();
}

void CollectiblesLayout::Setup(const Cards& cards) {
  Host().SetActive(true);
  // Stops at the shorter of the two lists, so neither is read past its end.
  for (std::size_t at = 0; at < std::min(cards.size(), Capacity()); ++at) {
    if (_collectibleSlots[at]) _collectibleSlots[at]->Setup(*cards[at]);
  }
}

void CollectiblesLayout::Hide() {
  Host().SetActive(false);
}

void CollectiblesPresenter::Setup(const CollectiblesLayout::Cards& cards) {
  // The first exact match wins. Three cards do not go into a layout for four, and without a match
  // every layout is hidden.
  const auto fitting =
      std::ranges::find_if(_layouts, [&](const auto& layout) { return layout && layout->Capacity() == cards.size(); });
  for (const Ref<CollectiblesLayout>& layout : _layouts) {
    if (layout && (fitting == _layouts.end() || layout != *fitting)) layout->Hide();
  }
  if (fitting == _layouts.end()) return;
  (*fitting)->Setup(cards);
  if (_parentRect) _parentRect->Rect().SetSize((*fitting)->Dimensions());
}

}  // namespace Zemlo
