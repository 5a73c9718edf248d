#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "server/base/Json.h"
#include "server/wire/Connection.h"

namespace Server {

class Game;
class Request;
struct Player;

// One request of somebody who may not be logged in. What is put into Answer is merged into the client's live data.
struct Visit {
  Server::Game& Game;
  const Request& Ask;
  Json& Answer;
  std::string& Before;  // a message of its own that must arrive ahead of the answer
};

// One request of a player, known by the login token.
struct Call : Visit {
  Player& Me;
};

// A feature's place on the server. Whatever is left out is not needed. A task that throws a Refusal has changed
// nothing.
struct Room {
  const char* Name;

  struct OpenTask {
    std::string_view Name;  // without "unlogged/"
    void (*Do)(Visit&);
  };
  struct Task {
    std::string_view Name;  // without "logged/"
    void (*Do)(Call&);
  };
  std::vector<OpenTask> OpenTasks;
  std::vector<Task> Tasks;

  // Members of the live data that belong to one player. The server compares them after every request and tells the
  // player what changed, so no task needs to.
  struct Member {
    const char* Key;
    Json (*Of)(Game&, Player&);
  };
  std::vector<Member> Members;

  // What it serves over HTTP: every path that begins so.
  struct Address {
    std::string_view Path;
    HttpAnswer (*Serve)(Game&, const HttpRequest&);
  };
  std::vector<Address> Addresses;

  void (*Before)(Call&) = nullptr;          // sees every request of a player that is about to be done
  Json (*Battle)(Game&, Int id) = nullptr;  // a battle that the room keeps itself, as clients see it; null: not its own
  void (*Welcome)(Call&) = nullptr;         // adds to the answer of a login what a client needs from the start
  void (*Tick)(Game&) = nullptr;            // several times a second
  void (*Credited)(Game&, Player&, std::string_view deed, Int count) = nullptr;  // deeds: see Credit
};

// A room opens by having one of these in its source file.
class OpenRoom {
 public:
  explicit OpenRoom(Room room);
};

const std::vector<Room>& Rooms();  // by name

}  // namespace Server
