#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "server/base/Json.h"

namespace Server {

// Where the game first takes a player who was just created.
enum class Newcomers { Home, GuildSearch, Tutorial };

struct Options {
  std::uint16_t Port = 0;           // 0 takes a free one
  std::uint64_t Seed = 1;           // the same seed makes the same first world
  std::filesystem::path WorldFile;  // empty: the world is forgotten at the end
  std::filesystem::path Content;    // the built content; empty: no static data, no pictures
  double Speed = 1;                 // how fast the other players play and talk
  Int LineSeconds = 8640;           // ten lines make a day
  Server::Newcomers Newcomers = Server::Newcomers::Home;
  bool Developer = false;  // obeys the developer console and forced rolls
  bool Quiet = true;
  std::filesystem::path Certificate, PrivateKey;  // both given: TLS

  std::function<Int()> Clock;  // nanoseconds since 1970; left out: the machine's clock. Tests step it.
};

}  // namespace Server
