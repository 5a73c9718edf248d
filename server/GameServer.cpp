/*
 * Owns the server thread and lets other threads reach the components that belong to it. Invoke
 * posts an action to that thread and waits for it, and nearly all public methods are built on it.
 * The constructor uses the components directly, which is allowed only until the thread starts.
 */
#include "server/GameServer.h"

#include <future>
#include <thread>

#include <fmt/format.h>

#include "server/GameServerImpl.h"

namespace Server {

using namespace std::chrono_literals;

GameServer::GameServer(Options options) : Faults(*this), _impl(new Impl(std::move(options))) {
  // Asks for the actual port, since the one in the options may be 0.
  _impl->Router.Game().Address =
      fmt::format("{}://127.0.0.1:{}", _impl->Options.Certificate.empty() ? "http" : "https", Port());
  if (!_impl->Options.IsStepped) _impl->SocketServer.Every(100ms, [this] { _impl->Router.Tick(); });
  _impl->Thread = std::thread([this] { _impl->SocketServer.Run(); });
}

GameServer::~GameServer() {
  // Saving needs the running thread, so it comes before Stop, which in turn must come before join.
  Invoke([](Impl& impl) { impl.Router.Save(); });
  _impl->SocketServer.Stop();
  _impl->Thread.join();
}

std::uint16_t GameServer::Port() const {
  return _impl->SocketServer.Port();
}

void GameServer::WithWorld(const std::function<void(World&)>& action) {
  Invoke([&](Impl& impl) { action(impl.Router.Game().World); });
}

void GameServer::CatchUp() {
  Invoke([](Impl& impl) { impl.Router.Tick(); });
}

std::vector<ConnectionTraffic> GameServer::Traffic() {
  std::vector<ConnectionTraffic> traffic;
  Invoke([&](Impl& impl) { traffic = impl.Router.Traffic(); });
  return traffic;
}

Json GameServer::Ask(Int player, const std::string& task, Json parameters) {
  // Overwrites any "req_id" or "task" among the parameters. The request then passes through text,
  // so it is parsed like a client's message.
  parameters.update({{"req_id", 1}, {"task", task}});
  const std::optional<Request> request = Request::Read(parameters.dump());
  if (!request) throw std::invalid_argument("malformed request");
  Json answer;
  Invoke([&](Impl& impl) { answer = impl.Router.Ask(player, *request); });
  return answer;
}

Int GameServer::CreatePlayer() {
  const std::string token = Ask(0, "unlogged/createplayer", {{"lang", "en"}}).at("login").at("token");
  Int player = 0;
  // The answer is only used for its token, which leads to the player's id.
  Invoke([&](Impl& impl) { player = impl.Router.Game().FindByToken(token)->Id; });
  Ask(player, "logged/player/init", {{"token", token}, {"utc_offset", 0}, {"player_lang", "en"}});
  return player;
}

HttpResponse GameServer::Fetch(const HttpRequest& request) {
  HttpResponse answer;
  Invoke([&](Impl& impl) { answer = impl.Router.OnHttp(request); });
  return answer;
}

void GameServer::Invoke(const std::function<void(Impl&)>& action) {
  // The task is shared because the caller may return before the server thread has finished with it.
  auto task = std::make_shared<std::packaged_task<void()>>([&] { action(*_impl); });
  auto done = task->get_future();
  _impl->SocketServer.Post([task] { (*task)(); });
  // Keeps `action` alive until it has run, and rethrows its exception on the calling thread.
  done.get();
}

}  // namespace Server
