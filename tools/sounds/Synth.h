#pragma once

#include <cstdint>
#include <vector>

#include "tools/sounds/Recipe.h"

constexpr int SampleRate = 32'000;

// Renders a recipe to normalised, interleaved stereo samples. Throws if an instrument is unknown.
std::vector<std::int16_t> Play(const Recipe& recipe);
