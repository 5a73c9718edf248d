/*
 * Small views for tournament battles: two replace a battle's number by its stage, and one counts
 * the players who watch. The stage views take their text from TournamentTags::BattleBanner, one
 * through the scheduled battle and the other through a gift. The observers' count keeps a battle
 * id, reads the battle from the log on each change and hides itself when the battle isn't there.
 */
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/battles/BattleCollectable.h"
#include "game/home/battles/BattleRewardSlot.h"
#include "game/home/preview/summary/BattleSummarySkirmishNumber.h"
#include "game/seasons/tournaments/model/TournamentExtensions.h"
#include "game/seasons/tournaments/model/TournamentTags.h"
#include "game/seasons/tournaments/model/Tournaments.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"

// Views that each show one fact about a tournament battle.

namespace Zemlo {

class TournamentBattleRewardSlot : public BattleRewardSlot {};
TYPE(TournamentBattleRewardSlot, BattleRewardSlot) {}

// The stage of the battle instead of its number.
class TournamentBattleCounter : public BattleCollectable {
  friend struct TournamentBattleCounterType;

  void Setup(const BattlePtr& battle, bool) override {
    _battleCounter->Setup(TournamentTags::BattleBanner(TournamentsDataProvider::ScheduledBattle(battle.get()).get()),
                          "");
    // Called without a number, as the banner text set above is the whole content.
    _battleCounter->SetText();
  }

  Ref<TextSetter> _battleCounter;
};

TYPE(TournamentBattleCounter, BattleCollectable) {
  Field("_battleCounter", &TournamentBattleCounter::_battleCounter);
}

// Also shows the stage of a tournament battle.
class TournamentBattleSummarySkirmishNumber : public BattleSummarySkirmishNumber {
 protected:
  void Setup(const std::shared_ptr<Gift>& gift) override {
    // Gifts of other layouts, and a missing gift, keep the number that the base class shows.
    if (!gift || gift->Layout.Value() != GiftGroup::BattleTournament) {
      BattleSummarySkirmishNumber::Setup(gift);
      return;
    }
    SkirmishNumber()->Setup(TournamentTags::BattleBanner(GiftExtensions::BattleTournamentType(gift.get()),
                                                         gift->Stage.IsSent() ? gift->Stage.Value() : 1),
                            "");
    SkirmishNumber()->SetText();
  }
};
TYPE(TournamentBattleSummarySkirmishNumber, BattleSummarySkirmishNumber) {}

// The number of players who watch a battle.
class BattleObserversCount : public ListeningTo<Component, BattleLog> {
 public:
  void Setup(std::int64_t battleId) {
    auto* settings = StaticGameSettingsExtensions::Find();
    // With the setting off or no settings found, the id isn't stored, so a new view stays hidden.
    if (settings != nullptr && settings->ShowBattleObserversCount()) _battleId = battleId;
    UpdateUI();
  }
  void OnEvent(BattleLog&) override {
    // Spares the update while no battle is being followed.
    if (_battleId) UpdateUI();
  }

 private:
  friend struct BattleObserversCountType;

  // A missing property is passed on as id 0.
  void OnPropertyChanged(Ref<BattleIdProperty> property) { Setup(property ? property->Value() : 0); }

  void UpdateUI() {
    const auto battle = _battleId ? GetOrDefault(Live().BattleLog, *_battleId) : nullptr;
    if (battle) {
      Show(BattleExtensions::GetObservesCount(battle.get()));
      return;
    }
    // The id is dropped along with the battle. Later changes of the log are then ignored until
    // Setup brings an id again, and the message is logged once instead of on every change.
    if (_battleId) {
      Services::Log()->Info(Format("Disabling observers count, battle not found, id: {0}", *_battleId));
      _battleId.reset();
    }
    Hide();
  }

  void Show(std::int64_t count) {
    _isActive->SetState(1);
    _count->SetText(count);
  }
  void Hide() {
    _isActive->SetState(0);
    _count->SetText(0);
  }

  Ref<MultiSwitch> _isActive;
  Ref<TextSetter> _count;
  // Empty while nothing is followed: before the first Setup, with the setting off, or after the
  // battle wasn't found.
  std::optional<std::int64_t> _battleId;
};

TYPE(BattleObserversCount, Component) {
  Field("_isActive", &BattleObserversCount::_isActive);
  Field("_count", &BattleObserversCount::_count);
  Handler("OnPropertyChanged", &BattleObserversCount::OnPropertyChanged);
}

}  // namespace Zemlo
