#include "game/shell/binding/Property.h"

namespace Zemlo {

// Passes the properties of the view above on to the views inside a shared template:
//
//   <PropertyRelay _onPropertyChanged="#name.OnPropertyChanged; #flag.OnPropertyChanged"/>
class PropertyRelay : public Collectable {
  friend struct PropertyRelayType;

  void OnPropertyChanged(Ref<PropertyBase> property) { _onPropertyChanged.Invoke(property); }

  Event<Ref<PropertyBase>> _onPropertyChanged;
};

TYPE(PropertyRelay, Collectable) {
  Event("_onPropertyChanged", &PropertyRelay::_onPropertyChanged);
  Handler("OnPropertyChanged", &PropertyRelay::OnPropertyChanged);
}

}  // namespace Zemlo
