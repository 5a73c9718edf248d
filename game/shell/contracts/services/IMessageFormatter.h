#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/core/ICustomService.h"

namespace Zemlo {

// Turns the text of a chat message into rich text.
class IMessageFormatter : public ICustomService {
 public:
  // Colours the names of players by whether they are in the reader's guild, marks links and escapes everything else.
  virtual std::string FormatMessage(std::string_view text, std::int64_t myGuildId) = 0;
};

}  // namespace Zemlo
