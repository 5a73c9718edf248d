/*
 * Works out when the player's energy renews and keeps at most one player update scheduled for it.
 * Each Player event recomputes the next due time, either the next energy point or the start of the
 * next day, and replaces the pending request. When the request fires, it calls the update function
 * given at creation. The due time and the runner's clock both come from Root.ServerTimestamp, so
 * they can be compared directly.
 */
#include "game/flow/player/PlayerHandler.h"

#include "engine/math/Saturated.h"
#include "framework/core/FindService.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "game/model/Root.h"
#include "game/model/session/Setup.h"

namespace Zemlo {

std::shared_ptr<PlayerHandler> PlayerHandler::Create(std::shared_ptr<Root> root,
                                                     std::function<void()> updatePlayerData) {
  std::shared_ptr<PlayerHandler> handler(new PlayerHandler(std::move(root), std::move(updatePlayerData)));
  Services::Core()->EventsHub->Subscribe<Player>(handler.get());
  Services::Core()->AddService<PlayerHandler>(handler);
  return handler;
}

std::int64_t PlayerHandler::GetCurrentTimestamp() const {
  return _root->ServerTimestamp.GetCurrentTimestamp();
}

bool PlayerHandler::HasActivePass() const {
  const auto& player = _root->Player;
  return player && player->SeasonPassData && player->SeasonPassData->IsPremiumActive(GetCurrentTimestamp());
}

std::int64_t PlayerHandler::GetEnergyRenewInterval() const {
  const auto& setup = _root->Setup;
  if (!setup) return 0;
  return (HasActivePass() ? setup->EnergyRenewIntervalPassSeconds : setup->EnergyRenewIntervalSeconds).Value();
}

std::int64_t PlayerHandler::NextEnergyTimestamp() const {
  const auto& player = _root->Player;
  // Without a player or setup the missing part counts as 0, so the result is not in the future and
  // OnEvent schedules no energy request.
  return (player ? player->EnergyLastRenewTimestamp.Value() : 0) + GetEnergyRenewInterval();
}

std::int64_t PlayerHandler::MaxEnergyTimestamp() const {
  const auto& player = _root->Player;
  const std::int64_t limit = _root->Setup ? _root->Setup->GetEnergyLimit(HasActivePass()) : 0;
  if (!player) return limit * GetEnergyRenewInterval();
  // With a limit of 10, 7 energy and an interval of 300, energy is full 900 seconds after the last
  // renewal. Energy above the limit makes the product negative.
  return player->EnergyLastRenewTimestamp.Value() +
         SaturatedProduct(limit - player->Energy.Value(), GetEnergyRenewInterval());
}

void PlayerHandler::OnEvent(Player&) {
  auto* runner = FindService<ICoroutineRunner>();
  if (!runner) return;
  const std::int64_t now = GetCurrentTimestamp();
  // An overdue request is sent within a second, for instance after the computer slept. An update must not cancel it.
  if (_renewal.IsRunning() && _due <= now && NextEnergyTimestamp() <= now) return;
  // Stopped before the early return below, so no outdated request stays pending when nothing is
  // due.
  runner->Stop(_renewal);
  // The day's offers and gifts are new a second after midnight.
  const std::int64_t nextDay = _root->Player ? _root->Player->DailyReloadTimestamp.Value() + 1 : 0;
  std::int64_t due = NextEnergyTimestamp();
  // With now 100 and energy due at 400, a day change at 250 wins. It also wins if energy was due
  // at 90, because that time has passed.
  if (now < nextDay && (due <= now || nextDay < due)) due = nextDay;
  if (now >= due) return;
  _due = due;
  _renewal = runner->ScheduleWithTimestamp(
      [handler = Ref<PlayerHandler>(this)] {
        // The handler may be gone by the time the request is due.
        if (handler) handler->_updatePlayerData();
      },
      due, [root = _root] { return root->ServerTimestamp.GetCurrentTimestamp(); });
}

}  // namespace Zemlo
