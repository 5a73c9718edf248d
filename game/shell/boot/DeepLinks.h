#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"
#include "game/shell/contracts/services/IDeepLinks.h"

namespace Zemlo {

// Collects the links that the player opened and has the server redeem them, once the player is logged in and outside
// tutorials. A link is redeemed only once for each player in the same run. Nothing is stored on the device.
class DeepLinks : public IDeepLinks, public Tracked {
 public:
  void Add(std::string_view source, const std::string& link);
  void SetLoggedIn(bool loggedIn) override;
  // Sends the waiting links, if that is allowed now. After a failure they wait for the next call.
  void SendDeepLinks() override;

  std::string GetLinksString() const;  // the waiting links, joined with ";"
  std::size_t LinksCount() const { return _linksToSend.size(); }

 private:
  bool CanSend() const;
  void OnAnswered(std::int64_t player, const std::vector<std::string>& links);

  std::vector<std::string> _linksToSend;
  std::set<std::pair<std::int64_t, std::string>> _redeemedLinks;  // with the player's id
  bool _loggedIn = false;
  bool _isSending = false;
  bool _isSendDue = false;  // a send was asked for while a request was running
};

}  // namespace Zemlo
