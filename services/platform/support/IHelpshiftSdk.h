#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "framework/core/ICustomService.h"

namespace Halvik {

class HelpshiftBehaviour;

// The platform's support desk package. Main thread only.
class IHelpshiftSdk : public ICustomService {
 public:
  using Metadata = std::map<std::string, std::variant<std::int64_t, std::string>>;
  using IssueFields = std::map<std::string, std::vector<std::string>>;  // name -> {kind, value}
  using Configuration = std::map<std::string, std::variant<std::string, IssueFields>>;

  virtual void Install(const std::string& apiKey, const std::string& domain, const std::string& appId) = 0;
  // The receiver is held weakly and is never called from within another call of this interface.
  virtual void RegisterCallbacks(HelpshiftBehaviour& receiver) = 0;
  virtual void RequestUnreadMessagesCount(bool fetchFromServer) = 0;

  virtual void UpdateMetadata(const Metadata& metadata) = 0;
  virtual void SetNameAndEmail(const std::string& name, const std::string& email) = 0;
  virtual void ShowFAQs(const Configuration& configuration) = 0;
  virtual void ShowFAQSection(const std::string& sectionId, const Configuration& configuration) = 0;
  virtual void OnApplicationQuit() = 0;
};

}  // namespace Halvik
