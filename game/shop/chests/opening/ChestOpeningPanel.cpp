/*
 * Brings together two inputs that may arrive in either order, the claimed rewards and the
 * downloaded chest model. ShowAnimation is tried after each step that could complete the set and
 * starts once both are there and the panel is running; after a timeout or a skip, ShowWithoutChest
 * starts without the model. Both routes use StartShow, which counts the reward clips, and
 * ShowRewards, which starts the first. The clips then call ShowNextReward and OnRewardAnimationEnd
 * until the count reaches zero, and OnAnimationEnd presents new items or lets the player continue.
 */
#include "framework/audio/PlayAudio.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/shell/items/ItemExtensions.h"
#include "game/shell/items/ItemLayouts.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shop/chests/model/ChestResult.h"
#include "game/shop/chests/model/ChestsDataProvider.h"
#include "game/shop/chests/opening/AnimatedChest.h"
#include "game/shop/chests/opening/ChestOpeningPanelConfig.h"
#include "game/shop/chests/opening/ChestOpeningSpeed.h"
#include "game/shop/chests/opening/NewLegendaryItemPopup.h"

namespace Zemlo {

// Plays the opening of a chest: it falls, opens, and the rewards jump out one by one. The clips lead through it by
// calling the handlers below.
class ChestOpeningPanel : public ListeningTo<HomePopup, ChestResult> {
 public:
  using Config = ChestOpeningPanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void Close() override;
  void OnAndroidBackButton() override;
  void OnEvent(ChestResult& result) override { SetupRewards(&result); }

 protected:
  void OnEnable() override;

 private:
  friend struct ChestOpeningPanelType;

  void SetupRewards(ChestResult* result);
  void LoadChest(std::int64_t chestId);
  void OnChestLoaded();
  void ShowAnimation();
  Sequence WaitForChest();
  void ShowWithoutChest();
  void StopWaiting();
  void StartShow();
  void OnChestOpen();
  void ShowRewards();
  void OnAnimationEnd();
  std::vector<std::uint64_t> NewLegendaryItems() const;
  // Null when the reward has nothing to animate.
  Animator* AnimatorOf(std::size_t reward) const;
  template <class TConfig>
  Vector2 PlaceOf() const;

  // Called by clips.
  void ShowNextReward();
  void OnRewardAnimationEnd();
  void OnStarsAnimationFinished();

  Ref<MultiSwitch> _tapToContinue;
  std::vector<Ref<ItemSpawner>> _items;
  EnumMultiSwitchProperty<ChestType> _chestType;
  Ref<MultiSwitch> _duplicatesSwitch;
  Ref<TextSetter> _energyFromDuplicates;
  Ref<AnimatedChestLoader> _chestLoader;
  Ref<NewLegendaryItemPopup> _newLegendaryItemPopup;
  Ref<ChestOpeningSpeed> _speed;
  Ref<PlayAudio> _openChestSound;
  Ref<PlayAudio> _openChestX10Sound;
  Ref<PlayAudio> _chestFallingSound;
  Ref<BalancedGridGroup> _layoutGroup;
  std::int32_t _lowRewardsCountGridCellSize = 0;
  std::int32_t _highRewardsCountGridCellSize = 0;
  std::int32_t _pivotRewardsAmount = 0;
  Ref<Animator> _panelAnimator;

