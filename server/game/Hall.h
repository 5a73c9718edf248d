#pragma once

#include <map>
#include <string>
#include <unordered_map>

#include "server/Mischief.h"
#include "server/game/Game.h"
#include "server/wire/Connection.h"

namespace Server {

// Where the clients come in: knows who sits at which connection, leads each request to its room and brings the answer
// back together with everything that changed for the player.
class Hall final : public IConnectionListener, public IAudience {
 public:
  Hall(const Options& options, MischiefPlan& mischief);

  Server::Game& Game() { return _game; }
  void Tick();
  void Save();

  void Broadcast(const std::string& message);
  void CutAll();
  void TakeOver(Int player);

  void OnOpen(IConnection& connection) override;
  void OnFrame(IConnection& connection, std::string_view frame) override;
  void OnClose(IConnection& connection) override;
  HttpAnswer OnHttp(const HttpRequest& request) override;

  bool IsHere(Int player) const override;
  std::vector<Int> Here() const override;
  void Tell(Int player, const Json& changes) override;

 private:
  struct Seat {
    IConnection* Connection = nullptr;
    Json Told = Json::object();  // what the client holds of its own members; false: not sure
  };

  void Answer(IConnection& connection, const Request& request, Json& answer, std::string& before);
  void AnswerPlayer(IConnection& connection, const Request& request, Json& answer, std::string& before);
  Player& WhoAsks(IConnection& connection, const Request& request);
  void Sit(IConnection& connection, Int player, bool afresh);
  void AddChanges(Player& player, Json& answer);
  void TellTouched();
  Int MaintenanceLeft() const;

  MischiefPlan& _mischief;
  Server::Game _game;
  std::unordered_map<IConnection*, Int> _connections;  // 0: nobody logged in yet
  std::map<Int, Seat> _seats;
  Int _savedAt = 0;
  bool _changed = false;
};

// What turns `before` into `after`, entry by entry. An entry that is gone is marked as deleted.
Json Difference(const Json& before, const Json& after);

}  // namespace Server
