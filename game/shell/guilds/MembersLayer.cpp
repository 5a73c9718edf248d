/*
 * Sorts guild members into sections by one test for each layer: everyone, those above the
 * division's level cap, and those in the tutorial. Setup prepares a layer for a guild and decides
 * whether it is shown, and AreMetRequirements then judges single members. The cap layer remembers
 * the guild id between these two calls, so Setup has to come first.
 */
#include "game/shell/guilds/MembersLayer.h"

#include "framework/assets/views/AssetImageLoaderHalvik.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "game/shell/utils/TextSetterExtensions.h"

namespace Zemlo {

TYPE(MembersLayer, Component) {
  Field("Switch", &MembersLayer::Switch).Optional();
  Field("_parent", &MembersLayer::_parent);
}

class MainMembersLayer : public MembersLayer {
 public:
  // Its test accepts everyone, so a list must single this layer out by IsMain or it would take
  // members from the special ones.
  bool IsMain() const override { return true; }
  void Setup(std::int64_t /*guildId*/) override {}
  bool AreMetRequirements(const GuildMember& /*member*/) const override { return true; }
};
TYPE(MainMembersLayer, MembersLayer) {}

// For members above the level cap of the guild's division.
class DivisionLimitLayer : public MembersLayer {
 public:
  void Setup(std::int64_t guildId) override {
    // Kept for AreMetRequirements, which receives only the member.
    _guildId = guildId;
    const auto guild = FindGuild(guildId);
    const std::int32_t cap = DivisionCapOf(guild.get());
    // A cap of 0 means no limit, so the layer stays hidden even if the setting is on.
    const bool isLimited = cap > 0 && IsSettingOn(&StaticGameSettings::DivisionLimitsEnabled);
    const Root& root = Live();
    const std::int32_t myLevel = root.Player ? root.Player->Level.Value() : 0;
    if (_divisionIcon) _divisionIcon->Setup(DivisionIconOf(guild.get()));
    SafeSetText(_capLimitText, cap);
    // Reaching the cap is enough here, while the member test below asks for more than the cap.
    // With a cap of 30, a player at level 30 turns this on but is not listed in the layer; level
    // 31 is.
    SetStateSafe(_capLimitReached, isLimited && myLevel >= cap);
    SetStateSafe(Switch, isLimited);
  }
  bool AreMetRequirements(const GuildMember& member) const override {
    // Looks the cap up anew for each member, so a change of the guild's division counts without
    // another Setup.
    const std::int32_t cap = DivisionCapOf(FindGuild(_guildId).get());
    return cap > 0 && member.Level.Value() > cap && IsSettingOn(&StaticGameSettings::DivisionLimitsEnabled);
  }

 private:
  friend struct DivisionLimitLayerType;

  Ref<TextSetter> _capLimitText;
  Ref<AssetImageLoaderHalvik> _divisionIcon;
  Ref<MultiSwitch> _capLimitReached;  // on if the player has reached the cap

  std::int64_t _guildId = 0;
};
TYPE(DivisionLimitLayer, MembersLayer) {
  Field("_capLimitText", &DivisionLimitLayer::_capLimitText).Optional();
  Field("_divisionIcon", &DivisionLimitLayer::_divisionIcon).Optional();
  Field("_capLimitReached", &DivisionLimitLayer::_capLimitReached).Optional();
}

// For members who are still playing the tutorial.
class TutorialMembersLayer : public MembersLayer {
 public:
  void Setup(std::int64_t guildId) override {
    const auto guild = FindGuild(guildId);
    // Shows the layer only if at least one member passes the same test that fills it, so it never
    // appears empty.
    SetStateSafe(Switch, guild && guild->Members &&
                             std::ranges::any_of(guild->Members->GetMembers(true),
                                                 [this](const auto& member) { return AreMetRequirements(*member); }));
  }
  bool AreMetRequirements(const GuildMember& member) const override { return member.IsTutorialUser.Value(); }
};
TYPE(TutorialMembersLayer, MembersLayer) {}

// Writes the position of a row in a guild's member list.
class GuildMemberSlotPosition : public Collectable {
  friend struct GuildMemberSlotPositionType;

  void OnPropertyChanged(Ref<GuildMemberSlotProperty> property) {
    // An unbound row, or one without a slot, shows 0.
    _position->SetText(property && property->Value() ? property->Value()->No : 0);
  }

  Ref<TextSetter> _position;
};
TYPE(GuildMemberSlotPosition, Collectable) {
  Field("_position", &GuildMemberSlotPosition::_position);
  Handler("OnPropertyChanged", &GuildMemberSlotPosition::OnPropertyChanged);
}

}  // namespace Zemlo
