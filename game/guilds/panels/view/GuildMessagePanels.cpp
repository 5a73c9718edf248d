/*
 * Lets the player write a short message, either to a guild they want to join or to a player they
 * want to invite. The base panel owns the input field and the character counter, while the two
 * derived panels show the recipient and decide what sending means. They do not send anything
 * themselves: the text goes to an action in the config, after which the panel closes. Each of them
 * redraws the recipient when its event arrives, as the details may still be unknown on opening.
 */
#include "engine/base/Utf8.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/input/MarletInputField.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayersCache.h"
#include "game/guilds/panels/find/GuildSlot.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/contracts/configs/GuildApplicationMessagePanelConfig.h"
#include "game/shell/contracts/configs/PlayerInvitationMessagePanelConfig.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Where the player writes some words for the other side.
class GuildMessagePanel : public GamePanel {
 public:
  // Registered as a handler on the base type. The call is virtual, so the button runs the Send of
  // the derived panel.
  virtual void Send() = 0;

 protected:
  // Subscribed once for the life of the panel, not on each enable.
  void Awake() override {
    GamePanel::Awake();
    _inputField->ValueChanged.Add(this, &GuildMessagePanel::CheckInput);
  }
  // Clears what was written the last time. The text is set silently, so the counter has to be
  // updated by hand.
  void OnEnable() override {
    _inputField->SetTextSilently("");
    CheckInput("");
  }

  std::string Text() const { return _inputField->Text(); }

 private:
  friend struct GuildMessagePanelType;

  void CheckInput(const std::string& text) {
    // Counts with Utf8::Length instead of the size in bytes, as a letter such as é takes two bytes
    // in UTF-8 and would be counted twice.
    _characterLimitText->SetText(Utf8::Length(text), _inputField->CharacterLimit());
  }

  Ref<MarletInputField> _inputField;
  Ref<TextSetter> _characterLimitText;
};

TYPE(GuildMessagePanel, GamePanel) {
  Field("_inputField", &GuildMessagePanel::_inputField);
  Field("_characterLimitText", &GuildMessagePanel::_characterLimitText);
  Handler("Send", &GuildMessagePanel::Send);
}

// Asks a guild to take the player in.
class GuildApplicationMessagePanel : public ListeningTo<GuildMessagePanel, Guilds> {
 public:
  using Config = GuildApplicationMessagePanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GuildMessagePanel::Setup(config, tabIndex);
    // Null for a config of another type. Refresh then shows an empty guild and Send does nothing.
    _config = std::dynamic_pointer_cast<const Config>(config);
    Refresh();
  }
  // Without a valid guild the panel stays open. With one it closes even if the config has no
  // action to call.
  void Send() override {
    if (!_config || _config->GuildId < 1) return;
    if (_config->ApplyAction) _config->ApplyAction(_config->GuildId, Text());
    Close();
  }
  void OnEvent(Guilds&) override { Refresh(); }

 private:
  friend struct GuildApplicationMessagePanelType;

  void Refresh() {
    const std::int64_t id = _config ? _config->GuildId : 0;
    const auto guild = FindGuild(id);
    const std::int32_t members = guild ? guild->MembersCount() : 0;
    // The banner is set up from the id, so it does not depend on the guild being found here.
    _guildBanner->Setup(id, /*showCap=*/true, /*joinEnabled=*/false);
    _guildName->SetText(guild ? guild->Name.Value() : "");
    _guildMembersCounter->SetText(members, MaxGuildSize());
    // A maximum of 0 means that the size is not known. Without the first test, 0 members of 0
    // would count as full. With a maximum of 50, the switch goes on at 50 members and not at 49.
    _guildFullSwitch->SetState(MaxGuildSize() > 0 && members >= MaxGuildSize());
  }

  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<Label> _guildName;
  Ref<TextSetter> _guildMembersCounter;
  Ref<MultiSwitch> _guildFullSwitch;

  // Kept after Setup because Send and later redraws read it.
  std::shared_ptr<const Config> _config;
};

TYPE(GuildApplicationMessagePanel, GuildMessagePanel) {
  Field("_guildBanner", &GuildApplicationMessagePanel::_guildBanner);
  Field("_guildName", &GuildApplicationMessagePanel::_guildName);
  Field("_guildMembersCounter", &GuildApplicationMessagePanel::_guildMembersCounter);
  Field("_guildFullSwitch", &GuildApplicationMessagePanel::_guildFullSwitch);
}

// Invites another player to the player's guild.
class PlayerInvitationMessagePanel : public ListeningTo<GuildMessagePanel, PlayersInfo> {
 public:
  using Config = PlayerInvitationMessagePanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GuildMessagePanel::Setup(config, tabIndex);
    _config = std::dynamic_pointer_cast<const Config>(config);
    Refresh();
  }
  void Send() override {
    if (!_config || _config->PlayerId < 1) return;
    // Passes the text alone, unlike the guild application, which also hands over the id. The
    // action has to know its player already.
    if (_config->InviteAction) _config->InviteAction(Text());
    Close();
  }
  void OnEvent(PlayersInfo&) override { Refresh(); }

 private:
  friend struct PlayerInvitationMessagePanelType;

  // Runs on opening and again on each PlayersInfo event, so a name that was empty at first is
  // filled in once the player is known.
  void Refresh() {
    const std::int64_t id = _config ? _config->PlayerId : 0;
    const auto player = FindPlayerInfo(id);
    _userAvatar->Setup(UserAvatarConfig(id, /*showLevel=*/true, /*showOnline=*/false));
    _playerName->SetText(player ? player->Name() : "");
  }

  Ref<UserAvatar> _userAvatar;
  Ref<Label> _playerName;

  std::shared_ptr<const Config> _config;
};

TYPE(PlayerInvitationMessagePanel, GuildMessagePanel) {
  Field("_userAvatar", &PlayerInvitationMessagePanel::_userAvatar);
  Field("_playerName", &PlayerInvitationMessagePanel::_playerName);
}

}  // namespace Zemlo
