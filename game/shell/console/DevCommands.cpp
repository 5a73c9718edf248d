/*
 * Lets a developer inspect the running game and push it into chosen states from the console. The
 * handlers are static functions that keep no state of their own: they look up a service or scene
 * component when the command runs and pass the work to it. Those that return text have it as the
 * command's answer, and the list at the end binds the typed names to the handlers.
 */
#include <set>
#include <stdexcept>

#include "engine/base/Command.h"
#include "engine/base/Console.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneTree.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/start/GameActions.h"
#include "game/model/session/Answers.h"
#include "game/shell/camera/CameraClearColorChanger.h"
#include "game/shell/developer/RemoteInspectorInitializer.h"
#include "services/platform/IAppTracking.h"
#include "services/platform/attribution/AppsFlyerService.h"

namespace Zemlo {

// General console commands. Each does nothing if the service that it needs is missing.
struct DevCommands {
  static void SetTargetFps(int fps) { FrameLoop::SetTargetRate(fps); }

  static std::string ShowPanel(const std::string& panelType) {
    // The answer below is the same without a panels manager, so it confirms the request and not
    // that a panel has opened.
    if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(panelType);
    return "showing panel: " + panelType;
  }

  static void ClearReadMessages(std::int64_t guildId) {
    if (auto* localData = FindService<LocalDataManager>()) {
      // Resets the mark of this guild only; the marks of other guilds stay as they are.
      localData->ChatLastReadMessages->Modify([guildId](auto& lastRead) { lastRead[guildId] = 0; });
    }
  }

  static std::string ListServices() {
    if (!Services::Initialized()) return "null";
    // A multiset sorts the names and keeps duplicates, so two services of one type give two lines.
    std::multiset<std::string_view> names;
    for (const ICustomService* service : Services::Core()->GetAllCustomServices()) {
      // The pointer is dereferenced so that typeid names the concrete class and not the interface.
      names.insert(FullTypeName(typeid(*service)));
    }
    std::string list;
    // The line break goes before each name but the first, so the list does not end with an empty
    // line.
    for (const std::string_view name : names) list.append(list.empty() ? "" : "\n").append(name);
    return list.empty() ? "null" : list;
  }

  static void TestError(const std::string& message) { Engine::Console::Write(LogType::Error, message); }

  // The exception leaves the handler uncaught, so it tests how the caller of a command copes with
  // one, whereas test.error only writes to the log.
  static void TestException() { throw std::logic_error("null reference, thrown by the command test.exception"); }

  static std::string DescribeAppTracking() {
    const auto* tracking = FindService<IAppTracking>();
    // A missing service gives an empty text, which can be told from a status name.
    return tracking != nullptr ? std::string(NameOf(tracking->Status())) : std::string();
  }

  static std::string DescribeDeepLinks() {
    auto* service = FindService<AppsFlyer::AppsFlyerService>();
    if (service == nullptr) return {};
    return Format("Deep links:\nAppsFlyer deferred: {0}\nAppsFlyer direct: {1}",
                  service->DeferredDeepLink.DeepLinkData(), service->DirectDeepLink.DeepLinkData());
  }

  static std::string DescribeDevice() {
    return Format("platform: {0}", DeviceInfo::Platform()) + Format("prod: {0}", DeviceInfo::IsProdBuild());
  }

  static std::string SetClearColor(const std::string& rgb) {
    // Text that is not a colour becomes Colors::Clear, which is then applied like any other
    // colour.
    const Color color = Color::Parse(rgb).value_or(Colors::Clear);
    if (auto* changer = SceneTree::Find<CameraClearColorChanger>()) changer->Setup(color);
    // Returns the colour that was understood, without the first character of its text, even if the
    // scene has no changer to apply it.
    return color.ToText().substr(1);
  }

  static void StartRemoteInspector() {
    if (auto* inspector = SceneTree::Find<RemoteInspectorInitializer>()) inspector->Initialize();
  }

  static void SetToken(const std::string& token) {
    auto* localData = FindService<LocalDataManager>();
    // An empty token is ignored, so the command cannot wipe the stored one. The token is only
    // stored here; no login is started.
    if (localData && !token.empty()) localData->Token->Set(token);
  }

  static void RaiseForceInit() {
    // The event hub belongs to the core services, so there is nothing to raise the event on before
    // they exist.
    if (!Services::Initialized()) return;
    const auto forceInit = std::make_shared<ForceInit>();
    forceInit->Update(1);
    // The event is raised on the local hub, and nothing is sent to the server from here.
    Services::Core()->EventsHub->RiseAs(forceInit);
  }

  static void ClearPassCooldown() {
    if (auto* localData = FindService<LocalDataManager>()) localData->SeasonPassNoEnergyPopupCooldownTs->Set(0);
  }

  static void Restart() {
    if (const auto* gameplay = FindService<Gameplay>()) gameplay->GameActions->Restart();
  }
};

// The prefix is empty, so these names are typed exactly as written, unlike those of the lists that
// share a prefix such as "audio.".
COMMANDS_AS(DevCommandList, "") {
  Command("fps.target", &DevCommands::SetTargetFps, "sets the target frame rate", {"fps"});
  Command("panel", &DevCommands::ShowPanel, "shows a panel", {"panelType"});
  Command("chat.clear-read-msg", &DevCommands::ClearReadMessages, "marks a guild's chat as unread", {"guildId"});
  Command("services", &DevCommands::ListServices, "lists the registered services");
  Command("test.error", &DevCommands::TestError, "logs an error", {"message"});
  Command("test.exception", &DevCommands::TestException, "throws an exception");
  Command("apptracking", &DevCommands::DescribeAppTracking, "shows the player's answer about tracking");
  Command("deep-links", &DevCommands::DescribeDeepLinks, "shows the links that advertising has led to");
  Command("devinfo", &DevCommands::DescribeDevice, "shows the platform and the build");
  Command("camera.clear-color", &DevCommands::SetClearColor, "sets the background colour", {"rgb"});
  Command("remote-inspector.start", &DevCommands::StartRemoteInspector, "starts the remote inspector");
  Command("token", &DevCommands::SetToken, "sets the token for the next login", {"token"});
  Command("force_init", &DevCommands::RaiseForceInit, "restarts as if the server had asked");
  Command("passcd.clear", &DevCommands::ClearPassCooldown, "ends the pass popup's cooldown");
  Command("restart", &DevCommands::Restart, "restarts the game");
}

}  // namespace Zemlo
