#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "server/base/Json.h"
#include "server/net/Connection.h"

namespace Server {

class Game;
class Request;
struct Player;

// A request that needs no login. The client merges Answer into its live data.
struct AnonymousCall {
  Server::Game& Game;
  const Server::Request& Request;
  Json& Answer;
  std::string& Preamble;  // an optional separate message, sent just before the answer
};

// A request from a player, identified by the login token.
struct Call : AnonymousCall {
  Player& Me;
};

// The words that follow the name of a developer command.
struct CommandArguments {
  std::vector<std::string> Words;

  // Returns `fallback` if the argument is missing or not a number. Clamped so that counters cannot overflow.
  Int Number(std::size_t index, Int fallback = 0) const;
};

// Everything a feature adds to the server. All fields but Name are optional. A handler that throws Refusal must not
// have changed anything.
struct Feature {
  const char* Name;

  struct AnonymousTask {
    std::string_view Name;  // without "unlogged/"
    void (*Handle)(AnonymousCall&);
  };
  struct Task {
    std::string_view Name;  // without "logged/"
    void (*Handle)(Call&);
  };
  std::vector<AnonymousTask> AnonymousTasks;
  std::vector<Task> Tasks;

  // A member of the live data that belongs to one player. After every request the server rebuilds it and sends the
  // player the difference, so handlers do not have to.
  struct Member {
    const char* Key;
    Json (*Build)(Game&, Player&);
  };
  std::vector<Member> Members;

  // The route with the longest matching prefix handles an HTTP request.
  struct HttpRoute {
    std::string_view PathPrefix;
    HttpResponse (*Handle)(Game&, const HttpRequest&);
  };
  std::vector<HttpRoute> HttpRoutes;

  // A command of the developer console. Available only with Options::Developer.
  struct Command {
    const char* Name;
    const char* Description;
    std::vector<const char*> Arguments;  // names for "help"; optional ones in brackets
    void (*Handle)(Call&, const CommandArguments&);
  };
  std::vector<Command> Commands;

  void (*BeforeAnyRequest)(AnonymousCall&) = nullptr;  // runs first, also before login; may throw Refusal
  // Adds to the answer of any request that came over a connection, even a refused one. Must not throw.
  void (*AddNotices)(const Game&, const Request&, Json& answer) = nullptr;

  void (*BeforeRequest)(Call&) = nullptr;       // runs before the handler of every request from a player
  void (*AfterRequest)(Call&) = nullptr;        // runs after it, unless the request was refused
  Json (*FindBattle)(Game&, Int id) = nullptr;  // the client view of a battle that this feature owns, or null
  void (*AddToSeason)(const Game&, Json& season) = nullptr;  // adds what the feature offers in the current season
  void (*OnLogin)(Call&) = nullptr;                          // adds the feature's initial data to the login answer
  void (*OnReturn)(Call&) = nullptr;                         // adds what a client has missed in the background
  void (*OnTick)(Game&) = nullptr;                           // runs several times a second
  void (*OnDeletion)(Game&, Player&) = nullptr;              // erases what a deleted player has left behind
  void (*OnActivity)(Game&, Player&, std::string_view activity, Int count, Int time) = nullptr;  // see ReportActivity
};

// Registers a feature at startup. Define one in the feature's source file and name it after the feature, because
// several files may be compiled as one.
class FeatureRegistration {
 public:
  explicit FeatureRegistration(Feature feature);
};

const std::vector<Feature>& Features();  // sorted by name

// A handler for tasks that need only an empty answer.
template <class AnyCall>
void Acknowledge(AnyCall&) {}

}  // namespace Server
