#include "server/game/World.h"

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
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Fighter, Player, Side, Owner, Score, ShieldsBroken, ShieldsBrokenAt)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Battle, Id, Guild1, Guild2, Division, IsTournament, Day, Start,
                                                LineSeconds, Lines, Results, Points1, Points2, LastSum1, LastSum2,
                                                Changes, PlayedTo)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Fixture, Battle, Guild1, Guild2, Division, Day, Start, Points1, Points2,
                                                Lines1, Lines2, Done)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Season, Number, Start, End, Day, Fixtures)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(World, Seed, NextPlayer, NextGuild, NextId, Players, Guilds, Battles,
                                                Season, States)

Json Save(const World& world) {
  return world;
}

World Load(const Json& saved) {
  return saved.get<World>();
}

}  // namespace Server
