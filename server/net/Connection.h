#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace Server {

// Separates the messages within one frame.
inline constexpr std::string_view MessageSeparator{"\0\n", 2};

// The frames that have passed through a connection.
struct ConnectionTraffic {
  std::uint16_t PeerPort = 0;
  std::int64_t Received = 0;
  std::int64_t Sent = 0;
  bool IsBusy = false;  // writing or closing
  std::int64_t Player = 0;
};

// One client's socket. Valid from OnOpen until OnClose has returned.
class IConnection {
 public:
  virtual void Send(std::string messages) = 0;
  virtual void Close() = 0;    // closes after sending the queued messages
  virtual void Cut() = 0;      // drops the connection at once, like a network failure
  virtual void SendDue() = 0;  // sends the delayed messages whose time has come
  virtual ConnectionTraffic Traffic() const = 0;

 protected:
  ~IConnection() = default;
};

struct HttpRequest {
  std::string Method;
  std::string Path;  // without the query string
  std::string ContentType;
  std::string Body;
};

enum class DownloadFault {
  None,
  Truncated,  // the connection drops halfway through the body
  Stalled,    // the connection stays open, but the second half of the body never comes
  Corrupted,  // the body has the right length and one wrong byte
};

struct HttpResponse {
  int Status = 200;
  std::string Type = "text/plain";
  std::string Body;
  DownloadFault Fault = DownloadFault::None;
};

// All callbacks run on the server thread.
class IConnectionListener {
 public:
  virtual void OnOpen(IConnection& connection) = 0;
  virtual void OnFrame(IConnection& connection, std::string_view frame) = 0;
  virtual void OnClose(IConnection& connection) = 0;
  virtual HttpResponse OnHttp(const HttpRequest& request) = 0;

 protected:
  ~IConnectionListener() = default;
};

}  // namespace Server
