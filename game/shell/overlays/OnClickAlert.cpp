#include "game/shell/overlays/ErrorNotifier.h"

namespace Zemlo {

// Shows a fixed message in the banner. Wire a button to ShowAlert.
class OnClickAlert : public Component {
  friend struct OnClickAlertType;

  void ShowAlert() { ErrorNotifier::ShowAlert(_tag); }

  std::string _tag;
};

TYPE(OnClickAlert, Component) {
  Field("_tag", &OnClickAlert::_tag);
  Handler("ShowAlert", &OnClickAlert::ShowAlert);
}

}  // namespace Zemlo
