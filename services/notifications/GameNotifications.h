/*
 * Holds the notification definitions together with the function that translates their tags.
 * Queries only read a definition, whereas Reschedule makes it compute its time again, which leads
 * on to the scheduler.
 */
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "services/notifications/LocalNotification.h"

namespace Halvik {

struct NotificationText {
  std::string Title;
  std::string Message;
};

// The game's notification types and their texts.
class GameNotifications {
 public:
  using Definitions = std::vector<std::shared_ptr<LocalNotification>>;
  using Translator = std::function<std::string(const std::string& tag)>;

  // Knows no type, so every query gives nullopt or false.
  GameNotifications() = default;
  GameNotifications(Definitions definitions, Translator translate)
      : _definitions(std::move(definitions)), _translate(std::move(translate)) {}

  // In the current language; nullopt for an unknown type.
  std::optional<NotificationText> TextOf(const std::string& type) const;
  bool IncreasesBadge(const std::string& type) const;
  bool IsEnabledByDefault(const std::string& type) const;
  void Reschedule(const std::string& type) const;

 private:
  // The definitions are held by pointer, so even a const object can hand out a mutable one, which
  // Reschedule needs for Refresh.
  LocalNotification* Find(const std::string& type) const;

  Definitions _definitions;
  Translator _translate;
};

}  // namespace Halvik
