#pragma once

#include "engine/base/Ref.h"
#include "services/platform/support/HelpshiftBehaviour.h"
#include "services/platform/support/IHelpshiftSdk.h"

namespace Halvik {

// Replaces the help centre with a dialog that shows what the support staff would see. A message sent from it
// (`tap TestDialog/write`) gets one reply, which is unread until the help centre is opened again.
class LocalSupportDesk : public IHelpshiftSdk, public Tracked {
 public:
  void Install(const std::string& apiKey, const std::string& domain, const std::string& appId) override;
  void RegisterCallbacks(HelpshiftBehaviour& receiver) override { _receiver = &receiver; }
  void RequestUnreadMessagesCount(bool fetchFromServer) override;

  void UpdateMetadata(const Metadata& metadata) override { _metadata = metadata; }
  void SetNameAndEmail(const std::string& name, const std::string& /*email*/) override { _userName = name; }
  void ShowFAQs(const Configuration& configuration) override { Show("Help centre", configuration); }
  void ShowFAQSection(const std::string& sectionId, const Configuration& configuration) override;
  void OnApplicationQuit() override { _receiver = nullptr; }

 private:
  void Show(const std::string& title, const Configuration& configuration);

  Ref<HelpshiftBehaviour> _receiver;
  Metadata _metadata;
  std::string _userName;
  int _unreadReplies = 0;
};

}  // namespace Halvik
