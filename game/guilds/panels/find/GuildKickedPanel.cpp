/*
 * Shows the guild that removed the player, with up to three other guilds to join instead. Enabling
 * the panel starts a search in the player's country and draws the list at once, then again when
 * the results arrive. The former guild is shown from known data if possible, and otherwise it is
 * requested and drawn when the answer comes. The search object holds both the results and the
 * list's state, so RefreshSlots can run at any point of the search.
 */
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/guilds/panels/find/GuildSearchRequest.h"
#include "game/guilds/panels/find/GuildSlot.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/configs/GuildSearchPanelConfig.h"
#include "game/shell/identity/CountryFlags.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Tells a player which guild has removed them, and offers others.
class GuildKickedPanel : public GamePanel {
 public:
  void SearchGuilds();
  // A refresh repeats everything that enabling does, including a new search.
  void RequestRefreshedData() override { OnEnable(); }

 protected:
  void OnEnable() override;
  // Ends the search with the panel's visible time, so that its results don't redraw a hidden list.
  void OnDisable() override { _search.Cancel(); }

 private:
  friend struct GuildKickedPanelType;
  static constexpr std::size_t MaxOffers = 3;

  bool UpdateGuildInfo();  // returns false while the guild is not known
  void RefreshSlots();

  Ref<Slots> _guildSlots;
  Ref<MultiSwitch> _listState;  // takes a ListState
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<Label> _guildName;
  Ref<Image> _countryFlag;

  GuildSearchRequest _search;
};

TYPE(GuildKickedPanel, GamePanel) {
  Field("_guildSlots", &GuildKickedPanel::_guildSlots).ListOf<GuildSlot>();
  Field("_listState", &GuildKickedPanel::_listState);
  Field("_guildBanner", &GuildKickedPanel::_guildBanner);
  Field("_guildName", &GuildKickedPanel::_guildName);
  Field("_countryFlag", &GuildKickedPanel::_countryFlag);
  Handler("SearchGuilds", &GuildKickedPanel::SearchGuilds);
  Handler("RequestRefreshedData", &GuildKickedPanel::RequestRefreshedData);
}
// Ties the states of the _listState switch to the values of ListState, which RefreshSlots passes
// to it.
static const SwitchStates guildKickedPanelListState(typeid(GuildKickedPanel), "_listState", StatesOf<ListState>());

namespace {

std::int64_t KickedFromGuildId() {
  const Root& root = Live();
  // Gives 0 while there is no player, which then goes into the guild lookup like any other id.
  return root.Player ? root.Player->KickedFromGuild.Value() : 0;
}

}  // namespace

void GuildKickedPanel::OnEnable() {
  const auto& guilds = GameServices::Game()->GuildActions;
  guilds->GuildsSearch("", MyCountryCode(), _search.Begin(this, [this] { RefreshSlots(); }));
  // Drawn after the search has begun, so the list shows the state of this search until its
  // callback draws it again.
  RefreshSlots();
  if (UpdateGuildInfo()) return;
  // Asked for only when the guild isn't known yet. The callback ignores both the success flag and
  // the result of UpdateGuildInfo, so a guild that stays unknown leads to no further request.
  guilds->GetGuildInfo(KickedFromGuildId(), WhileAlive(this, [this](bool) { UpdateGuildInfo(); }));
}

bool GuildKickedPanel::UpdateGuildInfo() {
  const auto guild = FindGuild(KickedFromGuildId());
  // An unknown guild clears the banner, name and flag, so nothing from an earlier showing remains
  // while the answer is awaited.
  _guildBanner->Setup(guild ? guild->Banner.get() : nullptr);
  _guildName->SetText(guild ? guild->Name.Value() : "");
  CountryFlags::Show(_countryFlag, guild ? guild->Country.Value() : "");
  return guild != nullptr;
}

void GuildKickedPanel::RefreshSlots() {
  const auto& found = _search.Found();
  _guildSlots->RebuildSlots<GuildSlot>(
      static_cast<int>(std::min(found.size(), MaxOffers)), [&](GuildSlot& slot, int index) {
        slot.Setup(FindGuild(found[static_cast<std::size_t>(index)]), /*isMyGuild=*/false, MaxGuildSize(), {});
      });
  // Set even when there are no slots, because the switch is what tells an empty list from a search
  // in progress.
  _listState->SetState(_search.State());
}

void GuildKickedPanel::SearchGuilds() {
  PanelsManager::Show(PanelType::GuildSearch, std::make_shared<GuildSearchPanelConfig>(true, true, true));
}

}  // namespace Zemlo
