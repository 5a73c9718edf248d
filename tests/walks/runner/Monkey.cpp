#include "tests/walks/runner/Monkey.h"

namespace Walks {
namespace {

const std::vector<std::string> Texts = {"Hello",     "Zażółć gęślą jaźń",
                                        "<b>",       "{0}",
                                        "T_OK",      "0",
                                        "-1",        "99999999999999999999",
                                        "a'b\"c\\d", "ann@example.com",
                                        "🎲🎲",      std::string(600, 'W')};

// Over at once.
const std::vector<std::vector<Words>> ShortTroubles = {{{"fault", "cut"}},
                                                       {{"fault", "drop", "1"}},
                                                       {{"fault", "repeat", "1"}},
                                                       {{"fault", "damage", "1"}},
                                                       {{"pause"}, {"wait", "2"}, {"resume"}},
                                                       {{"pause"}, {"skip", "2h"}, {"resume"}},
                                                       {{"skip", "10m"}},
                                                       {{"skip", "7h"}},
                                                       {{"skip", "2d"}},
                                                       {{"restart"}},
                                                       {{"kill"}, {"start"}}};

// These last for some actions.
const std::vector<Words> LongTroubles = {{"network", "off"},
                                         {"fault", "refuse", "", "Not now"},
                                         {"fault", "delay", "0.7"},
                                         {"fault", "delay", "6"},
                                         {"fault", "http", "/", "404"},
                                         {"fault", "truncate", "/assets/"},
                                         {"fault", "corrupt", "/assets/"}};

const std::vector<Words> EndOfTroubles = {{"fault", "end"}, {"network", "on"}};

}  // namespace

std::vector<Words> Monkey::NextAction(const Words& touchable) {
  if (_troubleActions > 0 && --_troubleActions == 0) return EndOfTroubles;
  const std::size_t choice = Below(100);
  if (choice < 6) return StartTrouble();
  if (choice < 10) return {{"key", "back"}};
  if (touchable.empty()) return {{"wait", "1"}};
  const std::string& target = ChooseTarget(touchable);
  if (choice < 14) return {{"tap", target}, {"type", AnyOf(Texts)}};
  if (choice < 20) return {{"doubletap", target}};
  if (choice < 22) return {{"press", target, "1"}};
  if (choice < 28) {
    const std::vector<Words> ways = {{"0", "700"}, {"0", "-700"}, {"500", "0"}, {"-500", "0"}};
    const Words& way = AnyOf(ways);
    return {{"drag", target, way[0], way[1], "0.2"}};
  }
  if (choice < 60) return {{"tap", target}, {"wait", "1"}};
  return {{"tap", target}};
}

std::vector<Words> Monkey::Check(bool hasHomeScreen) {
  _troubleActions = 0;
  std::vector<Words> check = EndOfTroubles;
  if (hasHomeScreen) {
    check.push_back({"back", "to", "Main"});
    check.push_back({"expect", "counters"});
  } else {
    check.push_back({"expect", "no", "object", "reloadBlocker/blocked", "60"});
    check.push_back({"expect", "touchable"});
  }
  return check;
}

// Prefers what has been touched least, to get around.
const std::string& Monkey::ChooseTarget(const Words& touchable) {
  const std::string* best = &AnyOf(touchable);
  for (int attempt = 0; attempt < 3; ++attempt) {
    const std::string& other = AnyOf(touchable);
    if (_visits[other] < _visits[*best]) best = &other;
  }
  ++_visits[*best];
  return *best;
}

std::vector<Words> Monkey::StartTrouble() {
  if (_troubleActions > 0 || Below(2) == 0) return AnyOf(ShortTroubles);
  _troubleActions = 2 + static_cast<int>(Below(8));
  return {AnyOf(LongTroubles)};
}

}  // namespace Walks
