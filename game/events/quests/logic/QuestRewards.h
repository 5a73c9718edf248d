#pragma once

#include "framework/net/ServerAnswer.h"

namespace Engine {
class SceneObject;
}

namespace Zemlo {

// The rewards that the answer has granted fly from the given place to their counters.
void ReleaseQuestRewards(ServerAnswer answer, const SceneObject& from);

}  // namespace Zemlo
