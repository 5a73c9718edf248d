#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "framework/core/IEventData.h"

namespace Halvik {

// What a group holds, and what loading and reading it has cost so far.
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
  // Reads the stored file; what it does not have goes. A file that is missing or cannot be read changes nothing.
  virtual void Load() = 0;
  // Applies one line of the file's form in memory; false when it is none.
  virtual bool ProcessLine(std::string_view line) = 0;
  virtual void Clear() = 0;

 protected:
  ~ILazyLoader() = default;
};

// One group of the game's configuration, stored as the file of its name. Entries stay text until somebody asks for
// them. A group is published on the events hub when it was loaded or changed: listeners subscribe to its own class.
class IStaticDataEntry : public IEventData,
                         public ILazyInfo,
                         public ILazyLoader,
                         public std::enable_shared_from_this<IStaticDataEntry> {
 public:
  virtual const std::string& Name() const = 0;

  // Tells the group's listeners that it changed.
  void Publish();

 protected:
  bool HasStoredFile() const;
  // None, and the reason in the log, when it is missing or cannot be read.
  std::optional<std::string> ReadStoredFile() const;
};

// A group whose entries have keys, and may have columns to be found by.
class IStaticDataEntryWithIndexes : public IStaticDataEntry {
 public:
  // How many columns the lines have between key and JSON.
  virtual void SetIndexesCount(std::int32_t count) = 0;
  // False for a line that the group would refuse.
  virtual bool HasReadableKey(std::string_view line) = 0;
};

}  // namespace Halvik
