#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/league/Season.h"
#include "game/model/session/Tutorial.h"
#include "game/seasons/season/SeasonData.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"

// The popup that opens a new season. It comes back until the player has closed it.

namespace Zemlo {

namespace {

void MarkSeasonAsSeen() {
  if (CurrentSeasonNo() != 0) GameServices::LocalData()->SeasonInfoShown->Set(CurrentSeasonNo());
}

}  // namespace

class SeasonStartInfoPanel : public HomePopup {
 private:
  friend struct SeasonStartInfoPanelType;

  void OnEnable() override {
    const auto season = FindSeason(CurrentSeasonNo());
    _seasonNumber->SetText(CurrentSeasonNo());
    ShowSeasonName(*_seasonName, season.get());
    _guildId->SetValue(MyGuildId());
    LoadAssets(season.get());
  }

  void LoadAssets(const StaticSeason* season) {
    const StaticSeasonBackground* pictures = season == nullptr ? nullptr : season->Background.get();
    const std::uint64_t background = pictures == nullptr ? 0 : pictures->SeasonStartPopupBg;
    const std::uint64_t title = pictures == nullptr ? 0 : pictures->SeasonStartPopupCustomTitle;
    if (_background && background != 0) _background->LoadAssetAsync(background);
    if (!_customTitle) return;
    SetStateSafe(_hasCustomTitleSwitch, title != 0);
    if (title != 0) _customTitle->LoadAssetAsync(title);
  }

  void StartSeason() {
    MarkSeasonAsSeen();
    ForceClose();
  }

  // The back key starts the season, too.
  void Close() override {
    MarkSeasonAsSeen();
    HomePopup::Close();
  }

  Ref<TextSetter> _seasonNumber;
  Ref<TextSetter> _seasonName;
  Ref<GuildIdProperty> _guildId;  // of the player's guild
  Ref<AssetImage> _background;
  Ref<AssetImage> _customTitle;
  Ref<MultiSwitch> _hasCustomTitleSwitch;
};

TYPE(SeasonStartInfoPanel, HomePopup) {
  Field("_seasonNumber", &SeasonStartInfoPanel::_seasonNumber);
  Field("_seasonName", &SeasonStartInfoPanel::_seasonName);
  Field("_guildId", &SeasonStartInfoPanel::_guildId);
  Field("_background", &SeasonStartInfoPanel::_background).Optional();
  Field("_customTitle", &SeasonStartInfoPanel::_customTitle).Optional();
  Field("_hasCustomTitleSwitch", &SeasonStartInfoPanel::_hasCustomTitleSwitch).Optional();
  Handler("StartSeason", &SeasonStartInfoPanel::StartSeason);
}

// A new player joins in the middle of a season, which does not begin then. Watches from the first login on, because the
// tutorial raises the level. A player of a higher level is only new to this device.
class NewPlayersSeason : public RefreshedOn<Component, Player, Season> {
  friend struct NewPlayersSeasonType;

  void Refresh() override {
    const auto& player = Live().Player;
    const bool isNewPlayer = player && player->Level.Value() == 1;
    if (isNewPlayer && GameServices::LocalData()->SeasonInfoShown->Get() == 0) MarkSeasonAsSeen();
  }
};

TYPE(NewPlayersSeason, Component) {}

class SeasonStartPopupOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    const auto pictures = IsAnyTutorialActive() ? nullptr : PicturesOfNewSeason();
    onOpen(pictures && pictures->SeasonStartPopupBg != 0 &&
           PanelsManager::EnqueueHomePopup(PanelType::SeasonStartInfo, std::make_shared<HomePopup::Config>(onClose)));
  }

 private:
  friend struct SeasonStartPopupOpenerType;

  // Loads the popup's pictures early, so that it opens complete.
  void Start() override {
    const auto pictures = PicturesOfNewSeason();
    if (!pictures) return;
    if (_backgroundPreloader && pictures->SeasonStartPopupBg != 0) {
      _backgroundPreloader->LoadAssetAsync(pictures->SeasonStartPopupBg);
    }
    if (_customTitlePreloader && pictures->SeasonStartPopupCustomTitle != 0) {
      _customTitlePreloader->LoadAssetAsync(pictures->SeasonStartPopupCustomTitle);
    }
  }

  // Returns null if the player has seen the current season begin.
  static std::shared_ptr<StaticSeasonBackground> PicturesOfNewSeason() {
    const std::int32_t no = CurrentSeasonNo();
    if (no == 0 || GameServices::LocalData()->SeasonInfoShown->Get() == no) return nullptr;
    const auto season = FindSeason(no);
    return season ? season->Background : nullptr;
  }

  Ref<AssetImage> _backgroundPreloader;
  Ref<AssetImage> _customTitlePreloader;
};

TYPE(SeasonStartPopupOpener, HomePopupOpener) {
  Field("_backgroundPreloader", &SeasonStartPopupOpener::_backgroundPreloader).Optional();
  Field("_customTitlePreloader", &SeasonStartPopupOpener::_customTitlePreloader).Optional();
}

}  // namespace Zemlo
