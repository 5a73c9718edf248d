#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

#include "engine/scene/Component.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/league/LeaguePreview.h"
#include "game/model/league/LeagueRanking.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine
namespace Halvik {
class MultiSwitch;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class GuildCountryFlag;
class TeamColors;

namespace Abstracts {
class GuildBanner;
}

// Whether a guild with this place is going to be promoted or demoted.
class DivisionChangeIcon : public Component {
 public:
  enum class Change { None, Stays, Promoted, Demoted };

  void Setup(std::int32_t division, std::int32_t position);
  static Change ChangeOf(std::int32_t division, std::int32_t position);

 private:
  friend struct DivisionChangeIconType;

  Ref<MultiSwitch> _switch;
};

// Names the columns of the league table.
class SeasonRankingHeading : public Component {
  friend struct SeasonRankingHeadingType;

  void OnEnable() override;

  Ref<MultiSwitch> _battlesWonCountSwitch;
  Ref<MultiSwitch> _wonLinesIconSwitch;
};

// A guild in the league table. A tap shows the reward for the place.
class SeasonRankingSlot : public Component {
 public:
  using Position = std::shared_ptr<LeagueRankingPosition>;

  // `guild` and `position` may be null.
  void Setup(const std::shared_ptr<Guild>& guild, bool isMine, const Position& position,
             std::function<void(std::int32_t place)> onRewardsShowed);
  void DisableRewardsTooltip(std::int32_t slotNo);  // unless it is this place

 private:
  friend struct SeasonRankingSlotType;

  void SetupReward(std::int32_t division, const Position& position);
  void ToggleRewardInfo();

  Ref<TextSetter> _place;
  Ref<TextSetter> _battlesDoneCount;
  Ref<TextSetter> _linesWonCount;
  Ref<TextSetter> _battlesWonCount;
  Ref<Label> _guildName;
  Ref<MultiSwitch> _mySlot;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<Image> _countryFlag;
  Ref<MultiSwitch> _rewardInfo;
  Ref<Slots> _rewards;
  Ref<MultiSwitch> _rewardsIconSwitch;  // 0: no reward, or the place up to 4
  Ref<MultiSwitch> _battlesWonCountSwitch;
  Ref<MultiSwitch> _wonLinesIconSwitch;
  Ref<DivisionChangeIcon> _divisionChange;

  std::int32_t _no = 0;
  std::function<void(std::int32_t place)> _onRewardsShowed;
};

// A day of the calendar, with the battle of the player's guild.
class SeasonDayInfoSlot : public Component {
 public:
  enum class DayDiff { BigDifference, Yesterday, Today, Tomorrow };

  void Setup(std::optional<Day> day, const LeaguePreview::Battle& battle, std::function<void()> onTap);
  void MarkSelected(bool selected);
  const std::optional<Day>& Date() const { return _day; }

 private:
  friend struct SeasonDayInfoSlotType;

  void ShowBattle(const LeaguePreview::Battle& battle);
  void OnTap();

  Ref<Label> _date;
  Ref<Label> _score1;
  Ref<Label> _score2;
  Ref<Label> _hour;
  Ref<MultiSwitch> _dateSwitch;  // takes a DayDiff
  Ref<MultiSwitch> _current;
  Ref<Abstracts::GuildBanner> _guildBanner1;
  Ref<Abstracts::GuildBanner> _guildBanner2;

  std::optional<Day> _day;
  std::function<void()> _onTap;
};

// A battle of the league.
class ScheduledBattleSlot : public Component {
 public:
  void Setup(const LeaguePreview::Battle& battle, std::int64_t myGuildId);

 private:
  friend struct ScheduledBattleSlotType;

  void ShowBattle();

  Ref<Label> _guildName1;
  Ref<Label> _guildName2;
  Ref<Label> _score1;
  Ref<Label> _score2;
  Ref<TextSetter> _time;
  Ref<MultiSwitch> _switch;  // 1: it has started
  Ref<MultiSwitch> _myBattleSwitch;
  Ref<MultiSwitch> _enterBattle;  // 1: there is something to see
  Ref<Abstracts::GuildBanner> _guildBanner1;
  Ref<Abstracts::GuildBanner> _guildBanner2;
  Ref<GuildCountryFlag> _flag1;
  Ref<GuildCountryFlag> _flag2;
  Ref<TeamColors> _colors;

  std::int64_t _battleId = 0;
};

}  // namespace Zemlo
