/*
 * Shows a long group through a window of a few rows and moves the path on as offers are bought.
 * RefreshCardsData turns the offers into rows and finds the one with the next offer, and
 * SetupCards fills the window from there. After a purchase OnOfferBought unlocks the next card
 * and, if that offer is in another row, lets TryScroll move the path. The same row objects are
 * used over and over: their order in the list must match their order on screen.
 */
#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/ServiceLocator.h"
#include "game/shop/multioffers/MultiOffers.h"
#include "game/shop/multioffers/cards/MultiOfferLayoutBase.h"
#include "game/shop/multioffers/path/MultiOfferScrollCard.h"
#include "game/shop/multioffers/path/MultiOfferScrollRow.h"

namespace Zemlo {

// A long group as a winding path. It shows a few rows; when the next offer is in a later one, the path moves up and the
// row that has left the window returns at its lower end.
class MultiOfferScrollLayout : public MultiOfferLayoutBase {
 public:
  void Refresh() override;
  void SetupSplash(const std::shared_ptr<Sprite>&) override {}
  void PlayCombineAnimation(const std::string&) override {}

 protected:
  void OnDisable() override;
  void SetupCards(const Offers& offers) override;
  void SetupAnimators() override;
  Sequence PlayCards(std::string trigger, AnimationType type, std::function<void()> onAnimationPlayed) override;

 private:
  friend struct MultiOfferScrollLayoutType;

  static std::shared_ptr<MultiOffersGroupOffer> GetFirstAvailableOffer(const Offers& offers);
  bool RefreshCardsData();
  void OnOfferBought(std::int32_t index);
  MultiOfferScrollCard* GetCard(std::int32_t index) const;
  Sequence TryScroll(std::int32_t startRow);
  Sequence ShowNewRow(std::size_t newRow);

  std::vector<Ref<MultiOfferScrollRow>> _scrollRows;  // from top to bottom; the last one is the hidden spare
  float _scrollDistance = 0;                          // the height of a row
  Ref<SceneObject> _scrollTransform;
  float _scrollDuration = 1;
  std::int32_t _visibleRowsCount = 3;

