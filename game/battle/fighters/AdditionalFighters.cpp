/*
 * Shows the additional fighters of a team in two places: a counter and a list panel with one slot
 * per fighter. Both pick their team from the same battle event, which carries two lists, and both
 * replace their own copy of it on each event. A tap on the counter hands its copy and its side to
 * the panel, which draws from that first and from later events afterwards.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "game/battle/fighters/AdditionalFightersListPanel.h"
#include "game/flow/GameServices.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

// The counter and the panel both choose their list here, so the same flag means the same team in
// both.
const BattleData::Fighters& AdditionalOf(const BattleHeroesUpdatedEventData& event, bool isMyTeam) {
  return isMyTeam ? event.Additional1 : event.Additional2;
}

}  // namespace

// Counts the fighters of one team who have no hero on the pitch. A tap lists them.
class AdditionalFighters : public ListeningTo<Component, BattleHeroesUpdatedEventData> {
 public:
  void OnEvent(BattleHeroesUpdatedEventData& event) override {
    // Kept as well as counted, because OnClick passes this list on to the panel.
    _team = AdditionalOf(event, _isMyTeam);
    _additionalFightersCount->SetText(_team.size());
    SetStateSafe(_switch, !_team.empty());
  }

 private:
  friend struct AdditionalFightersType;

  void OnClick() {
    // The config takes its own copy of the team as of the last event, so the panel can fill its
    // slots before it receives an event itself.
    PanelsManager::Show(PanelType::AdditionalFightersList,
                        std::make_shared<AdditionalFightersListPanelConfig>(_team, _isMyTeam));
  }

  Ref<MultiSwitch> _switch;
  Ref<TextSetter> _additionalFightersCount;
  bool _isMyTeam = true;
  BattleData::Fighters _team;
};

TYPE(AdditionalFighters, Component) {
  Field("_switch", &AdditionalFighters::_switch);
  Field("_additionalFightersCount", &AdditionalFighters::_additionalFightersCount);
  Field("_isMyTeam", &AdditionalFighters::_isMyTeam);
  Handler("OnClick", &AdditionalFighters::OnClick);
}

class AdditionalFighterSlot : public Component {
 public:
  void Setup(int place, const BattleData::Fighter& fighter) {
    SetStateSafe(_myHero, fighter.Id == MyPlayerId());
    _avatar->Setup(UserAvatarConfig(fighter.Id, /*showLevel=*/true, /*showOnline=*/true));
    _name->SetText(fighter.Name);
    _placeLabel->SetText(std::to_string(place));
    _score->SetText(fighter.CurrentScore);
  }

 private:
  friend struct AdditionalFighterSlotType;

  Ref<MultiSwitch> _myHero;
  Ref<UserAvatar> _avatar;
  Ref<Label> _name;
  Ref<Label> _placeLabel;
  Ref<TextSetter> _score;
};

TYPE(AdditionalFighterSlot, Component) {
  Field("_myHero", &AdditionalFighterSlot::_myHero);
  Field("_avatar", &AdditionalFighterSlot::_avatar);
  Field("_name", &AdditionalFighterSlot::_name);
  Field("_placeLabel", &AdditionalFighterSlot::_placeLabel);
  Field("_score", &AdditionalFighterSlot::_score);
}

TYPE(AdditionalFightersListPanel, GamePanel) {
  Field("_slots", &AdditionalFightersListPanel::_slots).ListOf<AdditionalFighterSlot>();
}

void AdditionalFightersListPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  _team = config.Team;
  // Must be kept along with the team: later events carry both teams, and OnEvent picks one by this
  // flag.
  _isMyTeam = config.IsMyTeam;
  Refresh();
}

void AdditionalFightersListPanel::OnEvent(BattleHeroesUpdatedEventData& event) {
  _team = AdditionalOf(event, _isMyTeam);
  Refresh();
}

void AdditionalFightersListPanel::Refresh() {
  _slots->RebuildSlots<AdditionalFighterSlot>(static_cast<int>(_team.size()),
                                              [this](AdditionalFighterSlot& slot, int index) {
                                                // Places count from 1 in the order of the list, so
                                                // index 0 shows place 1. Nothing here sorts by
                                                // score, so the order has to come with the event.
                                                slot.Setup(index + 1, _team[static_cast<std::size_t>(index)]);
                                              });
}

}  // namespace Zemlo
