#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/input/MarletInputField.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/GamePanel.h"
#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/PlayerStats.h"

namespace Zemlo {

// Redeems a gift code. The server explains why it refuses one.
class GiftCodePanel : public GamePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    _code->SetText("");
  }

  void UseCode() {
    const auto* game = FindService<Gameplay>();
    if (game == nullptr || _code->Text().empty()) return;
    game->PlayerActions->UseGiftCode(_code->Text(), WhileAlive(this, [this](ServerAnswer answer) { Finish(answer); }));
  }

 private:
  friend struct GiftCodePanelType;

  // What the code was worth flies to its counters.
  void Finish(ServerAnswer answer) {
    const Vector2 start = _code->Host().Rect().WorldPosition();
    HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute>(answer).Release(start);
    HeldUpdate<GemsUpdateDelay, GemsUpdateExecute>(answer).Release(start);
    ErrorNotifier::ShowAlert("I_GIFT_CODE_USED");
    Close();
  }

  Ref<MarletInputField> _code;
};

TYPE(GiftCodePanel, GamePanel) {
  Field("_code", &GiftCodePanel::_code);
  Handler("UseCode", &GiftCodePanel::UseCode);
}

}  // namespace Zemlo
