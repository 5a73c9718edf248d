/*
 * Polls RollController once a second and passes the battle and line it finds to the roll button.
 */
#include "app/live/RollController.h"
#include "engine/base/Type.h"
#include "game/battle/roll/button/PlayButton.h"
#include "game/model/battle/Battle.h"
#include "game/shell/binding/BattleProperties.h"
#include "parts/core/controller/PartsContainer.h"

namespace Wavecrest {

// Lets the roll button of the live page follow the current line of the guild's battle.
class LiveRoll : public Component {
 protected:
  void OnEnable() override { StartSequence(Follow()); }

 private:
  friend struct LiveRollType;

  Sequence Follow() {
    // The wait is the loop's increment, so the first pass runs at once and continue still waits;
    // without it the loop would never yield.
    for (;; co_await Seconds(1)) {
      const auto place = PartsContainer::Get<RollController>()->Current();
      if (!place) {
        // Between battles the button is cleared, while _battleId keeps its last value.
        _playButton->Setup({}, {});
        continue;
      }
      _playButton->Setup(place->Battle->Id, place->Line);
      _battleId->SetValue(place->Battle->Id);
    }
  }

  Ref<PlayButton> _playButton;
  Ref<BattleIdProperty> _battleId;
};

TYPE(LiveRoll, Component) {
  Field("_playButton", &LiveRoll::_playButton);
  Field("_battleId", &LiveRoll::_battleId);
}

}  // namespace Wavecrest
