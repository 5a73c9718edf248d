#pragma once

#include <string>
#include <vector>

#include "game/shell/contracts/services/ITalksController.h"
#include "game/tutorial/narrative/talks/AvatarPlayers.h"
#include "parts/core/controller/PartController.h"

namespace Zemlo {

// Starts conversations, and knows the speakers' avatars.
class TalksController : public PartController<GameplayModel, ITalksStaticModel>, public ITalksController {
 public:
  struct AvatarVideoClips {
    std::string NameTag;  // of the speaker
    Ref<AvatarPlayer> Avatar;
  };

  Promise<> StartConversation(std::int32_t id, bool closeOnFinish) override;
  // Returns null if the speaker has no avatar here.
  const SceneObject* GetAvatarTemplate(const DialogueLine& line) const;

 protected:
  void Awake() override;

 private:
  friend struct TalksControllerType;

  std::vector<AvatarVideoClips> _avatars;
};

}  // namespace Zemlo
