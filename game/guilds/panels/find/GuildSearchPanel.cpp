/*
 * Lets a player search for guilds and answer the invitations they have received. Each search goes
 * through StartSearch, which sends the query and draws the list at once, and the search object's
 * callback draws it again with the results. Invitations are requested separately and arrive as an
 * event, which fills their slots and marks them as seen. The panel also tracks whether a slot has
 * a tooltip open, so that scrolling can close it.
 */
#include "game/guilds/panels/find/GuildSearchPanel.h"

#include "engine/controls/ScrollView.h"
#include "framework/ui/input/MarletInputField.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/guilds/panels/find/GuildInviteSlot.h"
#include "game/guilds/panels/find/GuildSlot.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"

namespace Zemlo {

TYPE(GuildSearchPanel, GamePanel) {
  Field("_slots", &GuildSearchPanel::_slots).ListOf<GuildSlot>();
  Field("_invitationSlots", &GuildSearchPanel::_invitationSlots).ListOf<GuildInviteSlot>();
  Field("_inputField", &GuildSearchPanel::_inputField);
  Field("_scroll", &GuildSearchPanel::_scroll);
  Field("_listState", &GuildSearchPanel::_listState);
  Field("_createGuildSwitch", &GuildSearchPanel::_createGuildSwitch);
  Field("_showBottomSwitch", &GuildSearchPanel::_showBottomSwitch);
  Field("_tapToCloseSwitch", &GuildSearchPanel::_tapToCloseSwitch);
  Handler("Search", &GuildSearchPanel::Search);
  Handler("RequestRefreshedData", &GuildSearchPanel::RequestRefreshedData);
  Handler("OnScrollValueChanged", &GuildSearchPanel::OnScrollValueChanged);
}
static const SwitchStates guildSearchPanelListState(typeid(GuildSearchPanel), "_listState", StatesOf<ListState>());

void GuildSearchPanel::Awake() {
  ConfiguredPanel::Awake();
  // Added once for the panel's lifetime, unlike the ValueChanged listener, which comes and goes
  // with each enabling.
  _inputField->Submitted.Add(this, &GuildSearchPanel::Search);
}

void GuildSearchPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  _createGuildSwitch->SetState(config.CanCreateGuild);
  _showBottomSwitch->SetState(config.ShowBottom);
  _tapToCloseSwitch->SetState(config.TapToClose);
  // Covers the invitations known at this moment. Those that arrive later are marked in OnEvent.
  MarkInvitationsAsSeen();
}

void GuildSearchPanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  _inputField->ValueChanged.Add(this, &GuildSearchPanel::OnInputValueChanged);
  RequestInvitations();
  // A panel that is set up again keeps its text and results, so it only redraws them. Otherwise it
  // starts afresh with an empty search.
  if (IsSetUpAgain()) {
    RefreshSlots();
    return;
  }
  // Set silently because the listener is already added and would take the emptied field for the
  // player's own clearing.
  _inputField->SetTextSilently("");
  _lastSearch.clear();
  // Removes old invitations until the requested list arrives.
  RefreshInvitations(nullptr);
  StartSearch("");
}

void GuildSearchPanel::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  // Matches the Add in OnEnable. Without it, each enabling would add the listener once more.
  _inputField->ValueChanged.RemoveAll(this);
  RefreshInvitations(nullptr);
}

void GuildSearchPanel::Search() {
  const std::string text = _inputField->Text();
  // Stored before the search starts, as it tells OnInputValueChanged whether the list shows the
  // results of a typed query.
  _lastSearch = text;
  StartSearch(text);
  _scroll->SetVerticalPosition(1);  // the best results come first
  OnSearch(text);
}

void GuildSearchPanel::RequestRefreshedData() {
  RequestInvitations();
  // Repeats the search with the text now in the field, but leaves _lastSearch and the scroll
  // position alone.
  StartSearch(_inputField->Text());
}

