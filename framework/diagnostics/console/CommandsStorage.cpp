/*
 * Brings commands from three sources into the console's registry. Get finds the service or creates
 * it, with creator classes chosen by the names in a settings asset. Load then adds the client and
 * network groups, while AddServerCommands parses a JSON list into commands that send their text
 * through the server creator. Each group ends in AddCommandsToShell, which registers it and leaves
 * the announcement to the main thread.
 */
#include "framework/diagnostics/console/CommandsStorage.h"

#include <optional>

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/diagnostics/console/Console.h"

namespace Halvik::DevConsole {

// The settings asset. Its members are class names.
struct CommandsSettings {
  std::string NetworkCreator;
  std::string ServerCreator;
};

TYPE(CommandsSettings, void) {
  Member("_networkCommandsCreator", &CommandsSettings::NetworkCreator);
  Member("_serverCommandsCreator", &CommandsSettings::ServerCreator);
}

TYPE(ServerCommandsCreator, void) {}

namespace {

bool IsPlayerBuild() {
  return DeviceInfo::IsProdBuild() || DeviceInfo::IsPTR();
}

// Returns null if there is no such class. T must be the first base of its subclasses.
template <class T>
std::shared_ptr<T> CreateByName(const std::string& name) {
  // A type without New also gives null, just like an unknown name. The shared_ptr deletes the
  // object through T, so T needs a virtual destructor.
  const Type* type = Type::Find(name, Type::Of<T>());
  return std::shared_ptr<T>(type && type->New ? static_cast<T*>(type->New()) : nullptr);
}

// The network commands are taken out because Load adds them as a group of their own, from their
// creator.
std::vector<Command> ClientCommands() {
  std::vector<Command> commands = CommandInfo::All();
  std::erase_if(commands, NetworkCommandsCreator::IsNetworkCommand);
  return commands;
}

// The list ["id", "[count]"] gives arg0, which is required, and arg1, which is optional because of
// its brackets. The number is the count of arguments read so far, so an item that is not text is
// passed over without using one up.
void ReadServerArguments(JsonReader& list, std::vector<CommandArg>& arguments) {
  list.ReadArray([&](JsonReader& item) {
    if (item.Kind() != JsonKind::Text) return;
    const std::string text(item.ReadText());
    arguments.emplace_back(Format("arg{0}", arguments.size()), text);
    arguments.back().IsRequired = !(text.starts_with('[') && text.ends_with(']'));
  });
}

Command ReadServerCommand(std::string_view name, JsonReader& value, std::shared_ptr<ServerCommandsCreator> creator) {
  Command command;
  command.Alias = "." + std::string(name);
  // Rebuilds the line from the alias and the values, leaving out null ones: for .kick with the
  // values "7" and null it sends ".kick 7". The lambda holds a share of the creator, which
  // therefore lives at least as long as the command. The empty result makes the shell print
  // nothing.
  command.Execute = [creator = std::move(creator), alias = command.Alias](CommandValues values) {
    std::string line = alias;
    for (const std::string* word : values) {
      if (word != nullptr) line += " " + *word;
    }
    creator->Execute(line);
    return std::string();
  };
  // An entry of another kind still becomes a command, with neither description nor arguments.
  if (value.Kind() != JsonKind::Object) return command;
  value.ReadObject([&](std::string_view key, JsonReader& member) {
    if (key == "desc" && member.Kind() == JsonKind::Text) command.Description = member.ReadText();
    if (key == "args" && member.Kind() == JsonKind::Array) ReadServerArguments(member, command.Arguments);
  });
  return command;
}

// Returns nullopt unless `help` is a well-formed JSON object.
std::optional<std::vector<Command>> ReadServerCommands(const std::string& help,
                                                       const std::shared_ptr<ServerCommandsCreator>& creator) {
  std::vector<Command> commands;
  // Stays false until the root proves to be an object, and the error callback sets it back. A list
  // that breaks off halfway is therefore dropped whole, including the commands already read.
  bool isValid = false;
  ReadJsonText(
      help,
      [&](JsonReader& reader) {
        isValid = reader.Kind() == JsonKind::Object;
        if (!isValid) return;
        reader.ReadObject([&](std::string_view name, JsonReader& value) {
          commands.push_back(ReadServerCommand(name, value, creator));
        });
      },
      [&](std::string_view, std::string_view) { isValid = false; });
  return isValid ? std::optional(std::move(commands)) : std::nullopt;
}

}  // namespace

CommandsStorage::CommandsStorage(std::shared_ptr<NetworkCommandsCreator> networkCommandsCreator,
                                 std::shared_ptr<ServerCommandsCreator> serverCommandsCreator)
    : _networkCommandsCreator(std::move(networkCommandsCreator)),
      _serverCommandsCreator(std::move(serverCommandsCreator)) {}

CommandsStorage* CommandsStorage::Get() {
  if (auto* storage = FindService<CommandsStorage>()) return storage;
  constexpr std::string_view Path = "Halvik/Commands";
  const auto settings = Resources::Load<CommandsSettings>(Path);
  // Nothing is remembered about the failure, so the next call tries to load the asset again.
  if (!settings) {
    Services::Log()->Error("cannot get CommandsStorage from: " + std::string(Path));
    return nullptr;
  }
  const auto storage = std::make_shared<CommandsStorage>(CreateByName<NetworkCommandsCreator>(settings->NetworkCreator),
                                                         CreateByName<ServerCommandsCreator>(settings->ServerCreator));
  // The local share ends with this function, so the returned pointer depends on the one given to
  // the service registry.
  Services::Core()->AddService(storage);
  return storage.get();
}

void CommandsStorage::Load() {
  const auto* console = FindService<Console>();
  if (_isLoaded || IsPlayerBuild() || console == nullptr) return;
  // Set only once a console exists, so a call that came too early can be repeated. It is set
  // before the groups are added, so a missing network creator is reported once and not retried.
  _isLoaded = true;
  IShell& shell = *console->Shell();
  shell.Print(Priority::Info, "type <i>h</i> for help");
  shell.Print(Priority::Debug, Format("built-in commands: {0}", shell.CommandGatherer().GetAllCommands().size()));

  AddCommandsToShell(ClientCommands(), "client");
  if (!_networkCommandsCreator) {
    Services::Log()->Error("missing network commands creator");
    return;
  }
  Services::Core()->AddService(_networkCommandsCreator);
  AddCommandsToShell(_networkCommandsCreator->Execute(), "network");
}

// Does not depend on Load. If the server sends its list again, the registry keeps the commands it
// has and refuses the repeated names.
void CommandsStorage::AddServerCommands(const std::string& help) {
  if (IsPlayerBuild()) return;
  if (!_serverCommandsCreator) {
    Services::Log()->Error("missing server commands creator", {help});
    return;
  }
  std::optional<std::vector<Command>> commands = ReadServerCommands(help, _serverCommandsCreator);
  if (!commands) {
    Services::Log()->Warning("cannot parse server commands help", {help});
    return;
  }
  AddCommandsToShell(std::move(*commands), "server");
}

void CommandsStorage::AddCommandsToShell(std::vector<Command> commands, const std::string& type) {
  const auto* console = FindService<Console>();
  if (console == nullptr) {
    Services::Log()->Warning("game shell is missing");
    return;
  }
  // Built before the move below, which takes the contents of the vector.
  const std::string message = Format("{0} commands added: {1}", type, commands.size());
  console->CommandGatherer().AddCommands(std::move(commands));
  // The shell may be used only on the main thread, and this function may run on another. The task
  // holds a weak pointer so that a waiting message does not keep a closed console's shell alive.
  Services::Core()->Dispatcher->TryExecuteOnMainThreadAsync([weakShell = std::weak_ptr(console->Shell()), message] {
    if (const auto shell = weakShell.lock()) shell->Print(Priority::Debug, message);
  });
}

}  // namespace Halvik::DevConsole
