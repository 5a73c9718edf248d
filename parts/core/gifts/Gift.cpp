/*
 * Reads gifts from JSON and answers questions about them: which group they belong to, which
 * rewards they hold and how a battle looks to the player. The group comes from the first reward
 * type for losses and from Layout otherwise, and visibility depends on that group alone. Rewards
 * come from two sources, the three type and amount slots and the parallel item arrays. The battle
 * methods build on each other: sides decide which team is left, the left team decides which score
 * is left, and the result compares the two scores.
 */
#include "parts/core/gifts/Gift.h"

#include "framework/core/Services.h"
#include "framework/data/BoolConverter.h"
#include "framework/data/Json.h"
#include "parts/core/items/ItemConfig.h"

namespace Parts {

// The default name, GiftType, would clash with the enum.
TYPE_AS(GiftTable, Gift, Award) {
  // Each string is the key in the JSON and must match what the sender writes, while the C++ member
  // beside it can be renamed freely.
  Member("sender", &Gift::SenderId);
  Member("cnt", &Gift::Amount);
  Member("cnt2", &Gift::Amount2);
  Member("cnt3", &Gift::Amount3);
  Member("uncap_cnt", &Gift::UncappedAmount);
  Member("uncap_cnt2", &Gift::UncappedAmount2);
  Member("uncap_cnt3", &Gift::UncappedAmount3);
  Member("type", &Gift::Type);
  Member("type2", &Gift::Type2);
  Member("type3", &Gift::Type3);
  Member("items", &Gift::Items);
  Member("items_amount", &Gift::ItemsAmount);
  Member("mgt", &Gift::MountOverlayType);
  Member("mgtdays", &Gift::MountOverlayDaysDuration);
  Member("expts", &Gift::ExpirationTs);
  Member("details", &Gift::Details);
  Member("g1", &Gift::GuildId1);
  Member("g2", &Gift::GuildId2);
  Member("r1", &Gift::Score1);
  Member("r2", &Gift::Score2);
  Member("pg", &Gift::PlayerGuild);
  Member("season_day", &Gift::SeasonDay);
  Member("champion_id", &Gift::ChampionId);
  Member("champion_sc", &Gift::ChampionScore);
  Member("tank_id", &Gift::TankId);
  Member("tank_sc", &Gift::TankScore);
  Member("own_sc", &Gift::OwnChampionScore);
  Member("own_shc", &Gift::OwnTankScore);
  Member("layout", &Gift::Layout);
  Member("guild_id", &Gift::GuildId);
  Member("season_no", &Gift::SeasonNumber);
  Member("rank", &Gift::Rank);
  Member("champion_guild_id", &Gift::ChampionGuildId);
  Member("tank_guild_id", &Gift::TankGuildId);
  Member("seid", &Gift::StaticEventId);
  Member("win", &Gift::Promotion);
  Member("tournament_stage", &Gift::Stage);
  Member("place_no", &Gift::PlaceNo);
  Member("trophy_id", &Gift::RewardTrophyId);
  // Two similar keys: this one fills a string, while tournament_mode fills the TournamentType
  // enum.
  Member("battle_tournament_type", &Gift::BattleTournamentType);
  Member("tournament_mode", &Gift::TournamentType);
  Member("battle_id", &Gift::BattleId);
  Member("ht_id", &Gift::HitThreeEventId);
  Member("th", &Gift::MilestonePointsThreshold);
  Member("ht_pl", &Gift::HitThreeEventRankingPlace);
  Member("ht_sc", &Gift::HitThreeEventRankingScore);
  Member("stones_q", &Gift::StonesQualities);
  Member("sh_evade", &Gift::ShieldEvaded).Read<BoolConverter>();
  Member("side1", &Gift::Guild1Side);
  Member("side2", &Gift::Guild2Side);
  Member("cc", &Gift::PlayerCountryCode);
  Member("cc1", &Gift::Team1CountryCode);
  Member("cc2", &Gift::Team2CountryCode);
}

// Both skin keys write to the same members as items and items_amount, so the rest of the code
// needs to know only Items and ItemsAmount. Other keys must still go to Bridge, or its own
// handling of them would be bypassed.
void Gift::KeepUndeclared(std::string_view key, std::string_view json) {
  if (key == "skins") {
    FromJson(json, Items, Json::LogError);
  } else if (key == "skins_amount") {
    FromJson(json, ItemsAmount, Json::LogError);
  } else {
    Bridge::KeepUndeclared(key, json);
  }
}

// --- groups

GiftGroup Gift::GetGroup() const {
  // Only the first slot is checked, and a loss type wins over Layout: a gift with Type XpLost and
  // Layout Normal is in group XpLost.
  switch (Type.Value()) {
    case GiftType::XpLost:
      return GiftGroup::XpLost;
    case GiftType::ShLost:
      return GiftGroup::ShieldLost;
    case GiftType::XpProtect:
      return GiftGroup::XpProtect;
    case GiftType::ScLost:
      return GiftGroup::ScLost;
    default:
      return Layout.Value();
  }
}

// This is a list of what to show, so a new GiftGroup stays hidden until it is added here.
bool Gift::IsVisible(GiftGroup group) {
  using enum GiftGroup;
  // SeasonWrapped is missing: the home screen shows the season's summary, which would be lost if it was collected.
  static constexpr GiftGroup visible[] = {None,
                                          Normal,
                                          Battle,
                                          XpLost,
                                          ShieldLost,
                                          XpProtect,
                                          Facebook,
                                          ItemSent,
                                          CardDeck,
                                          BattleTournament,
                                          HitThreeEventMilestone,
                                          JokerCard,
                                          SeasonPass,
                                          Achievement,
                                          ScLost};
  return std::ranges::find(visible, group) != std::end(visible);
}

bool Gift::HasRewardToClaim() const {
  const GiftGroup group = GetGroup();
  return group != GiftGroup::None && group != GiftGroup::XpLost && group != GiftGroup::ShieldLost &&
         group != GiftGroup::XpProtect;
}

// --- rewards

std::function<ItemConfigs(const Gift&)> Gift::GetAllRewards;

bool Gift::HasAttackPoints() const {
  // One matching slot is enough, and the amounts play no part.
  return std::ranges::any_of(std::initializer_list<GiftType>{Type.Value(), Type2.Value(), Type3.Value()},
                             [](GiftType type) { return type == GiftType::Score || type == GiftType::SuperScore; });
}

ItemConfigs Gift::GetRewards() const {
  // The function must be set before rewards are displayed. Until then, each call logs an error and
  // returns an empty list.
  if (GetAllRewards) return GetAllRewards(*this);
  Services::Log()->Error("Gift.GetRewardItems() not implemented");
  return {};
}

std::vector<std::shared_ptr<ItemConfig>> Gift::GetItemRewards() const {
  std::vector<std::shared_ptr<ItemConfig>> rewards;
  if (!Items || !ItemsAmount) return rewards;
  // Ids and amounts are paired by position, so surplus entries in the longer array are ignored.
  const std::size_t count = std::min(Items->Value().size(), ItemsAmount->Value().size());
  for (std::size_t at = 0; at < count; ++at) {
    const std::uint64_t id = Items->Value()[at];
    // A zero id is skipped together with its amount, which keeps the later pairs aligned: ids 7,
    // 0, 9 with amounts 2, 5, 1 give 2 of item 7 and 1 of item 9.
    if (id != 0) rewards.push_back(std::make_shared<ItemConfig>(id, ItemsAmount->Value()[at]));
  }
  return rewards;
}

Gift::GiftRewardConfig::GiftRewardConfig(Parts::GiftType giftType, std::int64_t amount,
                                         std::optional<std::int64_t> uncappedAmount)
    : GiftType(giftType), Amount(amount), UncappedAmount(uncappedAmount) {
  // Keeps the rule that the optional is set only when it tells something new: 50 with uncapped 50
  // or 0 loses it, while 50 with uncapped 80 keeps 80.
  if (UncappedAmount == Amount || UncappedAmount == 0) UncappedAmount.reset();
}

std::vector<Gift::GiftRewardConfig> Gift::GetRewardConfigs() const {
  std::vector<GiftRewardConfig> configs;
  const auto add = [&](const auto& type, const auto& amount, const auto& uncapped) {
    // Empty slots are dropped, so a position in the result need not match the slot number: if only
    // slots 1 and 3 are filled, slot 3 ends up at index 1.
    if (type.Value() == GiftType::None || amount.Value() <= 0) return;
    configs.emplace_back(type.Value(), amount.Value(),
                         uncapped.IsSent() ? std::optional(uncapped.Value()) : std::nullopt);
  };
  add(Type, Amount, UncappedAmount);
  add(Type2, Amount2, UncappedAmount2);
  add(Type3, Amount3, UncappedAmount3);
  return configs;
}

// --- the battle from the player's perspective

namespace {

std::int64_t NumberOfCountry(const std::string& code) {
  std::int64_t number = 0;
  for (char letter : code) number += static_cast<unsigned char>(letter);
  return number;
}

}  // namespace

bool Gift::IsFromContinentalTournament() const {
  // Either both team codes or the player's own code is enough; a single team code is not.
  return (Team1CountryCode.IsSent() && Team2CountryCode.IsSent()) || PlayerCountryCode.IsSent();
}

bool Gift::IsCountry(const Primitive<std::string>& code, const Primitive<std::string>& otherCode) const {
  // A lone team code does not make a country battle; the other team's code or the player's must
  // have been sent too. Otherwise the team falls back to its guild id.
  return !code.Value().empty() && (otherCode.IsSent() || PlayerCountryCode.IsSent());
}

std::int64_t Gift::FirstTeam() const {
  return IsCountry(Team1CountryCode, Team2CountryCode) ? NumberOfCountry(Team1CountryCode.Value()) : GuildId1;
}
std::int64_t Gift::SecondTeam() const {
  return IsCountry(Team2CountryCode, Team1CountryCode) ? NumberOfCountry(Team2CountryCode.Value()) : GuildId2;
}

BattleGuildSide Gift::GetGuild1Side(std::optional<std::int64_t> myGuildId) const {
  // The sent sides are used only as a pair. With one missing, both methods work the sides out from
  // myGuildId, so the two teams still get opposite sides.
  if (Guild1Side.IsSent() && Guild2Side.IsSent()) return Guild1Side.Value();
  return SwapSides(myGuildId) ? BattleGuildSide::Right : BattleGuildSide::Left;
}
BattleGuildSide Gift::GetGuild2Side(std::optional<std::int64_t> myGuildId) const {
  if (Guild1Side.IsSent() && Guild2Side.IsSent()) return Guild2Side.Value();
  return SwapSides(myGuildId) ? BattleGuildSide::Left : BattleGuildSide::Right;
}

std::int64_t Gift::GetGuild1(std::optional<std::int64_t> myGuildId) const {
  // Returns the team on the left, not the one stored first: if the first team is on the right,
  // this is the second team. GetGuild2 returns the team on the right in the same way.
  return GetGuild1Side(myGuildId) == BattleGuildSide::Left ? FirstTeam() : SecondTeam();
}
std::int64_t Gift::GetGuild2(std::optional<std::int64_t> myGuildId) const {
  return GetGuild2Side(myGuildId) == BattleGuildSide::Left ? FirstTeam() : SecondTeam();
}

std::int64_t Gift::GetScore1(std::optional<std::int64_t> myGuildId) const {
  // The home side test compares with GuildId1, which a country number would not be expected to
  // match. For continental tournaments the scores therefore keep their stored order, with Score1
  // on the left.
  return IsFromContinentalTournament() || IsGuild1HomeSide(myGuildId) ? Score1 : Score2;
}
std::int64_t Gift::GetScore2(std::optional<std::int64_t> myGuildId) const {
  return !IsFromContinentalTournament() && IsGuild2HomeSide(myGuildId) ? Score1 : Score2;
}

// Country numbers can collide, so countries are compared by code.
bool Gift::IsLeftTeamMine(std::int64_t myGuildId) const {
  const bool isFirst = GetGuild1Side(myGuildId) == BattleGuildSide::Left;
  const bool isCountry =
      isFirst ? IsCountry(Team1CountryCode, Team2CountryCode) : IsCountry(Team2CountryCode, Team1CountryCode);
  // Without the player's country code there is nothing to compare, so the check falls through to
  // the guild ids.
  if (isCountry && PlayerCountryCode.IsSent()) {
    return PlayerCountryCode.Value() == (isFirst ? Team1CountryCode : Team2CountryCode).Value();
  }
  return myGuildId == GetGuild1(myGuildId);
}

BattleResult Gift::GetBattleResult(std::int64_t myGuildId) const {
  const std::int64_t left = GetScore1(myGuildId);
  const std::int64_t right = GetScore2(myGuildId);
  if (left == right) return BattleResult::Draw;
  // The player must belong to one of the two teams, because whoever is not on the left is judged
  // as the right team. Example without sent sides or countries: guilds 10 and 20 score 3 and 5,
  // and the player is in 20. Guild 20 moves to the left with its 5 points, 5 > 3 is true and the
  // left team is the player's, so the result is Won.
  return (left > right) == IsLeftTeamMine(myGuildId) ? BattleResult::Won : BattleResult::Lost;
}

}  // namespace Parts
