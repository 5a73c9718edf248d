#pragma once

#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

// The parts of an http, https, ws or wss URL. All connections use them, so a URL cannot mean one host to a check and
// another one to the connection.
struct NetworkAddress {
  // Throws std::invalid_argument for anything else.
  static NetworkAddress Parse(const std::string& url);

  bool IsEncrypted = false;
  std::string Host;        // without the brackets of an IPv6 address
  std::string Port;        // the scheme's own one if the URL has none
  std::string HostHeader;  // the host and the port, as the URL has them
  std::string Target;      // the path and the query

  bool IsThisMachine() const;
};

// Returns true if a password or a token may be sent to this URL: the connection is encrypted, or it does not leave this
// machine. Development builds may send them anywhere.
bool IsSafeForSecrets(const std::string& url);

}  // namespace Halvik
