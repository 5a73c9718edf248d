/*
 * Holds the base of the views that show one guild, and the views themselves. A property change
 * stores the guild's id, the guild is looked up, and the result goes to the view's Setup. Refresh
 * repeats the lookup with the stored id, so a guild that was unknown at first can appear later.
 * The views differ mainly in Setup, which must cope with null and then overwrite what the previous
 * guild left behind.
 */
#include "game/shell/guilds/GuildCollectable.h"

#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/LayoutElement.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/session/Setup.h"
#include "game/shell/binding/ChatProperties.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/guilds/GuildBanner.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/identity/CountryFlags.h"
#include "game/shell/identity/OnlineMarkers.h"

namespace Zemlo {

TYPE(GuildCollectable, Collectable) {
  Handler("OnPropertyChanged", &GuildCollectable::OnPropertyChanged);
}

// A property of another type, or none, returns early and leaves both the id and the view as they
// were.
void GuildCollectable::OnPropertyChanged(Ref<PropertyBase> property) {
  if (const auto* id = dynamic_cast<GuildIdProperty*>(property.Get())) {
    _guildId = id->Value();
  } else if (const auto* chat = dynamic_cast<ChatTabConfigProperty*>(property.Get())) {
    _guildId = ChatConfigExtensions::GuildId(chat->Value().get());
    // A chat that belongs to no guild stands for the player's own one: if the chat gives 0 and the
    // player is in guild 42, the id becomes 42. Without a guild of their own it stays 0.
    if (const auto mine = _guildId == 0 ? FindMyGuild() : nullptr) _guildId = mine->Id;
  } else {
    return;
  }
  // Runs even if the lookup finds nothing, since Setup(nullptr) is what clears the view.
  Setup(FindGuild(GuildId()));
}

void GuildCollectable::Refresh() {
  // Tests whether an id has been stored, not whether it is nonzero. Before the first property
  // nothing happens, but a stored 0 does reach Setup.
  if (_guildId) Setup(FindGuild(*_guildId));
}

// --- The views

class GuildBannerCollectable : public GuildCollectable {
  friend struct GuildBannerCollectableType;

  void Setup(const std::shared_ptr<Guild>& guild) override {
    // Id 0 stands for no guild. The call is made in that case too, so the banner hears that the
    // earlier guild is gone.
    _banner->Setup(guild ? guild->Id : 0, /*showCap=*/true, /*joinEnabled=*/false);
  }

  Ref<Banner::GuildBanner> _banner;
};
TYPE(GuildBannerCollectable, GuildCollectable) {
  Field("_banner", &GuildBannerCollectable::_banner);
}

class GuildCountryFlagCollectable : public GuildCollectable {
  friend struct GuildCountryFlagCollectableType;

  void Setup(const std::shared_ptr<Guild>& guild) override {
    CountryFlags::Show(_image, guild ? guild->Country.Value() : "");
  }

  Ref<Image> _image;
};
TYPE(GuildCountryFlagCollectable, GuildCollectable) {
  Field("_image", &GuildCountryFlagCollectable::_image);
}

class GuildDivisionIconCollectable : public GuildCollectable {
  friend struct GuildDivisionIconCollectableType;

  void Setup(const std::shared_ptr<Guild>& guild) override {
    // The icon for a missing guild is chosen by DivisionIconOf, which receives null here.
    _divisionIcon->LoadAssetAsync(DivisionIconOf(guild.get()));
  }

  Ref<AssetImage> _divisionIcon;
};
TYPE(GuildDivisionIconCollectable, GuildCollectable) {
  Field("_divisionIcon", &GuildDivisionIconCollectable::_divisionIcon);
}

// Without a guild, a name with a LayoutElement leaves no gap.
class GuildNameCollectable : public GuildCollectable {
 public:
  // The property reports no change for a player who never had a guild.
  void Refresh() override {
    // GuildId() is 0 both before the first property and for a stored 0. The base class would skip
    // the first case, and the label would keep its old text and its place in the layout.
    if (GuildId() == 0) {
      Setup(nullptr);
    } else {
      GuildCollectable::Refresh();
    }
  }

 private:
  friend struct GuildNameCollectableType;

  void Setup(const std::shared_ptr<Guild>& guild) override {
    _guildName->SetText(guild ? guild->Name.Value() : "");
    // The element is optional. The flag is set in both directions, so the name takes its place
    // again once a guild is found.
    if (auto* element = _guildName->Host().GetComponent<LayoutElement>()) element->SetIgnoresLayout(guild == nullptr);
  }

  Ref<Label> _guildName;
};
TYPE(GuildNameCollectable, GuildCollectable) {
  Field("_guildName", &GuildNameCollectable::_guildName);
}

class GuildPowerCollectable : public GuildCollectable {
  friend struct GuildPowerCollectableType;

