#pragma once

#include <cstdint>

namespace Zemlo {

// The opponents of the training battles. The server does not know them, so the tutorial adds them to the live data,
// where every view finds them.
struct InitialTutorial_ServerData {
  static constexpr std::int64_t GuildId = -1;
  static constexpr std::int64_t FirstMemberId = -100;  // the guild master; the others count down from here
  static constexpr int MemberCount = 6;

  static void Setup();
};

}  // namespace Zemlo
