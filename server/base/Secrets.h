#pragma once

#include <string>
#include <string_view>

namespace Server {

// A login token cannot be guessed; only its digest is kept, so that a world file gives nobody's login away.
std::string NewToken();
std::string Digest(std::string_view secret);
bool SecretsEqual(std::string_view one, std::string_view other);  // takes the same time wherever they differ

}  // namespace Server
