/*
 * Lists the valid picky clients, one button for each, and opens an order on a click.
 * PickyClientsTables takes the list from HomeRollController and sets up the buttons; each button
 * times its own order and calls back when it ends, which refreshes the list. Changes to the
 * player's mini-games refresh it too while the component is enabled.
 */
#include "parts/dormant/homeroll/panels/PickyClientsTables.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/data/Json.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/homeroll/HomeRollController.h"
#include "parts/dormant/homeroll/HomeRollPanelType.h"
#include "parts/dormant/homeroll/panels/PickyClientPanelConfig.h"

namespace Parts {

TYPE(PickyClientTableButton, Component) {
  Field("_slotText", &PickyClientTableButton::_slotText).Optional();
  Field("_expirationTimer", &PickyClientTableButton::_expirationTimer).Optional();
  Handler("OnClick", &PickyClientTableButton::OnClick);
}
TYPE(PickyClientsTables, Component) {
  Field("_slots", &PickyClientsTables::_slots).ListOf<PickyClientTableButton>();
}

// --- One table

void PickyClientTableButton::Setup(std::int32_t slot, std::shared_ptr<PickySlot> pickySlot,
                                   std::function<void()> onExpire) {
  _slotId = slot;
  _pickySlot = std::move(pickySlot);
  _onExpire = std::move(onExpire);
  if (_slotText) _slotText->SetText(slot);
  // The order is read without a test here, so the caller must not pass null.
  const std::int64_t end = _pickySlot->ExpireTimestamp;
  if (_expirationTimer) _expirationTimer->SetTimer(&PartsContainer::GetCurrentTimestamp, end);
  // The same button may be set up again for another order. The routine of the former one has to
  // stop, or it would call _onExpire at the old time.
  Sequences::Stop(_expireRoutine);
  if (auto* runner = FindService<ICoroutineRunner>()) {
    const auto expire = WhileAlive(this, [this] {
      if (_onExpire) _onExpire();
    });
    _expireRoutine = runner->ScheduleWithTimestamp(expire, end, &PartsContainer::GetCurrentTimestamp);
  }
}

void PickyClientTableButton::OnClick() {
  // The expiry time itself already counts as over, as in PickyClientPanel::Cook.
  if (!_pickySlot || PartsContainer::GetCurrentTimestamp() >= _pickySlot->ExpireTimestamp) return;
  if (auto* panels = FindService<IPanelsManager>()) {
    // The panel gets its own copy of the order, so a later change to the shared PickySlot doesn't
    // reach it.
    panels->ShowPanel(HomeRollPanelType::PickyClient,
                      std::make_shared<PickyClientPanelConfig>(_slotId, Json::Clone(*_pickySlot)));
  }
}

// --- All tables

void PickyClientsTables::OnEnable() {
  Refresh();
  if (auto* controller = PartsContainer::Get<HomeRollController>()) {
    controller->OnChangedPlayerMiniGames().Subscribe(this, &PickyClientsTables::Refresh);
  }
}

void PickyClientsTables::OnDisable() {
  if (auto* controller = PartsContainer::Get<HomeRollController>()) {
    controller->OnChangedPlayerMiniGames().Unsubscribe(this, &PickyClientsTables::Refresh);
  }
}

void PickyClientsTables::Refresh() {
  const auto* controller = PartsContainer::Get<HomeRollController>();
  if (controller == nullptr) return;
  _clients = controller->GetValidPickyClients();
  const auto setup = [this](PickyClientTableButton& button, int index) {
    // Entries are looked up in _clients by index, so the list has to be assigned before the slots
    // are rebuilt.
    const auto& [slot, order] = _clients[static_cast<std::size_t>(index)];
    button.Setup(slot, order, WhileAlive(this, [this] { Refresh(); }));
  };
  _slots->RebuildSlots<PickyClientTableButton>(static_cast<int>(_clients.size()), setup);
}

}  // namespace Parts
