#pragma once

#include <cstdint>

namespace Zemlo {

// Something that guilds or players compete in for a time: a season, a tournament or a boss event.
class ICompetition {
 public:
  virtual ~ICompetition() = default;

  virtual std::int64_t Id() const = 0;
  virtual std::int64_t StartTs() const = 0;  // Unix seconds
  virtual std::int64_t EndTs() const = 0;
  virtual bool Qualified() const = 0;  // the player takes part
};

}  // namespace Zemlo
