#pragma once

#include "framework/ui/device/SharingUtils.h"

namespace Halvik {

// Replaces the phone's share dialog by opening a draft in the user's mail client.
class MailShareDialog : public IShareDialog {
 public:
  void Show(const std::string& title, const std::string& message) override;
};

}  // namespace Halvik
