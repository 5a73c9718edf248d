/*
 * Builds a screen of identity samples from two kinds of parts. Sample components fill the avatar,
 * banner or guild views on their own object in Start, from values registered as fields, and do not
 * depend on the panel. The panel fills two lists itself: the flags at once from the CountryFlags
 * service, and the players after a profile request. The players list moves from Loading to Rows or
 * Failed when the reply comes.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/ListState.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayerActions.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/guilds/GuildBanner.h"
#include "game/shell/guilds/PredefinedGuildBannerLook.h"
#include "game/shell/identity/CountryFlags.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/GamePanel.h"

// A screen of the running game that shows the avatars, banners and flags in all sizes and states: `gallery --game`,
// then `panel.show IdentityDemo`.

namespace Wavecrest {

// Fills the avatar on its object.
class AvatarSample : public Component {
  friend struct AvatarSampleType;

  void Start() override { Host().GetComponent<UserAvatar>()->Setup({{Id(), _level, _online, _flag}}); }
  // A nonzero _id wins over _member. The player's own id is used when neither is set, and also
  // when the guild or its member list is not available.
  std::int64_t Id() const {
    const auto guild = FindMyGuild();
    if (_id != 0 || _member < 0 || !guild || !guild->Members) return _id != 0 ? _id : MyPlayerId();
    const auto members = guild->Members->GetMembers(true);
    // The position wraps round, so a small guild still fills the samples: position 7 among 5
    // members gives member 2.
    return members[static_cast<std::size_t>(_member) % members.size()]->Id;
  }

  std::int64_t _id = 0;
  int _member = -1;  // a position in the player's guild; -1 is the player
  bool _level = false;
  bool _online = false;
  bool _flag = false;
};

TYPE(AvatarSample, Component) {
  Field("_id", &AvatarSample::_id);
  Field("_member", &AvatarSample::_member);
  Field("_level", &AvatarSample::_level);
  Field("_online", &AvatarSample::_online);
  Field("_flag", &AvatarSample::_flag);
}

// Fills the banner on its object with a look, a country or the player's guild.
class BannerSample : public Component {
  friend struct BannerSampleType;

  // The sources are tried in order: a country hides a look, and a look hides the guild.
  void Start() override {
    auto& banner = *Host().GetComponent<Banner::GuildBanner>();
    if (!_country.empty()) {
      banner.Setup(GuildBannerNational(_country));
    } else if (!_look.empty()) {
      const PredefinedGuildBannerLook look(_look);
      banner.Setup(&look);
    } else {
      const auto guild = FindMyGuild();
      // The id is -1 when the sample asks for an unknown guild, and also when the player has no
      // guild.
      banner.Setup(_isUnknown || !guild ? -1 : guild->Id, true, false);
    }
  }

  std::vector<std::int32_t> _look;
  std::string _country;
  bool _isUnknown = false;
};

TYPE(BannerSample, Component) {
  Field("_look", &BannerSample::_look);
  Field("_country", &BannerSample::_country);
  Field("_isUnknown", &BannerSample::_isUnknown);
}

// Tells the views on its object which guild to show.
class GuildSample : public Component {
  friend struct GuildSampleType;

  void Start() override {
    const auto guilds = GameServices::Data()->Guilds->GetAll();
    // The index is used as it stands, without wrapping, so it must be below the number of known
    // guilds. A negative index needs the player to be in a guild.
    const std::int64_t id = _index < 0 ? FindMyGuild()->Id : guilds[static_cast<std::size_t>(_index)]->Id;
    // Either property may be absent, so the same sample can serve an object with one of them or
    // with both.
    if (auto* row = Host().GetComponent<GuildIdProperty>()) row->SetValue(id);
    if (auto* buttons = Host().GetComponent<GuildPanelConfigProperty>()) {
      buttons->SetValue(std::make_shared<GuildPreviewPanelConfig>(id, true, true, false));
    }
  }

  int _index = -1;  // among the guilds that the game knows; -1 is the player's own
};

TYPE(GuildSample, Component) {
  Field("_index", &GuildSample::_index);
}

// A slot of the flags list, which shows a flag together with the code that selected it.
class FlagSample : public Component {
 public:
  void Show(const std::string& code) {
    _flag->Setup(code);
    _code->SetText(code);
  }

 private:
  friend struct FlagSampleType;

  Ref<CountryFlag> _flag;
  Ref<Label> _code;
};

TYPE(FlagSample, Component) {
  Field("_flag", &FlagSample::_flag);
  Field("_code", &FlagSample::_code);
}

// A row of a long list.
class PlayerSample : public Component {
 public:
  void Show(const PlayerInfo& player) {
    // The avatar is given just the id and what to show, while the name below comes from the loaded
    // profile.
    _avatar->Setup({{player.Id, /*showLevel=*/true, /*showOnline=*/true}});
    _name->SetText(player.Name());
  }

 private:
  friend struct PlayerSampleType;

  Ref<UserAvatar> _avatar;
  Ref<Label> _name;
};

