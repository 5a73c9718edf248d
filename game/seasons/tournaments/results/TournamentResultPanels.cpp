/*
 * Presents the gifts for tournament results as popups in which the player collects them. The two
 * openers pick a gift from the inventory, wrap it in a TournamentResultConfig and offer it with a
 * panel type: promotion, defeat or final place. TournamentResultPanel takes the gift out of the
 * config in Setup(), draws the team and the rewards, and leaves the rest to ShowResult() of the
 * derived panel. It keeps the gift until Claim() hands it over and closes the popup. The drawing
 * steps accept a null gift.
 */
#include <algorithm>

#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/StaticData.h"
#include "game/config/season/StaticTrophies.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/model/battle/CountryTeams.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/seasons/season/results/SeasonGiftsOpener.h"
#include "game/seasons/tournaments/logic/TournamentsPanelType.h"
#include "game/seasons/tournaments/model/TournamentTags.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/rateus/RateUsPopupHomeOpener.h"

namespace Zemlo {

// Shares ownership of the gift, so the gift stays alive from the offer until the popup has taken
// it over.
struct TournamentResultConfig : HomePopupConfig {
  TournamentResultConfig(std::shared_ptr<Zemlo::Gift> gift, std::function<void()> onClose)
      : HomePopupConfig(std::move(onClose)), Gift(std::move(gift)) {}

  std::shared_ptr<Zemlo::Gift> Gift;
};

// The base of the popups that show what the player's team has achieved. Their button collects the gift.
class TournamentResultPanel : public ListeningTo<HomePopup, Guilds> {
 public:
  // A config of another type leaves the gift null, and the popup then draws its defaults.
  // Resetting _isGuildRequested lets a panel that is set up again ask for the guild of its new
  // gift.
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    HomePopup::Setup(config, tabIndex);
    const auto* own = dynamic_cast<const TournamentResultConfig*>(config.get());
    _gift = own == nullptr ? nullptr : own->Gift;
    _isGuildRequested = false;
    Refresh();
  }

  // Guild data may arrive after the popup has opened, for instance in answer to the request in
  // ShowGuild(). Drawing again fills in the name and the flag.
  void OnEvent(Guilds&) override { Refresh(); }

 protected:
  virtual void ShowResult(const Gift* gift) = 0;  // may be null

  static void ShowStage(TextSetter& text, std::int32_t stage) { text.ShowTag(TournamentTags::StageBanner(stage)); }
  // A gift without a sent stage counts as stage 1, and so does a null gift.
  static std::int32_t StageOf(const Gift* gift) {
    return gift != nullptr && gift->Stage.IsSent() ? gift->Stage.Value() : 1;
  }

 private:
  friend struct TournamentResultPanelType;

  // A sent country code means that the team is a national one, so the guild is then neither looked
  // up nor requested.
  void Refresh() {
    if (_gift && _gift->PlayerCountryCode.IsSent()) {
      ShowCountry(_gift->PlayerCountryCode.Value());
    } else {
      ShowGuild(_gift ? _gift->GuildId.Value() : 0);
    }
    RebuildRewards(*_rewards, _gift ? _gift->GetRewards() : ItemConfigs());
    ShowResult(_gift.get());
  }

  void ShowCountry(const std::string& code) {
    _guildName->SetText(CountryTeams::NameOf(code));
    // Hides the flag beside the name, because here the name is already that of a country.
    // ShowGuild() turns it on again.
    _guildCountryFlag->Host().SetActive(false);
    if (_banner) _banner->Setup(GuildBannerNational(code));
  }

  void ShowGuild(std::int64_t guildId) {
    const auto guild = FindGuild(guildId);
    _guildName->SetText(guild ? guild->Name.Value() : "");
    _guildCountryFlag->Host().SetActive(true);
    _guildCountryFlag->Setup(guild.get());
    if (_banner) _banner->Setup(guildId, /*showCap=*/true, /*joinEnabled=*/false);
    // The order of the tests matters: the flag is set only when a request really follows. For an
    // unknown guild 7 the first pass finds false, stores true and sends the request. If a Guilds
    // event comes and guild 7 is still unknown, the exchange returns true and no second request is
    // sent.
    if (guild || guildId == 0 || std::exchange(_isGuildRequested, true)) return;
    GameServices::Game()->GuildActions->GetGuildInfo(guildId, {});
  }

  void Claim() {
    // The exchange empties _gift, so a second press cannot hand over the same gift again. The
    // position is read before ForceClose(), while the rewards are still shown.
    CollectShownGift(std::exchange(_gift, nullptr), _rewards->Host().Rect().WorldPosition());
    ForceClose();
  }

  Ref<Abstracts::GuildBanner> _banner;
  Ref<Label> _guildName;
  Ref<GuildCountryFlag> _guildCountryFlag;
  Ref<Slots> _rewards;

  std::shared_ptr<Gift> _gift;
  bool _isGuildRequested = false;
};

TYPE(TournamentResultPanel, HomePopup) {
  Field("_banner", &TournamentResultPanel::_banner).Optional();
  Field("_guildName", &TournamentResultPanel::_guildName);
  Field("_guildCountryFlag", &TournamentResultPanel::_guildCountryFlag);
  Field("_rewards", &TournamentResultPanel::_rewards).ListOf<ItemSpawner>();
  Handler("Claim", &TournamentResultPanel::Claim);
}

class TournamentPromotionPanel : public TournamentResultPanel {
  friend struct TournamentPromotionPanelType;

