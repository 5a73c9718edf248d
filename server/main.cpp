/*
 * Starts the game server from the command line and keeps it running until SIGINT or SIGTERM
 * arrives. The arguments fill one options object, which LockWorld and then the server read. The
 * main thread afterwards does nothing but wait for a signal. An exception while locking or
 * starting ends the process with its message on stderr and exit code 1.
 */
#include <csignal>
#include <map>

#include <CLI/CLI.hpp>
#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>

#include "server/GameServer.h"

namespace {

void DefineOptions(CLI::App& app, Server::Options& options) {
  using Server::Newcomers;
  // Static, because the --newcomers callback reads it during parsing, after this function has
  // returned. The options are captured by reference and must outlive the parse as well.
  static const std::map<std::string, Newcomers> StartingPoints = {
      {"home", Newcomers::Home}, {"guilds", Newcomers::GuildSearch}, {"tutorial", Newcomers::Tutorial}};
  // The default_str below is mere help text, so this assignment sets the real default. Change both
  // together.
  options.Newcomers = Newcomers::Tutorial;

  app.add_option("--port", options.Port, "Port to listen on; 0 picks a free one")
      ->check(CLI::Range(0, 65535))
      ->capture_default_str();
  app.add_option("--seed", options.Seed, "Seed for generating a new world")
      ->check(CLI::Range(Server::Int{0}, INT64_MAX))
      ->capture_default_str();
  app.add_option("--world", options.WorldFile, "File in which the world is saved")->type_name("FILE");
  app.add_option("--content", options.Content, "Built content folder with static data and assets")->type_name("DIR");
  app.add_option("--speed", options.Speed, "How fast the bots play and chat")
      ->check(CLI::Range(0.01, 100.0))
      ->capture_default_str();
  app.add_option("--line", options.LineSeconds, "Duration of a battle line in seconds")
      ->check(CLI::Range(10, 86400))
      ->capture_default_str();
  app.add_option_function<std::string>(
         "--newcomers", [&options](const std::string& name) { options.Newcomers = StartingPoints.at(name); },
         "Where new players start")
      ->check(CLI::IsMember(StartingPoints))
      ->default_str("tutorial");
  app.add_option_function<std::vector<std::string>>(
         "--setting",
         [&options](const std::vector<std::string>& settings) {
           for (const std::string& setting : settings) {
             // Splits at the first equals sign, so the JSON may contain more of them: a="b=c" sets
             // a to "b=c".
             const std::size_t equals = setting.find('=');
             const std::string value = equals == setting.npos ? "" : setting.substr(equals + 1);
             if (!Server::Json::accept(value)) throw CLI::ValidationError("--setting", setting + " is not NAME=JSON");
             options.Settings[setting.substr(0, equals)] = Server::Json::parse(value);
           }
         },
         "Replaces a setting of the content, such as new_vuderi_tutorial=false")
      ->type_name("NAME=JSON");
  app.add_flag("--developer", options.Developer, "Enable the developer console and forced rolls");
  app.add_flag("--quiet", options.Quiet, "Print only the port, not every request");
}

// Two servers would overwrite each other's changes. The lock lasts until this process ends.
void LockWorld(const std::filesystem::path& world) {
  if (world.empty()) return;
  // The descriptor is deliberately left open, since closing it would release the lock. O_CLOEXEC
  // keeps it out of programs started from here, and LOCK_NB makes a second server fail at once
  // instead of waiting.
  const int file = open((world.string() + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0666);
  if (file >= 0 && flock(file, LOCK_EX | LOCK_NB) != 0)
    throw std::runtime_error("another server is using " + world.string());
}

}  // namespace

int main(int argc, char** argv) {
  // Block the signals before the server thread starts, so that only this thread receives them.
  sigset_t stopSignals;
  sigemptyset(&stopSignals);
  sigaddset(&stopSignals, SIGINT);
  sigaddset(&stopSignals, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &stopSignals, nullptr);

  Server::Options options{.Port = 8765, .Quiet = false};
  CLI::App app("A small game server for playing on this machine.");
  DefineOptions(app, options);
  CLI11_PARSE(app, argc, argv);

  try {
    LockWorld(options.WorldFile);
    Server::GameServer server(options);
    fmt::print("listening on port {}\n", server.Port());
    // Piped output is buffered, so without the flush a program waiting for the port would see
    // nothing.
    std::fflush(stdout);
    int signal = 0;
    // Returning afterwards destroys the server before the process exits.
    sigwait(&stopSignals, &signal);
    return 0;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
