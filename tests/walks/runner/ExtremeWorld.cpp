#include "tests/walks/runner/ExtremeWorld.h"

#include <string_view>

#include "server/base/Text.h"

namespace Walks {
namespace {

using Server::Int;

// Each text has the greatest length allowed: 20 letters for players, 24 for guilds and 200 for mottos.
constexpr std::string_view PlayerNames[] = {"Maksymilian Wąsowicz", "Wilhelmina Hohenlohe", "Святослава Мироненко",
                                            "Wojciechowska Monika", "عبد الرحمن بن عبدالل", "🐉🔥 Dragon Master 🔥🐉",
                                            "MAMMOTH WOMAN WARSAW"};
constexpr std::string_view GuildNames[] = {"Mammoth Warriors Warmond", "Wędrujący Mistrzowie Moc",
                                           "Громовержці Святогорська"};
constexpr std::string_view Motto =
    "We roll together or not at all, from the very first line of the morning to the last penalty of the night, and "
    "whoever forgets to spend the energy brings coffee and cake for all thirty members tomorrow";

constexpr Int NineDigits = 987'654'321;
constexpr Int ScoreOfFighter = 12'345'678;  // those of a whole team have nine digits

template <std::size_t Count>
std::string Choose(const std::string_view (&texts)[Count], Int id) {
  return std::string(texts[static_cast<std::size_t>(id) % Count]);
}

// A name that the walk has chosen stays recognisable, since the walk may search for it.
std::string FillUp(const std::string& chosen, std::size_t length) {
  constexpr std::string_view End = "-Wintermountainfordshire";
  return chosen.size() >= length ? chosen : chosen + std::string(End.substr(0, length - chosen.size()));
}

}  // namespace

// Each player has another name, since the server accepts none twice.
std::string LongestName(Int player) {
  const std::string id = std::to_string(player);
  return Server::Truncate(Choose(PlayerNames, player), 20 - id.size()) + id;
}

void EnlargeNumbers(Server::World& world) {
  for (auto& [id, player] : world.Players) {
    if (player.IsBot()) player.ShieldsBroken = NineDigits - id;
  }
  for (auto& [id, battle] : world.Battles) {
    for (std::vector<Server::Fighter>& line : battle.Lines) {
      for (Server::Fighter& fighter : line) fighter.Score += fighter.Score > 0 ? ScoreOfFighter : 0;
    }
  }
}

void LengthenNames(Server::World& world, bool areChosen) {
  for (auto& [id, player] : world.Players) {
    if (player.Name != LongestName(id)) player.Name = areChosen ? FillUp(player.Name, 20) : LongestName(id);
  }
  for (auto& [id, guild] : world.Guilds) {
    const std::string longest = Choose(GuildNames, id);
    if (guild.Name != longest) guild.Name = areChosen ? FillUp(guild.Name, 24) : longest;
    guild.Description = Motto;
  }
}

}  // namespace Walks
