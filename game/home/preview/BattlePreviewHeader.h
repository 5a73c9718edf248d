#pragma once

#include <memory>

#include "framework/ui/base/TextSetter.h"
#include "game/model/battle/Battle.h"
#include "game/shell/binding/BattleProperties.h"

namespace Zemlo {

// Shows when a battle takes place, until it starts. Its child views read the battle from the BattleIdProperty.
class BattlePreviewHeader : public Component {
 public:
  virtual void Setup(const std::shared_ptr<Zemlo::Battle>& battle);
  void SkirmishStarted() { Setup(Battle); }

 protected:
  void OnEnable() override { Setup(Battle); }
  void OnDisable() override { StopSequence(_recheck); }

  std::shared_ptr<Zemlo::Battle> Battle;

 private:
  friend struct BattlePreviewHeaderType;

  Sequence SetupAgain();

  Ref<TextSetter> _time;
  Ref<BattleIdProperty> _battleId;
  SequenceHandle _recheck;
};

}  // namespace Zemlo
