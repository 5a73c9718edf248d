#pragma once

#include <string>
#include <string_view>

namespace Server {

// Login tokens are random. Only their digests are stored, so the world file does not reveal them.
std::string NewToken();
std::string Digest(std::string_view secret);
bool SecretsEqual(std::string_view one, std::string_view other);  // constant-time comparison

}  // namespace Server