  Offers _multiOffers;
  MultiOfferScrollData _multiOfferScrollData;
  std::int32_t _firstAvailableRowIdx = 0;
  std::int32_t _cardsCount = 0;
  SequenceHandle _scrolling;
};

TYPE(MultiOfferScrollLayout, MultiOfferLayoutBase) {
  Field("_scrollRows", &MultiOfferScrollLayout::_scrollRows);
  Field("_scrollDistance", &MultiOfferScrollLayout::_scrollDistance);
  Field("_scrollTransform", &MultiOfferScrollLayout::_scrollTransform);
  Field("_scrollDuration", &MultiOfferScrollLayout::_scrollDuration);
  Field("_visibleRowsCount", &MultiOfferScrollLayout::_visibleRowsCount);
}

std::shared_ptr<MultiOffersGroupOffer> MultiOfferScrollLayout::GetFirstAvailableOffer(const Offers& offers) {
  MultiOffers& cache = *MultiOffersDataProvider::Offers();
  const auto found = std::ranges::find_if(offers, [&](const auto& place) {
    const auto offer = place ? cache.GetOffer(place->StaticOfferId.Value()) : nullptr;
    // An empty place or an offer that the cache does not know is passed over.
    return offer && offer->CanBeBought();
  });
  return found == offers.end() ? nullptr : *found;
}

// Returns true if the next offer is in another row than before.
bool MultiOfferScrollLayout::RefreshCardsData() {
  const auto firstAvailable = GetFirstAvailableOffer(_multiOffers);
  // With nothing left to buy, the rows and the row index stay as they were, so a finished path
  // does not jump.
  if (!firstAvailable) return false;
  _multiOfferScrollData.InitRowsDataList(firstAvailable, _multiOffers);
  const std::int32_t row = _multiOfferScrollData.GetFirstAvailableRowIdx();
  return std::exchange(_firstAvailableRowIdx, row) != row;
}

void MultiOfferScrollLayout::SetupCards(const Offers& offers) {
  if (offers.empty()) return;
  _multiOffers = offers;
  RefreshCardsData();
  const std::int32_t rows = _multiOfferScrollData.GetRowsCount();
  // The last row object is the spare and gets no data. With four row objects the window is 3.
  const auto window = static_cast<std::int32_t>(_scrollRows.size()) - 1;
  // Keeps the window full at the end of the path. With 6 rows and a window of 3, a next offer in
  // row 4 gives 3, so rows 3 to 5 are shown. An index of -1 becomes 0, and the inner max keeps the
  // upper limit from falling below the lower one on short paths.
  const std::int32_t first = std::clamp(_firstAvailableRowIdx, 0, std::max(rows - window, 0));
  const MultiOfferScrollRow::CardActions actions{.OnOfferBought = [this](std::int32_t index) { OnOfferBought(index); },
                                                 .OnCardClosed = [this] { OnCardClosed(); }};
  _cardsCount = 0;
  for (std::int32_t index = 0; index <= window; ++index) {
    MultiOfferScrollRow& row = *_scrollRows[static_cast<std::size_t>(index)];
    if (index < window && first + index < rows) {
      const auto& data = _multiOfferScrollData.RowsDataList[static_cast<std::size_t>(first + index)];
      // The flag marks the lowest row on screen, be it the end of the window or the end of the
      // path.
      _cardsCount += row.Setup(data, index == window - 1 || first + index == rows - 1, actions);
    } else {
      row.Hide();
    }
  }
}

void MultiOfferScrollLayout::SetupAnimators() {
  for (const Ref<MultiOfferScrollRow>& row : _scrollRows) {
    for (MultiOfferScrollCard* card : row->Cards()) card->SetupAnimator();
  }
}

Sequence MultiOfferScrollLayout::PlayCards(std::string trigger, AnimationType type,
                                           std::function<void()> onAnimationPlayed) {
  LayoutAnimator().ResetTrigger(trigger);
  LayoutAnimator().SetTrigger(trigger);
  // A scroll can reorder the member list while this coroutine waits between cards; the copy keeps
  // the order it started with.
  const auto rows = _scrollRows;
  for (const Ref<MultiOfferScrollRow>& row : rows) {
    if (!row->IsInitialized()) continue;
    const auto cards = row->Cards();
    if (type == AnimationType::Close) {
      // The arrows of the whole row go before its first card closes.
      for (MultiOfferScrollCard* card : cards) card->SwitchArrows(false);
    }
    for (MultiOfferScrollCard* card : cards) {
      if (type == AnimationType::Open) card->SwitchArrows(true);
      card->PlayAnimation(trigger);
      // Called before the wait, so an opening that is stopped between two cards has counted
      // exactly those it has played.
      if (onAnimationPlayed) onAnimationPlayed();
      co_await Seconds(AnimationDelay());
    }
  }
}

void MultiOfferScrollLayout::Refresh() {
  if (_scrolling.IsRunning()) return;  // its end sets up the cards
  const std::int32_t row = _firstAvailableRowIdx;
  MultiOfferLayoutBase::Refresh();
  // In the same row the cards have been updated in place, and no new opening is needed.
  if (_firstAvailableRowIdx == row) return;
  // Cards that another row needs are still hidden. Their animators start anew when they are enabled.
  Host().SetActive(false);
  Host().SetActive(true);
  PlayOpenAnimation("Open");
}

MultiOfferScrollCard* MultiOfferScrollLayout::GetCard(std::int32_t index) const {
  for (const Ref<MultiOfferScrollRow>& row : _scrollRows) {
    if (!row->IsInitialized()) continue;
    for (MultiOfferScrollCard* card : row->Cards()) {
      if (card->Index() == index) return card;
    }
  }
  return nullptr;
}

// The player has seen the rewards.
void MultiOfferScrollLayout::OnOfferBought(std::int32_t index) {
  // Read before RefreshCardsData, which overwrites it; TryScroll needs the row that was current
  // before the purchase.
  const std::int32_t startRow = _firstAvailableRowIdx;
  const bool isNextRow = RefreshCardsData();
  ScheduleUnlock([this, index, startRow, isNextRow] {
    // Cards are numbered without gaps along the path, so the next one is index + 1. If it is
    // outside the window, GetCard returns null and the scroll sets it up.
    if (MultiOfferScrollCard* next = GetCard(index + 1)) next->UpdateLock();
    if (!isNextRow) return;
    StopSequence(_scrolling);
    _scrolling = StartSequence(TryScroll(startRow));
  });
}

Sequence MultiOfferScrollLayout::TryScroll(std::int32_t startRow) {
  // The rest of the path is already on screen. With 6 rows and 3 visible, leaving row 2 scrolls,
  // since 4 rows remain, but leaving row 3 does not.
  if (_multiOfferScrollData.GetRowsCount() - startRow <= _visibleRowsCount) co_return;
  // ShowNewRow also touches the row above the new one. Three row objects give new row 1 and row 0
  // above it; with two the unsigned index would wrap around.
  if (_scrollRows.size() < 3) {
    Services::Log()->Error("cannot scroll, one of rows not found");
    co_return;
  }
  Config().SwitchInputBlocker(true);
  const float end = _scrollTransform->Rect().AnchoredPosition().Y + _scrollDistance;
  co_await Tween::PositionY(*_scrollTransform, end, _scrollDuration).SetEase(Ease::InOutSine);

  // The first row goes below the spare, which becomes the lowest one on screen.
  const Ref<MultiOfferScrollRow> first = _scrollRows.front();
  for (MultiOfferScrollCard* card : first->Cards()) card->ResetArrows();
  const Vector2 spare = _scrollRows.back()->Host().Rect().LocalPosition();
  first->Host().Rect().SetLocalPosition({spare.X, spare.Y - _scrollDistance});
  first->Host().SetSiblingIndex(0);  // below the arrows of the other rows
  // Row objects A, B, C and spare D become B, C, D, A. If A to C showed rows 0 to 2 and row 1 is
  // now current, SetupCards gives B and C the rows they already show, D gets row 3, and A is
  // hidden as the new spare.
  std::ranges::rotate(_scrollRows, _scrollRows.begin() + 1);
  SetupCards(_multiOffers);
  SetupAnimators();
  // The window now holds other cards than those counted at the opening, so the count for closing
  // is taken from the new setup.
  CardsToClose = _cardsCount;
  co_await ShowNewRow(_scrollRows.size() - 2);
  Config().SwitchInputBlocker(false);
}

Sequence MultiOfferScrollLayout::ShowNewRow(std::size_t newRow) {
  for (MultiOfferScrollCard* card : _scrollRows[newRow]->Cards()) {
    card->ForceOpen();
    co_await Seconds(AnimationDelay());
    // The row above was the lowest on screen until now and had no down arrow. It appears once the
    // first new card has opened.
    for (MultiOfferScrollCard* above : _scrollRows[newRow - 1]->Cards()) above->SwitchArrows(true);
    card->SwitchArrows(true);
    co_await Seconds(AnimationDelay());
  }
}

void MultiOfferScrollLayout::OnDisable() {
  // A stopped scroll does not resume; the next setup fills the rows from the current offer.
  StopSequence(_scrolling);
  MultiOfferLayoutBase::OnDisable();
}

}  // namespace Zemlo
