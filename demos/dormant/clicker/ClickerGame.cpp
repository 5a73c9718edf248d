/*
 * Lets the player start the mini-game of one configured item and shows how it ended, and holds
 * back loading for a set time before the first stage. OnEnable looks the item up by its id and
 * fills in icon and name. Play sends the same id to the module's controller, whose promise leads
 * either to the result panel or to an alert. The icon id found in OnEnable is kept, because
 * ShowResult passes it on to the panel's config.
 */
#include "demos/dormant/clicker/ClickerResult.h"
#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/core/FindService.h"
#include "framework/core/ICallDelayer.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "parts/core/contracts/StaticContracts.h"
#include "parts/core/controller/Events.h"
#include "parts/core/controller/GameBridges.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/clicker/model/controller/ClickerMiniGamesController.h"
#include "parts/view/loading/IsLoadedElements.h"

namespace Wavecrest {

using namespace Parts::ClickerMiniGames;

// A recipe whose mini-game can be played at any time, without cooking anything.
class DormantClickerGame : public Component {
 protected:
  // An unknown id leaves the icon, the name and _iconId as they were.
  void OnEnable() override {
    const auto item = PartsContainer::GetModelAdapter().StaticData().Items()->GetItem(_itemId);
    if (!item) return;
    _iconId = item->IconAssetId();
    _icon->LoadAssetAsync(_iconId);
    _name->SetText(Localize(item->GetNameTag()));
  }

 private:
  friend struct DormantClickerGameType;

  // Does nothing without a controller or while an earlier request is still open. Both outcomes
  // clear _isPlaying, so the player can try again after a failure too.
  void Play() {
    constexpr std::int32_t score = 1000;
    constexpr std::int32_t bonusPercent = 50;
    auto* controller = PartsContainer::Get<ClickerMiniGamesController>();
    if (controller == nullptr || _isPlaying) return;
    _isPlaying = true;
    controller->PlayMiniGames(_itemId, _itemId, score, bonusPercent)
        .Then(this,
              [this, controller](const MiniGamesResult& result) {
                _isPlaying = false;
                // The games are closed before the result panel is shown.
                controller->CloseMiniGames();
                ShowResult(result);
              })
        .Catch(WhileAlive(this, [this](std::exception_ptr) {
          // The promise can fail after this component is gone, so WhileAlive guards the captured
          // pointer.
          _isPlaying = false;
          Services::Core()->EventsHub->Rise(std::make_shared<AlertEventData>(Localize("T_DORMANT_NO_GAME")));
        }));
  }

  void ShowResult(const MiniGamesResult& result) const {
    auto* panels = FindService<IPanelsManager>();
    if (panels != nullptr) {
      panels->ShowPanel("DormantClickerResult", std::make_shared<DormantClickerResultConfig>(result, _iconId));
    }
  }

  std::uint64_t _itemId = 0;
  Ref<AssetImage> _icon;
  Ref<Label> _name;

  std::uint64_t _iconId = 0;
  bool _isPlaying = false;
};

TYPE(DormantClickerGame, Component) {
  Field("_itemId", &DormantClickerGame::_itemId);
  Field("_icon", &DormantClickerGame::_icon);
  Field("_name", &DormantClickerGame::_name);
  Handler("Play", &DormantClickerGame::Play);
}

// Gives the player time to get ready before the first stage.
class DormantClickerIntro : public IsLoadedElementBase {
 public:
  // The lambda holds a copy of the promise that shares its state with the returned one, so
  // resolving the copy completes the load. With the default of 1200 that is 1.2 seconds after the
  // call.
  Promise<> Load() override {
    const Promise<> finished;
    Services::Core()->CallDelayer->TryToDelayCall(_milliseconds, [finished] { finished.Resolve(); });
    return finished;
  }

 private:
  friend struct DormantClickerIntroType;
  std::int32_t _milliseconds = 1200;
};

TYPE(DormantClickerIntro, Component) {
  Field("_milliseconds", &DormantClickerIntro::_milliseconds);
}

}  // namespace Wavecrest
