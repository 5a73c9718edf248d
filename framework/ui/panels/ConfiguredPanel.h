#pragma once

#include <memory>
#include <type_traits>
#include <typeinfo>

#include "framework/ui/panels/GamePanelBase.h"

namespace Halvik {

void LogWrongPanelConfig(const GamePanelBase& panel, const std::type_info& expected, const PanelConfig* given);

// A panel that is shown with a config of class TConfig. It has no table of its own, so name TBase in TYPE:
//
//   class GiftPanel : public ConfiguredPanel<GiftPanelConfig> {
//     void OnSetup(const Config& config, int tabIndex) override { _amount->SetText(config.Amount); }
//   };
//   TYPE(GiftPanel, GamePanel<>) { Field("_amount", &GiftPanel::_amount); }
//
// Shown without a config, it gets a default-constructed one. If TConfig has no default constructor, or the config is
// of another class, the panel logs an error and closes.
template <class TConfig, class TBase = GamePanel<>>
class ConfiguredPanel : public TBase {
 public:
  using Config = TConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    TBase::Setup(config, tabIndex);
    const PanelConfig* given = config.get();
    std::shared_ptr<const Config> typed = std::dynamic_pointer_cast<const Config>(config);
    if constexpr (std::is_default_constructible_v<Config>) {
      if (given == nullptr || typeid(*given) == typeid(PanelConfig)) typed = std::make_shared<Config>();
    }
    if (!typed) {
      LogWrongPanelConfig(*this, typeid(Config), given);
      this->ForceClose();
      return;
    }
    _config = typed;
    OnSetup(*typed, tabIndex);
  }

 protected:
  // Called for each showing, and again when the panel comes back to the top.
  virtual void OnSetup(const Config& config, int tabIndex) = 0;

  // The config of the latest showing. Throws if there has been none.
  const Config& CurrentConfig() const {
    if (!_config) throw std::logic_error("the panel " + this->Type().Name() + " has no config yet");
    return *_config;
  }

 private:
  std::shared_ptr<const Config> _config;
};

}  // namespace Halvik
