#pragma once

// Precompiled for game/flow and the modules above it.
#include "cmake/precompiled/Framework.h"
#include "framework/staticdata/LazyMap.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/StaticData.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"
#include "game/net/Request.h"
