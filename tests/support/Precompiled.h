#pragma once

#include <gtest/gtest.h>

#include "engine/base/Precompiled.h"
