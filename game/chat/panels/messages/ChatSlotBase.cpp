/*
 * Holds what chat message slots have in common: a config, a timestamp and the text showing the
 * message's age. Setup stores the config and reads the timestamp from its entry, but leaves the
 * age text alone; UpdateTime writes that and runs again whenever the component is enabled.
 */
#include "game/chat/panels/messages/ChatSlotBase.h"

#include "engine/base/Type.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/model/chat/ChatEntry.h"
#include "game/shell/contracts/services/IMessageFormatter.h"

namespace Zemlo {

TYPE(ChatSlotBase, Component) {
  Field("_config", &ChatSlotBase::_config);
  Field("_message", &ChatSlotBase::_message);
  Field("_time", &ChatSlotBase::_time).Optional();
  Field("_loadingSwitch", &ChatSlotBase::_loadingSwitch).Optional();
}

void ChatSlotBase::Setup(const ConfigPtr& config) {
  _config->SetValue(config);
  _timestamp = Entry() ? Entry()->TimestampSeconds : 0;
}

const std::shared_ptr<ChatEntry>& ChatSlotBase::Entry() const {
  // The function returns a reference, so the null result needs an object that outlives the call.
  static const std::shared_ptr<ChatEntry> none;
  return Config() ? Config()->Entry : none;
}

std::uint64_t ChatSlotBase::TimestampNano() const {
  return Entry() ? Entry()->TimestampNano : 0;
}

void ChatSlotBase::ShowLoading(bool isLoading) {
  SetStateSafe(_loadingSwitch, isLoading);
}

void ChatSlotBase::UpdateTime() {
  // Stopped before the early return, so a slot reused for a message without a time drops the old
  // timer.
  _age.Stop();
  if (_timestamp < 1 || !_time) return;
  _time->SetText(
      TimeFormatter::TimeTillNow(_timestamp, GameServices::Localization(), &GameServices::GetCurrentTimestamp));
  // A disabled slot arms no timer; OnEnable calls UpdateTime again.
  if (IsRunning()) _age.Schedule(_timestamp, [this] { UpdateTime(); });
}

std::string ChatSlotBase::FormatText(const std::string& text) const {
  const auto* formatter = FindService<IMessageFormatter>();
  if (formatter == nullptr) return PlayerText(text);
  return formatter->FormatMessage(text, Config() ? Config()->MyGuildId : 0);
}

}  // namespace Zemlo
