/*
 * Shows a player's card album and the buttons that lead to it or on from it. CollectiblesHubBase
 * takes the player's id from the config and hands it to the list; one panel built on it serves the
 * player's own album, with live updates, and another serves somebody else's, with that player's
 * name and guild. Opening the own album stores the time and raises an event, and the badge answers
 * by comparing that time with the time of the newest item. The buttons choose a panel and pass it
 * a config.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "game/cards/album/CollectiblesHubNavigationButton.h"
#include "game/cards/album/CollectiblesUnifiedList.h"
#include "game/cards/chests/CardChests.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/cards/core/model/CardEventUpdates.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/exchange/Jokers.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayersCache.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/model/Root.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/ScrollToElement.h"
#include "game/shell/contracts/configs/CollectiblesHubConfig.h"
#include "game/shell/contracts/configs/ShopPanelConfig.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shop/chests/model/ChestsDataProvider.h"
#include "game/shop/chests/model/StaticChests.h"
#include "parts/view/loading/AssetImageLoader.h"

namespace Zemlo {

// Published whenever the player's own album is shown.
struct CollectiblesHubSeenEventData : IEventData {};

// What both album panels share. Subclasses that override OnSetup must call this one first, because
// it sets PlayerId and fills the list.
class CollectiblesHubBase : public ConfiguredPanel<CollectiblesHubConfig> {
 protected:
  void OnSetup(const Config& config, int /*tabIndex*/) override {
    PlayerId = config.PlayerId;
    _collectiblesUnifiedList->Setup(PlayerId);
  }

  std::int64_t PlayerId = 0;
  Ref<CollectiblesUnifiedList> _collectiblesUnifiedList;

 private:
  friend struct CollectiblesHubBaseType;
};

// The player's own album.
class CollectiblesHub
    : public ListeningTo<CollectiblesHubBase, PlayerItems, Player, CollectibleEventUpdateData, Gifts> {
 public:
  void OnEvent(PlayerItems&) override { RefreshSoon(); }
  void OnEvent(Player&) override { RefreshSoon(); }
  void OnEvent(CollectibleEventUpdateData&) override { RefreshSoon(); }
  void OnEvent(Gifts&) override { RefreshSoon(); }

 private:
  friend struct CollectiblesHubType;

  void OnSetup(const Config& config, int tabIndex) override {
    CollectiblesHubBase::OnSetup(config, tabIndex);
    SetupCurrency();
    // The code below is for the first setup only, so that setting up the same panel again does not
    // queue the joker popup a second time.
    if (IsSetUpAgain()) return;
    // The exchange is offered only if the player has a valid joker and nothing stands in the way
    // of using it.
    if (!GetValidJokers().empty() && !FindJokerObstacle())
      PanelsManager::EnqueuePopup(CollectiblesPanelType::JokerExchange);
  }

  void OnEnable() override {
    // The base method must still run, as this override replaces the one that belongs to listening
    // while enabled.
    ListeningWhileEnabled::OnEnable();
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    // The time has to be stored before the event is raised. The badge refreshes on that event and
    // reads this value, so with the order reversed it would compare with the old time and could
    // stay lit.
    GameServices::LocalData()->CollectiblesHubSeenTs->Set(now);
    Services::Core()->EventsHub->Rise(std::make_shared<CollectiblesHubSeenEventData>());
  }

  // A new card changes the items, the player and the gifts at once.
  void RefreshSoon() {
    // Merges the calls of one frame: if items, player and gifts change together, the list is
    // rebuilt once instead of three times.
    EventThrottler::OncePerFrame<PlayerItems>(
        [this] {
          _collectiblesUnifiedList->Refresh();
          SetupCurrency();
        },
        this);
  }

  void SetupCurrency() const {
    const auto& player = Live().Player;
    // Shows 0 while there is no player data.
    _starsAmount->SetText(player ? PlayerExtensions::CollectibleDuplicatesPoints(*player) : 0);
  }

  Ref<TextSetter> _starsAmount;
};

// Another player's album.
class CollectiblesHubPreview : public CollectiblesHubBase {
  friend struct CollectiblesHubPreviewType;

  void OnSetup(const Config& config, int tabIndex) override {
    CollectiblesHubBase::OnSetup(config, tabIndex);
    SetupPlayer(PlayerId);
  }

  void SetupPlayer(std::int64_t playerId) {
    // With id 0 there is nobody to look up, so the header stays as it is.
    if (playerId == 0) return;
    const PlayersCache& players = *GameServices::Game()->PlayersCache;
    _avatar->Setup(UserAvatarConfig(playerId, /*showLevel=*/true, /*showOnline=*/false));
    _userName->SetText(players.GetPlayerName(playerId));
    const std::int64_t guildId = players.GetPlayerGuildId(playerId);
    _guildBanner->Setup(guildId, /*showCap=*/true, /*joinEnabled=*/false);
    const auto guild = FindGuild(guildId);
    // An unknown guild, or none, clears the text, so the name of a guild shown earlier does not
    // remain.
    _guildName->SetText(guild ? guild->Name.Value() : std::string());
  }

  Ref<UserAvatar> _avatar;
  Ref<Label> _userName;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<Label> _guildName;
};

// Opens the album of the player whose profile is shown.
class HeroPreviewShowCollectiblesButton : public Component {
  friend struct HeroPreviewShowCollectiblesButtonType;

