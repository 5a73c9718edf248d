/*
 * Picks one of two configured colours by the kind of build and applies it when the component
 * awakes; a later call of Setup replaces it.
 */
#include "game/shell/camera/CameraClearColorChanger.h"

#include "engine/ui/Screen.h"
#include "framework/core/device/DeviceInfo.h"

namespace Zemlo {

TYPE(CameraClearColorChanger, Component) {
  Field("_devColor", &CameraClearColorChanger::_devColor);
  Field("_prodColor", &CameraClearColorChanger::_prodColor);
}

void CameraClearColorChanger::Awake() {
  Setup(DeviceInfo::IsProdBuild() ? _prodColor : _devColor);
}

void CameraClearColorChanger::Setup(const Color& color) {
  Screen::SetBackground(color);
}

}  // namespace Zemlo
