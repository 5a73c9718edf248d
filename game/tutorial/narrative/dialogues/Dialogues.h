#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"

namespace Zemlo {

class DialogueBackground;
class DialogueCharacter;
class DialogueChoice;
class DialogueText;

// One picture of a dialogue: who says what, and what the player may answer. All texts are translation tags. An absent
// view means the panel's default one; without a `Choice` there is none.
struct DialogueSO {
  Ref<DialogueBackground> Background;
  std::shared_ptr<Sprite> BackgroundSprite;
  Ref<DialogueCharacter> Character;
  std::shared_ptr<Sprite> CharacterSprite;
  Ref<DialogueChoice> Choice;
  Ref<DialogueText> Text;
  std::string TextString;
  std::string CharacterName;
  std::vector<std::string> Choices;    // the two answers
  bool UseLastChoiceIndex = false;     // says the response to the last answer
  bool KeepLast = false;               // keeps the speaker and the text unless this entry has its own
  bool UsePlayerData = false;          // the player speaks
  std::vector<std::string> Responses;  // by answer
};

// A dialogue. Its template only holds the data.
class DialoguesSO : public Component {
 public:
  const std::vector<DialogueSO>& Entries() const { return _entries; }

 private:
  friend struct DialoguesSOType;

  std::vector<DialogueSO> _entries;
};

}  // namespace Zemlo
