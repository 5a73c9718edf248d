#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "framework/core/IEventData.h"

namespace Halvik {

// What loading and reading has cost so far; for developers.
struct LazyInfo {
  std::int32_t ParsingCounts = 0;
  double ParsingTimeMs = 0;
  std::int32_t LoadCount = 0;
  double LoadDurationMs = 0;

  LazyInfo& operator+=(const LazyInfo& other);
};

// One group of the game's configuration, stored as the file of its name. Entries stay text until somebody asks for
// them. A group is published on the events hub when it was loaded or changed: listeners subscribe to its own class.
class IStaticDataEntry : public IEventData, public std::enable_shared_from_this<IStaticDataEntry> {
 public:
  virtual const std::string& Name() const = 0;

  // Reads the stored file; what it does not have goes. A file that is missing or cannot be read changes nothing.
  virtual void Load() = 0;
  // Applies one line of the file's form in memory; false when it is none.
  virtual bool ProcessLine(std::string_view line) = 0;
  virtual void Clear() = 0;

  virtual std::int32_t DataCount() const = 0;
  virtual LazyInfo Info() const = 0;

  // How many columns the lines have between key and JSON.
  virtual void SetIndexesCount(std::int32_t /*count*/) {}

  // Tells the group's listeners that it changed.
  void Publish();

  std::string FilePath() const;  // within the data folder
};

}  // namespace Halvik
