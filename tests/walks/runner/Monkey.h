#pragma once

#include <cstdint>
#include <map>
#include <random>
#include <string>
#include <vector>

#include "tests/walks/runner/WalkScript.h"

namespace Walks {

// Chooses random input and troubles, as walk commands.
class Monkey {
 public:
  // With `isHostile`, servers and files contain wrong values too.
  Monkey(std::uint64_t seed, bool isHostile) : _isHostile(isHostile), _random(seed) {}

  // `touchable` is what the command of this name has listed.
  std::vector<Words> NextAction(const std::string& touchable);
  // Lets the server, the network or the app fail, often just after something else has happened.
  std::vector<Words> Outage();
  // Ends all troubles and gives the game time to recover.
  std::vector<Words> Recover();
  // Checks that the game is sound. `home` is the panel to which the back key leads, or empty if there is none yet.
  static std::vector<Words> Check(const std::string& home);

 private:
  std::size_t Below(std::size_t limit) { return _random() % limit; }
  template <class T>
  const T& AnyOf(const std::vector<T>& choices) {
    return choices[Below(choices.size())];
  }
  // Returns the path of the target, or an empty string if there is none.
  std::string ChooseTarget(const std::string& touchable);
  std::vector<Words> TapImpatiently(const std::string& target);
  Words Surprise();
  std::vector<Words> StartTrouble();

  std::string NextSeed() { return std::to_string(Below(1'000'000)); }

  const bool _isHostile;
  std::mt19937_64 _random;
  std::map<std::string, int> _visits;  // by panel and name
  int _troubleActions = 0;             // until the current trouble ends
  bool _hasLostMessage = false;        // what it said comes again only with the next connection
};

}  // namespace Walks
