#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"

namespace Zemlo {

enum class ScriptableConfigType : std::int32_t {
  ContextActionsMessageConfig = 0,
  ContextActionsObjectConfig = 1,
  CollectibleSetLockObjectConfig = 2,
};

// A component that only holds templates or texts for views.
class IScriptableConfig : public Component {
 public:
  virtual ScriptableConfigType ConfigType() const = 0;
};

// Gives views access to the configs in the template CardServices, which has one of each type.
class ScriptableConfigsService : public Component, public ICustomService {
 public:
  // Returns null if there is no such config, or if it is not a T.
  template <class T = IScriptableConfig>
  T* GetConfig(ScriptableConfigType type) const {
    return dynamic_cast<T*>(FindConfig(type));
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct ScriptableConfigsServiceType;
  IScriptableConfig* FindConfig(ScriptableConfigType type) const;

  std::vector<Ref<IScriptableConfig>> _configs;
};

}  // namespace Zemlo
