#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/session/Setup.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"
#include "game/shell/widgets/BackgroundLoader.h"

namespace Zemlo {

// Shows the server's picture on the loading screen as soon as its id and the address of the assets are known.
class SplashScreenLoader : public Component {
  friend struct SplashScreenLoaderType;

  // The loading screen is also there while the game shuts down.
  static std::uint64_t PictureId() {
    auto* settings = StaticGameSettingsExtensions::Find();
    return settings != nullptr ? settings->SplashScreenId.Value() : 0;
  }
  static bool HaveData() {
    const auto& setup = Live().Setup;
    return setup && !setup->AssetsUrl.Value().empty() && PictureId() != 0;
  }

  void OnEnable() override {
    StopSequence(_showing);
    _showing = StartSequence(ShowWhenKnown());
  }

  Sequence ShowWhenKnown() {
    co_await Until(HaveData);
    _loader->Load({.FileId = PictureId()});
  }

  Ref<BackgroundLoader> _loader;
  SequenceHandle _showing;
};

TYPE(SplashScreenLoader, Component) {
  Field("_loader", &SplashScreenLoader::_loader);
}

}  // namespace Zemlo