TYPE(PlayerSample, Component) {
  Field("_avatar", &PlayerSample::_avatar);
  Field("_name", &PlayerSample::_name);
}

// Needs the player to be in a guild, because Start reads that guild's id.
class IdentityDemoPanel : public GamePanel {
  friend struct IdentityDemoPanelType;

  // Together with PlayerCount this asks for the ids 1001 to 1050.
  static constexpr std::int64_t FirstPlayer = 1001;
  static constexpr int PlayerCount = 50;

  void Start() override {
    ShowFlags();
    // No callback is passed, so nothing in this panel waits for the guild.
    GameServices::Game()->GuildActions->GetGuildFullInfo(FindMyGuild()->Id);
    // Set before the request, so that a reply that comes at once is not covered by Loading again.
    _playersList->SetState(ListState::Loading);
    std::vector<std::int64_t> ids;
    for (int index = 0; index < PlayerCount; ++index) ids.push_back(FirstPlayer + index);
    // The reply may come after the panel is gone, hence WhileAlive, and after Start has returned,
    // hence the copy of ids. A failed request passes an empty list, which ShowPlayers turns into
    // the Failed state.
    GameServices::Game()->PlayerActions->GetPlayersProfile(
        ids, WhileAlive(this, [this, ids](bool isSuccess) { ShowPlayers(isSuccess ? ids : decltype(ids)()); }));
  }

  void ShowFlags() {
    std::vector<std::string> codes;
    // Joins the codes of the region values 0 to 4 in that order. A region with a higher value
    // would not be shown until this bound is raised.
    for (int region = 0; region < 5; ++region) {
      const auto more = FindService<CountryFlags>()->GetCountyCodes(static_cast<CountryFlagRegion>(region));
      codes.insert(codes.end(), more.begin(), more.end());
    }
    _flags->RebuildSlots<FlagSample>(codes, [&](FlagSample& slot, const auto& item) { slot.Show(item); });
  }

  void ShowPlayers(const std::vector<std::int64_t>& ids) {
    std::vector<std::shared_ptr<PlayerInfo>> players;
    for (const std::int64_t id : ids) {
      // Ids without a stored profile are skipped, so there can be fewer rows than ids.
      if (const auto player = GetOrDefault(GameServices::Data()->PlayersInfo, id)) players.push_back(player);
    }
    _players->RebuildSlots<PlayerSample>(players, [&](PlayerSample& slot, const auto& item) { slot.Show(*item); });
    // Switched after the rows are built. A successful request that leaves no profile to show also
    // ends in Failed.
    _playersList->SetState(players.empty() ? ListState::Failed : ListState::Rows);
  }

  Ref<Slots> _flags;
  Ref<Slots> _players;
  Ref<MultiSwitch> _playersList;
};

// The slot types named here are the ones that RebuildSlots is called with, so change them
// together.
TYPE(IdentityDemoPanel, GamePanel) {
  Field("_flags", &IdentityDemoPanel::_flags).ListOf<FlagSample>();
  Field("_players", &IdentityDemoPanel::_players).ListOf<PlayerSample>();
  Field("_playersList", &IdentityDemoPanel::_playersList);
}

}  // namespace Wavecrest
