/*
 * Hands the tutorial's own templates to the HUD at the start and clears them at the end.
 */
#include "game/tutorial/runner/InitialTutorialBase.h"

#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "game/shell/contracts/services/ITutorialHud.h"

namespace Zemlo {

namespace {

// Null if there is no panels manager or it is not a tutorial HUD; both callers then do nothing.
ITutorialHud* FindHud() {
  return dynamic_cast<ITutorialHud*>(FindService<IPanelsManager>());
}

}  // namespace

void InitialTutorialBase::LoadCustomPrefabs() {
  if (ITutorialHud* hud = FindHud()) {
    hud->LoadCustomTutorialPrefabs(CustomTopMenuTemplate(), CustomBottomMenuTemplate(), CustomChatNotifierTemplate());
  }
}

void InitialTutorialBase::OnFinish() {
  if (ITutorialHud* hud = FindHud()) hud->ClearCustomTutorialPrefabs();
}

}  // namespace Zemlo
