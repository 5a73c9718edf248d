#pragma once

#include <cstdint>

namespace Walks {

// A socket bound to a free loopback port. While it does not listen, it reserves the port for a server in this process
// and connections to it are refused.
class LoopbackPort {
 public:
  LoopbackPort();
  ~LoopbackPort();
  LoopbackPort(const LoopbackPort&) = delete;
  LoopbackPort& operator=(const LoopbackPort&) = delete;

  int Socket() const { return _socket; }
  std::uint16_t Number() const { return _number; }

 private:
  const int _socket;
  std::uint16_t _number = 0;
};

}  // namespace Walks
