/*
 * Sets a player's level, goals, collectible points and activity beside typical numbers of the
 * viewer's own guild. A HeroIdProperty brings the player's id. Refresh then looks up the player
 * and the guild, reduces the members to one value for each number with GetTeamMedian, and passes
 * four values to each GuildApplicationStat. That view writes them as texts with a sign state and
 * draws two bars, each split into an earlier and a recent part.
 */
#include <algorithm>

#include "engine/base/FunctionRef.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/LayoutElement.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayersCache.h"
#include "game/home/statistics/PlayerStatisticsData.h"
#include "game/home/statistics/SignState.h"
#include "game/model/Root.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/PlayerProperties.h"

// Compares a player who applies to the guild with its members.

namespace Zemlo {

class GuildApplicationStatValue : public Component {
 public:
  void Setup(std::int64_t value) {
    _value->SetText(value);
    _valueSwitch->SetState(SignStateOf(value));
  }

 private:
  friend struct GuildApplicationStatValueType;

  Ref<TextSetter> _value;
  Ref<MultiSwitch> _valueSwitch;  // takes a SignState
};

TYPE(GuildApplicationStatValue, Component) {
  Field("_value", &GuildApplicationStatValue::_value);
  Field("_valueSwitch", &GuildApplicationStatValue::_valueSwitch);
}
// Refers to the field by its name as a string, so renaming _valueSwitch needs a change here too.
static const SwitchStates guildApplicationStatValueValueSwitch(typeid(GuildApplicationStatValue), "_valueSwitch",
                                                               StatesOf<SignState>());

// Two bars on a common scale. The recent addition is a separate part of each, unless the number has fallen.
class GuildApplicationStat : public Component {
 public:
  void Setup(std::int64_t playerValue, std::int64_t playerAdd, std::int64_t guildValue, std::int64_t guildAdd) {
    _playerValue->Setup(playerValue);
    _playerAdd->Setup(playerAdd);
    _guildValue->Setup(guildValue);
    _guildAdd->Setup(guildAdd);

    // Player and guild share the sum as their scale, so the longer bar belongs to the larger
    // value. With 30 for the player and 10 for the guild, the scale is 40 and the bars take 3/4
    // and 1/4 of their parents' widths. The lower limit of 1 prevents a division by zero when both
    // are 0.
    const float scale = static_cast<float>(std::max<std::int64_t>(playerValue + guildValue, 1));
    const auto setWidth = [&](const Ref<LayoutElement>& part, std::int64_t value) {
      // The width is a share of the parent's width at this moment. If the parent is resized later,
      // the part keeps its preferred width until the next Setup. A part without a parent gets 0.
      const SceneObject* bar = part->Host().Parent();
      part->SetPreferredWidth(bar == nullptr ? 0 : bar->Rect().Size().X * static_cast<float>(value) / scale);
    };
    const auto setWidths = [&](const auto& before, const auto& recent, std::int64_t value, std::int64_t change) {
      // Keeps the recent part between 0 and the value, so that both parts together make up the
      // value. For a value of 10, a change of 3 gives 7 and 3, a change of -2 gives 10 and 0, and
      // a change of 15 gives 0 and 10. The inner max is needed for a negative value, because
      // std::clamp must not get an upper limit below the lower one.
      const std::int64_t added = std::clamp<std::int64_t>(change, 0, std::max<std::int64_t>(value, 0));
      setWidth(before, value - added);
      setWidth(recent, added);
    };
    setWidths(_playerValueLayout, _playerAddLayout, playerValue, playerAdd);
    setWidths(_guildValueLayout, _guildAddLayout, guildValue, guildAdd);
  }

 private:
  friend struct GuildApplicationStatType;

