#pragma once

#include <cstdint>
#include <memory>

#include "framework/assets/views/ResourceLoader.h"
#include "game/shell/identity/UserAvatarCollectable.h"

namespace Zemlo {

class StaticSkin;

// On the root of a frame that is a template.
class UserAvatarFrameRef : public Component {};

class UserAvatarFrameBundleLoader : public BundleLoader<const StaticSkin, UserAvatarFrameRef> {
 protected:
  std::uint64_t GetFileId(const StaticSkin& frame) const override;
  void SetupBundle(const std::shared_ptr<const StaticSkin>&, UserAvatarFrameRef&) override {}
};

// The frame that the player has chosen for the avatar: a picture or a template.
class UserAvatarFrame : public UserAvatarCollectable {
 public:
  void Clear();

 protected:
  void Setup(const std::optional<UserAvatarConfig>& config, bool initialSetup) override;

 private:
  friend struct UserAvatarFrameType;
  using IconLoader = ResourceLoader<const StaticSkin, UserAvatarFrameRef>;

  Ref<AssetImageLoaderHalvik> _iconSpriteLoader;
  Ref<UserAvatarFrameBundleLoader> _iconBundleLoader;
  Ref<MultiSwitch> _isLoading;  // 0: the frame is shown, 1: it is loading, or there is none

  std::unique_ptr<IconLoader> _iconLoader;
  std::uint64_t _frameAssetId = 0;  // the id of the skin, or 0
};

}  // namespace Zemlo
