#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/core/IEventListener.h"
#include "game/flow/RefreshedOn.h"

namespace Engine {
class Image;
class Sprite;
class SpriteAtlas;
}  // namespace Engine

namespace Zemlo {

class Player;

enum class CountryFlagRegion { Africa, America, Asia, Europe, International };

// The flags of countries, by the codes that the server sends, such as "PL". A service.
class CountryFlags : public Component, public ICustomService {
 public:
  // Returns null if there is no flag for the code.
  std::shared_ptr<Sprite> GetFlag(std::string_view countryCode) const;
  // Returns the codes of the countries that the game offers.
  std::vector<std::string> GetCountyCodes(CountryFlagRegion region) const;

  // Shows a flag in an image, or hides the image if there is none. Both the image and the service may be missing.
  static void Show(const Ref<Image>& image, std::string_view countryCode);

 protected:
  void Awake() override;

 private:
  std::shared_ptr<const SpriteAtlas> _flags;  // may be null
};

// Shows the flag of one country.
class CountryFlag : public Component {
 public:
  void Setup(std::string_view countryCode) { CountryFlags::Show(_flag, countryCode); }

 private:
  friend struct CountryFlagType;

  Ref<Image> _flag;
};

// Shows the flag of the logged-in player.
class MyCountryFlag : public RefreshedOn<Component, Player> {
  friend struct MyCountryFlagType;

  void Refresh() override;

  Ref<Image> _image;
};

}  // namespace Zemlo
