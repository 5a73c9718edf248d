#pragma once

#include "framework/ui/widgets/SharingUtils.h"

namespace Halvik {

// In place of the phone's dialog: a letter to friends, ready to be sent in the player's own mail program.
class MailShareDialog : public IShareDialog {
 public:
  void Show(const std::string& title, const std::string& message) override;
};

}  // namespace Halvik
