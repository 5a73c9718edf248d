/*
 * Lists rewards and holds back the matching counter updates until the popup goes away. Setup fills
 * the slots and picks the held rewards, Close releases them with the places they fly from, and
 * OnDisable releases them without places. _shown keeps the rewards in slot order so that PlaceOf
 * can find the slot for a kind of reward.
 */
#include "game/shell/rewards/RewardsPopup.h"

#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/GameServices.h"
#include "game/shell/items/RebuildRewards.h"

namespace Zemlo {

TYPE(RewardsPopup, HomePopup) {
  Field("_rewards", &RewardsPopup::_rewards).ListOf<ItemSpawner>();
  Field("_label", &RewardsPopup::_label).Optional();
  Field("_title", &RewardsPopup::_title).Optional();
}

void RewardsPopup::Setup(const PanelConfigPtr& config, int tabIndex) {
  HomePopup::Setup(config, tabIndex);
  // A missing config or one of another class is allowed: the popup then has no label and no
  // rewards.
  const auto* own = dynamic_cast<const Config*>(config.get());
  const std::string label = own == nullptr ? "" : own->Label;
  if (_label) _label->SetText(label);
  ChangeActive(_title, !label.empty());
  _shown = own == nullptr ? ItemConfigs() : own->Rewards;
  RebuildRewards(*_rewards, _shown);
  DelayRewards(own);
}

// Held rewards from the config come first, and only without a config are they made from the
// current player. If a subclass leaves the counters to its opener, what the config holds is
// released at once.
void RewardsPopup::DelayRewards(const Config* config) {
  const auto& player = Live().Player;
  if (config != nullptr) {
    _held = config->Held;
  } else if (DelayAndExecuteRewards() && player) {
    _held = std::make_shared<HeldRewards>(*player);
  }
  if (_held && !DelayAndExecuteRewards()) _held->Release();
}

void RewardsPopup::Close() {
  // The places must be read before the base class closes the popup, while the slots are still laid
  // out.
  if (_held) _held->Release(PlaceOf<EnergyConfig>(), PlaceOf<XpConfig>(), PlaceOf<GemConfig>());
  HomePopup::Close();
}

void RewardsPopup::OnDisable() {
  if (_held) _held->Release();  // a forced close
  HomePopup::OnDisable();
}

// Where the popup shows a reward of this kind, or else its centre.
template <class TConfig>
Vector2 RewardsPopup::PlaceOf() const {
  const auto isIt = [](const auto& reward) { return dynamic_cast<const TConfig*>(reward.get()) != nullptr; };
  // The index in _shown is used as the slot index. For gems followed by energy, energy gives 1 and
  // so the second slot. Experience is not found and gives 2, which is past the two slots, so the
  // list's own position is used.
  const auto index = static_cast<std::size_t>(std::ranges::find_if(_shown, isIt) - _shown.begin());
  const std::vector<Ref<Component>>& slots = _rewards->SpawnedSlots();
  const bool isShown = index < slots.size() && slots[index];
  return (isShown ? slots[index]->Host() : _rewards->Host()).Rect().WorldPosition();
}

}  // namespace Zemlo
