#pragma once

#include <cstdint>
#include <map>
#include <random>
#include <set>
#include <string>

#include "tests/walks/runner/WalkScript.h"

namespace Walks {

// A phone in a player's hand.
class IPhone {
 public:
  virtual ~IPhone() = default;

  // Runs a walk command. Returns false if what it needs is not on the screen.
  virtual bool Do(const Words& command) = 0;
  // What the command `survey` prints.
  virtual std::string Survey() = 0;
  virtual bool IsRunning() = 0;
  // `proof` is a walk command that fails at this point.
  virtual void Report(const std::string& fault, const Words& proof) = 0;
};

// Plays day after day: collects what waits, rolls in the battle, buys something now and then and looks around. Uses
// only taps, swipes and the back key, and reports what would annoy a player.
class SteadyPlayer {
 public:
  SteadyPlayer(IPhone& phone, std::uint64_t seed) : _phone(phone), _random(seed) {}

  static bool IsAway(int day);
  // Returns a line about the day. Begins on the home screen or with a closed app, and ends with a closed one.
  std::string PlayDay(int day);

 private:
  struct Thing {
    std::string Panel, Path, Kind;
    std::string Badge;  // its text, or empty
    std::string Text;   // all of its texts
    bool HasPicture(std::string_view name) const { return Pictures.contains(std::string(name)); }
    std::string Name() const { return Path.substr(0, Path.find('[')); }
    bool IsButton() const { return Kind == "control"; }
    std::set<std::string> Pictures;
  };
  struct Screen {
    std::string Top;
    std::vector<Thing> Things;
    bool IsHome() const;
    bool IsLoading() const;
    std::string TextOf(const std::string& panel) const;
  };

  std::size_t Below(std::size_t limit) { return _random() % limit; }
  Screen Read();
  Screen Look();  // at what the player has opened
  Screen LookAtHome();
  bool Tap(const std::string& path);
  void Wait(const std::string& seconds) { _phone.Do({"wait", seconds}); }
  bool Swipe(const Screen& screen, const std::string& up, const std::string& seconds = "1");
  void TakePicture(const std::string& name);

  // Deals with everything that opens, until the home screen stays on top. The first popup may be the reply to a tap.
  void GoHome(bool isReply = false);
  // Closes what the player has opened, but not a popup that waits on the home screen, and goes home.
  void Leave();
  void MeetPopup(const Screen& screen);
  // Taps what leads on: the reward first, then the next page, then the way out. Each attempt tries another way.
  void Answer(const Screen& screen, int attempt, bool paysGems = false);

  void FollowBadges();
  void CollectAtHome();
  void FollowBadge(const Thing& thing);
  void CollectInside();
  void PlayBattle(int rolls);
  void RaiseStake();
  void Visit(const std::string& path, int taps);
  void Buy();

  IPhone& _phone;
  std::mt19937_64 _random;
  int _day = 0;
  int _popups = 0;
  int _collected = 0;
  int _rolls = 0;
  std::string _greetings;                 // the popups of the first start of the day
  std::map<std::string, int> _dealtWith;  // the day on which a popup was last closed, by its panel and texts
  std::set<std::string> _opened;          // the panels since the home screen was on top
  std::set<std::string> _reported;
};

}  // namespace Walks
