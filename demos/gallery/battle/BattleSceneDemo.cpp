/*
 * Shows the line that is being fought in the player's battle and keeps its heroes up to date.
 * OnEnable finds battle and line, sets up the scene and starts listening; from then on, each
 * matching action event is turned into a heroes event on the hub. Roll goes through the game's
 * real battle actions, whereas Attack makes up score changes from snapshots. All of them rely on
 * the battle and line that FindBattle stored.
 */
#include "engine/math/Random.h"
#include "game/battle/scene/location/BattleLocation.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/shell/panels/GamePanel.h"

// The scene of the player's running battle: `gallery --game`, then `panel.show BattleSceneDemo`.

namespace Wavecrest {

class BattleSceneDemo : public GamePanel, public IEventListener<BattleActionEventData> {
 public:
  void OnEvent(BattleActionEventData& event) override {
    // Events arrive for other battles too, and may have no teams for this line; both kinds are
    // ignored.
    const auto teams = event.Data->TryGetFullTeams(_line);
    if (event.Data->BattleId != _battleId || !teams) return;
    // An attacker id of 0 means that there was no critical hit. Otherwise the attack is scheduled
    // before the heroes event with the new teams is raised.
    if (event.Data->CritAttackerId != 0) {
      Services::Core()->EventsHub->Rise(
          std::make_shared<ScheduleHeroAttackEventData>(event.Data->CritAttackerId, event.Data->CritOpponentId));
    }
    ShowHeroes(teams->Team1, teams->Team2, false);
  }

 protected:
  void OnEnable() override {
    GamePanel::OnEnable();
    GameServices::Subscribe<BattleActionEventData>(this);
    FindBattle();
    // Without a running battle the scene stays empty, and _battleId keeps 0 if none was ever
    // found.
    if (!_battle) return;
    // The properties get their values before the scene is set up. The subscription above comes
    // before ListenToBattle, so no event it causes is missed.
    _battleIdProperty->SetValue(_battle->Id);
    _lineIndexProperty->SetValue(_line);
    _scene->Setup(_battle->Id, _line);
    GameServices::Game()->BattleActions->ListenToBattle(_battle->Id, _line);
    auto teams = CurrentTeams();
    ShowHeroes(std::move(teams.Team1), std::move(teams.Team2), true);
  }
  void OnDisable() override {
    GameServices::Unsubscribe<BattleActionEventData>(this);
    GamePanel::OnDisable();
  }

 private:
  friend struct BattleSceneDemoType;

  // Looks for a line of the player's battles whose time span contains the current time. The search
  // does not stop at a match, so if several lines fit, the last one found is used.
  void FindBattle() {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    for (const auto& battle : GameServices::Data()->BattleLog->GetAllBattles()) {
      BattleActionsBase* queries = battle->Actions();
      if (queries == nullptr || !queries->IsMyBattle()) continue;
      for (std::int32_t line = 0; line < battle->LinesCount.Value(); ++line) {
        if (!queries->GetLineTimestamps(line).Contains(now)) continue;
        _battle = battle;
        _battleId = battle->Id;
        _line = line;
      }
    }
  }

  // Builds copies of the fighters in the current line, which callers may change or move without
  // touching the battle. Needs a battle, because _battle is used without a check.
  BattleData::FullTeams CurrentTeams() const {
    const auto snapshots = [&](const BattleActionsBase::FighterList& team) {
      BattleData::Fighters fighters;
      for (const auto& fighter : team) {
        fighters.push_back(*BattleData::Fighter::CreateFrom(_battleId, _line, fighter.get(), 0));
      }
      return fighters;
    };
    const auto teams = _battle->Actions()->GetTeams(_line);
    return {snapshots(teams.Team1), snapshots(teams.Team2)};
  }

  // The teams are taken by value and moved into the event. The last argument tells listeners
  // whether this is the first setup or an update.
  void ShowHeroes(BattleData::Fighters team1, BattleData::Fighters team2, bool initialSetup) {
    auto heroes = std::make_shared<BattleHeroesEventData>();
    heroes->BattleId = _battleId;
    heroes->Team1 = std::move(team1);
    heroes->Team2 = std::move(team2);
    heroes->InitialSetup = initialSetup;
    Services::Core()->EventsHub->Rise(std::move(heroes));
  }

  void Roll() {
    if (_isRolling) return;
    const auto finish = [this] { _isRolling = false; };
    // The flag takes the call's return value, so a roll that was not started does not block the
    // next one. Once started, either callback clears it.
    _isRolling = GameServices::Game()->BattleActions->BattleRollDices(
        {.Line = _line, .BattleId = _battleId}, WhileAlive(this, [finish](const ServerAnswer&) { finish(); }),
        WhileAlive(this, finish));
  }

  // Twenty fighters score within a second.
  Sequence Burst() {
    constexpr int Attacks = 20;
    for (int attack = 0; attack < Attacks; ++attack) {
      auto teams = CurrentTeams();
      // Even attacks go to the first team and odd ones to the second, so each gets 10 of the 20.
      auto& team = attack % 2 == 0 ? teams.Team1 : teams.Team2;
      if (!team.empty()) {
        auto& fighter = team[static_cast<std::size_t>(Random::Shared().Integer(0, static_cast<int>(team.size())))];
        // Makes the fighter appear to have just gained 25 points: a current score of 100 gets a
        // previous score of 75. The change is in the snapshot, so the next attack starts from the
        // real scores again.
        fighter.PreviousScore = fighter.CurrentScore - 25;
      }
      ShowHeroes(std::move(teams.Team1), std::move(teams.Team2), false);
      // 1 / 20 is 0.05 seconds, and 20 such waits add up to one second.
      co_await Seconds(1.f / Attacks);
    }
  }
  // Without a battle this must not be called, since the burst takes its teams from CurrentTeams.
  void Attack() { StartSequence(Burst()); }

  std::shared_ptr<Battle> _battle;
  std::int64_t _battleId = 0;
  std::int32_t _line = 0;
  bool _isRolling = false;
  Ref<BattleLocation> _scene;
  Ref<BattleIdProperty> _battleIdProperty;
  Ref<BattleLineIndexProperty> _lineIndexProperty;
};

TYPE(BattleSceneDemo, GamePanel) {
  Field("_scene", &BattleSceneDemo::_scene);
  // The template's names differ from the members here: "_battleId" sets the property component,
  // not the number stored in the member _battleId.
  Field("_battleId", &BattleSceneDemo::_battleIdProperty);
  Field("_lineIndex", &BattleSceneDemo::_lineIndexProperty);
  Handler("Roll", &BattleSceneDemo::Roll);
  Handler("Attack", &BattleSceneDemo::Attack);
}

}  // namespace Wavecrest
