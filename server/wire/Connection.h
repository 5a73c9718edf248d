#pragma once

#include <map>
#include <string>
#include <string_view>

namespace Server {

// Stands between two messages of one frame.
inline constexpr std::string_view MessageSeparator{"\0\n", 2};

// One client's socket. Valid from OnOpen until OnClose has returned.
class IConnection {
 public:
  virtual void Send(std::string messages) = 0;
  virtual void Close() = 0;  // after everything sent so far
  virtual void Cut() = 0;    // at once and without a word, as a lost network does

 protected:
  ~IConnection() = default;
};

struct HttpRequest {
  std::string Method;
  std::string Path;  // without what follows "?"
  std::string ContentType;
  std::string Body;
};

struct HttpAnswer {
  int Status = 200;
  std::string Type = "text/plain";
  std::string Body;
};

// All calls come on the server's own thread.
class IConnectionListener {
 public:
  virtual void OnOpen(IConnection& connection) = 0;
  virtual void OnFrame(IConnection& connection, std::string_view frame) = 0;
  virtual void OnClose(IConnection& connection) = 0;
  virtual HttpAnswer OnHttp(const HttpRequest& request) = 0;

 protected:
  ~IConnectionListener() = default;
};

}  // namespace Server
