#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "framework/core/ICustomService.h"
#include "game/config/items/ItemType.h"

namespace Zemlo {

// Prepares players' messages for rich labels.
class IMessageFormatter : public ICustomService {
 public:
  // Highlights mentions of the guild's members and makes web addresses tappable. Everything else is shown as written,
  // tags included. With a gender, also resolves markers such as "[gender:his|her]".
  //
  // Pass what a player wrote as it is: ClientStringsExt::ReplaceTags is only for texts that the server wrote. Without
  // this service, use PlayerText.
  virtual std::string FormatMessage(std::string_view chatMessage, std::int64_t myGuildId,
                                    std::optional<PlayerGender> gender = {}) const = 0;
};

}  // namespace Zemlo
