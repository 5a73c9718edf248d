/*
 * Carries a test's wishes to the server thread, where they either change the FaultPlan or act on
 * the router at once. Both ways go through GameServer::Invoke, which blocks until the change is
 * made. Counts and single values replace earlier ones, while entries by task or path add up until
 * Clear.
 */
#include "server/FaultInjector.h"

#include "server/GameServerImpl.h"

namespace Server {

// Lambdas passed here may capture the caller's arguments by reference, because Invoke returns only
// after running them.
void FaultInjector::ChangePlan(const std::function<void(FaultPlan&)>& change) {
  _server.Invoke([&](GameServer::Impl& impl) { change(impl.Plan); });
}

void FaultInjector::DropFrames(int count) {
  // Replaces what is left of an earlier count: 3 and then 1 leaves one frame to drop, not four.
  ChangePlan([=](auto& plan) { plan.DropFrames = count; });
}

void FaultInjector::RepeatFrames(int count) {
  ChangePlan([=](auto& plan) { plan.RepeatFrames = count; });
}

void FaultInjector::DamageFrames(int count) {
  ChangePlan([=](auto& plan) { plan.DamageFrames = count; });
}

void FaultInjector::AlterFrames(int count, std::function<void(std::string& messages)> alter) {
  ChangePlan([&](auto& plan) {
    plan.AlteredFrames = count;
    // The function outlives this call in the plan, so whatever it refers to must live as long.
    plan.Alter = std::move(alter);
  });
}

void FaultInjector::DelayFrames(std::chrono::milliseconds delay) {
  ChangePlan([=](auto& plan) { plan.Delay = delay; });
}

void FaultInjector::NeverAnswer(const std::string& task) {
  ChangePlan([&](auto& plan) { plan.Unanswered.insert(task); });
}

void FaultInjector::AnswerWith(const std::string& task, const Json& answer) {
  ChangePlan([&](auto& plan) { plan.CannedAnswers[task] = answer; });
}

void FaultInjector::FailHttp(const std::string& path, int status) {
  ChangePlan([&](auto& plan) { plan.HttpStatuses[path] = status; });
}

void FaultInjector::TruncateDownloads(const std::string& path) {
  // A path text has one download fault at a time; a later call with the same text replaces it.
  ChangePlan([&](auto& plan) { plan.Downloads[path] = DownloadFault::Truncated; });
}

void FaultInjector::StallDownloads(const std::string& path) {
  ChangePlan([&](auto& plan) { plan.Downloads[path] = DownloadFault::Stalled; });
}

void FaultInjector::CorruptDownloads(const std::string& path) {
  ChangePlan([&](auto& plan) { plan.Downloads[path] = DownloadFault::Corrupted; });
}

int FaultInjector::FaultyDownloads() {
  int count = 0;
  _server.Invoke([&](GameServer::Impl& impl) { count = impl.Plan.FaultyDownloads; });
  return count;
}

void FaultInjector::Clear() {
  // Also zeroes the FaultyDownloads count and restarts the damage sequence from its seed, so read
  // the count first.
  ChangePlan([](auto& plan) { plan = {}; });
}

void FaultInjector::RefuseUpgrades(int httpStatus) {
  ChangePlan([=](auto& plan) { plan.UpgradeStatus = httpStatus; });
}

void FaultInjector::CutConnections() {
  _server.Invoke([](GameServer::Impl& impl) { impl.Router.CutAll(); });
}

void FaultInjector::TakeOver(Int player) {
  _server.Invoke([=](GameServer::Impl& impl) { impl.Router.TakeOver(player); });
}

void FaultInjector::Push(const std::string& message) {
  _server.Invoke([&](GameServer::Impl& impl) { impl.Router.Broadcast(message); });
}

void FaultInjector::StartMaintenance(std::chrono::seconds duration) {
  _server.Invoke([=](GameServer::Impl& impl) {
    // An absolute time on the game's clock: 60 seconds from 1000 ends at 1060. Clients are sent
    // the duration, 60, instead.
    impl.Plan.MaintenanceEnd = impl.Router.Game().Now() + duration.count();
    impl.Router.Broadcast(Json{{"maintenance_on", duration.count()}}.dump());
  });
}

void FaultInjector::EndMaintenance() {
  ChangePlan([](auto& plan) { plan.MaintenanceEnd = 0; });
}

}  // namespace Server
