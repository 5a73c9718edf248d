/*
 * Shows the frame a player has chosen, loading it as a picture or a template through one shared
 * loader. Setup finds the skin, skips the work if that skin is already current, and otherwise
 * holds the switch at loading until a callback reports success.
 */
#include "game/shell/identity/UserAvatarFrame.h"

#include "framework/ui/base/WhileAlive.h"
#include "game/config/items/StaticSkins.h"
#include "game/shell/heroes/SkinsLogic.h"

namespace Zemlo {

TYPE(UserAvatarFrameRef, Component) {}
TYPE(UserAvatarFrameBundleLoader, ObjectLoader) {}
TYPE(UserAvatarFrame, UserAvatarCollectable) {
  Field("_iconSpriteLoader", &UserAvatarFrame::_iconSpriteLoader).Optional();
  Field("_iconBundleLoader", &UserAvatarFrame::_iconBundleLoader).Optional();
  Field("_isLoading", &UserAvatarFrame::_isLoading);
}

std::uint64_t UserAvatarFrameBundleLoader::GetFileId(const StaticSkin& frame) const {
  return frame.AssetId;
}

void UserAvatarFrame::Setup(const std::optional<UserAvatarConfig>& config, bool initialSetup) {
  // Forgetting the current skin makes a new config load its frame even if it is the same one.
  if (initialSetup) _frameAssetId = 0;
  const bool canShow = config && _iconSpriteLoader && _iconBundleLoader;
  const auto frame = canShow ? SkinsLogic::Find(SkinsLogic::GetFrameId(config->Id())) : nullptr;
  if (!frame || frame->AssetId == 0) {
    Clear();
    return;
  }
  // Stores the new key and compares the old one. With 7 stored, an event that finds 7 stops here,
  // while one that finds 8 stores 8 and loads.
  if (std::exchange(_frameAssetId, frame->Key) == frame->Key) return;
  _isLoading->SetState(1);
  if (!_iconLoader) {
    _iconLoader = std::make_unique<IconLoader>(_iconBundleLoader, _iconSpriteLoader, this, nullptr);
  }
  const std::function<void()> show = WhileAlive(this, [this] { _isLoading->SetState(0); });
  _iconLoader->LoadResourceAsync(
      frame->AssetId, [show](UserAvatarFrameRef&) { show(); }, frame,
      [show](const std::shared_ptr<Sprite>& sprite) {
        // A null sprite leaves the switch at 1, so a failed picture is not shown as a frame.
        if (sprite) show();
      });
}

void UserAvatarFrame::Clear() {
  // Without this reset, the same skin chosen again after a Clear would be taken for current and
  // not loaded.
  _frameAssetId = 0;
  if (_iconLoader) _iconLoader->Clear();
  _isLoading->SetState(1);
}

}  // namespace Zemlo
