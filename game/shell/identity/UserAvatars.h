#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/IEventListener.h"
#include "game/flow/Actions.h"
#include "game/shell/contracts/services/IUserAvatars.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/utils/SpriteCache.h"

namespace Engine {
class Picture;
class Texture;
}  // namespace Engine

namespace Halvik {
struct NetworkStatusEvent;
}

namespace Zemlo {

// Loads the players' pictures for their avatars, and uploads the player's own. Each version of a picture is downloaded
// once and kept in the data folder. A few are loaded at a time, so that a slow one does not delay the others. A failed
// download is repeated with an update of the data, but only after a pause or when the game has connected again. A
// service.
class UserAvatars : public Component, public IUserAvatars, public IEventListener<NetworkStatusEvent> {
 public:
  // Called when an upload starts, with the new picture, and with (false, null) when it has ended.
  using OnAvatarUploaded = std::function<void(bool isUploading, const std::shared_ptr<Sprite>& sprite)>;

  // Makes the avatar show the player's picture; until it has been loaded, the default one.
  void GetAvatar(std::int64_t userId, UserAvatar& image);

  void SetOnAvatarUploaded(OnAvatarUploaded callback) { _onAvatarUploaded = std::move(callback); }
  void UploadFacebookAvatar() override { UploadFacebookAvatar({}); }
  void UploadFacebookAvatar(OnAvatarUploaded callback);
  // Uploads a picture that the player has chosen. Null is ignored.
  void OnAvatarTextureLoaded(const std::shared_ptr<Texture>& picture);
  void UploadMyAvatar(const Picture& picture, Finished onFinish);

  void OnEvent(NetworkStatusEvent& event) override;

 protected:
  void Awake() override;

 private:
  friend struct UserAvatarsType;

  // A picture to load, and the avatars that wait for it.
  struct UserAvatarRequest {
    std::string Key;
    AvatarTimestamp Avatar;
    std::vector<Ref<UserAvatar>> Destinations;
    bool IsLoading = false;

    void AddDestination(UserAvatar& image);
    bool IsWanted() const;
    // Without a picture, the avatars show `otherwise`.
    void OnAvatarGenerated(const std::shared_ptr<Sprite>& picture, const std::shared_ptr<Sprite>& otherwise);
  };

  static std::int64_t GetAvatarTimestamp(std::int64_t userId);
  static void ChangeImage(UserAvatar& image, const AvatarTimestamp& avatar, const std::shared_ptr<Sprite>& sprite);
  Sequence GenerateAvatars();
  Sequence LoadFromFile(const std::string& key, std::shared_ptr<Texture>& picture) const;
  Sequence DownloadAvatar(const UserAvatarRequest& request, std::shared_ptr<Texture>& picture) const;
  void OnImageLoaded(const std::shared_ptr<Texture>& picture, UserAvatarRequest& request);

  std::shared_ptr<Sprite> _avatarBot;
  std::shared_ptr<Sprite> _avatarOther;

  SpriteCache _cache;
  std::deque<std::shared_ptr<Sprite>> _recent;  // kept in memory, for lists that are scrolled back
  std::list<UserAvatarRequest> _renderRequests;
  std::map<std::string, double> _failures;  // time of the last failed download by key
  bool _isDisconnected = false;
  std::array<SequenceHandle, 6> _generating;
  OnAvatarUploaded _onAvatarUploaded;
  std::shared_ptr<Sprite> _uploaded;  // the player's new picture; shown until the server announces it
  AvatarTimestamp _replaced;          // the one before it
};

}  // namespace Zemlo
