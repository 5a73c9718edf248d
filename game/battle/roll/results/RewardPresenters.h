#pragma once

#include <functional>
#include <memory>

#include "engine/scene/Component.h"
#include "framework/ui/panels/PanelType.h"
#include "game/shell/contracts/configs/CritAttackConfig.h"

namespace Halvik {
class TextSetter;
}

namespace Zemlo {

struct RollResultEventData;

// Opens the panel of an attack, if the battle has one. The base class has none.
class AttackRewardPresenter : public Component {
 public:
  void Setup(const RollResultEventData& data, std::function<void()> onFinish);
  bool ShouldBeCalled() const { return _config != nullptr; }
  void ShowRewardInfo();
  // Returns false if there is nothing to show.
  bool Show();

 protected:
  virtual Halvik::PanelType AttackType() const;
  virtual PanelConfigPtr CreateConfig(const RollResultEventData& /*data*/, std::function<void()> /*onFinish*/) const {
    return nullptr;
  }

 private:
  friend struct AttackRewardPresenterType;

  Ref<TextSetter> _textSetter;
  Ref<SceneObject> _rewardInfo;  // the label with the panel's name
  PanelConfigPtr _config;
};

// Opens the panel of a critical hit.
class CritRewardPresenter : public Component {
 public:
  virtual void Setup(const std::shared_ptr<RollResultEventData>& data, CritAttackConfig::CloseAction onFinish);
  // Returns false if the panel was not opened.
  bool Show();

 protected:
  virtual Halvik::PanelType CritType() const;

  std::shared_ptr<CritAttackConfig> _config;
};

}  // namespace Zemlo