  void ShowResult(const Gift* gift) override {
    ShowStage(*_previousStage, StageOf(gift));
    // The gift names the stage that was played. Stage 2 gives the banners 2 and 3; an unsent stage
    // gives 1 and 2.
    ShowStage(*_nextStage, StageOf(gift) + 1);
  }

  Ref<TextSetter> _previousStage;
  Ref<TextSetter> _nextStage;
};

TYPE(TournamentPromotionPanel, TournamentResultPanel) {
  Field("_previousStage", &TournamentPromotionPanel::_previousStage);
  Field("_nextStage", &TournamentPromotionPanel::_nextStage);
}

class TournamentDefeatPanel : public TournamentResultPanel {
  friend struct TournamentDefeatPanelType;

  void ShowResult(const Gift* gift) override {
    ShowStage(*_stage, StageOf(gift));
    // Runs on every redraw as well, because Refresh() calls ShowResult() each time.
    PostponeRateUs();
  }

  Ref<TextSetter> _stage;
};

TYPE(TournamentDefeatPanel, TournamentResultPanel) {
  Field("_stage", &TournamentDefeatPanel::_stage);
}

// The final place.
class TournamentFinishedRewardsPanel : public TournamentResultPanel {
  friend struct TournamentFinishedRewardsPanelType;

  static constexpr std::int32_t LastPlaceWithOwnState = 4;

  void ShowResult(const Gift* gift) override {
    const std::int32_t place = gift == nullptr ? 0 : gift->PlaceNo.Value();
    _place->SetText(place);
    // The places 1 to 3 have a state of their own, and state 4 serves the fourth place and those
    // below it. For place 7 the text shows 7 while the switch gets 4. Place 0 stands for a null
    // gift.
    _placeSwitch->SetState(std::clamp(place, 0, LastPlaceWithOwnState));
    const auto& trophies = GameServices::StaticData()->StaticTrophies;
    const auto trophy = gift == nullptr ? nullptr : trophies->Get(gift->RewardTrophyId.Value());
    // One load serves several images, and empty references among them are skipped. Without a
    // trophy the asset id is 0.
    _trophyImageAsset->LoadAssetAsync(trophy ? trophy->AssetId : 0, [this](const std::shared_ptr<Sprite>& sprite) {
      for (const auto& image : _trophies) {
        if (image) image->SetSprite(sprite);
      }
    });
    // Depends on whether the trophy is known, not on its sprite, so it is set without waiting for
    // the load.
    _trophySwitch->SetState(trophy != nullptr);
  }

  Ref<MultiSwitch> _placeSwitch;
  Ref<TextSetter> _place;
  Ref<AssetImage> _trophyImageAsset;
  std::vector<Ref<Image>> _trophies;
  Ref<MultiSwitch> _trophySwitch;
};

TYPE(TournamentFinishedRewardsPanel, TournamentResultPanel) {
  Field("_placeSwitch", &TournamentFinishedRewardsPanel::_placeSwitch);
  Field("_place", &TournamentFinishedRewardsPanel::_place);
  Field("_trophyImageAsset", &TournamentFinishedRewardsPanel::_trophyImageAsset);
  Field("_trophies", &TournamentFinishedRewardsPanel::_trophies);
  Field("_trophySwitch", &TournamentFinishedRewardsPanel::_trophySwitch);
}

// Shows the result of each stage, the first one first.
class TournamentBattleRewardsOpener : public SeasonGiftsOpener {
 protected:
  // Opens one result per call. Gifts offered before are removed from a local copy of the list,
  // which leaves the inventory as it was. Of the rest the lowest stage wins, and an unsent stage
  // counts as -1: from the stages 3, unsent and 2 the unsent one is chosen, and once that was
  // offered, 2 comes before 3.
  bool TryOpen(const GiftsInventory& gifts, std::function<void()> onClose) override {
    auto results = gifts.GetGifts(GiftGroup::TournamentPromotion);
    std::erase_if(results, [this](const GiftPtr& gift) { return WasOffered(gift); });
    const auto next = std::ranges::min_element(
        results, {}, [](const GiftPtr& gift) { return gift->Stage.IsSent() ? gift->Stage.Value() : -1; });
    // With nothing left, min_element returns the end, which must not be dereferenced.
    if (next == results.end()) return false;
    const GiftPtr gift = *next;
    // A promotion value above 0 picks the promotion popup, and 0 or less the defeat popup.
    return Offer<TournamentResultConfig>(gift->Promotion.Value() > 0 ? TournamentsPanelType::TournamentPromotion
                                                                     : TournamentsPanelType::TournamentDefeat,
                                         {gift}, gift, std::move(onClose));
  }
};
TYPE(TournamentBattleRewardsOpener, SeasonGiftsOpener) {}

class TournamentFinishedRewardsOpener : public SeasonGiftsOpener {
 protected:
  // Takes the first gift of its group, with no ordering by stage, and lets Offer() decide the
  // return value.
  bool TryOpen(const GiftsInventory& gifts, std::function<void()> onClose) override {
    const auto gift = gifts.GetFirstGiftOrDefault(GiftGroup::TournamentFinished);
    return Offer<TournamentResultConfig>(TournamentsPanelType::TournamentFinishedRewards, {gift}, gift,
                                         std::move(onClose));
  }
};
TYPE(TournamentFinishedRewardsOpener, SeasonGiftsOpener) {}

}  // namespace Zemlo
