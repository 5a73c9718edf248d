/*
 * Fills a slot with a hero's id, name and avatar, after the base class has done its own setup. The
 * name comes from the game data that is already loaded, so an unknown hero gets an empty name.
 */
#include "engine/base/Type.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/identity/UserAvatar.h"
#include "services/accounts/HeroInfoSlot.h"

namespace Zemlo {

class FerrowHeroInfoSlot : public HeroInfoSlot {
 public:
  void Setup(std::int64_t id) override {
    HeroInfoSlot::Setup(id);
    _id->SetText(std::to_string(id));
    _name->SetText(PlayerText(HeroName(id)));
    _avatar->Setup(UserAvatarConfig(id, /*showLevel=*/true, /*showOnline=*/false));
  }

 private:
  friend struct FerrowHeroInfoSlotType;

  // The player's own hero is checked first. Other ids are looked up in PlayersInfo, and a missing
  // entry gives an empty string.
  static std::string HeroName(std::int64_t id) {
    const Root& root = Live();
    if (root.Player && root.Player->GetId() == id) return root.Player->Name.Value();
    const auto info = root.PlayersInfo ? root.PlayersInfo->GetPlayer(id) : nullptr;
    return info ? info->Name() : "";
  }

  Ref<TextSetter> _name;
  Ref<TextSetter> _id;
  Ref<UserAvatar> _avatar;
};

TYPE(FerrowHeroInfoSlot, HeroInfoSlot) {
  Field("_name", &FerrowHeroInfoSlot::_name);
  Field("_id", &FerrowHeroInfoSlot::_id);
  Field("_avatar", &FerrowHeroInfoSlot::_avatar);
}

}  // namespace Zemlo
