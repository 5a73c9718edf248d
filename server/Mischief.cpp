/*
 * Lets a test disturb the server by handing small actions to its Do method. Most change the
 * MischiefPlan, through Plan, and the rest act on the Hall directly. Some actions refer to the
 * caller's arguments, so Do must finish them before it returns.
 */
#include "server/Mischief.h"

#include "server/Parts.h"

namespace Server {

void Mischief::Plan(const std::function<void(MischiefPlan&)>& change) {
  _server.Do([&](GameServer::Parts& parts) { change(parts.Plan); });
}

void Mischief::DropFrames(int next) {
  // The new number replaces what remains of the last one.
  Plan([=](auto& plan) { plan.DropFrames = next; });
}

void Mischief::RepeatFrames(int next) {
  Plan([=](auto& plan) { plan.RepeatFrames = next; });
}

void Mischief::DamageFrames(int next) {
  Plan([=](auto& plan) { plan.DamageFrames = next; });
}

void Mischief::DelayFrames(std::chrono::milliseconds by) {
  Plan([=](auto& plan) { plan.Delay = by; });
}

void Mischief::NeverAnswer(const std::string& task) {
  // Naming a task twice before it is used up still counts once.
  Plan([&](auto& plan) { plan.Unanswered.insert(task); });
}

void Mischief::RefuseUpgrades(int httpStatus) {
  Plan([=](auto& plan) { plan.UpgradeStatus = httpStatus; });
}

void Mischief::CutConnections() {
  _server.Do([](GameServer::Parts& parts) { parts.Hall.CutAll(); });
}

void Mischief::TakeOver(Int player) {
  _server.Do([=](GameServer::Parts& parts) { parts.Hall.TakeOver(player); });
}

void Mischief::Push(const std::string& message) {
  _server.Do([&](GameServer::Parts& parts) { parts.Hall.Broadcast(message); });
}

void Mischief::StartMaintenance(std::chrono::seconds lasting) {
  _server.Do([=](GameServer::Parts& parts) {
    // The plan holds the end, the clients get the length: 30 seconds from 500 gives 530 and 30.
    parts.Plan.MaintenanceEnd = parts.Hall.Game().Now() + lasting.count();
    parts.Hall.Broadcast(Json{{"maintenance_on", lasting.count()}}.dump());
  });
}

void Mischief::EndMaintenance() {
  Plan([](auto& plan) { plan.MaintenanceEnd = 0; });
}

}  // namespace Server
