/*
 * Shows the cards of a collection as large slots in a snapping scroll and marks the player's own
 * cards as seen when they become the snap target. OnSetup builds one CollectiblePreview for each
 * card id and, the first time, moves to the requested card. Each preview keeps its Config, so it
 * can set itself up again after an event update or a developer command. A performed action closes
 * the panel through the callback in that Config.
 */
#include <algorithm>

#include "framework/core/IDevTools.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/cards/core/model/CardEventUpdates.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/trading/actions/ContextActions.h"
#include "game/cards/views/card/CollectibleBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/flow/start/ServerActions.h"
#include "game/shell/contracts/configs/CollectiblesPreviewPanelConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// One large card, with what can be done with it.
class CollectiblePreview : public ListeningTo<Component, CollectibleEventUpdateData> {
 public:
  struct Config {
    std::uint64_t CardId = 0;
    std::int64_t PlayerId = 0;  // the album's owner
    std::function<void()> OnActionPerformed;
  };

  // The parameter is taken by value because OnEvent and DevAddCollectible pass _config itself: the
  // copy is made first and then moved back into the member.
  void Setup(Config config) {
    _config = std::move(config);
    auto card = CollectibleBehaviour::InAlbumOf(_config.PlayerId, _config.CardId);
    _collectible->Setup(card);
    _newMark->SetActive(_config.PlayerId == MyPlayerId());
    auto* action = ContextActionFactory::CreateContextAction(_config.PlayerId, card, *_contextActionParent);
    // The factory may yield no action for this card and owner; the card is then shown alone.
    if (action != nullptr) action->Setup(card, _config.PlayerId, _config.OnActionPerformed);
  }

  // Another action is possible once the card's set opens, and when its event ends.
  void OnEvent(CollectibleEventUpdateData&) override { Setup(_config); }

 private:
  friend struct CollectiblePreviewType;

  // Does nothing unless the developer tools are enabled. For card 42 it sends ".additem 42" and
  // repeats Setup once the command has completed, so that the card and its action reflect the new
  // amount.
  void DevAddCollectible() {
    if (!Services::Core()->DevTools->Enabled()) return;
    GameServices::Game()
        ->ServerActions->ExecuteServerCommand(Format(".additem {0}", _config.CardId))
        .Then(this, [this] { Setup(_config); });
  }

  Ref<CollectibleBehaviour> _collectible;
  Ref<SceneObject> _newMark;  // about the player's own cards
  Ref<SceneObject> _contextActionParent;

  Config _config;
};

TYPE(CollectiblePreview, Component) {
  Field("_collectible", &CollectiblePreview::_collectible);
  Field("_newMark", &CollectiblePreview::_newMark);
  Field("_contextActionParent", &CollectiblePreview::_contextActionParent);
  Handler("DevAddCollectible", &CollectiblePreview::DevAddCollectible);
}

// The cards of a set, one to a page.
class CollectiblesPreviewPanel : public ConfiguredPanel<CollectiblesPreviewPanelConfig> {
  friend struct CollectiblesPreviewPanelType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    // The action holds on to the callback and may complete late, so WhileAlive ties it to the
    // lifetime of this panel.
    _slots->RebuildSlots<CollectiblePreview>(config.Collection, [&](CollectiblePreview& slot, std::uint64_t cardId) {
      slot.Setup(
          {.CardId = cardId, .PlayerId = config.PlayerId, .OnActionPerformed = WhileAlive(this, [this] { Close(); })});
    });
    // A repeated setup rebuilds the slots but does not jump back to the card the panel was opened
    // with.
    if (IsSetUpAgain()) return;
    const auto first = std::ranges::find(config.Collection, config.CollectibleId);
    // If the requested card is not in the collection, there is no snap and nothing is marked here.
    if (first == config.Collection.end()) return;
    const auto index = static_cast<int>(first - config.Collection.begin());
    _snap->Snap(index, /*instant=*/true);
    // Called directly so that the opening card is marked without relying on the snap to raise its
    // event. With the collection 5, 8, 9 and card 8 requested, the index is 1.
    OnTargetIndexChanged(index);
  }

  void OnEnable() override {
    _snap->TargetIndexChangedEvent.Add(this, &CollectiblesPreviewPanel::OnTargetIndexChanged);
  }
  void OnDisable() override { _snap->TargetIndexChangedEvent.RemoveAll(this); }

  // A card that the player has seen large is no longer new.
  void OnTargetIndexChanged(int index) {
    const Config& config = CurrentConfig();
    // Another player's album must not change the seen state of one's own cards, and an index
    // outside the collection, as with an empty one, is ignored.
    if (config.PlayerId != MyPlayerId() || index < 0 || index >= std::ssize(config.Collection)) return;
    const std::uint64_t cardId = config.Collection[static_cast<std::size_t>(index)];
    // A card without copies can be viewed too, but only an owned one is marked.
    if (PlayerItemsExtensions::GetAmount(cardId) > 0) GameServices::Game()->PlayerInventory->MarkItemAsSeen(cardId);
  }

  Ref<Slots> _slots;
  Ref<ScrollRectSnap> _snap;
};

TYPE(CollectiblesPreviewPanel, GamePanel) {
  Field("_slots", &CollectiblesPreviewPanel::_slots).ListOf<CollectiblePreview>();
  Field("_snap", &CollectiblesPreviewPanel::_snap);
}

}  // namespace Zemlo
