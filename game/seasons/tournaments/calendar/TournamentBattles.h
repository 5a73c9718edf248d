/*
 * Declares the list of a tournament's battles, the slot that shows one of them, and the filters
 * that can leave battles out. A filter answers ExcludeBattle for one battle at a time and
 * announces a change through its event. The list holds such filters next to the tournament, group
 * and stage it is told about. The round is not among the list's own values: it lives in a separate
 * filter, which is fed by the round property.
 */
#pragma once

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/seasons/tournaments/calendar/CalendarClock.h"
#include "game/seasons/tournaments/calendar/TournamentProperties.h"
#include "game/seasons/tournaments/model/Tournaments.h"

namespace Engine {
class Label;
}

namespace Halvik {
class ScrolledSlots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class GuildCountryFlag;
class TeamColors;
namespace Abstracts {
class GuildBanner;
}

// Hides battles from a list.
class TournamentBattlesFilter : public Collectable {
 public:
  IWeakObservable<>& FilterChangedEvent() { return _filterChangedEvent; }
  virtual bool ExcludeBattle(const ScheduledTournamentBattle& battle) const = 0;

 protected:
  // For derived classes to call once ExcludeBattle may answer differently. The event carries no
  // data, so a listener has to ask about its battles again.
  void OnFilterChanged() { _filterChangedEvent.Raise(); }

 private:
  WeakEvent<> _filterChangedEvent;
};

// Leaves one round of the group phase. Wire it to a TournamentStageRoundProperty.
class TournamentBattlesStageRoundFilter : public TournamentBattlesFilter {
 public:
  bool ExcludeBattle(const ScheduledTournamentBattle& battle) const override;

 private:
  friend struct TournamentBattlesStageRoundFilterType;

  void OnPropertyChanged(Ref<TournamentStageRoundProperty> property);

  // Empty is not the same as 0 here, because rounds count from 0 and the first one is a real
  // value.
  std::optional<std::int32_t> _stageRound;
};

// A battle in the calendar. A tap opens it.
class ScheduledTournamentBattleSlot : public Component {
 public:
  enum class BattleState { Scheduled, Started, Finished };
  enum class BattleResult { Undecided, Team1Won, Team2Won };

  void Setup(std::int64_t tournamentId, const std::shared_ptr<ScheduledTournamentBattle>& battle, bool isMyGroup);

  // This and the two functions below are static, so they read no field of a slot, and a caller can
  // use them without having one.
  static BattleState GetState(const ScheduledTournamentBattle* battle);
  static BattleResult GetBattleResult(const ScheduledTournamentBattle* battle,
                                      ScheduledTournamentBattle::GuildId myPlayerGuildId);
  static bool ShouldHighlightEnterButton(bool isItMyBattle, BattleState state, bool isMyGroup);

 private:
  friend struct ScheduledTournamentBattleSlotType;

  void ShowBattle();
  void ShowTeams();
  void SetupTotalScore(ScheduledTournamentBattle::GuildId myGuildId);

  Ref<Label> _guildName1, _guildName2;
  Ref<Label> _score1, _score2;
  Ref<TextSetter> _time;
  EnumMultiSwitchProperty<BattleState> _battleState;
  EnumMultiSwitchProperty<BattleResult> _result;
  EnumMultiSwitchProperty<TournamentBattleType> _battleType;
  BoolMultiSwitchProperty _isMyBattle;
  BoolMultiSwitchProperty _canEnterBattle;
  BoolMultiSwitchProperty _shouldHighlightButton;
  BoolMultiSwitchProperty _isTeam1TournamentHost, _isTeam2TournamentHost;
  Ref<Abstracts::GuildBanner> _guildBanner1, _guildBanner2;
  Ref<GuildCountryFlag> _flag1, _flag2;
  Ref<TeamColors> _colors;

  std::int64_t _battleId = 0;
  // Shared ownership: while this is set, the battle stays alive even if the calendar it came from
  // is replaced.
  std::shared_ptr<ScheduledTournamentBattle> _battle;
};

namespace Views {

// The battles of a stage, a group and a round, in the order of the calendar. Wire it to the properties of the calendar.
class TournamentBattles : public RefreshedOn<Collectable, Zemlo::TournamentBattles> {
 public:
  void Refresh() override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct TournamentBattlesType;

  void OnPropertyChanged(Ref<PropertyBase> property);
  ScheduledTournamentBattles::Battles GetBattles(const ScheduledTournamentBattles* allBattles) const;
  void SetDefault();

  Ref<ScrolledSlots> _slots;
  Ref<MultiSwitch> _hasBattles;
  std::vector<Ref<TournamentBattlesFilter>> _additionalFilters;

  // Empty is kept apart from 0, which for the stage is a value of its own, the group phase.
  std::optional<std::int64_t> _tournamentId;
  std::optional<std::int32_t> _tournamentGroup;
  std::optional<std::int32_t> _tournamentStage;
  CalendarClock _clock;
};

}  // namespace Views
}  // namespace Zemlo
