#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <set>
#include <string>

#include "server/base/Json.h"
#include "server/base/Random.h"
#include "server/net/Connection.h"

namespace Server {

class GameServer;

// The pending faults. Read and consumed on the server thread.
struct FaultPlan {
  int DropFrames = 0;
  int RepeatFrames = 0;
  int DamageFrames = 0;
  Random Damage{1};  // fixed seed, so that runs are repeatable
  int AlteredFrames = 0;
  std::function<void(std::string& messages)> Alter;
  std::chrono::milliseconds Delay{0};
  std::set<std::string> Unanswered;
  std::map<std::string, Json> CannedAnswers;       // by part of the task's name
  std::map<std::string, int> HttpStatuses;         // by part of the path
  std::map<std::string, DownloadFault> Downloads;  // by part of the path
  int FaultyDownloads = 0;
  int UpgradeStatus = 0;
  Int MaintenanceEnd = 0;
};

// Simulates server and network faults for tests. Callable from any thread; a fault is in effect when the call returns.
class FaultInjector {
 public:
  explicit FaultInjector(GameServer& server) : _server(server) {}

  // These affect the next `count` frames to any client, including pushes, which may be sent at any time.
  void DropFrames(int count);
  void RepeatFrames(int count);
  void DamageFrames(int count);
  void AlterFrames(int count, std::function<void(std::string& messages)> alter);
  void DelayFrames(std::chrono::milliseconds delay);  // 0 turns the delay off
  void NeverAnswer(const std::string& task);          // handles the next such request but drops its answer

  // These apply to every task or path that contains the given text, until Clear.
  void AnswerWith(const std::string& task, const Json& answer);  // instead of handling the request
  void Refuse(const std::string& task, const std::string& reason) { AnswerWith(task, {{"ymsg", reason}}); }
  void FailHttp(const std::string& path, int status);
  void TruncateDownloads(const std::string& path);
  void StallDownloads(const std::string& path);  // halfway, until the client gives up
  void CorruptDownloads(const std::string& path);
  int FaultyDownloads();  // how many answers these three have affected
  void Clear();           // ends all faults, including maintenance

  void RefuseUpgrades(int httpStatus);  // 0 accepts upgrades again
  void CutConnections();
  void TakeOver(Int player);  // simulates a login on another device

  void Push(const std::string& message);  // sends the text unchanged to every client
  void StartMaintenance(std::chrono::seconds duration);
  void EndMaintenance();

 private:
  void ChangePlan(const std::function<void(FaultPlan&)>& change);

  GameServer& _server;
};

}  // namespace Server
