/*
 * Drives the Facebook service from the console in small steps, so that creation, initialization,
 * login and single requests can be tried apart from each other. Each command looks the service up
 * again and keeps nothing for the next one. The service answers through callbacks, so the friends
 * and the picture turn up in the log or on the screen and not as the command's answer.
 */
#include "engine/base/Command.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/graphic/RawImage.h"
#include "framework/core/FindService.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/SocialActions.h"
#include "game/net/StartRequests.h"
#include "services/platform/facebook/FacebookService.h"

namespace Zemlo {

// Console commands that exercise the Facebook service. They do nothing without it.
struct FacebookCommands {
  static void Create() {
    // The factory is called only while no service is registered, so repeating the command keeps
    // the existing one.
    if (!FindService<IFacebook>()) FacebookFactory::Create();
  }

  static void Initialize() {
    if (auto* facebook = FindService<IFacebook>()) facebook->Initialize();
  }

  static void Login(const std::string& permission) {
    // The empty callback drops the response, so this command itself reports neither success nor
    // failure.
    if (auto* facebook = FindService<IFacebook>()) facebook->Login({permission}, [](const FacebookResponse&) {});
  }

  static void LogFriends() {
    auto* facebook = FindService<IFacebook>();
    if (facebook == nullptr) return;
    facebook->GetFriends(true, [](bool, const std::optional<std::vector<std::string>>& friendIds) {
      std::string text = "FRIENDS IDS\n";
      for (const std::string& id : friendIds.value_or(std::vector<std::string>{"<none>"})) text += id + "\n";
      Services::Log()->Info(text);
    });
  }

  static void Query(const std::string& query) {
    if (auto* facebook = FindService<IFacebook>()) facebook->GetQuery(query, [](bool) {});
  }

  static void FetchPicture() {
    if (auto* facebook = FindService<IFacebook>()) facebook->GetProfilePicture(ShowPicture, ProfilePictureType::Normal);
  }

  // Called back by FetchPicture. Each picture gets a canvas of its own, and nothing here removes
  // it, so repeated commands add further canvases.
  static void ShowPicture(std::shared_ptr<Texture> picture) {
    if (!picture) {
      Services::Log()->Error("null picture");
      return;
    }
    SceneObject& canvas = SceneObject::Create("Facebook Profile Picture");
    canvas.AddComponent<Canvas>();
    auto& image = SceneObject::Create("picture", &canvas).AddComponent<RawImage>();
    image.SetTexture(std::move(picture));
    image.SetNativeSize();
    // Lets touches pass through the picture to whatever lies beneath it.
    image.SetRaycastTarget(false);
  }

  static void LogOut() {
    if (auto* facebook = FindService<IFacebook>()) facebook->LogOut();
  }

  static void Clear() {
    LogOut();
    Messages::PlatformIds ids;
    // The text "NULL" is sent as the value that unlinks an account. The Apple and Google Play ids
    // are left unset, because social.clear deals with those.
    ids.FacebookId = ids.FacebookToken = ids.FacebookAuthorizationToken = "NULL";
    if (const auto* gameplay = FindService<Gameplay>()) gameplay->SocialActions->SetPlatformId(ids, {});
  }

  static std::string DescribeSharing() {
    // Needs loaded static data but not the Facebook service. Tags are replaced in the title only;
    // the link is shown as it is stored.
    StaticGameSettings& settings = *GameServices::StaticData()->GameSettings;
    return Format("title: {0}\nmessage: {1}", ClientStringsExt::ReplaceTags(settings.ShareTitle.Value()),
                  settings.ShareLink.Value());
  }
};

COMMANDS_AS(FacebookCommandList, "fb.") {
  Command("create", &FacebookCommands::Create, "creates the Facebook service");
  Command("init", &FacebookCommands::Initialize, "initializes the Facebook service");
  Command("login", &FacebookCommands::Login, "logs in to Facebook", {"permission"});
  Command("friends", &FacebookCommands::LogFriends, "logs the ids of the friends");
  Command("query", &FacebookCommands::Query, "runs a graph query", {"query"});
  Command("picture", &FacebookCommands::FetchPicture, "shows the profile picture");
  Command("logout", &FacebookCommands::LogOut, "logs out of Facebook");
  Command("clear", &FacebookCommands::Clear, "logs out and unlinks the account");
  Command("share_info", &FacebookCommands::DescribeSharing, "shows what the game shares");
}

}  // namespace Zemlo