  // A missing property resets the id to 0, so the button does not keep the player of an earlier
  // profile.
  void OnPropertyChanged(Ref<HeroIdProperty> property) { _playerId = property ? property->Value() : 0; }
  void ShowCollectibles() {
    // The own album opens in the full panel and any other id in the preview, which has no live
    // updates and no joker popup.
    PanelsManager::Show(_playerId == MyPlayerId() ? CollectiblesPanelType::CollectiblesHub
                                                  : CollectiblesPanelType::CollectiblesHubPreview,
                        std::make_shared<CollectiblesHubConfig>(_playerId));
  }

  std::int64_t _playerId = 0;
};

// Leads to the shop's card packs.
class GetMoreCollectiblesButton : public CollectiblesHubNavigationButton {
  bool ButtonEnabled() const override {
    // Enabled when at least one chest on offer for the player's level has a shop preview. A chest
    // that is not found, or whose ShopPreviewId is 0, does not count.
    return std::ranges::any_of(OfferedChests(/*ignoreLevel=*/false), [](const auto& offered) {
      const auto chest = ChestsDataProvider::GetChest(offered->Id.Value());
      return chest && chest->ShopPreviewId != 0;
    });
  }
  void Proceed() override {
    const auto config = std::make_shared<ShopPanelConfig>();
    // Makes the shop open at the card packs instead of at its usual place.
    config->SetScrollTo<ScrollToCardPacksElement>();
    PanelsManager::Show(PanelType::Shop, config);
  }
  void OnClickedBlockedButton() override { ErrorNotifier::ShowAlert("I_NO_ACTIVE_CARD_EVENT"); }
};

// Opens the player's album. It has the picture of the running card event.
class CollectiblesHubButton : public RefreshedOn<Component, CollectibleEventUpdateData, Season> {
  friend struct CollectiblesHubButtonType;

  void Refresh() override {
    const auto running = CurrentCardEvents();
    // If several events run at once, the first one decides the picture.
    const auto definition = running.empty() ? nullptr : FindCardEvent(running.front()->Id.Value());
    // Asset id 0 is passed when no event runs or its config is not found, so the picture of a past
    // event is not asked for again.
    _iconLoader->Setup(definition ? definition->CollectiblesHubPanelIconAssetId : 0);
  }
  void OpenCollectiblesHub() {
    PanelsManager::Show(CollectiblesPanelType::CollectiblesHub, std::make_shared<CollectiblesHubConfig>(MyPlayerId()));
  }

  Ref<Parts::AssetImageLoader> _iconLoader;
};

// Counts new cards on the button that opens the album, until the player opens it.
class CollectiblesHubBadge
    : public RefreshedOn<Component, SeenItemsEventData, CollectiblesHubSeenEventData, PlayerItems> {
  friend struct CollectiblesHubBadgeType;

  void Refresh() override {
    const LocalDataManager* local = GameServices::LocalData();
    const std::int32_t count =
        PlayerInventoryExtensions::GetNewCollectiblesAmount(*GameServices::Game()->PlayerInventory);
    // Lit when there are new cards and the newest item came after the last visit. If the album was
    // seen at 500 and an item came at 800, the badge is on; a visit at 900 turns it off, although
    // the count may still be above 0. Equal times also leave it off.
    _switch->SetState(count > 0 && local->CollectiblesHubSeenTs->Get() < local->NewItemTs->Get());
    // The text is set even when the badge is off, so it is right as soon as the switch turns on.
    _label->SetText(std::to_string(count));
  }

  Ref<MultiSwitch> _switch;
  Ref<Label> _label;
};

// The TYPE blocks tie names to fields and handlers. The strings must match the names that the
// layouts use, so renaming a member here means more than changing the code.
TYPE(CollectiblesHubBase, GamePanel) {
  Field("_collectiblesUnifiedList", &CollectiblesHubBase::_collectiblesUnifiedList);
}
TYPE(CollectiblesHub, CollectiblesHubBase) {
  Field("_starsAmount", &CollectiblesHub::_starsAmount);
}
TYPE(CollectiblesHubPreview, CollectiblesHubBase) {
  Field("_avatar", &CollectiblesHubPreview::_avatar);
  Field("_userName", &CollectiblesHubPreview::_userName);
  Field("_guildBanner", &CollectiblesHubPreview::_guildBanner);
  Field("_guildName", &CollectiblesHubPreview::_guildName);
}
TYPE(HeroPreviewShowCollectiblesButton, Component) {
  Handler("OnPropertyChanged", &HeroPreviewShowCollectiblesButton::OnPropertyChanged);
  Handler("ShowCollectibles", &HeroPreviewShowCollectiblesButton::ShowCollectibles);
}
TYPE(GetMoreCollectiblesButton, CollectiblesHubNavigationButton) {}
TYPE(CollectiblesHubButton, Component) {
  Field("_iconLoader", &CollectiblesHubButton::_iconLoader);
  Handler("OpenCollectiblesHub", &CollectiblesHubButton::OpenCollectiblesHub);
}
TYPE(CollectiblesHubBadge, Component) {
  Field("_switch", &CollectiblesHubBadge::_switch);
  Field("_label", &CollectiblesHubBadge::_label);
}

}  // namespace Zemlo
