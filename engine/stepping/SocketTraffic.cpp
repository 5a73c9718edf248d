/*
 * Registers socket counters in a shared list while background work is stepped, and hands out those
 * not marked closed.
 */
#include "engine/stepping/SocketTraffic.h"

#include "engine/stepping/BackgroundWork.h"

namespace Engine {
namespace {

std::vector<std::shared_ptr<SocketTraffic>> countedSockets;

}  // namespace

std::shared_ptr<SocketTraffic> SocketTraffic::Create() {
  auto traffic = std::make_shared<SocketTraffic>();
  if (BackgroundWork::IsStepped()) countedSockets.push_back(traffic);
  return traffic;
}

std::vector<std::shared_ptr<SocketTraffic>> SocketTraffic::OfOpenSockets() {
  // Closed entries leave the list only here.
  std::erase_if(countedSockets, [](const auto& traffic) { return traffic->IsClosed.load(); });
  return countedSockets;
}

}  // namespace Engine
