/*
 * Prepares and opens the panels that follow a roll. Setup builds a config from the result and has
 * to run before Show, which passes it to PanelsManager. Subclasses pick the panel through
 * AttackType, CreateConfig and CritType.
 */
#include "game/battle/roll/results/RewardPresenters.h"

#include <algorithm>
#include <cctype>

#include "engine/scene/SceneObject.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(AttackRewardPresenter, Component) {
  Field("_textSetter", &AttackRewardPresenter::_textSetter);
  Field("_rewardInfo", &AttackRewardPresenter::_rewardInfo);
}
TYPE(CritRewardPresenter, Component) {}

Halvik::PanelType AttackRewardPresenter::AttackType() const {
  return PanelType::None;
}

void AttackRewardPresenter::Setup(const RollResultEventData& data, std::function<void()> onFinish) {
  _config = CreateConfig(data, std::move(onFinish));
}

void AttackRewardPresenter::ShowRewardInfo() {
  std::string tag = "T_" + AttackType().Name();
  // The tag is T_ and the type's name in capitals, so Abc would give T_ABC. The unsigned parameter
  // matters because toupper is undefined for negative characters.
  std::ranges::transform(tag, tag.begin(), [](unsigned char letter) { return std::toupper(letter); });
  _textSetter->ShowTag(std::move(tag));
  _rewardInfo->SetActive(true);
}

bool AttackRewardPresenter::Show() {
  // Without a config or a panel type the manager is not asked at all.
  return _config && AttackType() != PanelType::None && PanelsManager::Show(AttackType(), _config);
}

Halvik::PanelType CritRewardPresenter::CritType() const {
  return PanelType::CritAttack;
}

void CritRewardPresenter::Setup(const std::shared_ptr<RollResultEventData>& data,
                                CritAttackConfig::CloseAction onFinish) {
  // Missing data clears the config of an earlier roll, and onFinish is dropped without being
  // called.
  _config = !data ? nullptr
                  : std::make_shared<CritAttackConfig>(data->CritResult, data->WasLevelUp, data->UpdateNumber,
                                                       data->BattleId, data->LineIndex, std::move(onFinish));
}

bool CritRewardPresenter::Show() {
  return PanelsManager::Show(CritType(), _config);
}

}  // namespace Zemlo