  Configs _rewards;
  std::shared_ptr<HeldRewards> _held;
  // The next reward that ShowNextReward will try, including those it will pass over.
  std::size_t _rewardAnimationIndex = 0;
  // Clips that have yet to report their end. StartShow sets it and OnRewardAnimationEnd counts it
  // down.
  std::int32_t _animationsToFinish = 0;
  bool _rewardsLoaded = false;
  bool _chestLoaded = false;
  // Set once by StartShow, so that the chest, the timeout and a skip cannot each start the show.
  bool _showAnimationStarted = false;
  bool _isFinished = false;
};

// References marked Optional are tested, or passed to SetStateSafe, before use. The chest loader
// and the three sounds are used without a test, so they have to be assigned.
TYPE(ChestOpeningPanel, HomePopup) {
  Field("_tapToContinue", &ChestOpeningPanel::_tapToContinue).Optional();
  Field("_items", &ChestOpeningPanel::_items);
  Field("_chestType", &ChestOpeningPanel::_chestType);
  Field("_duplicatesSwitch", &ChestOpeningPanel::_duplicatesSwitch).Optional();
  Field("_energyFromDuplicates", &ChestOpeningPanel::_energyFromDuplicates).Optional();
  Field("_chestLoader", &ChestOpeningPanel::_chestLoader);
  Field("_newLegendaryItemPopup", &ChestOpeningPanel::_newLegendaryItemPopup).Optional();
  Field("_speed", &ChestOpeningPanel::_speed).Optional();
  Field("_openChestSound", &ChestOpeningPanel::_openChestSound);
  Field("_openChestX10Sound", &ChestOpeningPanel::_openChestX10Sound);
  Field("_chestFallingSound", &ChestOpeningPanel::_chestFallingSound);
  Field("_layoutGroup", &ChestOpeningPanel::_layoutGroup).Optional();
  Field("_lowRewardsCountGridCellSize", &ChestOpeningPanel::_lowRewardsCountGridCellSize);
  Field("_highRewardsCountGridCellSize", &ChestOpeningPanel::_highRewardsCountGridCellSize);
  Field("_pivotRewardsAmount", &ChestOpeningPanel::_pivotRewardsAmount);
  Field("_panelAnimator", &ChestOpeningPanel::_panelAnimator).Optional();
  Handler("ShowNextReward", &ChestOpeningPanel::ShowNextReward);
  Handler("OnRewardAnimationEnd", &ChestOpeningPanel::OnRewardAnimationEnd);
  Handler("OnStarsAnimationFinished", &ChestOpeningPanel::OnStarsAnimationFinished);
  Handler("StopWaiting", &ChestOpeningPanel::StopWaiting);
}

namespace {

constexpr double ChestPatience = 5;  // seconds until the rewards are shown without the chest
// The lowest quality that the popup presents; higher ones pass as well.
constexpr std::int32_t LegendaryQuality = 4;

}  // namespace

void ChestOpeningPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  HomePopup::Setup(config, tabIndex);
  const auto* own = dynamic_cast<const Config*>(config.get());
  // A config of another type leaves no held rewards, and the chest id below becomes 0.
  _held = own == nullptr ? nullptr : own->Held;
  if (_newLegendaryItemPopup) ChangeActive(&_newLegendaryItemPopup->Host(), false);
  SetStateSafe(_tapToContinue, 0);
  SetStateSafe(_duplicatesSwitch, 0);
  for (const Ref<ItemSpawner>& slot : _items) {
    if (slot) slot->Host().SetActive(false);
  }
  _rewards.clear();
  // These are cleared before the loading below. A leftover _rewardsLoaded would make SetupRewards
  // turn the new result away, and clearing later would erase what the loading has set.
  _rewardsLoaded = _chestLoaded = _showAnimationStarted = _isFinished = false;
  LoadChest(own == nullptr ? 0 : own->ChestId);
  // Takes a result that came before the panel was set up. A later one arrives through OnEvent.
  SetupRewards(ChestsDataProvider::ChestResult().get());
  ShowAnimation();
}

void ChestOpeningPanel::LoadChest(std::int64_t chestId) {
  const auto chest = ChestsDataProvider::GetChest(chestId);
  _chestType = chest ? chest->Type : ChestType::CardPack;
  if (chest && chest->ChestAnimationId != 0) {
    _chestLoader->LoadBundleAsync(chest, WhileAlive(this, [this](AnimatedChest&) { OnChestLoaded(); }));
  } else {
    // _chestLoaded stays false here, so ShowAnimation cannot start and the rewards appear through
    // the timeout or a skip.
    _chestLoader->Clear();
  }
}

void ChestOpeningPanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  StartSequence(WaitForChest());
  // Earlier attempts were turned down while the panel was not running, so a chest and rewards that
  // are already loaded need this one.
  ShowAnimation();
}

void ChestOpeningPanel::Close() {
  // Runs before the base class closes the popup, because the flights start from the world
  // positions of this panel's own slots.
  if (_held) _held->Release(PlaceOf<EnergyConfig>(), PlaceOf<XpConfig>(), PlaceOf<GemConfig>());
  HomePopup::Close();
}

void ChestOpeningPanel::OnAndroidBackButton() {
  // While the rewards are being shown, back speeds them up, and further presses do nothing until
  // the end. After that it steps through the new items, and otherwise it acts as in any other
  // popup. Without rewards it also goes to the base class, so a missing result does not block the
  // button.
  if (_rewardsLoaded && !_isFinished && _speed) {
    _speed->SpeedUp();
  } else if (_newLegendaryItemPopup && _newLegendaryItemPopup->Host().IsActive()) {
    _newLegendaryItemPopup->ShowNext();
  } else {
    HomePopup::OnAndroidBackButton();
  }
}

