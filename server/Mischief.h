#pragma once

#include <chrono>
#include <functional>
#include <set>
#include <string>

#include "server/base/Dice.h"

namespace Server {

class GameServer;

// What will go wrong next. Read and used up on the server's thread.
struct MischiefPlan {
  int DropFrames = 0;
  int RepeatFrames = 0;
  int DamageFrames = 0;
  Dice Damage{1};  // the same damage in every run
  std::chrono::milliseconds Delay{0};
  std::set<std::string> Unanswered;
  int UpgradeStatus = 0;
  Int MaintenanceEnd = 0;
};

// Lets a test see how the client bears a server or a network that misbehaves. Callable from any thread; when a call
// returns, it holds.
class Mischief {
 public:
  explicit Mischief(GameServer& server) : _server(server) {}

  // The next frames to whomever. Those that a player gets unasked count too, and they come at any time.
  void DropFrames(int next);
  void RepeatFrames(int next);
  void DamageFrames(int next);
  void DelayFrames(std::chrono::milliseconds by);  // 0 ends it
  void NeverAnswer(const std::string& task);       // the next request of this name; what it asks for still happens

  void RefuseUpgrades(int httpStatus);  // 0 ends it
  void CutConnections();
  void TakeOver(Int player);  // as if the player had logged in on another device

  void Push(const std::string& message);  // to every client, as it stands
  void StartMaintenance(std::chrono::seconds lasting);
  void EndMaintenance();

 private:
  void Plan(const std::function<void(MischiefPlan&)>& change);

  GameServer& _server;
};

}  // namespace Server
