#pragma once

#include <chrono>
#include <functional>
#include <set>
#include <string>

#include "server/base/Random.h"

namespace Server {

class GameServer;

// What will go wrong next. Read and used up on the server's thread.
struct FaultPlan {
  int DropFrames = 0;
  int RepeatFrames = 0;
  int DamageFrames = 0;
  Random Damage{1};  // the same damage in every run
  std::chrono::milliseconds Delay{0};
  std::set<std::string> Unanswered;
  int UpgradeStatus = 0;
  Int MaintenanceEnd = 0;
};

// Lets a test see how the client bears a server or a network that misbehaves. Callable from any thread; when a call
// returns, it holds.
class FaultInjector {
 public:
  explicit FaultInjector(GameServer& server) : _server(server) {}

  // The next frames to whomever. Those that a player gets unasked count too, and they come at any time.
  void DropFrames(int count);
  void RepeatFrames(int count);
  void DamageFrames(int count);
  void DelayFrames(std::chrono::milliseconds delay);  // 0 ends it
  void NeverAnswer(const std::string& task);          // the next request of this name; what it asks for still happens

  void RefuseUpgrades(int httpStatus);  // 0 ends it
  void CutConnections();
  void TakeOver(Int player);  // as if the player had logged in on another device

  void Push(const std::string& message);  // to every client, as it stands
  void StartMaintenance(std::chrono::seconds duration);
  void EndMaintenance();

 private:
  void ChangePlan(const std::function<void(FaultPlan&)>& change);

  GameServer& _server;
};

}  // namespace Server
