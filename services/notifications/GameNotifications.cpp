/*
 * Answers questions about a notification type from its definition. An unknown type gives no text,
 * false, or no action.
 */
#include "services/notifications/GameNotifications.h"

#include <algorithm>

namespace Halvik {

std::optional<NotificationText> GameNotifications::TextOf(const std::string& type) const {
  const LocalNotification* definition = Find(type);
  if (definition == nullptr) return std::nullopt;
  // Reached only with a definition, so a default-constructed object never calls its empty
  // translator.
  return NotificationText{_translate(definition->TitleTag()), _translate(definition->MessageTag())};
}

bool GameNotifications::IncreasesBadge(const std::string& type) const {
  const LocalNotification* definition = Find(type);
  return definition != nullptr && definition->BadgeNumberIncrease();
}

bool GameNotifications::IsEnabledByDefault(const std::string& type) const {
  const LocalNotification* definition = Find(type);
  return definition != nullptr && definition->InitiallyEnabled();
}

void GameNotifications::Reschedule(const std::string& type) const {
  if (LocalNotification* definition = Find(type)) definition->Refresh();
}

LocalNotification* GameNotifications::Find(const std::string& type) const {
  // The first of several definitions with the same type wins. Type is read through each pointer on
  // the way, so the list must not hold a null.
  const auto found = std::ranges::find(_definitions, type, &LocalNotification::Type);
  return found == _definitions.end() ? nullptr : found->get();
}

}  // namespace Halvik
