#include "game/events/quests/logic/QuestRewards.h"

#include "engine/scene/SceneObject.h"
#include "framework/audio/IAudioManager.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/HeldRewards.h"

namespace Zemlo {

void ReleaseQuestRewards(ServerAnswer answer, const SceneObject& from) {
  HeldRewards(answer).Release(from.Rect().WorldPosition());
  // Items do not fly, so there is a sound for every reward.
  if (auto* audio = FindService<IAudioManager>()) audio->PlaySound("event:/reward/gift", nullptr);
}

}  // namespace Zemlo
