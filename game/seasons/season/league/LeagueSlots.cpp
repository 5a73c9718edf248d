/*
 * Fills the rows of the league's screens: the guild table, the days of the calendar and the
 * scheduled battles. A panel passes model objects, which may be null, to a slot's Setup, and the
 * slot keeps just what its tap needs, such as a place, a callback or a battle id. Table rows
 * report an opened reward through their callback, so that the owner can close the rewards of the
 * others. Times are compared with the current time during Setup, so a slot does not change by
 * itself when a battle begins.
 */
#include "game/seasons/season/league/LeagueSlots.h"

#include <algorithm>

#include "engine/controls/ScrollView.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/layout/Positioning.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/config/StaticData.h"
#include "game/config/season/RankingRewards.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/home/battles/TeamColors.h"
#include "game/model/session/Setup.h"
#include "game/seasons/season/SeasonData.h"
#include "game/shell/contracts/configs/BattlePreviewPanelConfig.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/identity/CountryFlags.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/DateTexts.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

TYPE(DivisionChangeIcon, Component) {
  Field("_switch", &DivisionChangeIcon::_switch);
}
TYPE(SeasonRankingHeading, Component) {
  Field("_battlesWonCountSwitch", &SeasonRankingHeading::_battlesWonCountSwitch);
  Field("_wonLinesIconSwitch", &SeasonRankingHeading::_wonLinesIconSwitch);
}
TYPE(SeasonRankingSlot, Component) {
  Field("_place", &SeasonRankingSlot::_place);
  Field("_battlesDoneCount", &SeasonRankingSlot::_battlesDoneCount);
  Field("_linesWonCount", &SeasonRankingSlot::_linesWonCount);
  Field("_battlesWonCount", &SeasonRankingSlot::_battlesWonCount);
  Field("_guildName", &SeasonRankingSlot::_guildName);
  Field("_mySlot", &SeasonRankingSlot::_mySlot);
  Field("_guildBanner", &SeasonRankingSlot::_guildBanner);
  Field("_countryFlag", &SeasonRankingSlot::_countryFlag);
  // The optional fields may be absent from a layout, so the code reaches them through SetStateSafe
  // or after a test.
  Field("_rewardInfo", &SeasonRankingSlot::_rewardInfo).Optional();
  Field("_rewards", &SeasonRankingSlot::_rewards).Optional().ListOf<ItemSpawner>();
  Field("_rewardsIconSwitch", &SeasonRankingSlot::_rewardsIconSwitch).Optional();
  Field("_battlesWonCountSwitch", &SeasonRankingSlot::_battlesWonCountSwitch).Optional();
  Field("_wonLinesIconSwitch", &SeasonRankingSlot::_wonLinesIconSwitch).Optional();
  Field("_divisionChange", &SeasonRankingSlot::_divisionChange);
  Handler("ToggleRewardInfo", &SeasonRankingSlot::ToggleRewardInfo);
}
TYPE(SeasonDayInfoSlot, Component) {
  Field("_date", &SeasonDayInfoSlot::_date);
  Field("_score1", &SeasonDayInfoSlot::_score1);
  Field("_score2", &SeasonDayInfoSlot::_score2);
  Field("_hour", &SeasonDayInfoSlot::_hour);
  Field("_dateSwitch", &SeasonDayInfoSlot::_dateSwitch);
  Field("_current", &SeasonDayInfoSlot::_current);
  Field("_guildBanner1", &SeasonDayInfoSlot::_guildBanner1);
  Field("_guildBanner2", &SeasonDayInfoSlot::_guildBanner2);
  Handler("OnTap", &SeasonDayInfoSlot::OnTap);
}
static const SwitchStates seasonDayInfoSlotDateSwitch(typeid(SeasonDayInfoSlot), "_dateSwitch",
                                                      StatesOf<SeasonDayInfoSlot::DayDiff>());
TYPE(ScheduledBattleSlot, Component) {
  Field("_guildName1", &ScheduledBattleSlot::_guildName1);
  Field("_guildName2", &ScheduledBattleSlot::_guildName2);
  Field("_score1", &ScheduledBattleSlot::_score1);
  Field("_score2", &ScheduledBattleSlot::_score2);
  Field("_time", &ScheduledBattleSlot::_time);
  Field("_switch", &ScheduledBattleSlot::_switch);
  Field("_myBattleSwitch", &ScheduledBattleSlot::_myBattleSwitch);
  Field("_enterBattle", &ScheduledBattleSlot::_enterBattle);
  Field("_guildBanner1", &ScheduledBattleSlot::_guildBanner1);
  Field("_guildBanner2", &ScheduledBattleSlot::_guildBanner2);
  Field("_flag1", &ScheduledBattleSlot::_flag1);
  Field("_flag2", &ScheduledBattleSlot::_flag2);
  Field("_colors", &ScheduledBattleSlot::_colors);
  Handler("ShowBattle", &ScheduledBattleSlot::ShowBattle);
}

