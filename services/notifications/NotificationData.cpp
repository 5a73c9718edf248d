/*
 * Reads and writes one pending notification as a JSON object, with its date as text. Both methods
 * must use the same keys, or a stored value is no longer found and its member keeps the default.
 */
#include "services/notifications/NotificationData.h"

#include "engine/base/Values.h"
#include "framework/core/util/DateTimeText.h"

namespace Halvik {

void NotificationData::ReadJson(JsonReader& reader) {
  reader.ReadObject([this](std::string_view key, JsonReader& value) {
    try {
      if (key == "BadgeNumber") ReadValue(value, BadgeNumber);
      // Text that is not a date leaves FireDate as it was.
      if (key == "FireDate") FireDate = ParseDateTime(value.ReadText()).value_or(FireDate);
      if (key == "IncreaseBadge") ReadValue(value, IncreaseBadge);
      if (key == "Message") ReadValue(value, Message);
      if (key == "Title") ReadValue(value, Title);
      if (key == "Type") ReadValue(value, Type);
    } catch (const JsonSyntaxError&) {
      // Broken syntax ends the whole read, while the other JSON errors cost only the member at
      // hand.
      throw;
    } catch (const JsonError&) {
      // One bad member must not discard the other notifications in the stored list.
    }
  });
}

void NotificationData::WriteJson(JsonWriter& writer) const {
  const auto write = [&](std::string_view key, const auto& value) {
    writer.Key(key);
    WriteValue(writer, value);
  };
  writer.BeginObject();
  write("BadgeNumber", BadgeNumber);
  write("FireDate", DateTimeText(FireDate));
  write("IncreaseBadge", IncreaseBadge);
  write("Message", Message);
  write("Title", Title);
  write("Type", Type);
  writer.EndObject();
}

}  // namespace Halvik
