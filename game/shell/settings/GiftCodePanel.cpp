/*
 * Sends a gift code and works out the reward by comparing the player's counters before and after.
 * UseCode records energy and gems and passes them to Finish along with the answer. Finish closes
 * the panel and opens a RewardsPopup with the gains, or an alert if there are none.
 */
#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/input/MarletInputField.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Redeems a gift code. The server explains why it refuses one.
class GiftCodePanel : public GamePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    // The code from an earlier visit is cleared.
    _code->SetText("");
  }

  void UseCode() {
    if (_code->Text().empty()) return;
    const Player& player = *Live().Player;
    // The amounts are copied into the callback by value, because the player's counters will have
    // changed by the time the answer is handled. If the panel is gone by then, Finish does not
    // run.
    const std::int64_t energy = player.Energy.Value();
    const std::int64_t gems = player.Gems.Value();
    GameServices::Game()->PlayerActions->UseGiftCode(
        _code->Text(), WhileAlive(this, [=, this](ServerAnswer answer) { Finish(answer, energy, gems); }));
  }

 private:
  friend struct GiftCodePanelType;

  void Finish(ServerAnswer answer, std::int64_t energyBefore, std::int64_t gemsBefore);

  Ref<MarletInputField> _code;
};

TYPE(GiftCodePanel, GamePanel) {
  Field("_code", &GiftCodePanel::_code);
  Handler("UseCode", &GiftCodePanel::UseCode);
}

// The answer does not list the reward, but the player's counters tell. A counter that has not changed is not sent, so
// its own difference may be older.
void GiftCodePanel::Finish(ServerAnswer answer, std::int64_t energyBefore, std::int64_t gemsBefore) {
  Close();
  const Player& player = *Live().Player;
  ItemConfigs rewards;
  // Energy that went from 40 to 90 gives a reward of 50. An unchanged or lower amount gives none,
  // so the popup does not list zero or negative rewards.
  if (const auto energy = player.Energy.Value() - energyBefore; energy > 0) {
    rewards.push_back(std::make_shared<EnergyConfig>(energy));
  }
  if (const auto gems = player.Gems.Value() - gemsBefore; gems > 0) {
    rewards.push_back(std::make_shared<GemConfig>(gems));
  }
  if (rewards.empty()) {
    ErrorNotifier::ShowAlert("I_GIFT_CODE_USED");
    return;
  }
  // The held rewards travel with the config, so the counters are updated when RewardsPopup
  // releases them, usually as it closes.
  const std::string label = ClientStringsExt::Translate("T_SPECIAL_GIFT");
  PanelsManager::Show(PanelType::RewardsPopup,
                      std::make_shared<RewardsPopupConfig>(rewards, label, nullptr, HeldRewards(answer)));
}

}  // namespace Zemlo
