#include "engine/base/Type.h"
#include "engine/scene/Component.h"
#include "framework/core/ServiceLocator.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/battle/IBattleLogic.h"

namespace Wavecrest {

// Treats every battle as a season battle, the only kind that the live page shows.
class SeasonBattleLogic : public Component, public IBattleLogic {
 public:
  std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) override {
    return std::make_unique<BattleActions>(battle);
  }
  std::optional<std::int64_t> GetBattleToUseAttackPoints() override { return {}; }

 protected:
  void Awake() override { Services::Core()->AddSceneService<IBattleLogic>(this); }
};

TYPE(SeasonBattleLogic, Component) {}

}  // namespace Wavecrest
