#include "game/guilds/academies/AcademyViews.h"

#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/guilds/academies/AcademiesLogic.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/guilds/GuildCollectable.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

ENUM(AcademiesPanelType, GuildForAcademySearch, MissingAcademy);
TYPE(AcademyModelProperty, PropertyBase) {}
TYPE(GuildAcademySlot, Component) {
  Field("_guildId", &GuildAcademySlot::_guildId);
  Field("_academyProperty", &GuildAcademySlot::_academyProperty).Optional();
  Field("_isInvitation", &GuildAcademySlot::_isInvitation);
  Handler("ShowPreview", &GuildAcademySlot::ShowPreview);
}

namespace {

std::int64_t IdOf(const std::shared_ptr<Guild>& guild) {
  return guild ? guild->Id : 0;
}

}  // namespace

void GuildAcademySlot::Setup(std::int64_t guildId, const std::optional<Academy>& academy) {
  _guildId->SetValue(guildId);
  if (_academyProperty) _academyProperty->SetValue(academy);
}

void GuildAcademySlot::OnEnable() {
  const std::int64_t id = _guildId->Value();
  if (!_isInvitation || id < 1) return;
  GameServices::LocalData()->SeenAcademyInvite->Set(id);
  Services::Core()->EventsHub->Rise(std::make_shared<SeenAcademyInviteEventData>());
}

void GuildAcademySlot::ShowPreview() {
  const auto config = std::make_shared<GuildPreviewPanelConfig>(_guildId->Value(), /*joinEnabled=*/false,
                                                                /*showCap=*/false, /*showConfirmationPopup=*/true);
  PanelsManager::ShowOrReplace(PanelType::GuildPreview, config);
}

// The academies of a guild, and the invitation of the player's own guild.
class AcademiesSpawner : public GuildCollectable {
 public:
  void AddAcademy() { PanelsManager::Show(AcademiesPanelType::GuildForAcademySearch); }

 private:
  friend struct AcademiesSpawnerType;

  void Setup(const std::shared_ptr<Guild>& guild) override {
    const AcademiesLogic& logic = AcademiesLogic::Instance();
    const Academies academies = logic.GetAcademiesPreview(IdOf(guild));
    _slots->RebuildSlots<GuildAcademySlot>(
        academies, [&](GuildAcademySlot& slot, const auto& academy) { slot.Setup(academy.GuildId, academy); });
    const auto inviting = guild && guild == FindMyGuild() ? GuildExtensions::GetAcademyInvite(guild.get()) : nullptr;
    _slot->Setup(IdOf(inviting), {});
    _slot->Host().SetActive(inviting != nullptr);
    std::string failReason;
    const bool canAdd = logic.CanAddAnyAcademy(IdOf(guild), failReason);
    _canAddAcademy->SetState(canAdd);
    _emptySwitch->SetState(!canAdd && !inviting && academies.empty());
  }

  Ref<GuildAcademySlot> _slot;  // for the invitation
  Ref<Slots> _slots;
  Ref<MultiSwitch> _canAddAcademy;
  Ref<MultiSwitch> _emptySwitch;
};
TYPE(AcademiesSpawner, GuildCollectable) {
  Field("_slot", &AcademiesSpawner::_slot);
  Field("_slots", &AcademiesSpawner::_slots).ListOf<GuildAcademySlot>();
  Field("_canAddAcademy", &AcademiesSpawner::_canAddAcademy);
  Field("_emptySwitch", &AcademiesSpawner::_emptySwitch);
  Handler("AddAcademy", &AcademiesSpawner::AddAcademy);
}

// The controls of an academy, or of an invitation.
class AcademyHandler : public Collectable {
  friend struct AcademyHandlerType;

  void OnPropertyChanged(Ref<AcademyModelProperty> property) { _academy = property ? property->Value() : std::nullopt; }
  void Accept() {
    AcademiesLogic::Instance().Accept([self = Ref(this)] {
      const auto prime = GuildExtensions::GetPrimeGuild(FindMyGuild().get());
      if (!prime) return;
      ErrorNotifier::ShowAlert("T_NOW_YOUR_TEAM_IS_AN_ACADEMY", PlayerText(GuildTitle(prime.get())));
      if (self) self->_onBeingAcademy.Invoke();
    });
  }
  void Reject() { AcademiesLogic::Instance().Reject({}); }
  void Remove() {
    if (_academy) AcademiesLogic::Instance().RemoveAcademy(_academy->GuildId);
  }

  Event<> _onBeingAcademy;
  std::optional<Academy> _academy;
};
TYPE(AcademyHandler, Collectable) {
  Event("_onBeingAcademy", &AcademyHandler::_onBeingAcademy);
  Handler("OnPropertyChanged", &AcademyHandler::OnPropertyChanged);
  Handler("Accept", &AcademyHandler::Accept);
  Handler("Reject", &AcademyHandler::Reject);
  Handler("Remove", &AcademyHandler::Remove);
}

