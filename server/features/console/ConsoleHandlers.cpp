/*
 * Turns the text of a console request into a call of a registered command. RunConsoleCommand looks
 * the first word up among the commands of the features and hands the remaining words to that
 * command's handler. The reply goes into the answer's "console" member, and "done" is set only
 * after the handler has returned. The command registered here moves a login between players.
 */
#include "server/base/Secrets.h"
#include "server/base/Text.h"
#include "server/game/Game.h"

// The developer console. Runs the commands that features register; "help" lists them.

namespace Server {

namespace {

Json DescribeCommands() {
  Json commands = Json::object();
  for (const auto& feature : Features())
    for (const auto& command : feature.Commands)
      commands[command.Name] = {{"desc", command.Description}, {"args", command.Arguments}};
  return commands;
}

// The pointer leads into the feature's own list, so both loops must go by reference. Among equal
// names the first match wins.
const Feature::Command* FindCommand(std::string_view name) {
  for (const auto& feature : Features())
    for (const auto& command : feature.Commands)
      if (name == command.Name) return &command;
  return nullptr;
}

void RunConsoleCommand(Call& call) {
  // LoginCommand makes no check of its own, so this one has to come before any command is run.
  if (!call.Game.Options.Developer) throw Refusal("The console is available only on a developer server");
  auto words = Split(call.Request.Text("param"), ' ');
  // A leading dot is optional: ".login 7" and "login 7" both give "login".
  std::string name = words.empty() ? "" : words[0].substr(words[0].starts_with('.') ? 1 : 0);
  if (name == "help") {
    call.Answer["console"] = {{"ok", true}, {"msg", DescribeCommands().dump()}};
  } else if (auto command = FindCommand(name)) {
    // With the name removed, argument 0 is the first word after it: 7 in "login 7".
    words.erase(words.begin());
    command->Handle(call, {std::move(words)});
    call.Answer["console"] = {{"ok", true}, {"msg", "done"}};
  } else {
    call.Answer["console"] = {{"ok", false}, {"msg", "unknown command"}};
  }
}

// Moves the caller's token to another player, so that the device logs in as that player from now on.
void LoginCommand(Call& call, const CommandArguments& arguments) {
  Player& player = call.Game.PlayerOf(arguments.Number(0));
  const std::string token = call.Request.Text("token");
  // Logins holds digests, so the token is hashed before it is compared.
  std::erase(call.Me.Logins, Digest(token));
  call.Game.AddToken(player, token);
}

const FeatureRegistration ConsoleFeature({.Name = "console",
                                          .Tasks = {{"player/console", RunConsoleCommand}},
                                          .Commands = {
                                              {"login", "Logs in as another player", {"player"}, LoginCommand}}});

}  // namespace

}  // namespace Server
