#pragma once

#include <vector>

#include "engine/base/Promise.h"
#include "game/tutorial/narrative/talks/CharacterStatement.h"

namespace Parts {
class AnimatedVerticalLayoutGroup;
class RectTransformFollower;
}  // namespace Parts

namespace Zemlo {

// Plays a dialogue. Earlier statements stay above the current one.
class CharactersConversation : public Component {
 public:
  // Resolves when the last statement has ended. Rejected if the conversation is closed before.
  Promise<> Setup(const Dialogue& dialogue);
  void SkipToNext();

 protected:
  void OnDisable() override;

 private:
  friend struct CharactersConversationType;

  void Clear();
  void PlayNext();
  CharacterStatement* Current() const;

  Ref<CharacterStatement> _leftTemplate;
  Ref<CharacterStatement> _rightTemplate;
  Ref<AnimatedVerticalLayoutGroup> _container;
  Ref<RectTransformFollower> _background;

  std::vector<Ref<CharacterStatement>> _statements;
  std::size_t _currentIndex = 0;
  Promise<> _onFinished;
};

}  // namespace Zemlo
