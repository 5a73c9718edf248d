#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>

#include "server/base/Json.h"

namespace Server {

// Where a newly created player starts.
enum class Newcomers { Home, GuildSearch, Tutorial };

struct Options {
  std::uint16_t Port = 0;           // 0 picks a free port
  std::uint64_t Seed = 1;           // seed for generating the initial world
  std::filesystem::path WorldFile;  // if empty, the world is not saved
  std::filesystem::path Content;    // built content folder; if empty, no static data or assets
  double Speed = 1;                 // how fast the bots play and chat
  Int LineSeconds = 8640;           // duration of a battle line; a season day has ten
  Server::Newcomers Newcomers = Server::Newcomers::Home;
  std::map<std::string, Json> Settings;  // replace those in the content; clients receive them at login
  bool Developer = false;                // enables the developer console and forced rolls
  bool Quiet = true;
  std::filesystem::path Certificate, PrivateKey;  // set both to enable TLS

  std::function<Int()> Clock;  // Unix nanoseconds; defaults to the system clock
  // Nothing depends on real time: the server ticks only in CatchUp, frames are delayed by Clock and never joined, and
  // connections do not time out.
  bool IsStepped = false;

  // Called on the server thread.
  std::function<void(const std::string& task)> OnRequest;
  std::function<void(const std::string& message)> OnError;  // in addition to standard error
};

}  // namespace Server
