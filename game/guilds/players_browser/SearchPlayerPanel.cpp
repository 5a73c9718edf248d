/*
 * Lets the player search for others by name and lists those found, each with a tap through to the
 * profile. The panel keeps no results itself: Search hands the text to PlayersBrowserController,
 * OnResult sets the messages from its answer, and Refresh rebuilds the rows from the controller's
 * ids and the shared PlayersInfo. Since the controller is shared, the panel clears it when
 * disabled.
 */
#include "engine/controls/ScrollView.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/input/MarletInputField.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/guilds/players_browser/PlayerSearch.h"
#include "game/guilds/players_browser/PlayersBrowserPanelType.h"
#include "game/model/Root.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/contracts/configs/HeroPanelConfig.h"
#include "game/shell/identity/CountryFlags.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

ENUM(PlayersBrowserPanelType, SearchPlayersPanel);

// A found player. A tap opens the profile.
class SearchedPlayerSlot : public Component {
 public:
  // A null player gives an empty row with id 0. The id is kept for OpenProfile, so this has to run
  // before a tap.
  void Setup(const std::shared_ptr<PlayerInfo>& player) {
    _id = player ? player->Id : 0;
    _userAvatar->Setup(UserAvatarConfig(_id, /*showLevel=*/false, /*showOnline=*/false, /*showCountryFlag=*/false));
    if (_userId) _userId->SetText(_id);
    _name->SetText(player ? player->Name() : std::string());
    _guildIdProperty->SetValue(player ? player->GuildId.Value() : 0);
    if (_heroId) _heroId->SetValue(_id);
    CountryFlags::Show(_countryFlag, player ? player->CountryCode.Value() : std::string());
  }

 private:
  friend struct SearchedPlayerSlotType;

  void OpenProfile() { PanelsManager::Show(PanelType::HeroPreview, std::make_shared<HeroPanelConfig>(_id)); }

  Ref<UserAvatar> _userAvatar;
  Ref<Label> _name;
  Ref<TextSetter> _userId;
  Ref<Image> _countryFlag;
  Ref<GuildIdProperty> _guildIdProperty;
  Ref<HeroIdProperty> _heroId;

  std::int64_t _id = 0;
};

TYPE(SearchedPlayerSlot, Component) {
  Field("_userAvatar", &SearchedPlayerSlot::_userAvatar);
  Field("_name", &SearchedPlayerSlot::_name);
  Field("_userId", &SearchedPlayerSlot::_userId).Optional();
  Field("_countryFlag", &SearchedPlayerSlot::_countryFlag);
  Field("_guildIdProperty", &SearchedPlayerSlot::_guildIdProperty);
  Field("_heroId", &SearchedPlayerSlot::_heroId).Optional();
  Handler("OpenProfile", &SearchedPlayerSlot::OpenProfile);
}

class SearchPlayerPanel : public GamePanel {
 public:
  void RequestRefreshedData() override {
    // With an empty field there is no search to repeat.
    if (!_inputField->Text().empty()) Search();
  }

 private:
  friend struct SearchPlayerPanelType;

  void Awake() override {
    GamePanel::Awake();
    _inputField->Submitted.Add(this, &SearchPlayerPanel::SearchAnew);
  }
  void OnEnable() override {
    // Hiding the panel has cleared the results, so a panel that returns with its text searches
    // again. Otherwise it starts blank, with the prompt to enter a name.
    if (IsSetUpAgain() && !_inputField->Text().empty()) {
      Search();
      return;
    }
    _inputField->SetTextSilently("");
    _result->SetText("");
    _loading->SetState(false);
    _enterNameVisible = true;
    Refresh();
  }
  void OnDisable() override {
    PlayersBrowserController::Instance().Clear();
    // Clear has made the pending answer stale, so OnResult will not come to switch the loading
    // sign off.
    _loading->SetState(false);
    Refresh();
  }

  void Search() {
    _loading->SetState(true);
    _enterNameVisible = false;
    _result->SetText("");
    const auto onFinish = [this](bool isSuccess) { OnResult(isSuccess); };
    // Clears the former results at once, so the Refresh below empties the list while the search
    // runs.
    PlayersBrowserController::Instance().SearchPlayers(_inputField->Text(), WhileAlive(this, onFinish));
    Refresh();
  }
  // Used for searches the player starts, by submitting the field or through the Search handler.
  // Repeated searches call Search directly and leave the scroll position alone.
  void SearchAnew() {
    Search();
    _scroll->SetVerticalPosition(1);
  }
  void OnResult(bool isSuccess) {
    const PlayersBrowserController& browser = PlayersBrowserController::Instance();
    _loading->SetState(false);
    // A request that failed gets a general text, and an answered one gets the controller's
    // explanation, which is empty after a success.
    _result->SetText(isSuccess ? browser.GetResultInfo() : ClientStringsExt::Translate("T_LIST_FAILED"));
    // After a failed request the result code is still empty from Clear, so the prompt returns in
    // that case too.
    _enterNameVisible = !browser.IsSuccessfulResult();
    Refresh();
  }

  void Refresh() {
    const PlayersBrowserController& browser = PlayersBrowserController::Instance();
    const std::vector<std::int64_t>& found = browser.Found();
    // Needs a successful answer as well as an empty list, so the notice stays off before the first
    // search and while one is running.
    _noPlayersSwitch->SetState(browser.IsSuccessfulResult() && found.empty());
    _slots->RebuildSlots<SearchedPlayerSlot>(found, [&](SearchedPlayerSlot& slot, const auto& item) {
      // An id that PlayersInfo does not hold gives a null player and thus an empty row.
      slot.Setup(GetOrDefault(GameServices::Data()->PlayersInfo, item));
    });
  }

  Ref<Slots> _slots;
  Ref<MarletInputField> _inputField;
  Ref<ScrollView> _scroll;
  Ref<Label> _result;  // why the search has failed
  Ref<MultiSwitch> _noPlayersSwitch;
  Ref<MultiSwitch> _loading;
  BoolMultiSwitchProperty _enterNameVisible;
};

TYPE(SearchPlayerPanel, GamePanel) {
  Field("_slots", &SearchPlayerPanel::_slots).ListOf<SearchedPlayerSlot>();
  Field("_inputField", &SearchPlayerPanel::_inputField);
  Field("_scroll", &SearchPlayerPanel::_scroll);
  Field("_result", &SearchPlayerPanel::_result);
  Field("_noPlayersSwitch", &SearchPlayerPanel::_noPlayersSwitch);
  Field("_loading", &SearchPlayerPanel::_loading);
  Field("_enterNameVisible", &SearchPlayerPanel::_enterNameVisible);
  Handler("Search", &SearchPlayerPanel::SearchAnew);
}

}  // namespace Zemlo
