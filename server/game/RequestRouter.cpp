/*
 * Leads client frames to the tasks of the features and answers with the result plus what changed
 * in the player's live data. OnFrame parses the frame, Dispatch finds the task, RunTask runs it
 * between the feature hooks, and the world is committed before the answer is sent. Changes made
 * outside a player's own request collect in ChangedPlayers, which PushChangedPlayers drains after
 * requests and ticks. _connections maps a connection to its player and _players maps back to the
 * connection and to the values last sent, so both must be changed together.
 */
#include "server/game/RequestRouter.h"

#include <fmt/format.h>

#include "server/base/Secrets.h"
#include "server/game/ClientFault.h"
#include "server/game/Rules.h"

namespace Server {

namespace {

constexpr Int CommitIntervalSeconds = 10;  // for changes made by ticks, and for retries
constexpr Int TakenOver = -1;              // stored instead of a player id once another device has taken over

// The result is empty both when the prefix is absent and when nothing follows it, so callers need
// a single check.
std::string_view WithoutPrefix(std::string_view task, std::string_view prefix) {
  return task.starts_with(prefix) ? task.substr(prefix.size()) : std::string_view();
}

// Works for Tasks and AnonymousTasks alike, since the caller passes the list as a pointer to
// member. The first feature with the name wins; without a match the result is a null function
// pointer.
template <class List>
auto FindTask(const std::vector<Feature>& features, List Feature::* tasks, std::string_view name) {
  for (const auto& feature : features)
    for (const auto& task : feature.*tasks)
      if (task.Name == name) return task.Handle;
  return decltype(List::value_type::Handle){};
}

// Merges `more` into `into`, two levels deep. Values from `more` win.
void MergeInto(Json& into, const Json& more) {
  // Merging {"player": {"b": 2}} into {"player": {"a": 1}} keeps both entries. Objects below that
  // level are replaced as a whole.
  for (const auto& [key, value] : more.items()) {
    auto& old = into[key];
    if (old.is_object() && value.is_object())
      old.update(value);
    else
      old = value;
  }
}

}  // namespace

// From {"a": 1, "b": 2} to {"a": 1, "c": 3} the result is {"c": 3, "b": {"del": 1}}.
Json Difference(const Json& before, const Json& after) {
  Json changes = Json::object();
  for (const auto& [key, value] : after.items()) {
    auto old = before.find(key);
    if (old == before.end() || *old != value) changes[key] = value;
  }
  // A null in `before` stands for an entry already reported as deleted (see AddChanges), so it is
  // not reported again.
  for (const auto& [key, value] : before.items())
    if (!value.is_null() && !after.contains(key)) changes[key] = {{"del", 1}};
  return changes;
}

RequestRouter::RequestRouter(const Options& options, FaultPlan& faults)
    : _faults(faults), _game(options, *this), _store(options.WorldFile) {
  _game.Start(_store.Load());
  // Must precede Tick, which would otherwise measure the interval from 0 and commit at once.
  _committedAt = _game.Now();
  Tick();  // start battles and events before the first client connects
  Save();
}

void RequestRouter::Save() {
  _store.WriteSnapshot(_game.World);
}

// The time moves on even if the commit fails, so Tick retries after the interval and not on every
// call.
bool RequestRouter::Commit() {
  _committedAt = _game.Now();
  return _store.Commit(_game.World);
}

// If the disk fails, play continues in memory and the commit is retried. Unsaved credentials are never handed out,
// though: after a crash the same player id would be given to someone else.
void RequestRouter::CommitBeforeAnswering(IConnection& connection, const Json& answer) {
  if (Commit()) return;
  // OnFrame catches this, so the refusal replaces the finished answer and the credentials in it.
  if (answer.contains("login") || !_store.HasSavedPlayer(_connections[&connection]))
    throw Refusal("{{SERVER-NOT-SAVED}}");
}

void RequestRouter::ReportError(const std::string& message) const {
  fmt::print(stderr, "{}\n", message);
  if (_game.Options.OnError) _game.Options.OnError(message);
}

void RequestRouter::Tick() {
  for (auto& [connection, player] : _connections) connection->SendDue();
  for (const auto& feature : Features())
    if (feature.OnTick) feature.OnTick(_game);
  // Features mark players while they tick. Pushing afterwards sends a player one message for all
  // of these changes.
  PushChangedPlayers();
  if (_game.Now() >= _committedAt + CommitIntervalSeconds) Commit();
}

void RequestRouter::OnOpen(IConnection& connection) {
  _connections[&connection] = 0;
}

void RequestRouter::OnClose(IConnection& connection) {
  auto left = _connections.extract(&connection);
  // Neither 0 (not logged in) nor TakenOver is a player id, so there is nobody to sign off.
  if (left.empty() || left.mapped() <= 0) return;
  auto& connected = _players[left.mapped()];
  if (connected.Connection != &connection) return;  // the player has moved to another connection
  connected.Connection = nullptr;
  if (auto player = _game.FindPlayer(left.mapped())) player->LastSeen = _game.Now();
  for (auto& [battle, observers] : _game.Observers) observers.erase(left.mapped());
}

void RequestRouter::OnFrame(IConnection& connection, std::string_view frame) {
  // A connection that was taken over stays in the map until it closes. Frames that still arrive
  // from it get no answer.
  if (_connections[&connection] == TakenOver) return;
  auto request = Request::Read(frame);
  if (!request) {
    connection.Send(Json{{"ts", _game.Now()}, {"ymsg", "Malformed request"}}.dump());
    return;
  }
  if (_game.Options.OnRequest) _game.Options.OnRequest(request->Task());
  Json answer = Json::object();
  std::string preamble;
  try {
    // The commit comes before the send, so that a client does not normally see a result that a
    // crash could undo.
    Dispatch(connection, *request, answer, preamble);
    CommitBeforeAnswering(connection, answer);
  } catch (const Refusal& refusal) {
    // An ordinary Refusal is part of play and just answered. A ClientFault is reported as well.
    if (dynamic_cast<const ClientFault*>(&refusal)) ReportError(fmt::format("{}: {}", request->Task(), refusal.what()));
    // Replaces whatever the task had already written, so no half-finished answer goes out.
    answer = {{"ymsg", refusal.what()}};
    preamble.clear();
  } catch (const std::exception& fault) {
    ReportError(fmt::format("{} failed: {}", request->Task(), fault.what()));
    answer = {{"ymsg", "Internal server error"}};
    preamble.clear();
  }
  if (!_game.Options.Quiet)
    fmt::print("{} {} {}\n", _connections[&connection], request->Task(), answer.value("ymsg", ""));
  // Set after the try block, because refusals and failures also need the id by which the client
  // matches its request.
  answer["req_id"] = request->Id();
  answer["ts"] = _game.Now();
  for (const auto& feature : Features())
    if (feature.AddNotices) feature.AddNotices(_game, *request, answer);
  if (Int left = MaintenanceLeft()) answer["maintenance_on"] = left;
  // Erasing the name uses up the fault: the request has been carried out, its answer is dropped,
  // and the next request of that name is answered again.
  if (_faults.Unanswered.erase(request->Task()) == 0)
    connection.Send(preamble.empty() ? answer.dump() : preamble + std::string(MessageSeparator) + answer.dump());
  // Comes after the answer. RunTask has already taken the asking player off the list, so this
  // mostly concerns others whom the request affected.
  PushChangedPlayers();
}

void RequestRouter::Dispatch(IConnection& connection, const Request& request, Json& answer, std::string& preamble) {
  // Matches any part of the task name and precedes the maintenance check and the login, so a
  // canned answer runs no task at all.
  for (const auto& [task, canned] : _faults.CannedAnswers) {
    if (request.Task().find(task) == std::string::npos) continue;
    answer = canned;
    return;
  }
  // Refuse explicitly, because the client treats an empty answer as success. The two exempt tasks are status polls.
  if (MaintenanceLeft() && request.Task() != "unlogged/checkmaintenance" && request.Task() != "unlogged/nop")
    throw Refusal("{{T_MAINTENANCE}}");
  AnonymousCall call{_game, request, answer, preamble};
  for (const auto& feature : Features())
    if (feature.BeforeAnyRequest) feature.BeforeAnyRequest(call);
  if (!WithoutPrefix(request.Task(), "logged/").empty()) {
    DispatchForPlayer(connection, request, answer, preamble);
    return;
  }
  auto name = WithoutPrefix(request.Task(), "unlogged/");
  // "unlogged/nop" is looked up as "nop". A task without the prefix is looked up under its full
  // name.
  auto task = FindTask(Features(), &Feature::AnonymousTasks, name.empty() ? request.Task() : name);
  if (!task) {
    answer["error"] = fmt::format("Unknown task \"{}\"", request.Task());
    ReportError(fmt::format("{}: there is no such task", request.Task()));
    return;
  }
  task(call);
}

void RequestRouter::DispatchForPlayer(IConnection& connection, const Request& request, Json& answer,
                                      std::string& preamble) {
  auto name = WithoutPrefix(request.Task(), "logged/");
  // Looked up before authentication, so that an unknown task neither creates a player nor moves a
  // connection.
  auto task = FindTask(Features(), &Feature::Tasks, name);
  if (!task) {
    answer["error"] = fmt::format("Unknown task \"{}\"", request.Task());
    ReportError(fmt::format("{}: there is no such task", request.Task()));
    return;
  }
  Player& player = Authenticate(connection, request);
  AttachConnection(connection, player.Id, name == "player/init");
  // Another device may have used up what a returning one still shows. It has to log in again.
  const std::string login = Digest(request.Text("token"));
  if (name == "player/init") {
    // Erasing first keeps the list free of duplicates and puts the latest login last. With logins
    // A, B, a new login by A gives B, A; when B then returns from the background, it is told to
    // log in again.
    std::erase(player.Logins, login);
    player.Logins.push_back(login);
  }
  if (name == "player/backgroundrestore" && player.Logins.back() != login) answer["forceinit"] = 1;
  Call call{{_game, request, answer, preamble}, player};
  RunTask(call, task);
}

// Shared by OnFrame's path and Ask, so both see the same hooks in the same order.
void RequestRouter::RunTask(Call& call, void (*task)(Call&)) {
  Player& player = call.Me;
  player.LastSeen = _game.Now();
  // Must come before the hooks and the task, which would otherwise work with outdated energy.
  RenewEnergy(player, player.LastSeen);
  for (const auto& feature : Features())
    if (feature.BeforeRequest) feature.BeforeRequest(call);
  task(call);
  for (const auto& feature : Features())
    if (feature.AfterRequest) feature.AfterRequest(call);
  // Runs after the AfterRequest hooks, so their changes travel in the same answer.
  AddChanges(player, call.Answer);
  // The answer already holds this player's changes, so a push would compare everything again for
  // nothing.
  _game.ChangedPlayers.erase(player.Id);
}

// Runs a task for a player without a connection or token. Canned answers, maintenance and
// BeforeAnyRequest play no part here, and exceptions reach the caller.
Json RequestRouter::Ask(Int player, const Request& request) {
  Json answer = Json::object();
  std::string preamble;
  if (auto task = FindTask(Features(), &Feature::Tasks, WithoutPrefix(request.Task(), "logged/"))) {
    Call call{{_game, request, answer, preamble}, _game.PlayerOf(player)};
    RunTask(call, task);
    // AddChanges has recorded these changes as sent, so a connected client would never learn of
    // them unless the answer is pushed.
    Push(player, answer);
  } else if (auto open = FindTask(Features(), &Feature::AnonymousTasks, WithoutPrefix(request.Task(), "unlogged/"))) {
    AnonymousCall call{_game, request, answer, preamble};
    open(call);
  } else {
    throw ClientFault(fmt::format("Unknown task \"{}\"", request.Task()));
  }
  Commit();
  PushChangedPlayers();
  return answer;
}

// The token identifies the player, not the connection, because clients may reconnect at any time.
Player& RequestRouter::Authenticate(IConnection& connection, const Request& request) {
  bool login = request.Task() == "logged/player/init";
  std::string token = request.Text("token");
  auto known = _game.FindByToken(token);
  if (!known) {
    // An unknown token is accepted for a login alone, and even then it must not be empty.
    if (!login || token.empty()) throw Refusal("Please log in again");
    // The token comes from an earlier world. Create a new player, or the device could never log in.
    return NewPlayer(_game, token);
  }
  Int current = _connections[&connection];
  // A connection can pass from one player to another by logging in, but not in the middle of play.
  if (current != 0 && current != known->Id && !login) throw Refusal("This login belongs to another player");
  return *known;
}

void RequestRouter::AttachConnection(IConnection& connection, Int player, bool isLogin) {
  auto& connected = _players[player];
  // True for a first login, a reconnect and a change of device. Later requests on the same
  // connection leave the maps as they are.
  const bool isNew = connected.Connection != &connection;
  if (isLogin || isNew) {
    // The client may have missed earlier messages, so send every entry again, and what has been deleted.
    for (auto& member : connected.SentMembers)
      for (auto& entry : member) entry = "unknown";  // differs from all values
  }
  if (!isNew) return;
  // If the connection served another player until now, that player goes offline.
  if (Int before = std::exchange(_connections[&connection], player); before != 0 && before != player)
    _players[before].Connection = nullptr;
  // Must run before the new pointer is stored, because TakeOver closes the connection it finds
  // there and clears the pointer.
  if (connected.Connection) TakeOver(player);
  connected.Connection = &connection;
}

// Builds the player's members afresh, compares them with what was last sent, merges the difference
// into the answer and records it as sent. The caller must therefore deliver the answer.
void RequestRouter::AddChanges(Player& player, Json& answer) {
  Json now = Json::object();
  for (const auto& feature : Features())
    for (const auto& member : feature.Members) {
      const Json built = member.Build(_game, player);
      if (built.is_object()) {
        // Several features may add to the same key, so their objects are merged, nested ones
        // included.
        now[member.Key].update(built, true);
      } else {
        ReportError(fmt::format("The member \"{}\" of the feature \"{}\" must be an object, not {}", member.Key,
                                feature.Name, built.type_name()));
      }
    }
  auto& sent = _players[player.Id].SentMembers;
  for (auto& [key, value] : now.items()) {
    Json& before = sent[key];
    // A key seen for the first time is null. As an empty object it makes Difference report all
    // entries as new.
    if (before.is_null()) before = Json::object();
    Json changes = Difference(before, value);
    // A removed entry is kept as null instead of being erased. Difference then stays silent about
    // it, yet AttachConnection can still mark it "unknown" and have the deletion sent again.
    for (const auto& [entry, change] : changes.items()) before[entry] = value.contains(entry) ? value[entry] : Json();
    if (!changes.empty()) MergeInto(answer, {{key, std::move(changes)}});
  }
  // The id goes along with any change to "player", even if just one other entry differs.
  if (auto own = answer.find("player"); own != answer.end()) (*own)["id"] = player.Id;
}

void RequestRouter::PushChangedPlayers() {
  // The set is emptied before the loop, so players marked while the members are built wait for the
  // next call.
  for (Int id : std::exchange(_game.ChangedPlayers, {})) {
    auto player = _game.FindPlayer(id);
    // Players who are offline can be skipped, since a new connection gets all entries again.
    if (!player || !IsOnline(id)) continue;
    Json changes = Json::object();
    AddChanges(*player, changes);
    if (!changes.empty()) Push(id, changes);
  }
}

bool RequestRouter::IsOnline(Int player) const {
  auto connected = _players.find(player);
  // Entries outlive their connection with a null pointer, so finding one is not enough.
  return connected != _players.end() && connected->second.Connection;
}

std::vector<Int> RequestRouter::OnlinePlayers() const {
  std::vector<Int> online;
  for (const auto& [player, connected] : _players)
    if (connected.Connection) online.push_back(player);
  return online;
}

void RequestRouter::Push(Int player, const Json& changes) {
  auto connected = _players.find(player);
  if (connected != _players.end() && connected->second.Connection) connected->second.Connection->Send(changes.dump());
}

void RequestRouter::Broadcast(const std::string& message) {
  // Reaches connections without a login, too.
  for (auto& [connection, player] : _connections) connection->Send(message);
}

std::vector<ConnectionTraffic> RequestRouter::Traffic() const {
  std::vector<ConnectionTraffic> all;
  // Player is 0 before login and -1 after a takeover.
  for (const auto& [connection, player] : _connections) all.emplace_back(connection->Traffic()).Player = player;
  return all;
}

void RequestRouter::CutAll() {
  for (auto& [connection, player] : _connections) connection->Cut();
}

void RequestRouter::TakeOver(Int player) {
  // Clearing the pointer first makes the player count as offline before the old connection hears
  // of it.
  auto connection = std::exchange(_players[player].Connection, nullptr);
  if (!connection) return;
  // With this mark OnClose leaves the player's data alone and OnFrame ignores late frames.
  _connections[connection] = TakenOver;
  connection->Send(R"({"status":"device_changed"})");
  connection->Close();
}

Int RequestRouter::MaintenanceLeft() const {
  // 0 when there is no maintenance, so callers can use the result as a condition.
  return std::max<Int>(0, _faults.MaintenanceEnd - _game.Now());
}

HttpResponse RequestRouter::OnHttp(const HttpRequest& request) {
  const auto pathContains = [&](const std::string& part) { return request.Path.find(part) != std::string::npos; };
  // Injected statuses come before routing, so they also apply to paths that no feature serves.
  for (const auto& [path, status] : _faults.HttpStatuses)
    if (pathContains(path)) return {status, "text/plain", "Injected fault"};
  // The longest matching prefix wins: for /a/b/c, a route for /a/b is preferred to one for /a,
  // whatever the order of the features.
  const Feature::HttpRoute* best = nullptr;
  for (const auto& feature : Features())
    for (const auto& route : feature.HttpRoutes)
      if (request.Path.starts_with(route.PathPrefix) && (!best || route.PathPrefix.size() > best->PathPrefix.size()))
        best = &route;
  if (!best) return {404, "text/plain", "Not found"};
  try {
    HttpResponse answer = best->Handle(_game, request);
    // Changes made by other methods wait for the next commit.
    if (request.Method == "POST") Commit();
    // The loop does not stop at a match, so the last matching entry decides.
    for (const auto& [path, fault] : _faults.Downloads)
      if (pathContains(path)) answer.Fault = fault;
    if (answer.Fault != DownloadFault::None) ++_faults.FaultyDownloads;
    return answer;
  } catch (const std::exception& error) {
    return {400, "text/plain", error.what()};
  }
}

}  // namespace Server