class GuildAcademyStatus : public Collectable {
  friend struct GuildAcademyStatusType;

  void OnPropertyChanged(Ref<AcademyModelProperty> property) {
    const auto academy = property ? property->Value() : std::nullopt;
    _status->SetState(academy && academy->IsConfirmed());
    const Academies mine = GuildExtensions::GetAcademies(FindMyGuild().get(), /*includeRequests=*/true);
    const bool isMine = academy && std::ranges::count(mine, academy->GuildId, &Academy::GuildId) > 0;
    SetStateSafe(_canIRejectSwitch, isMine && AmIGuildMaster());
  }

  Ref<MultiSwitch> _status;  // 0: invited, 1: confirmed
  Ref<MultiSwitch> _canIRejectSwitch;
};
TYPE(GuildAcademyStatus, Collectable) {
  Field("_status", &GuildAcademyStatus::_status);
  Field("_canIRejectSwitch", &GuildAcademyStatus::_canIRejectSwitch).Optional();
  Handler("OnPropertyChanged", &GuildAcademyStatus::OnPropertyChanged);
}

// On while there is an invitation that the player has not seen yet.
class AcademyInviteBadge : public RefreshedOn<Component, Guilds, SeenAcademyInviteEventData> {
  friend struct AcademyInviteBadgeType;

  void Refresh() override { _switch->SetState(!AcademiesLogic::Instance().DidISeeAcademyInvite()); }

  Ref<MultiSwitch> _switch;
};
TYPE(AcademyInviteBadge, Component) {
  Field("_switch", &AcademyInviteBadge::_switch);
}

// Invites the shown guild to become an academy of the player's own.
class AcademyRequestButton : public GuildCollectable {
  friend struct AcademyRequestButtonType;

  void Setup(const std::shared_ptr<Guild>& guild) override {
    std::string failReason;
    _canInvite->SetState(guild &&
                         AcademiesLogic::Instance().CanAddAcademy(IdOf(FindMyGuild()), IdOf(guild), failReason));
  }
  void Invite() {
    if (FindGuild(GuildId())) AcademiesLogic::Instance().SendAcademyRequest(GuildId());
  }

  Ref<MultiSwitch> _canInvite;
};
TYPE(AcademyRequestButton, GuildCollectable) {
  Field("_canInvite", &AcademyRequestButton::_canInvite);
  Handler("Invite", &AcademyRequestButton::Invite);
}

// On if the shown guild may have academies. Otherwise it also leaves their tab.
class AcademyTabButtonSwitch : public GuildCollectable {
  friend struct AcademyTabButtonSwitchType;

  void Setup(const std::shared_ptr<Guild>& guild) override {
    const bool hasTab = AcademiesLogic::Instance().ShouldDisplayAcademyTab(IdOf(guild));
    _switch->SetState(hasTab);
    if (!hasTab && _openTab->State() == AcademiesTab) _openTab->SetState(0);
  }

  static constexpr int AcademiesTab = 2;

  Ref<MultiSwitch> _switch;
  Ref<MultiSwitch> _openTab;
};
TYPE(AcademyTabButtonSwitch, GuildCollectable) {
  Field("_switch", &AcademyTabButtonSwitch::_switch);
  Field("_openTab", &AcademyTabButtonSwitch::_openTab);
}

// The guild that the shown one is an academy of.
class AcademyOfInfo : public GuildCollectable {
  friend struct AcademyOfInfoType;

  void Setup(const std::shared_ptr<Guild>& guild) override {
    const auto prime = GuildExtensions::GetPrimeGuild(guild.get());
    _switch->SetState(prime != nullptr);
    _name->SetText(PlayerText(GuildTitle(prime.get())));
    _banner->Setup(IdOf(prime), /*showCap=*/true, /*joinEnabled=*/false);
  }

  Ref<MultiSwitch> _switch;
  Ref<TextSetter> _name;
  Ref<Abstracts::GuildBanner> _banner;
};
TYPE(AcademyOfInfo, GuildCollectable) {
  Field("_switch", &AcademyOfInfo::_switch);
  Field("_name", &AcademyOfInfo::_name);
  Field("_banner", &AcademyOfInfo::_banner);
}

// Lets the player's guild stop being an academy.
class GiveUpAcademy : public GuildCollectable {
  friend struct GiveUpAcademyType;

  void Setup(const std::shared_ptr<Guild>& guild) override {
    _switch->SetState(guild && guild == FindMyGuild() && AcademiesLogic::Instance().CanGiveUpAcademy());
  }
  void GiveUp() { AcademiesLogic::Instance().GiveUpAcademy(); }

  Ref<MultiSwitch> _switch;
};
TYPE(GiveUpAcademy, GuildCollectable) {
  Field("_switch", &GiveUpAcademy::_switch);
  Handler("GiveUp", &GiveUpAcademy::GiveUp);
}

}  // namespace Zemlo
