/*
 * Exchanges lists of strings over a TCP socket. Send packs a message into one buffer and writes it
 * under a lock; Receive rebuilds a message through ReceiveBytes, which keeps bytes that arrived
 * early for later calls. Receiving takes no lock, so only one thread at a time may do it.
 */
#include "engine/driver/DriverChannel.h"

#include <array>
#include <cerrno>
#include <stdexcept>
#include <system_error>
#include <utility>

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

namespace Engine {

// On the wire: the number of strings, then each string after its length. Numbers are 32 bits in host order.

int DriverChannel::ConnectTo(std::uint16_t port) {
  const int connection = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  const sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
  if (connect(connection, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) return connection;
  // Saved first because close may overwrite errno.
  const int error = errno;
  close(connection);
  throw std::system_error(error, std::generic_category(), "cannot connect to the test driver");
}

DriverChannel::DriverChannel(int socket) : _socket(socket) {
  const int on = 1;
  // Without this, the kernel may hold back a short message until earlier data is acknowledged.
  setsockopt(_socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
}

DriverChannel::~DriverChannel() {
  close(_socket);
}

void DriverChannel::Send(const Message& message, bool hasMore) {
  std::string bytes;
  const auto appendSize = [&bytes](std::size_t size) {
    const auto number = static_cast<std::uint32_t>(size);
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
  };
  appendSize(message.size());
  for (const std::string& word : message) {
    appendSize(word.size());
    bytes += word;
  }
  // Held for the whole loop: send may accept just part of the bytes, and another thread's message
  // must not get in between.
  std::scoped_lock guard(_sendLock);
  for (std::size_t done = 0; done < bytes.size();) {
    // MSG_NOSIGNAL makes a closed connection an error here; otherwise SIGPIPE would by default end
    // the process.
    const ssize_t sent =
        send(_socket, bytes.data() + done, bytes.size() - done, MSG_NOSIGNAL | (hasMore ? MSG_MORE : 0));
    if (sent < 0 && errno != EINTR) return;
    if (sent > 0) done += static_cast<std::size_t>(sent);
  }
}

bool DriverChannel::ReceiveBytes(void* into, std::size_t count) {
  while (_received.size() - _read < count) {
    // Drops what was consumed and resets _read: of 10 bytes with 8 read, the last 2 move to the
    // front.
    _received.erase(0, std::exchange(_read, 0));
    std::array<char, 16384> bytes;
    const ssize_t received = recv(_socket, bytes.data(), bytes.size(), 0);
    if (received < 0 && errno == EINTR) continue;
    if (received < 0 && errno == EAGAIN) throw std::runtime_error("the program has stopped responding");
    if (received <= 0) return false;
    _received.append(bytes.data(), static_cast<std::size_t>(received));
  }
  _received.copy(static_cast<char*>(into), count, _read);
  _read += count;
  return true;
}

std::optional<DriverChannel::Message> DriverChannel::Receive() {
  std::uint32_t count = 0;
  if (!ReceiveBytes(&count, sizeof count)) return std::nullopt;
  Message message;
  while (message.size() < count) {
    std::uint32_t length = 0;
    if (!ReceiveBytes(&length, sizeof length)) return std::nullopt;
    // The string gets its full length first and is then filled in place.
    if (!ReceiveBytes(message.emplace_back(length, '\0').data(), length)) return std::nullopt;
  }
  return message;
}

}  // namespace Engine
