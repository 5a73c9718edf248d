#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/data/Array.h"
#include "framework/staticdata/LazyMap.h"

namespace Zemlo {

// The side of a statement. Any other value means the right one.
enum class DialogueCharacterPosition : std::int32_t { Left = 0 };

// What a character says. All tags are translated.
class DialogueLine : public Bridge {
 public:
  void SetIndex(std::int32_t index) { Index = index; }
  bool IsLeft() const { return Position == DialogueCharacterPosition::Left; }

  std::int32_t Index = 0;
  std::uint64_t AvatarFileId = 0;   // 0: the template that the TalksController has for the speaker
  std::uint64_t EmotionFileId = 0;  // 0: none
  DialogueCharacterPosition Position = DialogueCharacterPosition::Left;
  Primitive<std::string> NameTag;
  Primitive<std::string> TextTag;
  Primitive<std::string> VoiceEventPath;
};

// A conversation between characters.
class Dialogue : public Bridge {
 public:
  void SetKey(std::int32_t key) { Key = key; }

  std::int32_t Key = 0;
  std::shared_ptr<Array<DialogueLine>> Lines;
};

class StaticDialogues : public LazyMap<std::int32_t, Dialogue> {
 public:
  using LazyMap::LazyMap;
};

// The static data of a game that has talks.
class ITalksStaticModel {
 public:
  virtual const StaticDialogues* Dialogues() const = 0;

 protected:
  ~ITalksStaticModel() = default;
};

}  // namespace Zemlo
