/*
 * Fills the parts of a gift slot that tell who sent the gift and how its battle ended. Each class
 * receives the gift through Setup and writes to its own views; a null gift is turned into sender
 * or guild 0 or into empty text. The sender's name is the part that can come late: Setup asks for
 * the profile, and OnEvent fills in the name once the player data has it. The battle summary opens
 * on demand, so its class keeps the gift until OpenSummary is called.
 */
#include <optional>

#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/home/gifts/slots/GiftSlotExtension.h"
#include "game/model/Root.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/contracts/configs/BattleSummaryPanelConfig.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/PanelsManager.h"
#include "parts/core/controller/GameBridges.h"

namespace Zemlo {

// Training dummies have negative ids.
class SenderNameGiftSlotExtension : public ListeningTo<GiftSlotExtension, PlayersInfo> {
 public:
  // Shows the name at once if NameOf knows it. Otherwise the text is cleared, so that the sender
  // of the gift before does not stay visible, and the profile is requested. A null gift counts as
  // sender 0, whose name is empty, so it causes no request.
  void Setup(const std::shared_ptr<Gift>& gift) override {
    const std::int64_t sender = gift ? gift->SenderId.Value() : 0;
    if (const auto name = NameOf(sender)) {
      _waitingForPlayerInfo.reset();
      _senderName->SetText(*name);
      return;
    }
    _senderName->SetText("");
    // Setup can run again while the answer is under way, and this keeps it from asking twice for
    // the same sender. Another sender replaces the awaited id, so a late answer for the former one
    // is not shown.
    if (_waitingForPlayerInfo == sender) return;
    _waitingForPlayerInfo = sender;
    GameServices::Game()->PlayerActions->GetPlayerProfile(sender, /*checkInvitationStatus=*/false, {});
  }

  // The event does not say whose data has changed, so only the awaited sender is looked up. If
  // that name is still missing, the wait goes on.
  void OnEvent(PlayersInfo&) override {
    const auto name = _waitingForPlayerInfo ? NameOf(*_waitingForPlayerInfo) : std::nullopt;
    if (!name) return;
    _senderName->SetText(*name);
    _waitingForPlayerInfo.reset();
  }

 private:
  friend struct SenderNameGiftSlotExtensionType;

  // Without the reset, the next Setup for the same sender would stop at the check for a repeated
  // request and never ask again.
  void OnDisable() override {
    ListeningWhileEnabled::OnDisable();
    _waitingForPlayerInfo.reset();  // the request may have been lost
  }

  // Null while the player's profile is not loaded.
  static std::optional<std::string> NameOf(std::int64_t id) {
    // A sent profile name wins, even for a dummy. Without one, id -3 gives the localized dummy
    // text, while id 42 gives null and so makes Setup send a request.
    if (id == 0) return "";
    const auto player = FindPlayerInfo(id);
    if (player && player->NameData.IsSent()) return player->Name();
    return id < 0 ? std::optional(Localize("T_DUMMY")) : std::nullopt;
  }

  Ref<Label> _senderName;
  std::optional<std::int64_t> _waitingForPlayerInfo;
};

TYPE(SenderNameGiftSlotExtension, GiftSlotExtension) {
  Field("_senderName", &SenderNameGiftSlotExtension::_senderName);
}

// Hidden if nobody in particular has sent the gift.
class UserAvatarGiftSlotExtension : public GiftSlotExtension {
 public:
  void Setup(const std::shared_ptr<Gift>& gift) override {
    if (!_userAvatar) return;
    const std::int64_t sender = gift ? gift->SenderId.Value() : 0;
    // Dummies have ids below zero and so keep their avatar; only id 0 hides it.
    ChangeActive(&_userAvatar->Host(), sender != 0);
    _userAvatar->Setup(UserAvatarConfig(sender, /*showLevel=*/false, /*showOnline=*/false));
  }

 private:
  friend struct UserAvatarGiftSlotExtensionType;

  Ref<UserAvatar> _userAvatar;
};

TYPE(UserAvatarGiftSlotExtension, GiftSlotExtension) {
  Field("_userAvatar", &UserAvatarGiftSlotExtension::_userAvatar).Optional();
}

// The guilds, the result and the summary of a finished battle.

namespace {}  // namespace

class BattleRewardGuildBannersGiftSlotExtension : public GiftSlotExtension {
 public:
  // The gift picks both guilds with the player's own guild id. The score extension passes the same
  // id, so banner 1 belongs with score 1.
  void Setup(const std::shared_ptr<Gift>& gift) override {
    _guildBanner1->Setup(gift ? gift->GetGuild1(MyGuildId()) : 0, /*showCap=*/true, /*joinEnabled=*/false);
    _guildBanner2->Setup(gift ? gift->GetGuild2(MyGuildId()) : 0, /*showCap=*/true, /*joinEnabled=*/false);
  }

 private:
  friend struct BattleRewardGuildBannersGiftSlotExtensionType;

  Ref<Abstracts::GuildBanner> _guildBanner1;
  Ref<Abstracts::GuildBanner> _guildBanner2;
};

TYPE(BattleRewardGuildBannersGiftSlotExtension, GiftSlotExtension) {
  Field("_guildBanner1", &BattleRewardGuildBannersGiftSlotExtension::_guildBanner1);
  Field("_guildBanner2", &BattleRewardGuildBannersGiftSlotExtension::_guildBanner2);
}

class BattleRewardScoreGiftSlotExtension : public GiftSlotExtension {
 public:
  void Setup(const std::shared_ptr<Gift>& gift) override {
    if (gift) {
      _score1->SetText(gift->GetScore1(MyGuildId()));
      _score2->SetText(gift->GetScore2(MyGuildId()));
    } else {
      _score1->SetText("");
      _score2->SetText("");
    }
  }

 private:
  friend struct BattleRewardScoreGiftSlotExtensionType;

  Ref<TextSetter> _score1;
  Ref<TextSetter> _score2;
};

TYPE(BattleRewardScoreGiftSlotExtension, GiftSlotExtension) {
  Field("_score1", &BattleRewardScoreGiftSlotExtension::_score1);
  Field("_score2", &BattleRewardScoreGiftSlotExtension::_score2);
}

class BattleRewardOpenerGiftSlotExtension : public GiftSlotExtension {
 public:
  void Setup(const std::shared_ptr<Gift>& gift) override { _gift = gift; }
  void OpenSummary() {
    // Only ids from 1 up open the summary, because the id is all that the panel receives to find
    // the battle.
    if (!_gift || _gift->Id < 1) return;
    PanelsManager::Show(PanelType::BattleSummary, std::make_shared<BattleSummaryPanelConfig>(_gift->Id));
  }

 private:
  std::shared_ptr<Gift> _gift;
};

TYPE(BattleRewardOpenerGiftSlotExtension, GiftSlotExtension) {
  Handler("OpenSummary", &BattleRewardOpenerGiftSlotExtension::OpenSummary);
}

}  // namespace Zemlo
