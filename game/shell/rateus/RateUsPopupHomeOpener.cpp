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
  if (Game::Instance() == nullptr || IsAnyTutorialActive()) return false;
  StaticGameSettings* settings = FindStaticGameSettings();
  if (settings != nullptr && !settings->RateUsPopupEnabled.Value()) return false;

  const Player* player = Live().Player.get();
  if (player != nullptr && player->GameWasRated.Value()) return false;
  if (player != nullptr && settings != nullptr && player->Level.Value() < settings->RateUsRequiredLevel.Value()) {
    return false;
  }

  const std::int64_t now = GameServices::GetCurrentTimestamp();
  const LocalDataManager* localData = GameServices::LocalData();
  if (localData != nullptr && now < localData->NextRateUsPopupTs->Get()) return false;
  const bool mayInterrupt = settings != nullptr && settings->ShowOfferPopupDuringSkirmish.Value();
  auto* battleLogic = FindService<IBattleLogic>();
  std::shared_ptr<Battle> battle;
  if (!mayInterrupt && battleLogic != nullptr && battleLogic->IsSkirmishActive(now, battle)) return false;

  // The first time does not count as a repeat.
  const std::int32_t shown = localData == nullptr ? 0 : localData->RateUsPopupShownCount->Get();
  return shown <= (settings == nullptr ? 0 : settings->RateUsMaxRepeats.Value());
}

void PostponeRateUs() {
  LocalDataManager* localData = GameServices::LocalData();
  if (localData == nullptr) return;
  constexpr std::int64_t Hour = 3600;
  const std::int64_t next = GameServices::GetCurrentTimestamp() + Hour;
  if (localData->NextRateUsPopupTs->Get() < next) localData->NextRateUsPopupTs->Set(next);
}

void RateUsPopupHomeOpener::OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) {
  onOpen(_rateUsOpenRequirements->AreMet() &&
         PanelsManager::EnqueuePopup(PanelType::RateUsPopup, std::make_shared<HomePopupConfig>(std::move(onClose))));
}

}  // namespace Zemlo
