/*
 * Lets an exchangeable provider component pick the panel type for a crit reward; the provider for
 * battles answers CritAttack whatever the roll was. On Setup the presenter asks its provider once,
 * keeps the answer and writes it to a shared property. CritType() returns the kept value, so the
 * provider is not asked again until the next Setup.
 */
#include "game/battle/crit/presentation/CritTypeProperty.h"
#include "game/battle/crit/presentation/CritTypeProvider.h"
#include "game/battle/roll/results/RewardPresenters.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/shell/contracts/PanelType.h"

namespace Zemlo {

TYPE(CritTypeProperty, PropertyBase) {}

class BattleCritTypeProvider : public CritTypeProvider {
 public:
  Halvik::PanelType Get(const RollResultEventData&) const override { return PanelType::CritAttack; }
};

TYPE(CritTypeProvider, Component) {}
TYPE(BattleCritTypeProvider, CritTypeProvider) {}

// Opens the panel that a provider chooses, and tells the views which one it is.
class VuderiCritRewardPresenter : public CritRewardPresenter {
 public:
  void Setup(const std::shared_ptr<RollResultEventData>& data, CritAttackConfig::CloseAction onFinish) override {
    CritRewardPresenter::Setup(data, std::move(onFinish));
    // Without data the provider is not asked, so the type from the previous Setup, or CritAttack
    // before the first one, stays in force.
    if (!data) return;
    _critType = _critTypeProvider->Get(*data);
    _critTypeProperty->SetValue(CritType());
  }

 protected:
  Halvik::PanelType CritType() const override { return _critType; }

 private:
  friend struct VuderiCritRewardPresenterType;

  Ref<CritTypeProperty> _critTypeProperty;
  Ref<CritTypeProvider> _critTypeProvider;
  Halvik::PanelType _critType = PanelType::CritAttack;
};

TYPE(VuderiCritRewardPresenter, CritRewardPresenter) {
  Field("_critTypeProperty", &VuderiCritRewardPresenter::_critTypeProperty);
  Field("_critTypeProvider", &VuderiCritRewardPresenter::_critTypeProvider);
}

}  // namespace Zemlo
