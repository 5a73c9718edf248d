/*
 * Fills the ranking panel of a training battle with one row for each fighter. The panel takes the
 * battle's id from its config, sets the title from it, fetches the ranking and lets the slot list
 * build the rows, each of which fills itself from the fighter, the place and the battle.
 * Everything is read once during setup; the rows do not follow later score changes by themselves.
 */
#include <cstdlib>

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/GameServices.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/GamePanel.h"
#include "game/tutorial/training/Trainings.h"
#include "game/tutorial/training/panel/TrainingPanelConfig.h"

namespace Zemlo {

// A fighter in the ranking of a training battle.
class TrainingBattleRankingSlot : public Component {
 public:
  void Setup(const TrainingData& battle, std::int32_t place, const BattleData::Fighter& fighter) {
    // Id 0 is not a real player here, so it does not match even if MyPlayerId() is 0 as well.
    const bool isMine = fighter.Id != 0 && fighter.Id == MyPlayerId();
    _avatar->Setup(UserAvatarConfig(fighter.Id, /*showLevel=*/false, /*showOnline=*/true, /*showCountryFlag=*/true,
                                    /*checkDivisionCap=*/false));
    // The player's own name comes from the live profile, the others' from the ranking entry.
    _name->SetText(isMine ? GameServices::Data()->Player->Name.Value() : fighter.Name);
    _placeLabel->SetText(Format("#{0}", place));
    _placeSwitch->SetState(place);
    _score->SetText(fighter.CurrentScore);
    _isMyHeroSwitch->SetState(isMine);
    // The gold belongs to the battle's goal and not to the fighter, so each row shows the same
    // amount, or 0 without a goal.
    _goldAmount->SetText(battle.Goal ? battle.Goal->GoldAmount : 0);
  }

 private:
  friend struct TrainingBattleRankingSlotType;

  Ref<MultiSwitch> _isMyHeroSwitch;
  Ref<UserAvatar> _avatar;
  Ref<Label> _name;
  Ref<MultiSwitch> _placeSwitch;
  Ref<Label> _placeLabel;
  Ref<TextSetter> _score;
  Ref<TextSetter> _goldAmount;
};

TYPE(TrainingBattleRankingSlot, Component) {
  Field("_isMyHeroSwitch", &TrainingBattleRankingSlot::_isMyHeroSwitch);
  Field("_avatar", &TrainingBattleRankingSlot::_avatar);
  Field("_name", &TrainingBattleRankingSlot::_name);
  Field("_placeSwitch", &TrainingBattleRankingSlot::_placeSwitch);
  Field("_placeLabel", &TrainingBattleRankingSlot::_placeLabel);
  Field("_score", &TrainingBattleRankingSlot::_score);
  Field("_goldAmount", &TrainingBattleRankingSlot::_goldAmount);
}

// The ranking of a training battle.
class TrainingBattleRanking : public ConfiguredPanel<TrainingPanelConfig> {
  friend struct TrainingBattleRankingType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    // The config carries the id, which can be negative; the title and switch need the plain
    // number, so -2 becomes 2.
    const auto trainingNo = static_cast<std::int32_t>(std::abs(config.TrainingId));
    _title->SetText(trainingNo);
    SetStateSafe(_trainingNoSwitch, trainingNo);
    const auto battle = Trainings::Get(config.TrainingId);
    // The title is already set at this point, but the slots are left as they were.
    if (!battle) {
      Services::Log()->Warning(Format("No fighters to display in the ranking, battleId: {0}", config.TrainingId));
      return;
    }
    const BattleData::Fighters ranking = battle->GetCurrentRanking();
    // The lambda borrows battle and ranking, which are locals, so it must not be kept beyond this
    // call.
    _slots->RebuildSlots<TrainingBattleRankingSlot>(
        static_cast<int>(ranking.size()), [&](TrainingBattleRankingSlot& slot, int index) {
          // Places count from 1 and indexes from 0: the first entry gets place 1 and the label
          // "#1".
          slot.Setup(*battle, index + 1, ranking[static_cast<std::size_t>(index)]);
        });
  }

  Ref<Slots> _slots;
  Ref<TextSetter> _title;
  Ref<MultiSwitch> _trainingNoSwitch;
};

// The names must match the strings in the template. The number switch alone may be absent, which
// is why it is set through SetStateSafe.
TYPE(TrainingBattleRanking, GamePanel) {
  Field("_slots", &TrainingBattleRanking::_slots).ListOf<TrainingBattleRankingSlot>();
  Field("_title", &TrainingBattleRanking::_title);
  Field("_trainingNoSwitch", &TrainingBattleRanking::_trainingNoSwitch).Optional();
}

}  // namespace Zemlo