namespace {

// Places beyond this one share its icon.
constexpr std::int32_t LastPlaceWithOwnIcon = 4;

// A score that has not been sent gives an empty text, which keeps it apart from a real score of 0.
std::string ScoreText(const Primitive<std::int64_t>& score) {
  return score.IsSent() ? std::to_string(score.Value()) : "";
}

// Turns a local calendar day into a timestamp by adding the local distance from now to that day's
// noon. At 15:00 on the 3rd, the 5th gives now plus 45 hours. Noon leaves a margin on both sides:
// if the clocks change by an hour in between, the result is still on the same date.
std::int64_t NoonOf(Day day) {
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  return now + (day + std::chrono::hours(12) - ToLocalTime(now)).count();
}

// The heading and the rows both call this, so the columns and their titles follow the same two
// settings. The first switch is inverted: it takes state 1 while SeasonRankByTowers is off.
void ShowCountedThings(const Ref<MultiSwitch>& countsBattlesWon, const Ref<MultiSwitch>& linesIcon) {
  SetStateSafe(countsBattlesWon, !IsSettingOn(&StaticGameSettings::SeasonRankByTowers));
  SetStateSafe(linesIcon, IsSettingOn(&StaticGameSettings::ShowCrownAsLinesIcon));
}

// A battle that starts at this very second counts as begun.
bool HasBegun(const ScheduledBattle& battle) {
  return battle.StartTimestamp.Value() <= GameServices::GetCurrentTimestamp();
}

}  // namespace

void DivisionChangeIcon::Setup(std::int32_t division, std::int32_t position) {
  _switch->SetState(ChangeOf(division, position));
}

// Promotion is counted from the top and demotion from the bottom of a full division, whatever the
// number of guilds in it now. If a division held 10 guilds, with 2 promoted and 3 demoted, places
// 1 and 2 would give Promoted, 3 to 7 Stays, and 8 to 10 Demoted. A place below 1 means that the
// guild has none yet and gives None, as does a division without a setup.
DivisionChangeIcon::Change DivisionChangeIcon::ChangeOf(std::int32_t division, std::int32_t position) {
  const auto& setup = Live().Setup;
  const auto changes = setup ? setup->DivisionPromotionSetup : nullptr;
  const auto change = changes ? changes->Get(division) : nullptr;
  if (!change || position < 1) return Change::None;
  if (position <= change->PromoteCount) return Change::Promoted;
  return position > DivisionPromotion::GUILDS_IN_DIVISION - change->DemoteCount ? Change::Demoted : Change::Stays;
}

void SeasonRankingHeading::OnEnable() {
  ShowCountedThings(_battlesWonCountSwitch, _wonLinesIconSwitch);
}

void SeasonRankingSlot::Setup(const std::shared_ptr<Guild>& guild, bool isMine, const Position& position,
                              std::function<void(std::int32_t place)> onRewardsShowed) {
  _onRewardsShowed = std::move(onRewardsShowed);
  // Must be set before the division icon and the reward are set up, since both work from it. 0
  // stands for a guild without a position: its place is left blank and its division icon gets
  // None.
  _no = position ? position->Place : 0;
  _place->SetText(position ? std::to_string(_no) : "");
  _guildName->SetText(guild ? guild->Name.Value() : "");
  _mySlot->SetState(isMine);
  _guildBanner->Setup(guild ? guild->Id : 0, /*showCap=*/true, /*joinEnabled=*/false);
  _battlesWonCount->SetText(position ? position->BattlesWon : 0);
  _linesWonCount->SetText(position ? position->LinesWon : 0);
  _battlesDoneCount->SetText(position ? position->BattlesDone : 0);
  CountryFlags::Show(_countryFlag, guild ? guild->Country.Value() : "");
  const std::int32_t division = guild ? guild->Division.Value() : 0;
  _divisionChange->Setup(division, _no);
  SetupReward(division, position);
  ShowCountedThings(_battlesWonCountSwitch, _wonLinesIconSwitch);
}

// Expects _no to be that of the same position. The reward depends on the division, the place and
// the running season.
void SeasonRankingSlot::SetupReward(std::int32_t division, const Position& position) {
  const StaticData* data = GameServices::StaticData();
  const auto reward = data->StaticLeagueRewards->GetReward(division, _no, CurrentSeasonNo());
  // Setting a row up again closes its reward, so a refresh of the table also closes one that the
  // player has open.
  SetStateSafe(_rewardInfo, 0);
  if (_rewards) RebuildRewards(*_rewards, reward && reward->Reward ? reward->Reward->Get() : Configs());
  const std::int32_t rewardedPlaces = position ? data->GameSettings->SeasonRankingRewardsPlaces.Value() : 0;
  // With 10 rewarded places, place 3 gets icon 3, place 7 gets icon 4 and place 11 gets 0. Without
  // a position both numbers are 0, and the result is 0 too.
  SetStateSafe(_rewardsIconSwitch, _no <= rewardedPlaces ? std::min(_no, LastPlaceWithOwnIcon) : 0);
}

