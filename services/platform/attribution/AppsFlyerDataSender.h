#pragma once

#include <functional>
#include <string>

#include "engine/base/Ref.h"
#include "engine/scene/Sequence.h"

namespace Halvik {
class ICoroutineRunner;
}

namespace Halvik::AppsFlyer {

// Sends the attribution id to the game server and reports the outcome.
using SendAppsFlyerData = std::function<void(const std::string& id, std::function<void(bool isSuccess)> onFinished)>;

// Tries to send the attribution id every two seconds until that succeeds.
class AppsFlyerDataSender : public Tracked {
 public:
  AppsFlyerDataSender(ICoroutineRunner* runner, SendAppsFlyerData send);
  ~AppsFlyerDataSender() { Sequences::Stop(_sequence); }

 private:
  Sequence SendUntilAccepted();
  void TrySend();

  const SendAppsFlyerData _send;
  SequenceHandle _sequence;
  bool _isSending = false;
  bool _wasSend = false;
};

}  // namespace Halvik::AppsFlyer
