/*
 * Links client connections to the rooms that make up the game. A frame is parsed, its task is
 * looked up, the player is found by token and seated, and the answer carries whatever changed in
 * that player's live data. _connections tells which player a connection speaks for (0 for none
 * yet), and _seats tells which connection a player holds and what that client was last told. The
 * two maps must change together. Tick runs the rooms' periodic work and saves the world.
 */
#include "server/game/Hall.h"

#include <fstream>

#include <fmt/format.h>

#include "server/game/Rules.h"

namespace Server {

namespace {

// The shortest time between two automatic saves, in the unit of Now().
constexpr Int kSaveEvery = 10;
constexpr Int kTakenOver = -1;  // in place of a player: another device goes on, nothing is heard here any more

// An empty result means either another group or no name after the group; callers treat both alike.
std::string_view After(std::string_view task, std::string_view group) {
  return task.starts_with(group) ? task.substr(group.size()) : std::string_view();
}

// The pointer to member lets one search serve both task lists. The first match wins, and an
// unknown name gives a null function, which callers must test.
template <class List>
auto FindTask(const std::vector<Room>& rooms, List Room::*tasks, std::string_view name) {
  for (const auto& room : rooms)
    for (const auto& task : room.*tasks)
      if (task.Name == name) return task.Do;
  return decltype(List::value_type::Do){};
}

// Later values win; objects are joined entry by entry.
void Join(Json& into, const Json& more) {
  for (const auto& [key, value] : more.items()) {
    // A new key starts as null, which is not an object, so its value is simply assigned. Joining
    // goes one level deep: an object inside an entry is replaced, not merged.
    auto& old = into[key];
    if (old.is_object() && value.is_object())
      old.update(value);
    else
      old = value;
  }
}

Json ReadWorld(const std::filesystem::path& file) {
  std::ifstream in(file, std::ios::binary);
  // A file that cannot be opened gives null, just as when no world file is configured; malformed
  // JSON throws.
  return in ? Json::parse(in) : Json();
}

// Written beside and renamed, so that a crash leaves the old world or the new one, never half of it.
void WriteWorld(const std::filesystem::path& file, const Json& world) {
  auto beside = file;
  beside += ".new";
  std::ofstream out(beside, std::ios::binary | std::ios::trunc);
  out << world;
  // Closing flushes the buffer, so a full disk may show only now. The test must come after this
  // and before the rename, or a partial file could replace the good one.
  out.close();
  if (!out) throw std::runtime_error("cannot write " + beside.string());
  std::filesystem::rename(beside, file);
}

}  // namespace

// Compares only the top level. From {"a":1,"b":2} to {"a":1,"c":3} the result is
// {"c":3,"b":{"del":1}}.
Json Difference(const Json& before, const Json& after) {
  Json changes = Json::object();
  for (const auto& [key, value] : after.items()) {
    auto old = before.find(key);
    if (old == before.end() || *old != value) changes[key] = value;
  }
  // A null in `before` stands for an entry whose deletion was already told, so it is not reported
  // again.
  for (const auto& [key, value] : before.items())
    if (!value.is_null() && !after.contains(key)) changes[key] = {{"del", 1}};
  return changes;
}

Hall::Hall(const Options& options, MischiefPlan& mischief) : _mischief(mischief), _game(options, *this) {
  _game.Begin(options.WorldFile.empty() ? Json() : ReadWorld(options.WorldFile));
  _savedAt = _game.Now();
  Tick();  // so that the first client finds everything under way
}

void Hall::Save() {
  // Set before the attempt, so a failed save is retried after kSaveEvery and not on every tick.
  // _changed stays true in that case.
  _savedAt = _game.Now();
  try {
    if (!_game.Options.WorldFile.empty()) WriteWorld(_game.Options.WorldFile, Server::Save(_game.World));
    _changed = false;
  } catch (const std::exception& error) {  // the game goes on, and the next attempt may find room on the disk
    fmt::print(stderr, "the world was not saved: {}\n", error.what());
  }
}

void Hall::Tick() {
  for (const auto& room : Rooms())
    if (room.Tick) room.Tick(_game);
  // Runs after all rooms, so a player touched by several of them gets one message.
  TellTouched();
  if (_changed && _game.Now() >= _savedAt + kSaveEvery) Save();
}

void Hall::OnOpen(IConnection& connection) {
  _connections[&connection] = 0;
}

void Hall::OnClose(IConnection& connection) {
  auto left = _connections.extract(&connection);
  // Connections that never had a player (0) or were taken over (-1) leave no seat to clear.
  if (left.empty() || left.mapped() <= 0) return;
  auto& seat = _seats[left.mapped()];
  if (seat.Connection != &connection) return;  // sits elsewhere by now
  seat.Connection = nullptr;
  if (auto player = _game.FindPlayer(left.mapped())) player->LastSeen = _game.Now();
  if (Here().empty()) _game.Observers.clear();
}

void Hall::OnFrame(IConnection& connection, std::string_view frame) {
  if (_connections[&connection] == kTakenOver) return;
  auto request = Request::Read(frame);
  if (!request) {
    connection.Send(Json{{"ts", _game.Now()}, {"ymsg", "The server could not read a request"}}.dump());
    return;
  }
  Json answer = Json::object();
  std::string before;
  // On a throw the answer is replaced and `before` dropped, so nothing that a handler wrote
  // halfway reaches the client. The id and time are added afterwards for the same reason.
  try {
    Answer(connection, *request, answer, before);
  } catch (const Refusal& refusal) {
    answer = {{"ymsg", refusal.what()}};
    before.clear();
  } catch (const std::exception& fault) {
    fmt::print(stderr, "{} failed: {}\n", request->Task(), fault.what());
    answer = {{"ymsg", "The server could not do this"}};
    before.clear();
  }
  if (!_game.Options.Quiet)
    fmt::print("{} {} {}\n", _connections[&connection], request->Task(), answer.value("ymsg", ""));
  answer["req_id"] = request->Id();
  answer["ts"] = _game.Now();
  if (Int left = MaintenanceLeft()) answer["maintenance_on"] = left;
  // A task listed in Unanswered has been carried out, but its reply is withheld. The erase uses up
  // the listing, so the next such request is answered.
  if (_mischief.Unanswered.erase(request->Task()) == 0)
    connection.Send(before.empty() ? answer.dump() : before + std::string(kMessageEnd) + answer.dump());
  // Comes after the reply, so that the asker sees the answer before any push that the request
  // caused.
  TellTouched();
}

void Hall::Answer(IConnection& connection, const Request& request, Json& answer, std::string& before) {
  // A bare answer would tell the client that it was done. These two only ask how things stand, and come unbidden.
  if (MaintenanceLeft() && request.Task() != "unlogged/checkmaintenance" && request.Task() != "unlogged/nop")
    throw Refusal("The game is closed for maintenance");
  if (!After(request.Task(), "logged/").empty()) return AnswerPlayer(connection, request, answer, before);
  auto name = After(request.Task(), "unlogged/");
  // The prefix is optional here: "unlogged/nop" and "nop" both search for "nop".
  auto task = FindTask(Rooms(), &Room::OpenTasks, name.empty() ? request.Task() : name);
  if (!task) {
    answer["error"] = fmt::format("Unknown task \"{}\"", request.Task());
    return;
  }
  Visit visit{_game, request, answer, before};
  task(visit);
}

void Hall::AnswerPlayer(IConnection& connection, const Request& request, Json& answer, std::string& before) {
  auto name = After(request.Task(), "logged/");
  auto task = FindTask(Rooms(), &Room::Tasks, name);
  // Tested before the token is looked at, so an unknown task neither creates a player nor takes
  // over a seat.
  if (!task) {
    answer["error"] = fmt::format("Unknown task \"{}\"", request.Task());
    return;
  }
  Player& player = WhoAsks(connection, request);
  Sit(connection, player.Id, name == "player/init");
  player.LastSeen = _game.Now();
  // Done before the rooms' hooks and the task, so that they work with up-to-date energy.
  RenewEnergy(player, player.LastSeen);
  Call call{{_game, request, answer, before}, player};
  for (const auto& room : Rooms())
    if (room.Before) room.Before(call);
  task(call);
  _changed = true;
  AddChanges(player, answer);
  // The answer already holds this player's changes, so TellTouched need not push them again.
  _game.Touched.erase(player.Id);
}

// The token tells, not the connection: clients reconnect at any time and go on where they were.
Player& Hall::WhoAsks(IConnection& connection, const Request& request) {
  bool login = request.Task() == "logged/player/init";
  std::string token = request.Text("token");
  auto known = _game.FindByToken(token);
  if (!known) {
    if (!login || token.empty()) throw Refusal("Please log in again");
    // A device that was here before this world was made: it gets a new player, else it could never enter.
    return NewPlayer(_game, token);
  }
  Int seated = _connections[&connection];
  // Only a login may switch a connection to another player; Sit then frees the seat of the former
  // one.
  if (seated != 0 && seated != known->Id && !login) throw Refusal("This is another player's login");
  return *known;
}

// Gives the player's seat to this connection. `afresh` forgets what was told, so that the whole
// live data is sent again. On a mere change of connection the entries become false instead: the
// keys remain, so entries that have vanished meanwhile are reported as deleted, which a null would
// prevent.
void Hall::Sit(IConnection& connection, Int player, bool afresh) {
  auto& seat = _seats[player];
  if (afresh) seat.Told = Json::object();
  if (seat.Connection == &connection) return;
  // `before` cannot be kTakenOver, because OnFrame drops the frames of such connections.
  if (Int before = std::exchange(_connections[&connection], player); before != 0 && before != player)
    _seats[before].Connection = nullptr;
  // Must come before the new connection is stored, since TakeOver closes whatever the seat holds.
  if (seat.Connection) TakeOver(player);
  seat.Connection = &connection;
  // What was on its way over the old connection may be lost.
  for (auto& member : seat.Told)
    for (auto& entry : member) entry = false;
}

// Builds the player's live data anew, adds the differences from what was last told to `answer`,
// and records them as told. The caller must therefore send `answer`, or the client misses these
// changes.
void Hall::AddChanges(Player& player, Json& answer) {
  Json now = Json::object();
  // Several rooms may add to the same key; their entries are merged, and a later room wins.
  for (const auto& room : Rooms())
    for (const auto& member : room.Members) now[member.Key].update(member.Of(_game, player));
  auto& told = _seats[player.Id].Told;
  for (auto& [key, value] : now.items()) {
    Json& before = told[key];
    if (before.is_null()) before = Json::object();
    Json changes = Difference(before, value);
    // Deleted entries are remembered as null. If {"a":1,"b":2} was told and only "a" remains, "b"
    // is sent as deleted and kept as null, so the next comparison skips it.
    for (const auto& [entry, change] : changes.items()) before[entry] = value.contains(entry) ? value[entry] : Json();
    if (!changes.empty()) Join(answer, {{key, std::move(changes)}});
  }
  if (auto own = answer.find("player"); own != answer.end()) (*own)["id"] = player.Id;
}

void Hall::TellTouched() {
  // The set is emptied first, so players touched while members are being built wait for the next
  // call and do not disturb this loop.
  for (Int id : std::exchange(_game.Touched, {})) {
    auto player = _game.FindPlayer(id);
    // Nothing is recorded as told to an absent player, so the difference is still found at the
    // next request.
    if (!player || !IsHere(id)) continue;
    Json changes = Json::object();
    AddChanges(*player, changes);
    if (!changes.empty()) Tell(id, changes);
  }
}

// A seat outlives its connection to remember what was told, so having a seat does not mean being
// online.
bool Hall::IsHere(Int player) const {
  auto seat = _seats.find(player);
  return seat != _seats.end() && seat->second.Connection;
}

std::vector<Int> Hall::Here() const {
  std::vector<Int> here;
  for (const auto& [player, seat] : _seats)
    if (seat.Connection) here.push_back(player);
  return here;
}

void Hall::Tell(Int player, const Json& changes) {
  auto seat = _seats.find(player);
  if (seat != _seats.end() && seat->second.Connection) seat->second.Connection->Send(changes.dump());
}

void Hall::Broadcast(const std::string& message) {
  // This also reaches connections on which nobody has logged in yet.
  for (auto& [connection, player] : _connections) connection->Send(message);
}

void Hall::CutAll() {
  for (auto& [connection, player] : _connections) connection->Cut();
}

void Hall::TakeOver(Int player) {
  auto connection = std::exchange(_seats[player].Connection, nullptr);
  if (!connection) return;
  // Marked before Close, so that an OnClose caused by it finds no player here.
  _connections[connection] = kTakenOver;
  connection->Send(R"({"status":"device_changed"})");
  connection->Close();
}

Int Hall::MaintenanceLeft() const {
  // Zero means that no maintenance is on, and callers use the result as a condition.
  return std::max<Int>(0, _mischief.MaintenanceEnd - _game.Now());
}

HttpAnswer Hall::OnHttp(const HttpRequest& request) {
  const Room::Address* best = nullptr;
  for (const auto& room : Rooms())
    for (const auto& address : room.Addresses)
      if (request.Path.starts_with(address.Path) && (!best || address.Path.size() > best->Path.size())) best = &address;
  if (!best) return {404, "text/plain", "There is nothing here"};
  try {
    // Set before the handler runs, so a POST that fails halfway still leads to a save.
    _changed |= request.Method == "POST";
    return best->Serve(_game, request);
  } catch (const std::exception& error) {
    return {400, "text/plain", error.what()};
  }
}

}  // namespace Server
