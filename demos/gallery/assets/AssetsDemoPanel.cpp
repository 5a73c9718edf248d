/*
 * Loads pictures, an animated bundle, a zone and music by the ids set in the template, and counts
 * which pictures arrived and which did not. Start begins all loads except the music, which waits
 * for its handler; the answers come through callbacks that are dropped once the panel is gone. A
 * console command lists which of the given files are still held, and does so from the loader's
 * handles, independent of the panel.
 */
#include <set>

#include "engine/animation/Animator.h"
#include "engine/base/Command.h"
#include "engine/base/Type.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/assets/views/ObjectLoader.h"
#include "framework/audio/IAudioManager.h"
#include "framework/core/FindService.h"
#include "framework/realm/WorldFollowers.h"
#include "framework/realm/ZoneUI.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/shell/panels/GamePanel.h"

// A screen of the running game that shows every kind of file by id: `gallery --game`, then `panel.show AssetsDemo`.

namespace Wavecrest {

// Shows an animated template. Its data item is just the file id.
class AssetsDemoLoader : public BundleLoader<const std::uint64_t, Animator> {
  std::uint64_t GetFileId(const std::uint64_t& fileId) const override { return fileId; }
  // The template needs no data beyond its id, so there is nothing to set up.
  void SetupBundle(const std::shared_ptr<const std::uint64_t>&, Animator&) override {}
};
TYPE(AssetsDemoLoader, ObjectLoader) {}

class AssetsDemoPanel : public GamePanel {
  friend struct AssetsDemoPanelType;

  void Start() override {
    // Pictures and ids are paired by index. If one list is longer, its surplus is ignored: 4
    // pictures and 3 ids load 3 files.
    for (std::size_t index = 0; index < std::min(_pictures.size(), _pictureIds.size()); ++index) {
      Load(*_pictures[index], _pictureIds[index]);
    }
    // Shows the counts even if there are no pictures to load and no callback ever updates them.
    ShowCount();
    _chest->LoadBundleAsync(std::make_shared<const std::uint64_t>(_chestId));
    _zone->Create(WhileAlive(this, [this](SceneObject* scene) {
      // Without a scene there is no head to follow, and the name tag keeps its target.
      if (scene == nullptr) return;
      _nameTag->SetTarget(scene->Find("AssetsDemoZone/world/hero/head"));
    }));
  }

  void Load(AssetImage& image, std::uint64_t fileId) {
    // An id is in one of the two sets at most, since it is erased from one before it enters the
    // other. If file 7 fails and a later load succeeds, it moves from _missing to _shown. Two
    // pictures with the same id count once.
    image.LoadAssetAsync(fileId, WhileAlive(this, [this, fileId](const std::shared_ptr<Sprite>& sprite) {
                           (sprite ? _missing : _shown).erase(fileId);
                           (sprite ? _shown : _missing).insert(fileId);
                           ShowCount();
                         }));
  }
  void ShowCount() { _count->SetText(_shown.size(), _missing.size()); }

  // Does nothing if no audio manager is registered.
  void PlayMusic() {
    if (auto* audio = FindService<IAudioManager>()) audio->PlayMusic(_bankId);
  }

  std::vector<Ref<AssetImage>> _pictures;
  std::vector<std::uint64_t> _pictureIds;
  Ref<TextSetter> _count;
  Ref<AssetsDemoLoader> _chest;
  std::uint64_t _chestId = 0;
  Ref<ZoneUI> _zone;
  Ref<UIFollowWorldTarget> _nameTag;
  std::uint64_t _bankId = 0;

  std::set<std::uint64_t> _shown;
  std::set<std::uint64_t> _missing;
};

TYPE(AssetsDemoPanel, GamePanel) {
  Field("_pictures", &AssetsDemoPanel::_pictures);
  Field("_pictureIds", &AssetsDemoPanel::_pictureIds);
  Field("_count", &AssetsDemoPanel::_count);
  Field("_chest", &AssetsDemoPanel::_chest);
  Field("_chestId", &AssetsDemoPanel::_chestId);
  Field("_zone", &AssetsDemoPanel::_zone);
  Field("_nameTag", &AssetsDemoPanel::_nameTag);
  Field("_bankId", &AssetsDemoPanel::_bankId);
  Handler("PlayMusic", &AssetsDemoPanel::PlayMusic);
}

namespace {

// Several handles can refer to one file, so the ids go through a set, which also sorts them. If 5
// and 3 are held, asking for 5, 3 and 9 gives "held files: 3 5."; if none is held, or there is no
// loader, the answer is "held files:.".
std::string ListHeldFiles(const std::vector<std::int64_t>& files) {
  std::set<std::int64_t> ids;
  if (const auto* loader = FindService<AssetsLoader>()) {
    for (const auto& handle : loader->GetAllHandles()) {
      const auto id = static_cast<std::int64_t>(handle->Id());
      // Released handles can still be in the loader's list, but no longer count as use.
      if (!handle->IsReleased() && std::ranges::count(files, id) > 0) ids.insert(id);
    }
  }
  std::string text;
  for (const std::int64_t id : ids) text += " " + std::to_string(id);
  return "held files:" + text + ".";
}

COMMANDS("gallery.") {
  Command("held", ListHeldFiles, "lists those of the files that are in use", {"ids"});
}

}  // namespace
}  // namespace Wavecrest
