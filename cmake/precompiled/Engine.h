#pragma once

// Precompiled for the engine and framework/core. Changing a header listed here rebuilds the whole client.
#include "cmake/precompiled/Standard.h"
#include "engine/base/Format.h"
#include "engine/base/Promise.h"
#include "engine/base/Type.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Sequence.h"
