/*
 * Passes each opening that ChestAutoOpenController announces on to the current opening strategy of
 * ChestsLogic, so it is shown the way that strategy shows any other. The server has already
 * answered by then, so only the success half of the strategy is used.
 */
#include "engine/base/Command.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "game/shop/chests/auto_open/ChestAutoOpenController.h"
#include "game/shop/chests/logic/ChestsLogic.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

// Shows the chests that open by themselves.
class ChestAutoOpening : public PartEventsConnector<ChestAutoOpenController> {
  friend struct ChestAutoOpeningType;

  void Setup(ChestAutoOpenController& controller) override {
    controller.ShowChestOpening.Subscribe(this, &ChestAutoOpening::Show);
  }
  void Show(ChestOpeningData opening) {
    // OnOpeningClosed has to reach the strategy: the controller learns through it that the player
    // has seen the opening.
    FindService<ChestsLogic>()->OpeningStrategy()->OnSuccess(opening.StaticChestId, opening.Answer,
                                                             opening.OnOpeningClosed);
  }
};

TYPE(ChestAutoOpening, Component) {
  Field("_controller", &ChestAutoOpening::Controller);
}

namespace {

// Does nothing while there is no controller.
void SwitchAutoOpening(bool isOn) {
  const auto* controller = PartsContainer::Get<ChestAutoOpenController>();
  if (controller != nullptr) controller->Host().SetActive(isOn);
}

}  // namespace

COMMANDS_AS(ChestCommands, "chests.") {
  Command("auto_open", &SwitchAutoOpening, "opens chests as soon as the player gets their key", {"isOn"});
}

}  // namespace Zemlo
