/*
 * Binds a socket to the loopback address, reads back which port it got, and keeps that port until
 * the object is destroyed.
 */
#include "tests/walks/runner/LoopbackPort.h"

#include <cerrno>
#include <system_error>

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace Walks {

LoopbackPort::LoopbackPort() : _socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  const int on = 1;
  setsockopt(_socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  // The port stays 0, which lets the system choose a free one; getsockname then writes the choice
  // into address.
  sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t size = sizeof address;
  auto* generic = reinterpret_cast<sockaddr*>(&address);
  if (bind(_socket, generic, size) != 0 || getsockname(_socket, generic, &size) != 0) {
    throw std::system_error(errno, std::generic_category(), "cannot reserve a port");
  }
  _number = ntohs(address.sin_port);
}

LoopbackPort::~LoopbackPort() {
  close(_socket);
}

}  // namespace Walks