void SeasonRankingSlot::ToggleRewardInfo() {
  if (!_rewardInfo) return;
  // The comparison gives the new state: 1 if the reward was closed, 0 if it was open.
  _rewardInfo->SetState(_rewardInfo->State() == 0);
  // Reported on opening only. The owner answers by calling DisableRewardsTooltip on the rows with
  // this place, which leaves this row open and closes the others.
  if (_rewardInfo->State() == 1 && _onRewardsShowed) _onRewardsShowed(_no);
  Positioning::ScrollIntoView(Host().GetComponentInParent<ScrollView>(), &Host());
}

void SeasonRankingSlot::DisableRewardsTooltip(std::int32_t slotNo) {
  if (slotNo != _no) SetStateSafe(_rewardInfo, 0);
}

void SeasonDayInfoSlot::Setup(std::optional<Day> day, const LeaguePreview::Battle& battle,
                              std::function<void()> onTap) {
  _day = day;
  _onTap = std::move(onTap);
  const std::int32_t distance =
      day ? LeaguePreview::GetDaysDifference(*day, ToLocalTime(GameServices::GetCurrentTimestamp())) : 0;
  const bool isNear = day && distance >= -1 && distance <= 1;
  _date->SetText(day ? DateTexts::ShortDate(NoonOf(*day)) : "");
  // The cast relies on Yesterday, Today and Tomorrow being consecutive in DayDiff. Today is 2, so
  // a distance of -1 gives 1, Yesterday, and a distance of 1 gives 3, Tomorrow. Reordering the
  // enum would break this.
  _dateSwitch->SetState(isNear ? static_cast<DayDiff>(distance + static_cast<int>(DayDiff::Today))
                               : DayDiff::BigDifference);
  ShowBattle(battle);
}

void SeasonDayInfoSlot::ShowBattle(const LeaguePreview::Battle& battle) {
  // Open means that a battle exists and is still to come. The slot then shows the hour, and from
  // the start on the scores instead. A day without a battle shows neither, and its banners get
  // guild id 0.
  const bool isOpen = battle && !HasBegun(*battle);
  _hour->SetText(isOpen ? DateTexts::ShortTime(battle->StartTimestamp.Value()) : "");
  _score1->SetText(battle && !isOpen ? ScoreText(battle->Score1) : "");
  _score2->SetText(battle && !isOpen ? ScoreText(battle->Score2) : "");
  _guildBanner1->Setup(battle ? battle->GuildId1.Value() : 0, /*showCap=*/true, /*joinEnabled=*/false);
  _guildBanner2->Setup(battle ? battle->GuildId2.Value() : 0, /*showCap=*/true, /*joinEnabled=*/false);
}

void SeasonDayInfoSlot::MarkSelected(bool selected) {
  _current->SetState(selected);
}

void SeasonDayInfoSlot::OnTap() {
  if (_onTap) _onTap();
}

// A missing battle is shown with guild ids of 0 and without time or scores. BattleTeams decides
// which guild goes left and which right, so names, banners, flags and colours must all be taken
// from it.
void ScheduledBattleSlot::Setup(const LeaguePreview::Battle& battle, std::int64_t myGuildId) {
  const std::int64_t first = battle ? battle->GuildId1.Value() : 0, second = battle ? battle->GuildId2.Value() : 0;
  const auto show = [](const Team& team, Label& name, Abstracts::GuildBanner& banner, GuildCountryFlag& flag) {
    name.SetText(team.Name);
    banner.Setup(*team.Banner);
    flag.SetupCountry(team.CountryCode);
  };
  const BattleTeams teams(Team::OfGuild(first), Team::OfGuild(second), myGuildId);
  show(teams.Left, *_guildName1, *_guildBanner1, *_flag1);
  show(teams.Right, *_guildName2, *_guildBanner2, *_flag2);
  _colors->Show(teams);
  _myBattleSwitch->SetState(teams.Left.IsMine || teams.Right.IsMine);

  // Time and scores exclude each other here as well: the start time is shown before the battle,
  // the scores after it has begun.
  const bool hasBegun = battle && HasBegun(*battle);
  _switch->SetState(hasBegun);
  _score1->SetText(hasBegun ? ScoreText(battle->Score1) : "");
  _score2->SetText(hasBegun ? ScoreText(battle->Score2) : "");
  _time->SetText(battle && !hasBegun ? DateTexts::ShortTime(battle->StartTimestamp.Value()) : "");
  // An id of 0 means that there is no battle to open. The switch turns the entry off, and
  // ShowBattle ignores a tap that comes all the same.
  _battleId = battle ? battle->BattleId.Value() : 0;
  _enterBattle->SetState(_battleId != 0);
}

void ScheduledBattleSlot::ShowBattle() {
  if (_battleId == 0) return;
  PanelsManager::Show(PanelType::BattlePreview, std::make_shared<BattlePreviewPanelConfig>(_battleId));
}

}  // namespace Zemlo
