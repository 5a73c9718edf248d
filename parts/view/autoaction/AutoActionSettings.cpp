/*
 * Stores the local setting and registers the new object as the scene's auto action service when
 * services are initialized.
 */
#include "parts/view/autoaction/AutoActionSettings.h"

#include "framework/core/ServiceLocator.h"

namespace Parts {

AutoActionGameSettingsExtensions::AutoActionGameSettingsExtensions(LocalSetting autoActionLocalData)
    : _autoActionEnabledLocalData(std::move(autoActionLocalData)) {
  if (Services::Initialized()) Services::Core()->AddSceneService<IAutoActionSettings>(this);
}

}  // namespace Parts
