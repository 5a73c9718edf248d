#pragma once

#include <cstdint>
#include <string>

#include "framework/core/ICustomService.h"

namespace Halvik {

// The support desk.
class IHelpshift : public ICustomService {
 public:
  std::int32_t UnreadMessagesCount = 0;

  virtual void Initialize() = 0;
  virtual void ShowFAQ() = 0;
  virtual void ShowFAQSection(const std::string& sectionId) = 0;
  // Requests a new UnreadMessagesCount.
  virtual void Refresh() = 0;
  virtual void OnApplicationQuit() = 0;
};

}  // namespace Halvik
