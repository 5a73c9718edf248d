/*
 * Makes the component available as a scene service while it is enabled, and finds configs by type
 * in its serialized list.
 */
#include "game/cards/core/logic/ScriptableConfigsService.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/core/FindService.h"

namespace Zemlo {

TYPE(IScriptableConfig, Component) {}
TYPE(ScriptableConfigsService, Component) {
  Field("_configs", &ScriptableConfigsService::_configs);
}

void ScriptableConfigsService::OnEnable() {
  if (Services::Initialized()) Services::Core()->AddSceneService<ScriptableConfigsService>(this);
}

void ScriptableConfigsService::OnDisable() {
  // Another instance may be the registered one by now, and disabling this one must not remove it.
  if (FindService<ScriptableConfigsService>() == this) Services::Core()->RemoveService<ScriptableConfigsService>();
}

IScriptableConfig* ScriptableConfigsService::FindConfig(ScriptableConfigType type) const {
  // Empty references are skipped, and if two configs share a type, the first in the list wins.
  const auto found =
      std::ranges::find_if(_configs, [type](const auto& config) { return config && config->ConfigType() == type; });
  return found == _configs.end() ? nullptr : found->Get();
}

}  // namespace Zemlo
