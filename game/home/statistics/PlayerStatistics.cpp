/*
 * Shows a player's level, goals, collectible points and activity, each with its recent change. A
 * property brings the id of the player. Refresh then gathers up to three records: the player's
 * own, the guild member and the general player info. Show takes the values from them in that order
 * of preference and hands each to a PlayerStat, which sets the texts and switches. The keys of the
 * statistics record are registered here too.
 */
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayersCache.h"
#include "game/home/statistics/PlayerStatisticsData.h"
#include "game/home/statistics/SignState.h"
#include "game/model/Root.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/binding/PlayerProperties.h"

// The statistics on a player's profile.

namespace Zemlo {

// The keys are separate from the C++ names, so a field can be renamed without changing the key it
// is registered under.
TYPE(PlayerStatisticsData, Bridge) {
  Member("lvl", &PlayerStatisticsData::Level);
  Member("slp", &PlayerStatisticsData::LinePoints);
  Member("cpt", &PlayerStatisticsData::CardPoints);
  Member("act", &PlayerStatisticsData::Activity);
  Member("dact", &PlayerStatisticsData::ActivityDiff);
}

// A number and its recent change.
class PlayerStat : public Component {
 public:
  // Takes the change as a Primitive, not as a plain number, because a change of 0 that was sent
  // has to differ from one that wasn't: the first turns _diffSwitch on, the second turns it off.
  void Setup(std::int64_t value, const Primitive<std::int32_t>& diff) {
    // The template may lack this switch, hence the safe call. It depends on the value alone, so a
    // value of 0 turns it off even if a change was sent.
    SetStateSafe(_switch, value != 0);
    _diffSwitch->SetState(diff.IsSent());
    if (_currentValue) _currentValue->SetText(value);
    _diff->SetText(diff.Value());
    _color->SetState(SignStateOf(diff.Value()));
  }

 private:
  friend struct PlayerStatType;

  Ref<MultiSwitch> _switch;
  Ref<MultiSwitch> _diffSwitch;
  Ref<TextSetter> _currentValue;
  Ref<TextSetter> _diff;
  Ref<MultiSwitch> _color;  // takes a SignState
};

TYPE(PlayerStat, Component) {
  Field("_switch", &PlayerStat::_switch).Optional();
  Field("_diffSwitch", &PlayerStat::_diffSwitch);
  Field("_currentValue", &PlayerStat::_currentValue).Optional();
  Field("_diff", &PlayerStat::_diff);
  Field("_color", &PlayerStat::_color);
}
static const SwitchStates playerStatColor(typeid(PlayerStat), "_color", StatesOf<SignState>());

// Takes the player from a HeroIdProperty or a GuildMemberSlotProperty.
class PlayerStatistics : public RefreshedOn<Collectable, Guilds, PlayersInfo> {
  friend struct PlayerStatisticsType;

  // Two kinds of property can arrive, so the type is found out at run time. Null or another kind
  // changes nothing, and the former player stays.
  void OnPropertyChanged(Ref<PropertyBase> property) {
    if (const auto* hero = dynamic_cast<HeroIdProperty*>(property.Get())) {
      _heroId = hero->Value();
    } else if (const auto* slot = dynamic_cast<GuildMemberSlotProperty*>(property.Get())) {
      // A slot without a member returns before the id is touched, so the numbers of the former
      // player remain.
      if (!slot->Value() || !slot->Value()->GuildMember) return;
      _heroId = slot->Value()->GuildMember->Id;
    } else {
      return;
    }
    Refresh();
  }

  void Refresh() override {
    if (_heroId == 0) return;
    const Root& root = Live();
    // All three records are assigned on each run, with null for those not found. Show therefore
    // can't mix in a record of the player shown before.
    _guildMember = root.Guilds ? root.Guilds->FindGuildMember(_heroId) : nullptr;
    _playerInfo = FindPlayerInfo(_heroId);
    _player = _heroId == MyPlayerId() ? root.Player : nullptr;
    Show();
  }

  // Goes from the player's own record to the guild member to the player info. The IsSent tests let
  // a record without a level give way to the next: if the guild member's level wasn't sent and the
  // player info says 12, the result is 12. The last record has no such test, and without it the
  // level is 0.
  std::int32_t Level() const {
    if (_player && _player->Level.IsSent()) return _player->Level.Value();
    if (_guildMember && _guildMember->Level.IsSent()) return _guildMember->Level.Value();
    return _playerInfo ? _playerInfo->Level.Value() : 0;
  }

  void Show() {
    // The same order of preference as in Level().
    const std::initializer_list<const Bridge*> records{_player.get(), _guildMember.get(), _playerInfo.get()};
    const Bridge* known = nullptr;
    std::shared_ptr<PlayerStatisticsData> stats;
    for (const Bridge* record : records) {
      // The first record that exists and the first statistics found are chosen separately. If the
      // player's own record has no statistics but the guild member has, the totals come from the
      // former and the changes from the latter.
      if (known == nullptr) known = record;
      if (!stats) stats = PlayerExtensions::GetStats(record);
    }
    // An empty record takes the place of missing statistics, so the rows below need no null check
    // for it.
    if (!stats) stats = std::make_shared<PlayerStatisticsData>();
    if (_lvl) _lvl->Setup(Level(), stats->Level);
    if (_linePoints) _linePoints->Setup(PlayerExtensions::GoalsCount(known), stats->LinePoints);
    if (_cardPoints) _cardPoints->Setup(PlayerExtensions::CollectiblePointsTotal(known), stats->CardPoints);
    // The current activity is itself part of the statistics, so no record is asked for a total as
    // in the rows above.
    if (_activity) _activity->Setup(stats->Activity.Value(), stats->ActivityDiff);
  }

  Ref<PlayerStat> _lvl;
  Ref<PlayerStat> _linePoints;
  Ref<PlayerStat> _cardPoints;
  Ref<PlayerStat> _activity;

  std::int64_t _heroId = 0;
  std::shared_ptr<GuildMember> _guildMember;
  std::shared_ptr<PlayerInfo> _playerInfo;
  std::shared_ptr<Player> _player;
};

// A template may show any selection of the four rows, which is why Show tests each one before
// filling it.
TYPE(PlayerStatistics, Collectable) {
  Field("_lvl", &PlayerStatistics::_lvl).Optional();
  Field("_linePoints", &PlayerStatistics::_linePoints).Optional();
  Field("_cardPoints", &PlayerStatistics::_cardPoints).Optional();
  Field("_activity", &PlayerStatistics::_activity).Optional();
  Handler("OnPropertyChanged", &PlayerStatistics::OnPropertyChanged);
}

}  // namespace Zemlo
