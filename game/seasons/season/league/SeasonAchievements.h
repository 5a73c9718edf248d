/*
 * Declares the list of a guild's past seasons and its two kinds of row. Both rows derive from
 * SeasonAchievementsSlotBase, so the list fills them through the same virtual Setup, while
 * MyGuildSeasons supplies the data from the guild's history.
 */
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/guilds/GuildsHistory.h"

namespace Halvik {
class AssetImage;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class GuildAchievementSlot;

using GuildTrophies = std::vector<std::shared_ptr<GuildHistoryTrophy>>;

// A past season of a guild.
class SeasonAchievementsSlotBase : public Component {
 public:
  virtual void Setup(std::int32_t seasonNo, std::int32_t divisionNo, const GuildTrophies& trophies);

 private:
  friend struct SeasonAchievementsSlotBaseType;

  Ref<TextSetter> _seasonNo;
  Ref<AssetImage> _divisionIcon;
};

// A season without trophies. The inherited Setup is enough, and the class exists to give the row a
// type of its own.
class SeasonAchievementsEmptySlot : public SeasonAchievementsSlotBase {};

// A season in which the guild has won a trophy.
class SeasonAchievementsSlot : public SeasonAchievementsSlotBase {
 public:
  void Setup(std::int32_t seasonNo, std::int32_t divisionNo, const GuildTrophies& trophies) override;

 private:
  friend struct SeasonAchievementsSlotType;

  Ref<GuildAchievementSlot> _seasonTrophy;
  Ref<GuildAchievementSlot> _zoneTrophy;
  Ref<GuildAchievementSlot> _globalTrophy;
};

// One row for each division, in the order given. `divisions` must hold no null entries.
class SeasonAchievementsSlots : public SlotsWithDifferentTemplates {
 public:
  using Divisions = std::vector<std::shared_ptr<GuildDivision>>;

  void Setup(const std::map<std::int32_t, GuildTrophies>& trophiesBySeason, const Divisions& divisions);

 private:
  friend struct SeasonAchievementsSlotsType;

  // Both templates are held as the base class, so that one expression can choose between them.
  Ref<SeasonAchievementsSlotBase> _slot;
  Ref<SeasonAchievementsSlotBase> _emptySlot;
};

// The past seasons of the player's guild.
class MyGuildSeasons : public RefreshedOn<Component, GuildsHistory> {
 protected:
  void OnEnable() override;

 private:
  friend struct MyGuildSeasonsType;
  void Refresh() override;

  Ref<SeasonAchievementsSlots> _seasons;
  // May be absent. State 1 means that there is at least one season to show.
  Ref<MultiSwitch> _hasSeasons;
};

}  // namespace Zemlo
