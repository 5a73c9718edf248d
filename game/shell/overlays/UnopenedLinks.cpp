#include "engine/app/SystemLinks.h"
#include "engine/base/Type.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/shell/overlays/ErrorNotifier.h"

namespace Zemlo {

// Tells the player the address of a link that the device cannot open.
class UnopenedLinks : public Component {
  void Awake() override { SystemLinks::SetFallback(WhileAlive(this, &ShowAddress)); }
  void OnDestroy() override { SystemLinks::SetFallback({}); }

  static void ShowAddress(const std::string& url) {
    const std::size_t address = url.find_first_not_of(":/", url.find(':'));
    if (address == url.npos) {  // a mail for which the player chooses the receiver
      ErrorNotifier::ShowAlert("I_NO_MAIL_APP");
    } else {
      ErrorNotifier::ShowAlert("I_CANNOT_OPEN_LINK", PlayerText(url.substr(address)));
    }
  }
};

TYPE(UnopenedLinks, Component) {}

}  // namespace Zemlo
