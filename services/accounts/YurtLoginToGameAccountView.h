#pragma once

#include <memory>

#include "engine/scene/Component.h"
#include "services/yurt/model/YurtConfigs.h"

namespace Halvik {

// A button that signs in to the account service and then logs in to the account's hero.
class YurtLoginToGameAccountView : public Component {
 public:
  void LoginByYurt();

 protected:
  virtual bool CallConnectAutomatically() const { return true; }
  virtual void ResumeLogin();
  virtual void LoginToGameAccountViaYurt(std::shared_ptr<const YurtLoggedInStatus> status);
  virtual void OnLoggedInToGameAccount() {}

  void OnEnable() override;

 private:
  Sequence ResumeLoginNextFrame();
};

}  // namespace Halvik
