#include "engine/scene/Scenes.h"
#include "game/flow/GameServices.h"
#include "game/model/player/Player.h"

namespace Zemlo {

// Adds the scene with the developer tools. A production build gets another one, and only for players who may report
// bugs.
class DevSceneLoader : public Component, public IEventListener<Player> {
 public:
  void OnEvent(Player& player) override {
    if (!_loaded && DeviceInfo::IsProdBuild() && player.CanUseBugReporterProd.Value()) Load(_prodSceneName);
  }

 private:
  friend struct DevSceneLoaderType;

  static Sequence AddScene(std::string name) {
    co_await NextFrame();
    Scenes::Add(name);
  }

  void Awake() override {
    GameServices::Subscribe<Player>(this);
    if (!DeviceInfo::IsProdBuild()) Load(_sceneName);
  }

  void Load(const std::string& name) {
    if (name.empty()) return;
    _loaded = true;
    Services::Log()->Info("loading scene: " + name);
    StartSequence(AddScene(name));
  }

  std::string _sceneName;
  std::string _prodSceneName;
  bool _loaded = false;
};

TYPE(DevSceneLoader, Component) {
  Field("_sceneName", &DevSceneLoader::_sceneName);
  Field("_prodSceneName", &DevSceneLoader::_prodSceneName);
}

}  // namespace Zemlo
