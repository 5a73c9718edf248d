#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "framework/core/IEventData.h"

namespace Halvik {

// A group's size and its loading and parsing statistics.
class ILazyInfo {
 public:
  virtual std::int32_t DataCount() const = 0;
  virtual std::int32_t LoadCount() const = 0;
  virtual double LoadDurationMs() const = 0;
  virtual std::int32_t ParsingCounts() const = 0;
  virtual double ParsingTimeMs() const = 0;

 protected:
  ~ILazyInfo() = default;
};

class ILazyLoader {
 public:
  // Loads the stored file and removes entries that are not in it. A missing or unreadable file changes nothing.
  virtual void Load() = 0;
  // Applies one line in memory. Returns false if the line is invalid.
  virtual bool ProcessLine(std::string_view line) = 0;
  virtual void Clear() = 0;

 protected:
  ~ILazyLoader() = default;
};

// One group of the game's configuration, stored in a file of the same name. Entries are parsed on first access. The
// group is published on the events hub, under its own class, when it is loaded or changed.
class IStaticDataEntry : public IEventData,
                         public ILazyInfo,
                         public ILazyLoader,
                         public std::enable_shared_from_this<IStaticDataEntry> {
 public:
  virtual const std::string& Name() const = 0;

  // Notifies the group's listeners of a change.
  void Publish();

 protected:
  bool HasStoredFile() const;
  // Logs the reason and returns nullopt if the file is missing or unreadable.
  std::optional<std::string> ReadStoredFile() const;
};

// A group of keyed entries with optional index columns.
class IStaticDataEntryWithIndexes : public IStaticDataEntry {
 public:
  // Sets the number of columns between the key and the JSON.
  virtual void SetIndexesCount(std::int32_t count) = 0;
  // Returns false if the group would reject the line's key.
  virtual bool HasReadableKey(std::string_view line) = 0;
};

}  // namespace Halvik
