#include "engine/controls/ScrollView.h"
#include "framework/core/engine/ScrollRectExtensions.h"
#include "game/flow/GameServices.h"
#include "game/home/preview/lines/BattleLineSlot.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/panels/BattlePanels.h"

namespace Zemlo {

// Brings the line to play into view when the list opens. The list of a watched battle opens at its top.
class BattlePreviewScroll : public Collectable {
  friend struct BattlePreviewScrollType;

  void OnBattleIdChanged(Ref<BattleIdProperty> property) { _battleId = property->Value(); }
  void OnShouldScrollChanged(Ref<BattlePreviewShouldScrollProperty> property) { _shouldScroll = property->Value(); }
  void OnSlotsChanged(Ref<BattlePreviewSlotsProperty> property) {
    _slots = property;
    TryScroll();
  }
  void OnEnable() override { TryScroll(); }
  void OnDisable() override { _scrolled = false; }

  void TryScroll() {
    if (!IsRunning() || !_slots || _slots->Value().empty() || _scrolled || !_shouldScroll) return;
    _scrolled = true;  // the battle may refresh its lines at any time
    StartSequence(ShowLineToPlay());
  }

  Sequence ShowLineToPlay() {
    Scroll();
    co_await NextFrame();  // the size of the list may depend on what else the screen shows
    Scroll();
  }

  void Scroll() {
    _scroll->SetVerticalPosition(1);
    if (const auto slot = FindSlotToPlay()) {
      _scroll->SetVerticalPosition(ScrollRectExtensions::GetVerticalCenter(*_scroll, slot->Host()));
    }
  }

  // Returns the running line if no line is to be played, and null if the battle is over.
  Ref<BattleLineSlot> FindSlotToPlay() const {
    const auto battle = FindBattle(_battleId);
    BattleActionsBase* queries = QueriesOf(battle);
    if (queries == nullptr || !BattlePanels::TakesPart(_battleId)) return nullptr;
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    const auto line = GameServices::BattleLogic()->GetLineToPlay(battle);
    const auto& slots = _slots->Value();
    const auto found = std::ranges::find_if(slots, [&](const Ref<BattleLineSlot>& slot) {
      return slot && (line ? slot->LineIndex() == *line : queries->GetLineTimestamps(slot->LineIndex()).Contains(now));
    });
    return found == slots.end() ? nullptr : *found;
  }

  Ref<ScrollView> _scroll;

  Ref<BattlePreviewSlotsProperty> _slots;
  std::int64_t _battleId = 0;
  bool _shouldScroll = false;
  bool _scrolled = false;
};

TYPE(BattlePreviewScroll, Collectable) {
  Field("_scroll", &BattlePreviewScroll::_scroll);
  Handler("OnBattleIdChanged", &BattlePreviewScroll::OnBattleIdChanged);
  Handler("OnShouldScrollChanged", &BattlePreviewScroll::OnShouldScrollChanged);
  Handler("OnSlotsChanged", &BattlePreviewScroll::OnSlotsChanged);
}

}  // namespace Zemlo
