#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"

namespace Engine {
class Sprite;
}

namespace Zemlo {

class GuildBannerLookSettings;
class IGuildBannerLook;

// A banner look, ready to be drawn: tinted pictures on top of each other.
//
// Its properties are "shape", "pattern" and "emblem", which take a part of a picture's name, and "cloth_color",
// "pattern_color" and "emblem_color". See "A guild banner" in content/pictures/README.md.
class GuildBannerMaterial {
 public:
  struct Layer {
    std::shared_ptr<Sprite> Picture;
    Color Tint;
    Rect Area;  // within Size
  };
  static constexpr Vector2 Size{220, 250};

  // An empty name removes the picture.
  void SetTexture(const std::string& key, const std::string& name) { _textures[key] = name; }
  void SetColor(const std::string& key, const Color& color) { _colors[key] = color; }
  // Call after the last change.
  void BuildLayers();

  const std::vector<Layer>& Layers() const { return _layers; }

 private:
  void AddLayer(const std::string& picture, const Color& tint, const Rect& area);

  std::map<std::string, std::string> _textures;
  std::map<std::string, Color> _colors;
  std::vector<Layer> _layers;
};

// Makes one material for each banner look, which all banners with that look share. A service.
class GuildBannerMaterials : public Component, public ICustomService {
 public:
  std::shared_ptr<const GuildBannerMaterial> Get(const IGuildBannerLook& look);

 protected:
  void Awake() override;

 private:
  friend struct GuildBannerMaterialsType;

  void Setup(GuildBannerMaterial& material, const IGuildBannerLook& look) const;
  void SetupMaterialData(GuildBannerMaterial& material, std::int32_t index, const IGuildBannerLook& look) const;

  std::string _settingsPath;

  std::shared_ptr<const GuildBannerLookSettings> _lookSettings;
  std::map<std::string, std::shared_ptr<const GuildBannerMaterial>> _cache;  // by the look's key
};

}  // namespace Zemlo
