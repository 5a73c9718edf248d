/*
 * Converts the world to JSON and back, either whole or as a record of differences. RecordChanges
 * compares the current world with a saved copy, brings that copy up to date and returns what
 * differed; ApplyChanges replays such records, oldest first, on a loaded snapshot. Both rely on
 * the same keys and on [id, entity] pairs, so they have to be changed together. A minor change
 * updates the copy without being recorded, and reaches the disk with the entity's next significant
 * change or the next snapshot.
 */
#include "server/game/World.h"

#include <algorithm>

namespace Server {

// A field that is missing from the file keeps its default value.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SeasonPass, Points, Taken, PremiumTaken, FinalsTaken,
                                                PremiumFinalsTaken, PremiumUntil)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Player, Id, Name, Country, Language, Info, Logins, Joined, LastSeen,
                                                Guild, KickedFrom, GuildsLeft, Level, LevelSince, Xp, XpSafeUntil,
                                                Energy, EnergySince, Shields, ShieldsBroken, Gems, Coins,
                                                SkirmishEnergy, AvatarSince, Skin, Frame, Platforms, Pass, Items,
                                                DailyDay, DailyTaken, InTutorial, States)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Guild, Id, Name, Country, Description, Banner, Division, Open,
                                                RequiredLevel, Master, NextMessageToAllAt, Deputies, Members, States)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Fighter, Player, Side, Owner, Score, ShieldsBroken, ShieldsBrokenAt,
                                                Recipe, HasRolled)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Battle, Id, Guild1, Guild2, Division, IsTournament, Event, HasOvertime,
                                                Day, Start, LineSeconds, Lines, Results, Points1, Points2, LastSum1,
                                                LastSum2, Changes, PlayedTo, FirstChange)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Fixture, Battle, Guild1, Guild2, Division, Day, Start, Points1, Points2,
                                                Lines1, Lines2, Done)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Season, Number, Start, End, Day, Fixtures, CountsBattlesByGuild)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(World, Seed, NextPlayer, NextGuild, NextId, Players, Guilds, Battles,
                                                Season, States)

namespace {

// Returns [[id, entity], ...] for new and significantly changed entities, and [id, null] for erased ones. `isMinor` may
// modify the saved entity, which is overwritten afterwards.
template <class Entity, class IsMinor>
Json RecordEntityChanges(std::map<Int, Entity>& saved, const std::map<Int, Entity>& current, IsMinor isMinor) {
  Json changes = Json::array();
  for (const auto& [id, entity] : current) {
    // An existing entry is left alone here, so `old` still holds the earlier state for the
    // comparison.
    auto [old, isNew] = saved.try_emplace(id, entity);
    if (!isNew && old->second == entity) continue;
    if (isNew || !isMinor(old->second, entity)) changes.push_back(Json::array({id, entity}));
    // Minor changes are copied too, or they would be compared again on every call.
    old->second = entity;
  }
  // The loop has put every current id into `saved`, so equal sizes mean that nothing was erased.
  // With 1, 2, 3 saved and 2, 3, 4 current, `saved` now has four entries against three, and 1 is
  // recorded as null.
  if (saved.size() == current.size()) return changes;
  std::erase_if(saved, [&](const auto& entry) {
    bool erased = !current.contains(entry.first);
    if (erased) changes.push_back(Json::array({entry.first, nullptr}));
    return erased;
  });
  return changes;
}

// Entities are replaced whole, not merged, so a later record for the same id simply wins.
template <class Entity>
void ApplyEntityChanges(std::map<Int, Entity>& entities, const Json& changes) {
  for (const auto& change : changes) {
    if (change.at(1).is_null())
      entities.erase(change.at(0).get<Int>());
    else
      entities[change.at(0).get<Int>()] = change.at(1).get<Entity>();
  }
}

// Copies the fields that do not count into `old` and compares the rest, so a field added to Player
// is significant unless it is exempted here. LastSeen going from 100 to 160 is minor, but if Gems
// change too, the whole player is recorded.
bool IsMinorPlayerChange(Player& old, const Player& player) {
  old.LastSeen = player.LastSeen;
  if (player.IsBot()) {
    old.Shields = player.Shields;
    old.ShieldsBroken = player.ShieldsBroken;
  }
  return old == player;
}

// Closing a line is significant even between bots, because it hands out rewards that must not be given twice.
bool IsMinorBattleChange(const World& world, const Battle& old, const Battle& battle) {
  // Takes the line by value because it removes the bots from it. Fighters whose player no longer
  // exists are dropped like bots.
  auto humans = [&](std::vector<Fighter> line) {
    std::erase_if(line, [&](const Fighter& fighter) {
      auto player = world.Players.find(fighter.Player);
      return player == world.Players.end() || player->second.IsBot();
    });
    return line;
  };
  // Only results and lines are compared, so a change of Points1, Changes or PlayedTo alone is
  // minor. An added line is significant even if only bots fight on it, because the number of lines
  // differs.
  return old.Results == battle.Results &&
         std::ranges::equal(old.Lines, battle.Lines, [&](const auto& before, const auto& after) {
           return before == after || humans(before) == humans(after);
         });
}

}  // namespace

// A new field of World needs a line both here and in ApplyChanges. Seed has none, so only
// snapshots carry it.
Json RecordChanges(World& saved, const World& current) {
  Json changes = Json::object();
  auto recordValue = [&](const char* key, auto& old, const auto& value) {
    if (old != value) changes[key] = old = value;
  };
  auto recordList = [&](const char* key, Json list) {
    if (!list.empty()) changes[key] = std::move(list);
  };
  recordValue("NextPlayer", saved.NextPlayer, current.NextPlayer);
  recordValue("NextGuild", saved.NextGuild, current.NextGuild);
  recordValue("NextId", saved.NextId, current.NextId);
  recordValue("Season", saved.Season, current.Season);
  recordList("Players", RecordEntityChanges(saved.Players, current.Players, IsMinorPlayerChange));
  recordList("Guilds", RecordEntityChanges(saved.Guilds, current.Guilds, [](Guild&, const Guild&) { return false; }));
  // The reference wrapper keeps bind_front from copying the whole world.
  recordList("Battles", RecordEntityChanges(saved.Battles, current.Battles,
                                            std::bind_front(IsMinorBattleChange, std::cref(current))));
  recordList("States", saved.States.UpdateFrom(current.States));
  return changes;
}

// A key that is missing from the record means no change, so the counters fall back to their
// present values and the lists to empty ones.
void ApplyChanges(World& world, const Json& changes) {
  world.NextPlayer = changes.value("NextPlayer", world.NextPlayer);
  world.NextGuild = changes.value("NextGuild", world.NextGuild);
  world.NextId = changes.value("NextId", world.NextId);
  if (changes.contains("Season")) world.Season = changes["Season"].get<Season>();
  ApplyEntityChanges(world.Players, changes.value("Players", Json::array()));
  ApplyEntityChanges(world.Guilds, changes.value("Guilds", Json::array()));
  ApplyEntityChanges(world.Battles, changes.value("Battles", Json::array()));
  world.States.Load(changes.value("States", Json::object()));
}

Json Save(const World& world) {
  return world;
}

// Keys that World does not have, such as the "Format" that WorldStore adds, are ignored.
World Load(const Json& saved) {
  return saved.get<World>();
}

}  // namespace Server
