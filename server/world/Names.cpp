#include "server/world/Names.h"

#include <fmt/format.h>

namespace Server {

namespace {

struct Land {
  const char* Country;
  std::vector<const char*> Names;
};

const std::vector<Land> kLands = {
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

const std::vector<const char*> kNicknames = {"Thunder", "Lucky",  "Captain", "Silent", "Rocket", "Sunny",  "Iron",
                                             "Wild",    "Doctor", "Mad",     "Happy",  "Turbo",  "Little", "Grand"};

const std::vector<const char*> kGuildFirst = {"Northern",  "Crimson", "Golden", "Midnight",
                                              "Wandering", "Roaring", "Silver", "Stormy"};
const std::vector<const char*> kGuildSecond = {"Foxes", "Kickers", "Comets", "Lanterns", "Badgers", "Harbour"};

const std::vector<const char*> kMottos = {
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

PersonName PickPerson(Dice& dice) {
  const Land& land = dice.Pick(kLands);
  std::string name = dice.Pick(land.Names);
  if (dice.Chance(0.3)) name = fmt::format("{} {}", dice.Pick(kNicknames), name);
  if (dice.Chance(0.35)) name += std::to_string(dice.Between(7, 99));
  return {name, land.Country};
}

std::string PickGuild(std::size_t number) {
  std::size_t count = kGuildFirst.size() * kGuildSecond.size();
  std::string name = fmt::format("{} {}", kGuildFirst[number % kGuildFirst.size()],
                                 kGuildSecond[number / kGuildFirst.size() % kGuildSecond.size()]);
  return number < count ? name : fmt::format("{} {}", name, number / count + 1);
}

std::string PickMotto(Dice& dice) {
  return dice.Pick(kMottos);
}

}  // namespace Server
