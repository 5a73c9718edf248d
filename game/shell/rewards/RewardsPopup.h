#pragma once

#include <memory>

#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/panels/HomePopup.h"

namespace Engine {
class Label;
}
namespace Halvik {
class Slots;
}

namespace Zemlo {

// Shows what the player has just received. Its energy, experience and gems then fly to their counters.
class RewardsPopup : public HomePopup {
 public:
  using Config = RewardsPopupConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void Close() override;

 protected:
  // Override it if the panel that opens the popup takes care of the counters.
  virtual bool DelayAndExecuteRewards() const { return true; }
  void OnDisable() override;

 private:
  friend struct RewardsPopupType;
  void DelayRewards(const Config* config);
  template <class TConfig>
  Vector2 PlaceOf() const;

  Ref<Slots> _rewards;
  Ref<Label> _label;
  Ref<SceneObject> _title;  // hidden without a label

  ItemConfigs _shown;
  std::shared_ptr<HeldRewards> _held;
};

}  // namespace Zemlo
