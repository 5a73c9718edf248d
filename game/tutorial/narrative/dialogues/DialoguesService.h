#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "framework/core/ICustomService.h"
#include "game/tutorial/narrative/dialogues/Dialogues.h"

namespace Zemlo {

// Shows the dialogues that it lists.
class DialoguesService : public Component, public ICustomService {
 public:
  // Returns false if the dialogue does not exist or cannot be shown; `onFinish` is then not called.
  bool ShowDialogue(std::int32_t index, std::function<void()> onFinish, bool closeOnFinish);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct DialoguesServiceType;

  std::vector<Ref<DialoguesSO>> _dialogues;
};

}  // namespace Zemlo
