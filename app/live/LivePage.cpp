#include "engine/base/Type.h"
#include "game/shell/panels/HomePopup.h"

namespace Wavecrest {

// The main screen after login. Its views keep themselves up to date.
class LivePage : public GamePanel {
 protected:
  void OnEnable() override { StartSequence(OfferUpdate()); }

 private:
  friend struct LivePageType;

  Sequence OfferUpdate() {
    co_await NextFrame();
    _updateChecker->OpenPopup([](bool) {}, {});
  }

  Ref<HomePopupOpener> _updateChecker;
};

TYPE(LivePage, GamePanel) {
  Field("_updateChecker", &LivePage::_updateChecker);
}

}  // namespace Wavecrest
