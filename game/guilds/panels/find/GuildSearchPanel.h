#pragma once

#include <memory>
#include <string>

#include "game/flow/EventData.h"
#include "game/flow/RefreshedOn.h"
#include "game/guilds/panels/find/GuildSearchRequest.h"
#include "game/model/guilds/GuildRecruitment.h"
#include "game/shell/contracts/configs/GuildSearchPanelConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Engine {
class ScrollView;
}

namespace Halvik {
class MarletInputField;
class MultiSwitch;
class Slots;
}  // namespace Halvik

namespace Zemlo {

class GuildSlot;

// Where a player finds a guild: the player's invitations, and the guilds that match a search. At first these are the
// ones that the server recommends.
class GuildSearchPanel
    : public ListeningTo<ConfiguredPanel<GuildSearchPanelConfig>, GuildInvitationList, NewGuildInvitation> {
 public:
  void Search();
  void RequestRefreshedData() override;

  void OnEvent(GuildInvitationList& invitations) override;
  void OnEvent(NewGuildInvitation&) override { RequestInvitations(); }

 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;

  virtual void SetupSlot(GuildSlot& slot, std::int64_t guildId, int index);
  virtual void OnSearch(const std::string& /*text*/) {}

 private:
  friend struct GuildSearchPanelType;

  static void RequestInvitations();
  void StartSearch(const std::string& query);
  void RefreshSlots();
  void RefreshInvitations(const GuildInvitationList* invitations);
  void OnInputValueChanged(const std::string& value);
  static void MarkInvitationsAsSeen();
  void OnSlotTooltipStateChanged();
  void OnScrollValueChanged();

  Ref<Slots> _slots;
  Ref<Slots> _invitationSlots;
  Ref<MarletInputField> _inputField;
  Ref<ScrollView> _scroll;
  Ref<MultiSwitch> _listState;  // takes a ListState
  Ref<MultiSwitch> _createGuildSwitch;
  Ref<MultiSwitch> _showBottomSwitch;
  Ref<MultiSwitch> _tapToCloseSwitch;

  GuildSearchRequest _search;
  std::string _lastSearch;  // the query of the player's last search
  bool _isAnyTooltipActive = false;
};

}  // namespace Zemlo