void GuildSearchPanel::RequestInvitations() {
  GameServices::Game()->GuildActions->GetInvitationList();
}

void GuildSearchPanel::StartSearch(const std::string& query) {
  GameServices::Game()->GuildActions->GuildsSearch(query, MyCountryCode(),
                                                   _search.Begin(this, [this] { RefreshSlots(); }));
  // Shows the state of the new search straight away, without waiting for results.
  RefreshSlots();
}

// Clearing the field leads back to the recommended guilds.
void GuildSearchPanel::OnInputValueChanged(const std::string& value) {
  // After a search for "wolf", emptying the field searches for "" and stores that. Emptying it
  // again after typing without a search does nothing, as the list already shows the recommended
  // guilds.
  if (value.empty() && !_lastSearch.empty()) Search();
}

void GuildSearchPanel::OnEvent(GuildInvitationList& invitations) {
  RefreshInvitations(&invitations);
  MarkInvitationsAsSeen();
}

void GuildSearchPanel::RefreshSlots() {
  const auto& found = _search.Found();
  _slots->RebuildSlots<GuildSlot>(static_cast<int>(found.size()), [&](GuildSlot& slot, int index) {
    SetupSlot(slot, found[static_cast<std::size_t>(index)], index);
  });
  _listState->SetState(_search.State());
  // The slots have just been set up anew, so an earlier tooltip no longer counts.
  _isAnyTooltipActive = false;
}

void GuildSearchPanel::RefreshInvitations(const GuildInvitationList* invitations) {
  _invitationSlots->RebuildSlots<GuildInviteSlot>(
      invitations != nullptr ? invitations->Value() : std::vector<std::shared_ptr<GuildInvitation>>(),
      [](GuildInviteSlot& slot, const auto& invitation) { slot.Setup(invitation); });
}

void GuildSearchPanel::SetupSlot(GuildSlot& slot, std::int64_t guildId, int /*index*/) {
  const auto guild = FindGuild(guildId);
  // The guild is tested first because an unknown guild and a player without a guild are both null,
  // and comparing them would mark the slot as the player's own.
  slot.Setup(guild, guild && guild == FindMyGuild(), MaxGuildSize(), [this] { OnSlotTooltipStateChanged(); });
}

void GuildSearchPanel::MarkInvitationsAsSeen() {
  const Root& root = Live();
  if (root.NewGuildInvitation) root.NewGuildInvitation->Seen = true;
  // The stored ids are replaced by those in the current list, so ids of invitations that are gone
  // drop out. Without a list the set becomes empty.
  LocalDataManager::Ids seen;
  if (root.GuildInvitationList) {
    for (const auto& invitation : root.GuildInvitationList->Value()) {
      if (invitation) seen.push_back(invitation->Id);
    }
  }
  GameServices::LocalData()->SeenGuildInvitation->Set(seen);
  Services::Core()->EventsHub->Rise(std::make_shared<GuildInvitationsSeenEventData>());
}

void GuildSearchPanel::OnSlotTooltipStateChanged() {
  // Can only turn the flag on. It goes off when the slots are rebuilt or when scrolling closes the
  // tooltips.
  _slots->ExecuteOnEach<GuildSlot>([this](GuildSlot& slot) { _isAnyTooltipActive |= slot.IsAnyTooltipActive(); });
}

void GuildSearchPanel::OnScrollValueChanged() {
  // Scrolling calls this again and again, so the flag saves going through the slots when there is
  // nothing to close.
  if (!_isAnyTooltipActive) return;
  _slots->ExecuteOnEach<GuildSlot>([](GuildSlot& slot) { slot.ChangeTooltipsVisibility(false, /*notify=*/true); });
  // Cleared after the loop, so a value set by OnSlotTooltipStateChanged while the slots close one
  // by one doesn't remain.
  _isAnyTooltipActive = false;
}

}  // namespace Zemlo
