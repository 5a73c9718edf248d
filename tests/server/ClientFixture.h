#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "server/base/Json.h"

namespace Server::Tests {

// A plain WebSocket client that knows nothing of the game but the form of a request.
class Client {
 public:
  explicit Client(std::uint16_t port);  // throws when the upgrade is refused, with the HTTP status as text
  ~Client();

  // Sends a request and reads until its answer comes; what else arrives is kept in Pushes.
  Json Ask(const std::string& task, Json parameters = Json::object());
  Json Login();                                                // as a new player
  Json Login(const std::string& token);                        // "player/init"
  Json Until(const std::function<bool(const Json&)>& wanted);  // looks through Pushes, then waits

  void SendRaw(const std::string& frame, bool binary = true);
  std::string ReadRaw();    // one frame; throws when the connection ends or nothing comes for minutes
  bool IsClosedByServer();  // reads all there is: whether the server ends the connection

  std::string Token;
  Int Id = 0;
  std::vector<Json> Pushes;
  std::vector<std::string> StaticData;

 private:
  void Receive();

  struct Socket;
  std::unique_ptr<Socket> _socket;
  Int _lastRequest = 0;
};

// GET, and what it answered: status and body.
std::pair<int, std::string> Get(std::uint16_t port, const std::string& path);
std::pair<int, std::string> Post(std::uint16_t port, const std::string& path, const std::string& form,
                                 const std::string& type = "application/x-www-form-urlencoded");

}  // namespace Server::Tests
