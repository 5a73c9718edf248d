/*
 * Gives the factors between nanoseconds, seconds, hours and days.
 */
#pragma once

#include "server/base/Json.h"

namespace Server {

inline constexpr Int NanosecondsPerSecond = 1'000'000'000;
inline constexpr Int SecondsPerHour = 3600;
inline constexpr Int SecondsPerDay = 24 * SecondsPerHour;

}  // namespace Server
