#include <csignal>
#include <map>

#include <fmt/format.h>

#include "server/GameServer.h"
#include "server/base/Text.h"

namespace {

constexpr const char* Usage = R"(A small game server for playing on this machine.
  --port N        listen here (default 8765; 0 takes a free port)
  --seed N        another first world (default 1)
  --world FILE    keep the world in this file
  --content DIR   the built content: static data, pictures
  --speed X       how fast the other players play and talk (default 1)
  --line N        seconds that a battle line lasts (default 8640)
  --newcomers X   where a new player begins: home, guilds or tutorial (default home)
  --developer     obey the developer console and forced rolls
  --quiet         say nothing but the port
)";

Server::Int Number(const std::string& text, Server::Int lowest, Server::Int highest) {
  auto number = Server::ToNumber(text);
  if (!number || *number < lowest || *number > highest)
    throw std::invalid_argument(fmt::format("\"{}\" is no number from {} to {}", text, lowest, highest));
  return *number;
}

Server::Newcomers Beginning(const std::string& name) {
  static const std::map<std::string, Server::Newcomers> Names = {{"home", Server::Newcomers::Home},
                                                                 {"guilds", Server::Newcomers::GuildSearch},
                                                                 {"tutorial", Server::Newcomers::Tutorial}};
  auto found = Names.find(name);
  if (found == Names.end()) throw std::invalid_argument("newcomers begin at home, guilds or tutorial");
  return found->second;
}

Server::Options Read(std::vector<std::string> words) {
  using Server::Options;
  Options options{.Port = 8765, .Quiet = false};
  const std::map<std::string, std::function<void(const std::string&)>> WithValue = {
      {"--port", [&](auto& value) { options.Port = static_cast<std::uint16_t>(Number(value, 0, 65535)); }},
      {"--seed", [&](auto& value) { options.Seed = static_cast<std::uint64_t>(Number(value, 0, INT64_MAX)); }},
      {"--world", [&](auto& value) { options.WorldFile = value; }},
      {"--content", [&](auto& value) { options.Content = value; }},
      {"--speed", [&](auto& value) { options.Speed = std::clamp(std::stod(value), 0.01, 100.0); }},
      {"--line", [&](auto& value) { options.LineSeconds = Number(value, 10, 86400); }},
      {"--newcomers", [&](auto& value) { options.Newcomers = Beginning(value); }},
  };
  const std::map<std::string, bool Options::*> Flags = {{"--developer", &Options::Developer},
                                                        {"--quiet", &Options::Quiet}};
  for (std::size_t at = 0; at < words.size(); ++at) {
    if (auto flag = Flags.find(words[at]); flag != Flags.end()) {
      options.*flag->second = true;
    } else if (auto option = WithValue.find(words[at]); option != WithValue.end() && at + 1 < words.size()) {
      option->second(words[++at]);
    } else {
      throw std::invalid_argument(fmt::format("cannot use \"{}\"\n\n{}", words[at], Usage));
    }
  }
  return options;
}

}  // namespace

int main(int count, char** words) {
  // Block the signals before the server thread starts, so that only this thread receives them.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);
  try {
    Server::GameServer server(Read({words + 1, words + count}));
    fmt::print("listening on port {}\n", server.Port());
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ends, &signal);
    return 0;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
