/*
 * Fills one row of the offer path with either one big card or two small ones. Setup shows the
 * cards that fit the row, works out the direction from the row number and gives each shown card
 * its offer, callbacks and arrows. Cards reads that direction and the active flags back, so its
 * list follows what the last Setup left.
 */
#include "game/shop/multioffers/path/MultiOfferScrollRow.h"

#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "game/shop/multioffers/path/MultiOfferScrollCard.h"

namespace Zemlo {

TYPE(MultiOfferScrollRow, Component) {
  Field("_bigCard", &MultiOfferScrollRow::_bigCard);
  Field("_smallCardLeft", &MultiOfferScrollRow::_smallCardLeft);
  Field("_smallCardRight", &MultiOfferScrollRow::_smallCardRight);
}

std::int32_t MultiOfferScrollRow::Setup(const MultiOfferScrollRowConfig& row, bool isLastOnScreen,
                                        const CardActions& actions) {
  using Position = MultiOfferArrowPosition;
  _isInitialized = true;
  _leftToRight = row.RowIdx % 2 == 0;
  const bool isBig = row.BigOffer != nullptr;
  _bigCard->Host().SetActive(isBig);
  _smallCardLeft->Host().SetActive(!isBig);
  _smallCardRight->Host().SetActive(!isBig);
  Host().SetActive(true);

  const auto setup = [&](MultiOfferScrollCard& card, const std::shared_ptr<MultiOffersGroupOffer>& offer,
                         MultiOfferScrollCard::Arrows arrows) {
    card.Setup({.Index = offer->Index,
                .GroupOffer = offer,
                .OnBought = actions.OnOfferBought,
                .OnClosed = actions.OnCardClosed});
    arrows.IsDownArrowShown = !isLastOnScreen;
    // In row 0 the second small card is the right one, so the path goes down from there; in row 1
    // it goes down from the left.
    arrows.DownArrow = row.IsFirstOf2Big ? Position::Middle : _leftToRight ? Position::Right : Position::Left;
    card.SetupArrows(arrows);
  };
  if (isBig) {
    setup(*_bigCard, row.BigOffer, {.HasDownArrow = true});
    return 1;
  }
  // The first offer goes where the path enters: in row 1 that is the right card.
  setup(_leftToRight ? *_smallCardLeft : *_smallCardRight, row.SmallOffer1, {});
  setup(_leftToRight ? *_smallCardRight : *_smallCardLeft, row.SmallOffer2,
        {.HasSideArrow = true, .HasDownArrow = true});
  return 2;
}

void MultiOfferScrollRow::Hide() {
  _isInitialized = false;
  Host().SetActive(false);
}

std::vector<MultiOfferScrollCard*> MultiOfferScrollRow::Cards() const {
  std::vector<MultiOfferScrollCard*> cards = {_bigCard.Get(), _smallCardLeft.Get(), _smallCardRight.Get()};
  // Row 1 gives big, right, left before inactive cards are dropped.
  if (!_leftToRight) std::swap(cards[1], cards[2]);
  std::erase_if(cards, [](const MultiOfferScrollCard* card) { return !card->Host().IsActive(); });
  return cards;
}

}  // namespace Zemlo