// Once the rewards are there, a further result belongs to another chest.
void ChestOpeningPanel::SetupRewards(ChestResult* result) {
  // Tested before Claim, so that a result this panel does not want is left unclaimed.
  if (result == nullptr || result->Consumed || _rewardsLoaded) return;
  _rewards = result->Claim();
  // A count equal to the pivot still uses the low-count size: with a pivot of 5, five rewards take
  // it and six take the high-count size. The cells are square.
  const bool isCrowded = static_cast<std::int32_t>(_rewards.size()) > _pivotRewardsAmount;
  const auto size = static_cast<float>(isCrowded ? _highRewardsCountGridCellSize : _lowRewardsCountGridCellSize);
  if (_layoutGroup) _layoutGroup->SetCellSize({size, size});
  auto next = _rewards.begin();
  for (const Ref<ItemSpawner>& slot : _items) {
    if (!slot) continue;
    // Slots left over once the rewards run out are set up with null. The slot is filled before the
    // next line, which asks it whether it holds a reward.
    slot->Setup(next == _rewards.end() ? nullptr : *next++);
    slot->Host().SetActive(slot->HasLoadedReward());
  }
  const std::uint64_t energy = result->GetEnergyFromDuplicates();
  if (_energyFromDuplicates) _energyFromDuplicates->SetText(energy);
  // An empty claim leaves _rewardsLoaded false, so a later result can still fill the panel. If
  // none comes, the timeout ends the show and lets the player continue.
  if (_rewards.empty()) return;
  SetStateSafe(_duplicatesSwitch, energy > 0);
  Services::Log()->Info("Chest rewards loaded");
  _rewardsLoaded = true;
  ShowAnimation();
}

void ChestOpeningPanel::OnChestLoaded() {
  Services::Log()->Info("Chest loaded");
  _chestLoaded = true;
  ShowAnimation();
}

// Waits until the panel is on screen, because an animator ignores triggers before that.
void ChestOpeningPanel::ShowAnimation() {
  if (!_rewardsLoaded || !_chestLoaded || _showAnimationStarted || !IsRunning() || !_chestLoader->ItemInstance())
    return;
  Services::Log()->Info("Opening chest");
  // Comes first so that a timeout or a skip from here on finds the show started and does nothing.
  StartShow();
  _chestFallingSound->Play();
  AnimatedChest& chest = *_chestLoader->ItemInstance();
  // Both actions are set before Open, which already advances the animator. A call from the clip
  // while its action is empty would be lost, and the rewards with it.
  chest.ShowRewardsAction = WhileAlive(this, [this] { ShowRewards(); });
  chest.OpeningChestAction = WhileAlive(this, [this] { OnChestOpen(); });
  chest.Open(_rewards.size() > 1);
}

// A chest that is unknown or cannot be downloaded must not keep the rewards, and a missing result must not keep the
// player.
Sequence ChestOpeningPanel::WaitForChest() {
  co_await Seconds(ChestPatience);
  ShowWithoutChest();
}

// Called when the player skips the opening.
void ChestOpeningPanel::StopWaiting() {
  // Without rewards a skip is ignored, since there would be nothing to show; the timeout still
  // applies.
  if (_rewardsLoaded) ShowWithoutChest();
}

void ChestOpeningPanel::ShowWithoutChest() {
  if (_showAnimationStarted) return;
  _chestLoader->Clear();
  StartShow();
  // Makes the two calls that the chest's clip would have made, in the same order.
  OnChestOpen();
  ShowRewards();
}

void ChestOpeningPanel::StartShow() {
  _showAnimationStarted = true;
  _animationsToFinish = 0;
  // Adds 1 for each reward that has an animator. Three rewards of which one has none give 2, the
  // number of clips that will report their end.
  for (std::size_t reward = 0; reward < _rewards.size(); ++reward) _animationsToFinish += AnimatorOf(reward) != nullptr;
}

// The sound follows the number of rewards, not the number of openings.
void ChestOpeningPanel::OnChestOpen() {
  (_rewards.size() > 1 ? _openChestX10Sound : _openChestSound)->Play();
}

