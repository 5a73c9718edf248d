#include "server/GameServer.h"

#include <future>
#include <thread>

#include <fmt/format.h>

#include "server/Parts.h"

namespace Server {

using namespace std::chrono_literals;

GameServer::GameServer(Options options) : Mischief(*this), _parts(new Parts(std::move(options))) {
  _parts->Hall.Game().Address = fmt::format("http://127.0.0.1:{}", Port());
  _parts->Wire.Every(100ms, [this] { _parts->Hall.Tick(); });
  _parts->Thread = std::thread([this] { _parts->Wire.Run(); });
}

GameServer::~GameServer() {
  Do([](Parts& parts) { parts.Hall.Save(); });
  _parts->Wire.Stop();
  _parts->Thread.join();
}

std::uint16_t GameServer::Port() const {
  return _parts->Wire.Port();
}

void GameServer::Look(const std::function<void(World&)>& at) {
  Do([&](Parts& parts) { at(parts.Hall.Game().World); });
}

void GameServer::CatchUp() {
  Do([](Parts& parts) { parts.Hall.Tick(); });
}

void GameServer::Do(const std::function<void(Parts&)>& action) {
  // Shared, because the caller may be gone before the other thread has left the task.
  auto task = std::make_shared<std::packaged_task<void()>>([&] { action(*_parts); });
  auto done = task->get_future();
  _parts->Wire.Post([task] { (*task)(); });
  done.get();
}

}  // namespace Server