  Ref<GuildApplicationStatValue> _playerValue;
  Ref<GuildApplicationStatValue> _playerAdd;
  Ref<GuildApplicationStatValue> _guildValue;
  Ref<GuildApplicationStatValue> _guildAdd;
  Ref<LayoutElement> _playerValueLayout;
  Ref<LayoutElement> _playerAddLayout;
  Ref<LayoutElement> _guildValueLayout;
  Ref<LayoutElement> _guildAddLayout;
};

TYPE(GuildApplicationStat, Component) {
  Field("_playerValue", &GuildApplicationStat::_playerValue);
  Field("_playerAdd", &GuildApplicationStat::_playerAdd);
  Field("_guildValue", &GuildApplicationStat::_guildValue);
  Field("_guildAdd", &GuildApplicationStat::_guildAdd);
  Field("_playerValueLayout", &GuildApplicationStat::_playerValueLayout);
  Field("_playerAddLayout", &GuildApplicationStat::_playerAddLayout);
  Field("_guildValueLayout", &GuildApplicationStat::_guildValueLayout);
  Field("_guildAddLayout", &GuildApplicationStat::_guildAddLayout);
}

namespace {

// A typical value of the guild's members, without bots. With an odd number of members, it is the mean of the one in the
// middle and the next weaker one.
std::int64_t GetTeamMedian(const Guild* guild, FunctionRef<std::int64_t(const GuildMember&)> valueOf) {
  // The result is 0 without a guild or a member list, and also further down if only bots remain,
  // so callers need no check of their own.
  if (guild == nullptr || !guild->Members) return 0;
  std::vector<std::int64_t> values;
  for (const auto& member : guild->Members->GetMembers(/*botsAtTheEnd=*/false)) {
    // Bots are told by an id of 0 or less. Leaving them out here keeps them from shifting the
    // middle.
    if (member->Id > 0) values.push_back(valueOf(*member));
  }
  if (values.empty()) return 0;
  // From high to low, so a larger index means a weaker value. Thus 9, 7, 4, 2 gives values[2] = 4,
  // and 9, 5, 2 gives (5 + 2) / 2 = 3, as integer division drops the remainder.
  std::ranges::sort(values, std::greater());
  const std::size_t middle = values.size() / 2;
  if (values.size() % 2 == 0) return values[middle];
  return (values[middle] + (middle + 1 < values.size() ? values[middle + 1] : 0)) / 2;
}

// The pointer to member lets one function read any of the statistics. A record without statistics
// gives 0, which callers can't tell from a number that hasn't changed.
std::int64_t ChangeOf(const Bridge* player, Primitive<std::int32_t> PlayerStatisticsData::* number) {
  const auto stats = PlayerExtensions::GetStats(player);
  return stats ? ((*stats).*number).Value() : 0;
}

}  // namespace

// Keeps the id of the last property, so that Refresh can run again without a new one.
class GuildApplicationStats : public RefreshedOn<Collectable, Guilds, PlayersInfo> {
  friend struct GuildApplicationStatsType;
  using Stats = PlayerStatisticsData;

  void OnPropertyChanged(Ref<HeroIdProperty> property) {
    // A null property leaves the id and the numbers shown as they were.
    if (!property) return;
    _heroId = property->Value();
    Refresh();
  }

  void Refresh() override {
    // An id of 0 means that no hero has been set yet, so there is nobody to compare.
    if (_heroId == 0) return;
    const auto player = FindPlayerInfo(_heroId);
    const auto guild = FindMyGuild();
    // Reduces the members' changes on their own. The result is the typical change, not the change
    // of the typical value, and the two may come from different members.
    const auto change = [&](Primitive<std::int32_t> Stats::* number) {
      return GetTeamMedian(guild.get(), [&](const GuildMember& member) { return ChangeOf(&member, number); });
    };
    // The order is the player's value and change, then the guild's value and change. An unknown
    // player gets level 0.
    _level->Setup(player ? player->Level.Value() : 0, ChangeOf(player.get(), &Stats::Level),
                  GetTeamMedian(guild.get(), [](const GuildMember& member) { return member.Level.Value(); }),
                  change(&Stats::Level));
    _score->Setup(PlayerExtensions::GoalsCount(player.get()), ChangeOf(player.get(), &Stats::LinePoints),
                  GetTeamMedian(guild.get(), [](const GuildMember& one) { return PlayerExtensions::GoalsCount(&one); }),
                  change(&Stats::LinePoints));
    const auto cards = [](const GuildMember& member) { return PlayerExtensions::CollectiblePointsTotal(&member); };
    _collectibles->Setup(PlayerExtensions::CollectiblePointsTotal(player.get()),
                         ChangeOf(player.get(), &Stats::CardPoints), GetTeamMedian(guild.get(), cards),
                         change(&Stats::CardPoints));
    // Activity has no total outside the statistics, so the value comes from there as well, and
    // ActivityDiff serves as its recent change.
    _activity->Setup(ChangeOf(player.get(), &Stats::Activity), ChangeOf(player.get(), &Stats::ActivityDiff),
                     change(&Stats::Activity), change(&Stats::ActivityDiff));
  }

  Ref<GuildApplicationStat> _level;
  Ref<GuildApplicationStat> _score;
  Ref<GuildApplicationStat> _collectibles;
  Ref<GuildApplicationStat> _activity;

  std::int64_t _heroId = 0;
};

TYPE(GuildApplicationStats, Collectable) {
  Field("_level", &GuildApplicationStats::_level);
  Field("_score", &GuildApplicationStats::_score);
  Field("_collectibles", &GuildApplicationStats::_collectibles);
  Field("_activity", &GuildApplicationStats::_activity);
  Handler("OnPropertyChanged", &GuildApplicationStats::OnPropertyChanged);
}

}  // namespace Zemlo
