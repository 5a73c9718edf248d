#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/assets/views/ObjectLoader.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/identity/PlayerUpdatesListener.h"

namespace Engine {
class Animator;
}

namespace Zemlo {

class HeroFigure;

struct SkinModelData {
  std::uint64_t SkinId = 0;
};

// On the root of a bundle that shows a hero in a setting of its own. Several skins can share a bundle.
class SkinPreview : public Component {
 public:
  void ShowSkin(std::uint64_t skinId);
  void EnableAnimation(bool isEnabled);
  void SetGrayscale(bool isGrey);

 private:
  friend struct SkinPreviewType;

  Ref<HeroFigure> _hero;
  Ref<Animator> _animation;
  Event<> _onSkinChanged;  // not raised for the first skin

  std::uint64_t _skinId = 0;
};

// Shows a skin's preview.
class SkinPreviewLoader : public BundleLoader<const SkinModelData, SkinPreview> {
 public:
  void SetAnimate(bool isAnimated);
  void SetGrayscale(bool isGrey);

 protected:
  std::uint64_t GetFileId(const SkinModelData& skin) const override;
  void SetupBundle(const std::shared_ptr<const SkinModelData>& skin, SkinPreview& preview) override;

 private:
  friend struct SkinPreviewLoaderType;

  void Apply();

  bool _animate = true;
  bool _grayscale = false;
};

// Shows the preview of what a player wears. Wire it to a HeroIdProperty.
class SkinPreviewController : public Collectable, public PlayerUpdatesListener {
 public:
  void OnEvent(Guilds&) override { Refresh(); }
  void OnEvent(PlayersInfo&) override { Refresh(); }
  void OnEvent(Player&) override { Refresh(); }
  void OnEvent(BattleLog&) override { Refresh(); }

 protected:
  void OnEnable() override;
  void OnDisable() override { UnsubscribeAll(this); }

 private:
  friend struct SkinPreviewControllerType;

  void OnPropertyChanged(Ref<HeroIdProperty> property);
  void Refresh();

  Ref<SkinPreviewLoader> _loader;

  std::int64_t _heroId = 0;
  std::uint64_t _shownSkin = 0;
};

struct SkinPreviewSettings {
  bool Grayscale = false;
  bool Animate = true;
};

// Each state has settings for a preview.
class MultiSwitchSkinPreview : public BasicMultiSwitch {
 protected:
  void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode animationMode) override;

 private:
  friend struct MultiSwitchSkinPreviewType;

  Ref<SkinPreviewLoader> _skinPreviewLoader;
  std::vector<SkinPreviewSettings> _settings;
};

}  // namespace Zemlo
