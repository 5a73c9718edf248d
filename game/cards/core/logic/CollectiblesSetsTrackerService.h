#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/net/GameState.h"
#include "framework/ui/panels/PanelEnd.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/contracts/ShellUpdateEvents.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

class StaticCollectibleDeck;

// Celebrates each set that the player has finished, once. On the home screen a home popup opener asks for the next
// popup; elsewhere it opens by itself.
class CollectiblesSetsTrackerService
    : public ListeningTo<Component, Gifts, PopupOpenerChangedStateEvent, GameStateEventData>,
      public ICustomService {
 public:
  // The finished sets that are still to be celebrated. Their rewards are gifts, which determine the order.
  const std::deque<std::shared_ptr<StaticCollectibleDeck>>& SetsCompleted() const { return _setsCompleted; }

  // Queues the popup of the next set. Returns false if there is none, if a popup is still open or if it was refused.
  // Otherwise `onClose` runs when the popup has closed.
  bool DisplayNext(std::function<void()> onClose);

  void OnEvent(Gifts& gifts) override;
  void OnEvent(PopupOpenerChangedStateEvent& event) override;
  void OnEvent(GameStateEventData& state) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void SetSetCompletedDisplayEnabled(bool isEnabled);
  void EnqueueFinishedSetsToDisplay();
  void TryDisplayNext();
  Sequence DisplayNextWhenPossible();
  static bool IsDisallowedPanelOpened();

  std::deque<std::shared_ptr<StaticCollectibleDeck>> _setsCompleted;
  bool _setCompletedDisplayEnabled = false;
  SequenceHandle _displaying;
  Promise<PanelEnd> _celebration = Promise<PanelEnd>::Resolved(PanelEnd::NotShown);  // the latest popup
};

}  // namespace Zemlo
