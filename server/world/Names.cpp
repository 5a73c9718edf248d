/*
 * Supplies invented people, guild names and mottos from fixed tables. People and mottos are drawn
 * from the caller's Random, so each call moves the generator on and the order of calls decides the
 * result. Guild names use no randomness and follow from the number alone.
 */
#include "server/world/Names.h"

#include <fmt/format.h>

namespace Server {

namespace {

struct CountryNames {
  const char* Country;
  std::vector<const char*> Names;
};

// PickPerson draws the country first and then a name from that row, so the length of a row does
// not change how often its country comes up.
const std::vector<CountryNames> NamesByCountry = {
    {"PL", {"Kasia", "Zbyszek", "Gośka", "Łukasz", "Wojtek", "Agnieszka", "Żaneta", "Staszek", "Hania", "Bartek"}},
    {"US", {"Maya", "Tyler", "Brooke", "Logan", "Harper", "Wyatt", "Savannah", "Caleb", "Riley", "Dexter"}},
    {"GB", {"Poppy", "Alfie", "Imogen", "Rupert", "Nell", "Angus", "Tilly", "Callum", "Maisie", "Rhys"}},
    {"DE", {"Jürgen", "Anneke", "Lutz", "Greta", "Uwe", "Käthe", "Moritz", "Silke", "Till", "Frieda"}},
    {"FR", {"Élodie", "Théo", "Margaux", "Gaspard", "Chloé", "Bastien", "Inès", "Loïc", "Manon", "Rémi"}},
    {"BR", {"Thiago", "Luana", "João", "Bia", "Caíque", "Yara", "Davi", "Rafaela", "Zeca", "Nina"}},
    {"UA", {"Оксана", "Тарас", "Соломія", "Богдан", "Леся", "Остап", "Мар'яна", "Назар", "Зоряна", "Юрко"}},
    {"ES", {"Iñaki", "Lucía", "Nacho", "Begoña", "Pau", "Rocío", "Quique", "Itziar", "Álex", "Carmen"}},
    {"JP", {"Haruka", "Ren", "Yuzu", "Sota", "Mio", "Kenta", "Aoi", "Riku", "Hina", "Taiga"}},
    {"TR", {"Elif", "Emre", "Defne", "Kerem", "Zeynep", "Ozan", "İpek", "Barış", "Selin", "Çağla"}},
};

const std::vector<const char*> Nicknames = {"Thunder", "Lucky",  "Captain", "Silent", "Rocket", "Sunny",  "Iron",
                                            "Wild",    "Doctor", "Mad",     "Happy",  "Turbo",  "Little", "Grand"};

// The position is the guild's number, so inserting or moving an entry renames guilds. The entries
// must differ from each other, or PickGuildName would return the same name for two numbers.
const std::vector<const char*> GuildNames = {
    "Northern Foxes",    "Last Minute Heroes", "Würfelbande",      "Crimson Comets",    "Wandering Foxes",
    "Team Thunderstorm", "Les Renards Roux",   "Harbour Badgers",  "Midnight Lanterns", "Three of a Kind",
    "Os Trovões",        "Lucky Horseshoe",    "Golden Kickers",   "Вечірні Леви",      "The Night Shift",
    "Old Mill Rovers",   "Grandma's Army",     "Dragon Bakery",    "Los Tres Dados",    "Paper Tigers",
    "Wilki z Lasu",      "Kawa i Kości",       "Sunday Legends",   "Lighthouse Crew",   "Yıldız Avcıları",
    "Roaring Teapots",   "Castle Hill",        "The Unbeatables",  "Nordwind",          "Fortuna 1907",
    "Sakura Strikers",   "Bridge Keepers",     "Stormy Kickers",   "No Sleep Club",     "Złote Smoki",
    "River Pirates",     "Full House",         "Los Cometas",      "Silver Badgers",    "Blue Bicycles",
    "Étoile du Soir",    "Wild Geese",         "Bad Luck Removed", "Iron Umbrellas",    "Mountain Goats",
    "Quiet Riot Team",   "Dice and Easy",      "Moonlight United"};

const std::vector<const char*> Mottos = {
    "Every line counts. So does every coffee break.",
    "We roll together or not at all.",
    "Friendly, loud, usually awake. Newcomers welcome!",
    "Save your energy for the last two lines.",
    "No stress, much luck.",
    "Gramy codziennie, śmiejemy się częściej.",
    "Three dice, one heart.",
    "Ask in chat, somebody always answers.",
};

}  // namespace

PersonName PickPerson(Random& random) {
  const CountryNames& origin = random.Pick(NamesByCountry);
  std::string name = random.Pick(origin.Names);
  // Nickname and number are decided independently, so "Lucky Maya42" can carry both. A nickname or
  // number is drawn only when its chance succeeds, so the count of draws varies from person to
  // person.
  if (random.Chance(0.3)) name = fmt::format("{} {}", random.Pick(Nicknames), name);
  if (random.Chance(0.35)) name += std::to_string(random.Between(7, 99));
  return {name, origin.Country};
}

std::string PickGuildName(std::size_t number) {
  // The list holds 48 names and is reused with a counter once it runs out. Number 4 gives
  // "Wandering Foxes", 52 gives "Wandering Foxes 2" and 100 gives "Wandering Foxes 3", from 100 %
  // 48 = 4 and 100 / 48 + 1 = 3.
  const std::string name = GuildNames[number % GuildNames.size()];
  return number < GuildNames.size() ? name : fmt::format("{} {}", name, number / GuildNames.size() + 1);
}

std::string PickMotto(Random& random) {
  return random.Pick(Mottos);
}

}  // namespace Server
