/*
 * Adapts the game's avatar view to the config interface that feature modules use: Setup copies the
 * five settings into a UserAvatarConfig and passes it on to the wrapped view, which does the
 * drawing.
 */
#include "game/shell/identity/UserAvatar.h"
#include "parts/view/widgets/GameViews.h"

namespace Zemlo {

// Lets feature modules show the game's avatar.
class ZemloUserAvatar : public GenericUserAvatar {
 public:
  void Setup(const IUserAvatarConfig& config) override {
    _userAvatar->Setup(UserAvatarConfig(config.Id(), config.ShowLevel(), config.ShowOnline(), config.ShowCountryFlag(),
                                        config.CheckDivisionLevelCap()));
  }

 private:
  friend struct ZemloUserAvatarType;

  Ref<UserAvatar> _userAvatar;
};

TYPE(ZemloUserAvatar, Component) {
  Field("_userAvatar", &ZemloUserAvatar::_userAvatar);
}

}  // namespace Zemlo
