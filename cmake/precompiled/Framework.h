#pragma once

// Precompiled for the modules between framework/data and game/net.
#include "cmake/precompiled/Engine.h"
#include "framework/core/EventsHub.h"
#include "framework/core/FindService.h"
#include "framework/core/ILogger.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/WeakEvent.h"
#include "framework/data/Array.h"
#include "framework/data/Bridge.h"
#include "framework/data/Map.h"
#include "framework/data/Primitive.h"
