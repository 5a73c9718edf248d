#include "engine/app/Application.h"
#include "server/GameServer.h"
#include "tests/fuzz/Fuzz.h"
#include "tests/game/model/ModelFixture.h"
#include "tests/server/ClientFixture.h"

namespace Zemlo {
namespace {

// What the server sends to a new player.
Server::Json SampleLogin() {
  Server::GameServer server({.Content = Engine::Application::ContentFolder()});
  Server::Tests::Client client(server.Port());
  return client.Login();
}

Fuzz::Inputs SampleMessages() {
  Fuzz::Inputs inputs;
  const Server::Json login = SampleLogin();
  for (const auto& [key, value] : login.items()) inputs.push_back(Server::Json{{key, value}}.dump());
  return inputs;
}

class LiveModel : public ModelTest {
 public:
  LiveModel() {
    Core->AddService<StaticData>(Data);
    Server::Json login = SampleLogin();
    for (const char* large : {"tournament_map", "league_preview"}) login.erase(large);
    _login = login.dump();
  }

  // Merges the message into the data of a player who has just logged in, twice.
  void Take(std::string_view message) {
    Receive(_login);
    Receive(message);
    Core->Tick();
    Receive(message);
    Core->Tick();
    Live->Clear();
    Logged();
  }

 private:
  void TestBody() override {}

  std::string _login;
};

FUZZ(Messages, "messages", SampleMessages) {
  static LiveModel model;
  model.Take(input);
}

}  // namespace
}  // namespace Zemlo
