#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "server/base/Json.h"

namespace Server::Tests {

// A minimal WebSocket client that knows only the request format.
class Client {
 public:
  explicit Client(std::uint16_t port);  // throws the HTTP status as text if the upgrade is refused
  ~Client();

  // Sends a request and waits for its answer. Other messages are collected in Pushes.
  Json Ask(const std::string& task, Json parameters = Json::object());
  Json Login();                                                // as a new player
  Json Login(const std::string& token);                        // "player/init"
  Json Until(const std::function<bool(const Json&)>& wanted);  // searches Pushes first, then waits

  void SendRaw(const std::string& frame, bool binary = true);
  std::string ReadRaw();    // reads one frame; throws on disconnect or timeout
  bool IsClosedByServer();  // reads until the connection ends; false on timeout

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

// HTTP requests. Both return the status and the body.
std::pair<int, std::string> Get(std::uint16_t port, const std::string& path);
std::pair<int, std::string> Post(std::uint16_t port, const std::string& path, const std::string& form,
                                 const std::string& type = "application/x-www-form-urlencoded");

}  // namespace Server::Tests
