#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Values.h"
#include "framework/core/ILogger.h"

namespace Halvik {

// A persistent key-value store on the device. Strings are stored as they are, other types as JSON.
class ILocalDataStorage {
 public:
  virtual ~ILocalDataStorage() = default;

  virtual void Delete(const std::string& tag) = 0;
  // Saves all changes now instead of in the next frame.
  virtual void Write() {}

  template <class T>
  void Save(const std::string& tag, const T& value) {
    if constexpr (std::is_same_v<T, std::string>) {
      SaveText(tag, value);
    } else {
      SaveText(tag, ToJson(value));
    }
  }

  // Restores the values whose tag starts with `tags` from a backup, leaving the others unchanged. Does nothing if there
  // is no backup.
  virtual void LoadBackupFile(const std::string& prefix, std::string_view tags = {}) = 0;
  virtual void MakeBackupFile(const std::string& prefix) = 0;
  virtual bool HasBackupFile(const std::string& /*prefix*/) const { return false; }

  // Returns `defaultValue` if the value is missing or cannot be parsed as T.
  template <class T>
  T Load(const std::string& tag, T defaultValue = T()) {
    std::optional<std::string> text = LoadText(tag);
    if (!text || text->empty()) return defaultValue;
    if constexpr (std::is_same_v<T, std::string>) {
      return *std::move(text);
    } else {
      T value{};
      // Discard the parser's message: it quotes the value, which may be a secret.
      bool isWhole = true;
      auto onError = [&](std::string_view, std::string_view) { isWhole = false; };
      if (FromJson(*text, value, onError) && isWhole) return value;
      ReportUnreadable(tag, typeid(T));
      return defaultValue;
    }
  }

 protected:
  virtual void SaveText(const std::string& tag, const std::string& text) = 0;
  virtual std::optional<std::string> LoadText(const std::string& tag) = 0;
  virtual void ReportUnreadable(const std::string& tag, const std::type_info& type) = 0;
};

}  // namespace Halvik
