/*
 * On Awake it creates the controller from the game's data root and a settings object, then
 * forwards each Player event to it. The settings read the live setup on every query, so a query
 * after a setup change sees the new values.
 */
#include "engine/base/Type.h"
#include "engine/scene/Component.h"
#include "game/flow/GameServices.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/session/Setup.h"
#include "services/yurt/YurtController.h"

namespace Zemlo {

// Creates the account service's client and keeps it informed about the player.
class YurtInitializer : public Component, public IEventListener<Player> {
 public:
  void OnEvent(Player& player) override {
    if (_controller) _controller->OnEvent(player);
  }

 private:
  // The switches in the server's setup. A missing one is off.
  class YurtSettings : public IYurtSettings {
   public:
    bool IsYurtEnabled() const override { return IsOn("yurt_enabled"); }
    bool IsYurtFacebookLoginEnabled() const override { return IsOn("yurt_fb_login_enabled"); }
    bool IsYurtStartupLoginEnabled() const override { return IsOn("yurt_startup_login_enabled"); }

   private:
    static bool IsOn(std::string_view key) {
      const Root& root = Live();
      // Without a setup the left side is false, and the lookup is skipped.
      return root.Setup && root.Setup->GetExtensionData<bool>(key);
    }
  };

  void Awake() override {
    const auto* data = FindService<DataProvider>();
    _controller =
        Halvik::YurtInitializer::Create(data != nullptr ? data->Root : nullptr, std::make_shared<YurtSettings>()).get();
    // Subscribed last, so that an event raised from here on finds the controller in place.
    GameServices::Subscribe<Player>(this);
  }

  Ref<YurtController> _controller;
};

TYPE(YurtInitializer, Component) {}

}  // namespace Zemlo