void ChestOpeningPanel::ShowRewards() {
  Services::Log()->Info("Showing chest rewards");
  _rewardAnimationIndex = 0;
  // With no clip to wait for, nothing would ever call OnRewardAnimationEnd, so the end is reached
  // directly.
  if (_animationsToFinish > 0) {
    ShowNextReward();
  } else {
    OnAnimationEnd();
  }
}

// Null for a reward beyond the last slot, an empty slot, or an item without an animator extension.
// StartShow counts with this test and ShowNextReward starts with it, so the two must keep sharing
// it; otherwise the count would never reach zero or would reach it too soon.
Animator* ChestOpeningPanel::AnimatorOf(std::size_t reward) const {
  const ItemSpawner* slot = reward < _items.size() ? _items[reward].Get() : nullptr;
  if (slot == nullptr || !slot->HasLoadedReward()) return nullptr;
  const auto* extension = slot->GetExtension<ItemAnimatorExtension>();
  return extension == nullptr ? nullptr : extension->Animator();
}

// Starts one reward. Those without an animation are there already.
void ChestOpeningPanel::ShowNextReward() {
  // The index moves on even for rewards that are skipped. If reward 1 has no animator, the second
  // call passes over it, starts reward 2 and leaves the index at 3. A call after the last reward
  // does nothing.
  while (_rewardAnimationIndex < _rewards.size()) {
    Animator* animator = AnimatorOf(_rewardAnimationIndex++);
    if (animator == nullptr) continue;
    animator->ResetTrigger("open");
    // Set before the trigger, so that the animator already knows the variant when it leaves its
    // waiting state.
    animator->SetBool("isMultiple", _rewards.size() > 1);
    animator->SetTrigger("open");
    return;
  }
}

void ChestOpeningPanel::OnRewardAnimationEnd() {
  // The test is for exactly zero, so a surplus call takes the count to -1 and does not end the
  // show twice.
  if (--_animationsToFinish == 0) OnAnimationEnd();
}

void ChestOpeningPanel::OnAnimationEnd() {
  Services::Log()->Info("On chest opening animation end");
  _isFinished = true;
  // Restores the normal speed before the popup appears, and makes further SpeedUp calls do
  // nothing.
  if (_speed) _speed->SlowDown();
  const std::vector<std::uint64_t> newItems = NewLegendaryItems();
  const bool isPresenting = _newLegendaryItemPopup && !newItems.empty();
  // The tap to continue stays off while new items are presented; the popup's callback turns it on.
  SetStateSafe(_tapToContinue, !isPresenting);
  if (!isPresenting) return;
  // The items have to be there before the popup is activated, because its OnEnable shows the first
  // one and gives up on an empty list.
  _newLegendaryItemPopup->Setup(newItems, WhileAlive(this, [this] {
                                  _newLegendaryItemPopup->Host().SetActive(false);
                                  SetStateSafe(_tapToContinue, 1);
                                }));
  _newLegendaryItemPopup->Host().SetActive(true);
}

std::vector<std::uint64_t> ChestOpeningPanel::NewLegendaryItems() const {
  std::vector<std::uint64_t> ids;
  for (const auto& reward : _rewards) {
    const auto* item = dynamic_cast<const ItemConfig*>(reward.get());
    // Passes over rewards that are not items, duplicates, and items the inventory does not report
    // as new.
    if (item == nullptr || item->Duplicate || !GameServices::Game()->PlayerInventory->IsItNewItem(item->Id)) continue;
    const auto known = GameServices::StaticData()->StaticItems->GetItem(item->Id);
    if (known && known->Quality >= LegendaryQuality) ids.push_back(item->Id);
  }
  return ids;
}

void ChestOpeningPanel::OnStarsAnimationFinished() {
  if (_panelAnimator) _panelAnimator->SetTrigger("claim");
}

// Where the panel shows a reward of this kind, or else its centre.
template <class TConfig>
Vector2 ChestOpeningPanel::PlaceOf() const {
  const auto isIt = [](const auto& reward) { return dynamic_cast<const TConfig*>(reward.get()) != nullptr; };
  // If no reward matches, the index equals the number of rewards and fails the next test, so the
  // panel's own position is used. With three rewards that is index 3, which is not below 3.
  const auto index = static_cast<std::size_t>(std::ranges::find_if(_rewards, isIt) - _rewards.begin());
  const bool isShown = index < std::min(_rewards.size(), _items.size()) && _items[index];
  return (isShown ? _items[index]->Host() : Host()).Rect().WorldPosition();
}

}  // namespace Zemlo
