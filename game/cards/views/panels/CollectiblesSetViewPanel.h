/*
 * Declares a panel that keeps one set of an album current while the player pages through a list of
 * them. The first setup fills _allSetsIds; after that _currentIndex and CollectiblesSet change
 * together as the scroll moves. Item and card event updates set up the grid again and leave the
 * current page alone.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/cards/core/model/CardEventUpdates.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/contracts/configs/CollectiblesSetViewPanelConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Halvik {
struct InfinityGridElement;
class LoopGridController;
class ScrollRectSnap;
}  // namespace Halvik

namespace Zemlo {

class PlayerItems;
class StaticCollectibleDeck;

// The sets of an album, one to a page.
class CollectiblesSetViewPanel
    : public ListeningTo<ConfiguredPanel<CollectiblesSetViewPanelConfig>, PlayerItems, CollectibleEventUpdateData> {
 public:
  enum class CurrentDeckNavigationState : std::int32_t { Only = 0, Middle = 1, First = 2, Last = 3 };

  void Close() override;
  void SwitchToNextCollectibleSet() { SwitchTo(_currentIndex + 1); }
  void SwitchToPreviousCollectibleSet() { SwitchTo(_currentIndex - 1); }
  void ScrollToIndex(int index);

  // Null before the first successful setup or when the id of a page has no set, so check it before
  // use.
  std::shared_ptr<StaticCollectibleDeck> CollectiblesSet;  // the one on screen

  void OnEvent(PlayerItems&) override { SetupGrid(); }
  void OnEvent(CollectibleEventUpdateData&) override { SetupGrid(); }

 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  void OnEnable() override;
  void OnDisable() override;

  // Whether the set's cards can be traded.
  virtual bool GetExchangeState(std::uint64_t setId) const;

 private:
  friend struct CollectiblesSetViewPanelType;

  void SetupGrid();
  void SetupElement(const InfinityGridElement& element);
  void OnTargetIndexChanged(int index);
  void SwitchTo(int index);
  // Works on CollectiblesSet, so it has to run before the page changes.
  void MarkAllAsSeen();
  void DevAddCollectibles();

  EnumMultiSwitchProperty<CurrentDeckNavigationState> _deckNavigationState;
  BoolMultiSwitchProperty _isMyPlayer;
  Ref<LoopGridController> _loopGrid;
  Ref<ScrollRectSnap> _snap;

  // Position in _allSetsIds, written only by OnTargetIndexChanged after a range check.
  int _currentIndex = 0;
  std::vector<std::uint64_t> _allSetsIds;
};

}  // namespace Zemlo
