/*
 * Builds three kinds of trophy shelf for a player: the best trophy of each type, one type across
 * its seasons, and one season across the types. All three start from TrophiesOf(), which filters
 * the player's history by type. Where the player has no trophy, AddMissing() puts in an unowned
 * placeholder made from the reward for first place. A gap without such a reward is left out, so a
 * shelf can be shorter than the list of types or seasons.
 */
#include <set>

#include "game/model/Live.h"
#include "game/model/Root.h"
#include "game/model/session/Setup.h"
#include "game/seasons/season/SeasonData.h"
#include "game/seasons/tournaments/logic/TournamentsBattleLogicModule.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"
#include "game/seasons/tournaments/model/TournamentExtensions.h"
#include "game/seasons/tournaments/model/TournamentTags.h"

// The shelves of tournament trophies on a player's profile.

namespace Zemlo {

namespace {

// Stands for a trophy that the player could have won.
class MissingTournamentTrophy : public IHeroTrophy {
 public:
  // The reward may be null; the static trophy is then null too, and AddMissing() discards the
  // object.
  MissingTournamentTrophy(const StaticTournamentReward* reward, std::string tournamentType, std::int32_t seasonNo)
      : _name(TournamentTags::TrophyTooltip(std::move(tournamentType))),
        _seasonNo(seasonNo),
        _staticTrophy(reward == nullptr ? nullptr : reward->Trophy()) {}

  std::string Name() const override { return _name; }
  // Matches the place 1 with which the rewards are looked up: a placeholder shows what a winner
  // would get.
  std::int32_t Place() const override { return 1; }
  std::int32_t SeasonNo() const override { return _seasonNo; }
  std::shared_ptr<Zemlo::StaticTrophy> StaticTrophy() const override { return _staticTrophy; }
  bool Owned() const override { return false; }

 private:
  const std::string _name;
  const std::int32_t _seasonNo;
  const std::shared_ptr<Zemlo::StaticTrophy> _staticTrophy;
};

using Trophy = PlayerTournamentsHistory::Trophy;

// Also removes null trophies and those without a static tournament, so callers may use the entries
// without checking. A player without a history gets an empty list.
std::vector<Trophy> TrophiesOf(std::int64_t heroId, const std::string& type) {
  const auto history = TournamentsDataProvider::HistoryOf(heroId);
  std::vector<Trophy> trophies = history ? history->Trophies() : std::vector<Trophy>();
  std::erase_if(trophies, [&](const Trophy& trophy) {
    const auto tournament = trophy ? trophy->StaticTournament() : nullptr;
    return !tournament || tournament->Type.Value() != type;
  });
  return trophies;
}

void AddMissing(TournamentsBattleLogicModule::HeroTrophies& shelf, const StaticTournamentReward* reward,
                const std::string& type, std::int32_t seasonNo) {
  const auto trophy = std::make_shared<MissingTournamentTrophy>(reward, type, seasonNo);
  // The shelf takes no placeholder that lacks a static trophy.
  if (trophy->StaticTrophy()) shelf.push_back(trophy);
}

std::vector<std::string> TournamentTypes() {
  return SetupExtensions::GetTournamentTypes(Live().Setup.get());
}

}  // namespace

TournamentsBattleLogicModule::HeroTrophies TournamentsBattleLogicModule::GetHeroTrophiesByType(
    std::int64_t heroId) const {
  HeroTrophies shelf;
  const auto& rewards = TournamentsDataProvider::StaticTournamentRewards();
  for (const std::string& type : TournamentTypes()) {
    const std::vector<Trophy> trophies = TrophiesOf(heroId, type);
    // The lowest place wins, and among equal places the latest season, hence the minus. Second
    // place in season 5 and first places in seasons 3 and 4 give (2, -5), (1, -3) and (1, -4); the
    // smallest is (1, -4), the win in season 4.
    const auto best = std::ranges::min_element(
        trophies, {}, [](const Trophy& trophy) { return std::pair(trophy->Place(), -trophy->SeasonNo()); });
    if (best != trophies.end()) {
      shelf.push_back(*best);
    } else {
      // This shelf isn't tied to a season, so any first-place reward of the type will do, and the
      // placeholder takes its season from it.
      const auto reward = rewards.GetAny(type, 1);
      AddMissing(shelf, reward.get(), type, reward ? reward->SeasonNo : 0);
    }
  }
  return shelf;
}

TournamentsBattleLogicModule::HeroTrophies TournamentsBattleLogicModule::GetHeroTrophiesByType(
    std::int64_t heroId, const std::string& tournamentType) const {
  HeroTrophies shelf;
  const std::int32_t lastSeason = CurrentSeasonNo();
  const auto& rewards = TournamentsDataProvider::StaticTournamentRewards();
  const std::vector<Trophy> trophies = TrophiesOf(heroId, tournamentType);
  std::set<std::int32_t> seasons;  // those with a trophy
  for (const Trophy& trophy : trophies) seasons.insert(trophy->SeasonNo());
  // Adds the seasons of all rewards without looking at their type. A season that has no
  // first-place trophy for this type drops out later in AddMissing(). The set removes duplicates
  // and puts the shelf in ascending order of season.
  for (const auto& reward : rewards.GetAll()) seasons.insert(reward->SeasonNo);
  for (const std::int32_t season : seasons) {
    // Keeps seasons from 1 up to and including the current one: if that is 5, then 0 and 6 are
    // skipped, so rewards already known for a coming season don't show up as missed.
    if (season < 1 || season > lastSeason) continue;
    const auto own = std::ranges::find_if(trophies, [&](const Trophy& one) { return one->SeasonNo() == season; });
    if (own != trophies.end()) {
      shelf.push_back(*own);
    } else {
      AddMissing(shelf, rewards.Get(tournamentType, 1, season).get(), tournamentType, season);
    }
  }
  return shelf;
}

TournamentsBattleLogicModule::HeroTrophies TournamentsBattleLogicModule::GetHeroTrophiesBySeason(
    std::int64_t heroId, std::int32_t seasonNo) const {
  HeroTrophies shelf;
  const auto& rewards = TournamentsDataProvider::StaticTournamentRewards();
  for (const std::string& type : TournamentTypes()) {
    std::vector<Trophy> trophies = TrophiesOf(heroId, type);
    // With a single season left, the place alone decides below, and of equal places the first in
    // the history is taken.
    std::erase_if(trophies, [&](const Trophy& trophy) { return trophy->SeasonNo() != seasonNo; });
    const auto best = std::ranges::min_element(trophies, {}, [](const Trophy& trophy) { return trophy->Place(); });
    if (best != trophies.end()) {
      shelf.push_back(*best);
    } else {
      AddMissing(shelf, rewards.Get(type, 1, seasonNo).get(), type, seasonNo);
    }
  }
  return shelf;
}

}  // namespace Zemlo
