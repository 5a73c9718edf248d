/*
 * Fills the home screen's lists of battles and of unclaimed rewards. For each battle or gift, the
 * battle logic first names a slot template for its type or group. The battle logic then fills a
 * battle's slot, while a reward slot is given its gift directly. A season battle's slot stores its
 * battle, writes the id, season day and times into its texts, and asks the battle logic for the
 * state to switch to. Entering a battle hands the stored battle back to the battle logic.
 */
#include "game/home/battles/BattleSlots.h"

#include "framework/ui/base/RectTransformExtensions.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/home/battles/BattleRewardSlot.h"
#include "game/home/battles/BattleSlot.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/utils/DateTexts.h"
#include "game/shell/utils/TextSetterExtensions.h"

namespace Zemlo {

TYPE(BattleSlotsRequirement, Component) {}
TYPE(BattleSlots, SlotsWithDifferentTemplates) {
  Field("_switch", &BattleSlots::_switch).Optional();
  Field("_requirements", &BattleSlots::_requirements);
  Field("_hasMainBattle", &BattleSlots::_hasMainBattle);
}
TYPE(BattleRewardsSlots, SlotsWithDifferentTemplates) {}
TYPE(BattleSlot, Component) {
  Field("_battleStateSwitch", &BattleSlot::_battleStateSwitch).Optional();
  Field("_mainSwitch", &BattleSlot::_mainSwitch).Optional();
  Field("_battleIdLabel", &BattleSlot::_battleIdLabel).Optional();
  Field("_skirmishNumber", &BattleSlot::_skirmishNumber).Optional();
  Field("_skirmishTime", &BattleSlot::_skirmishTime).Optional();
  Field("_battleId", &BattleSlot::_battleId);
  Handler("UpdateBattleState", &BattleSlot::UpdateBattleState);
  Handler("EnterBattle", &BattleSlot::EnterBattle);
}
static const SwitchStates battleSlotBattleStateSwitch(typeid(BattleSlot), "_battleStateSwitch",
                                                      StatesOf<BattleState>());

namespace {}  // namespace

// Both lambdas index the same list, so template and content match for each slot. A battle without
// a BattleSlot in its template is still set up, but it is skipped by the choice of the main slot.
void BattleSlots::Setup(const std::vector<std::shared_ptr<Battle>>& battles) {
  IBattleLogic& logic = *GameServices::BattleLogic();
  bool needsMain = _hasMainBattle;
  const auto setup = [&](Component& slot, int index) {
    logic.SetupHomeBattle(battles[static_cast<std::size_t>(index)], slot);
    // The exchange hands out true at most once, to the first slot set up that has a BattleSlot,
    // and false after that. With _hasMainBattle set and the types other, season, season, the
    // second slot becomes the main one. The test of the component must come first, or the other
    // type would use up the flag.
    if (auto* battleSlot = slot.Host().GetComponent<BattleSlot>()) battleSlot->SetMain(std::exchange(needsMain, false));
  };
  const auto slotTemplate = [&](int index) {
    return logic.GetHomeBattleSlot(battles[static_cast<std::size_t>(index)]->Type());
  };
  RebuildSlots<Component>(static_cast<int>(battles.size()), setup, slotTemplate);
  // A requirement left empty counts as met, and with no requirements at all the switch gets true.
  SetStateSafe(_switch, std::ranges::all_of(_requirements, [&](const Ref<BattleSlotsRequirement>& requirement) {
                 return !requirement || requirement->IsMet(battles);
               }));
}

int BattleSlots::Count() const {
  return static_cast<int>(std::ranges::count_if(SpawnedSlots(), [](const Ref<Component>& slot) {
    return slot && slot->Host().GetComponent<BattleSlot>() != nullptr;
  }));
}

// The position is a function, so the rectangle is read when the caller asks for it and follows a
// slot that the layout moves later. It gives the middle of the top edge in world space. The result
// is empty if no season battle has a slot.
std::optional<FirstSpawnedBattleData> BattleSlots::FirstBattle() const {
  for (const Ref<Component>& slot : SpawnedSlots()) {
    if (!slot || slot->Host().GetComponent<BattleSlot>() == nullptr) continue;
    const Ref<SceneObject> object = &slot->Host();
    const auto position = [object] {
      const Rect slot = object ? RectTransformExtensions::WorldRect(*object) : Rect();
      return Vector3{slot.Center().X, slot.Top(), 0};
    };
    return FirstSpawnedBattleData{position, object};
  }
  return {};
}

// During a tutorial the list is empty, so the rebuild asks for zero slots.
void BattleRewardsSlots::Setup() {
  const GiftsInventory::List gifts =
      IsAnyTutorialActive() ? GiftsInventory::List() : GameServices::Game()->GiftsInventory->GetBattleGifts();
  const auto setup = [&](Component& slot, int index) {
    if (auto* reward = slot.Host().GetComponent<BattleRewardSlot>()) {
      reward->Setup(gifts[static_cast<std::size_t>(index)]);
    }
  };
  const auto slotTemplate = [&](int index) {
    return GameServices::BattleLogic()->GetHomeBattleRewardSlot(gifts[static_cast<std::size_t>(index)]->GetGroup());
  };
  RebuildSlots<Component>(static_cast<int>(gifts.size()), setup, slotTemplate);
}

void BattleSlot::Setup(const std::shared_ptr<Battle>& battle) {
  // Must be stored before UpdateBattleState below, which reads it through FindBattleState. Without
  // a battle the id and day become 0, so a reused slot keeps no old numbers.
  _battle = battle;
  _battleId->SetValue(battle ? battle->Id : 0);
  SafeSetText(_battleIdLabel, battle ? battle->Id : 0);

  SafeSetText(_skirmishNumber, battle ? battle->SeasonDay.Value() : 0,
              GameServices::BattleLogic()->GetTotalMatchesCount());
  BattleActionsBase* queries = QueriesOf(battle);
  SafeSetText(_skirmishTime, DateTexts::ShortTime(queries == nullptr ? 0 : queries->GetStartTimestamp()),
              DateTexts::ShortTime(queries == nullptr ? 0 : queries->GetEndTimestamp()));
  UpdateBattleState();
}

std::int32_t BattleSlot::FindBattleState() const {
  return GameServices::BattleLogic()->GetBattleState(_battle);
}

void BattleSlot::UpdateBattleState() {
  SetStateSafe(_battleStateSwitch, FindBattleState());
}

void BattleSlot::EnterBattle() {
  GameServices::BattleLogic()->ShowBattlePreview(_battle);
}

}  // namespace Zemlo
