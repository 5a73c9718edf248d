#pragma once

#include <cstdint>
#include <string>

// Dates and times for display, in the player's time zone and the language of the game's texts.
namespace Zemlo::DateTexts {

std::string ShortTime(std::int64_t timestamp);    // "2:05 PM", "14:05"
std::string ShortDate(std::int64_t timestamp);    // "11 Jun"
std::string DayAndMonth(std::int64_t timestamp);  // "11 June"
std::string Day(std::int64_t timestamp);          // "Today", "Tomorrow", "11 June"
std::string FullDate(std::int64_t timestamp);     // "11 June 2025"
std::string Minutes(std::int32_t seconds);        // "2.5", "2,5"

std::int64_t DaysAhead(std::int64_t timestamp);  // 0 for any moment of today, 1 for tomorrow

}  // namespace Zemlo::DateTexts
