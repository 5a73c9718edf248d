/*
 * Decides whether the rating popup may appear and queues it if so. AreMet combines server
 * settings, the player's record, the local data and the battle state, and OpenPopup acts on its
 * result. PostponeRateUs works from the outside by moving the same local timestamp that AreMet
 * checks.
 */
#include "game/shell/rateus/RateUsPopupHomeOpener.h"

#include "framework/core/FindService.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/player/Player.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

TYPE(RateUsOpenRequirementsProvider, Component) {}
TYPE(RateUsPopupHomeOpener, HomePopupOpener) {
  Field("_rateUsOpenRequirements", &RateUsPopupHomeOpener::_rateUsOpenRequirements);
}

bool RateUsOpenRequirementsProvider::AreMet() const {
  StaticGameSettings& settings = *FindStaticGameSettings();
  if (IsAnyTutorialActive() || !settings.RateUsPopupEnabled.Value()) return false;
  const auto& player = Live().Player;
  // A player record that is not there does not block the popup; the rating and level checks apply
  // only once there is one.
  const bool isReady =
      !player || (!player->GameWasRated.Value() && player->Level.Value() >= settings.RateUsRequiredLevel.Value());
  if (!isReady) return false;

  const std::int64_t now = GameServices::GetCurrentTimestamp();
  const LocalDataManager& localData = *GameServices::LocalData();
  if (now < localData.NextRateUsPopupTs->Get()) return false;
  std::shared_ptr<Battle> battle;
  if (!settings.ShowOfferPopupDuringSkirmish.Value() && GameServices::BattleLogic()->IsSkirmishActive(now, battle)) {
    return false;
  }
  // The first time does not count as a repeat.
  return localData.RateUsPopupShownCount->Get() <= settings.RateUsMaxRepeats.Value();
}

void PostponeRateUs() {
  constexpr std::int64_t Hour = 3600;
  const std::int64_t next = GameServices::GetCurrentTimestamp() + Hour;
  const auto& setting = GameServices::LocalData()->NextRateUsPopupTs;
  // The time only moves forward. If a refusal has already put it three hours ahead, a defeat does
  // not shorten that to one.
  if (setting->Get() < next) setting->Set(next);
}

void RateUsPopupHomeOpener::OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) {
  // Unmet requirements short-circuit the expression, so nothing is queued and onClose is dropped.
  // The caller gets its onOpen call in both cases.
  onOpen(
      _rateUsOpenRequirements->AreMet() &&
      PanelsManager::EnqueueHomePopup(PanelType::RateUsPopup, std::make_shared<HomePopupConfig>(std::move(onClose))));
}

}  // namespace Zemlo
