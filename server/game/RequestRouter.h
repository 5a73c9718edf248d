#pragma once

#include <map>
#include <string>
#include <unordered_map>

#include "server/FaultInjector.h"
#include "server/game/Game.h"
#include "server/game/WorldStore.h"
#include "server/net/Connection.h"

namespace Server {

// Tracks which player uses which connection, dispatches each request to its feature, and sends the answer together with
// the changes to the player's live data.
class RequestRouter final : public IConnectionListener, public IPlayerConnections {
 public:
  RequestRouter(const Options& options, FaultPlan& faults);

  Server::Game& Game() { return _game; }
  void Tick();
  void Save();  // writes a full snapshot

  void Broadcast(const std::string& message);
  void CutAll();
  void TakeOver(Int player);
  std::vector<ConnectionTraffic> Traffic() const;
  Json Ask(Int player, const Request& request);  // see GameServer::Ask

  void OnOpen(IConnection& connection) override;
  void OnFrame(IConnection& connection, std::string_view frame) override;
  void OnClose(IConnection& connection) override;
  HttpResponse OnHttp(const HttpRequest& request) override;

  bool IsOnline(Int player) const override;
  std::vector<Int> OnlinePlayers() const override;
  void Push(Int player, const Json& changes) override;

 private:
  struct ConnectedPlayer {
    IConnection* Connection = nullptr;
    Json SentMembers = Json::object();  // the values last sent; "unknown" marks an entry to resend
  };

  void Dispatch(IConnection& connection, const Request& request, Json& answer, std::string& preamble);
  void DispatchForPlayer(IConnection& connection, const Request& request, Json& answer, std::string& preamble);
  void RunTask(Call& call, void (*task)(Call&));
  void ReportError(const std::string& message) const;
  Player& Authenticate(IConnection& connection, const Request& request);
  void AttachConnection(IConnection& connection, Int player, bool isLogin);
  void AddChanges(Player& player, Json& answer);
  void PushChangedPlayers();
  bool Commit();
  void CommitBeforeAnswering(IConnection& connection, const Json& answer);
  Int MaintenanceLeft() const;

  FaultPlan& _faults;
  Server::Game _game;
  WorldStore _store;
  std::unordered_map<IConnection*, Int> _connections;  // player id; 0 before login
  std::map<Int, ConnectedPlayer> _players;
  Int _committedAt = 0;
};

// Returns the entries of `after` that differ from `before`. Removed entries are marked as deleted.
Json Difference(const Json& before, const Json& after);

}  // namespace Server