  void Setup(const std::shared_ptr<Guild>& guild) override { _label->SetText(guild ? guild->Power.Value() : 0); }

  Ref<TextSetter> _label;
};
TYPE(GuildPowerCollectable, GuildCollectable) {
  Field("_label", &GuildPowerCollectable::_label);
}

// Writes the number of members and the limit.
class GuildMembersCountCollectable : public GuildCollectable {
  friend struct GuildMembersCountCollectableType;

  void Setup(const std::shared_ptr<Guild>& guild) override {
    const auto& setup = Live().Setup;
    // Either number falls back to 0 by itself: 12 members without a loaded setup are written as 12
    // and 0.
    _counter->SetText(guild ? guild->MembersCount() : 0, setup ? setup->GuildMembersCount.Value() : 0);
  }

  Ref<TextSetter> _counter;
};
TYPE(GuildMembersCountCollectable, GuildCollectable) {
  Field("_counter", &GuildMembersCountCollectable::_counter);
}

// Writes the number of members who are online. It is known only for guilds whose members have been loaded.
class GuildMembersOnlineCollectable : public GuildCollectable {
  friend struct GuildMembersOnlineCollectableType;

  void OnEnable() override {
    // No guild has been counted yet in this showing, so the next count of another guild starts
    // from 0 again. This comes before the base call so that it precedes whatever that call sets
    // up.
    _countedGuild = 0;
    GuildCollectable::OnEnable();
    StartSequence(UpdateEverySecond());
  }
  // Online counts change with time and not just with guild updates, so the guild is looked up and
  // counted again each second. The wait comes first because the regular path through Setup already
  // shows a value.
  Sequence UpdateEverySecond() {
    while (true) {
      co_await Seconds(1);
      Setup(FindGuild(GuildId()));
    }
  }
  void Setup(const std::shared_ptr<Guild>& guild) override {
    auto* markers = FindService<OnlineMarkers>();
    std::int32_t online = guild && markers != nullptr ? markers->GuildOnlineCounter(guild->Id) : 0;
    // No news come from other guilds, so after a minute all their members would seem to be gone.
    if (guild && guild != FindMyGuild()) {
      // Stores the new id and compares the old one in a single step, so the maximum is dropped
      // only when the guild changes. Counts of 7, 5 and 9 for the same guild are shown as 7, 7 and
      // 9. The player's own guild skips this block, and its number can fall.
      if (std::exchange(_countedGuild, guild->Id) != guild->Id) _mostOnline = 0;
      online = _mostOnline = std::max(_mostOnline, online);
    }
    _label->SetText(online);
    // Follows the number that is written, including a held maximum, so the text and the switch
    // agree.
    SetStateSafe(_anyOnlineSwitch, online > 0);
    // Tells an unknown count from a real 0: without a loaded member list the label also reads 0.
    SetStateSafe(_isKnownSwitch, guild && guild->Members);
  }

  Ref<TextSetter> _label;
  Ref<MultiSwitch> _anyOnlineSwitch;
  std::int64_t _countedGuild = 0;
  std::int32_t _mostOnline = 0;  // of another guild, while it is shown
  Ref<MultiSwitch> _isKnownSwitch;
};
TYPE(GuildMembersOnlineCollectable, GuildCollectable) {
  Field("_label", &GuildMembersOnlineCollectable::_label);
  // Templates may leave out both switches, which is why Setup goes through SetStateSafe for them
  // but uses _label directly.
  Field("_anyOnlineSwitch", &GuildMembersOnlineCollectable::_anyOnlineSwitch).Optional();
  Field("_isKnownSwitch", &GuildMembersOnlineCollectable::_isKnownSwitch).Optional();
}

class GuildRequiredLevelCollectable : public GuildCollectable {
  friend struct GuildRequiredLevelCollectableType;

  void Setup(const std::shared_ptr<Guild>& guild) override {
    const std::int32_t level = guild ? guild->ReqLevel.Value() : 0;
    // A guild without a requirement is written as level 1, and the switch keeps the difference: 0
    // gives 1 and off, 1 gives 1 and on, 12 gives 12 and on.
    _requiredLvl->SetText(std::max(level, 1));
    SetStateSafe(_switch, level > 0);
  }

  Ref<TextSetter> _requiredLvl;
  Ref<MultiSwitch> _switch;
};
TYPE(GuildRequiredLevelCollectable, GuildCollectable) {
  Field("_requiredLvl", &GuildRequiredLevelCollectable::_requiredLvl);
  Field("_switch", &GuildRequiredLevelCollectable::_switch).Optional();
}

}  // namespace Zemlo
