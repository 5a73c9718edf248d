/*
 * Separates the sharing call from the dialog, which is a service that a platform may or may not
 * provide.
 */
#pragma once

#include <string>

#include "framework/core/ICustomService.h"

namespace Halvik {

// The system share dialog.
class IShareDialog : public ICustomService {
 public:
  virtual void Show(const std::string& title, const std::string& message) = 0;
};

struct SharingUtils {
  static void Share(const std::string& title, const std::string& message);
};

}  // namespace Halvik
