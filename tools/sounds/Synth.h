#pragma once

#include <cstdint>
#include <vector>

#include "tools/sounds/Recipe.h"

constexpr int SampleRate = 32'000;

// Left and right in turn, as loud as it can be without distortion. Throws for an instrument that nobody knows.
std::vector<std::int16_t> Play(const Recipe& recipe);
