/*
 * Declares the views from which the panel builds an entry: background, character, text and choice.
 * The first three are bases with a virtual Setup(), so a template can bring its own kind of view.
 * After creating an instance the panel calls its Setup() once with the entry; the next entry gets
 * new instances, so the views need not reset themselves.
 */
#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "game/tutorial/narrative/dialogues/Dialogues.h"

namespace Engine {
class Image;
}
namespace Halvik {
class TextSetter;
}

namespace Zemlo {

class HeroIdProperty;

// The views of an entry. The panel creates them from the templates that the entry names.

class DialogueBackground : public Component {
 public:
  // Does nothing by default, so a template with a fixed picture can use this class as it is.
  virtual void Setup(const DialogueSO& /*entry*/) {}
};

class DialogueBackgroundImage : public DialogueBackground {
 public:
  void Setup(const DialogueSO& entry) override;

 private:
  friend struct DialogueBackgroundImageType;

  Ref<Image> _image;
};

class DialogueCharacter : public Component {
 public:
  virtual void Setup(const DialogueSO& /*entry*/) {}
};

class DialogueCharacterSimpleImage : public DialogueCharacter {
 public:
  void Setup(const DialogueSO& entry) override;

 private:
  friend struct DialogueCharacterSimpleImageType;

  Ref<Image> _image;
};

// Shows the player's own hero.
class DialoguePlayerImageAsRenderTexture : public DialogueCharacter {
 public:
  void Setup(const DialogueSO& entry) override;

 private:
  friend struct DialoguePlayerImageAsRenderTextureType;

  Ref<HeroIdProperty> _heroId;
};

class DialogueText : public Component {
 public:
  // The index is the last answer, counted from 0, and matters only to an entry that responds to
  // it.
  virtual void Setup(const DialogueSO& /*entry*/, int /*choiceIndex*/) {}
};

class DefaultDialogueText : public DialogueText {
 public:
  void Setup(const DialogueSO& entry, int choiceIndex) override;

 private:
  friend struct DefaultDialogueTextType;

  Ref<TextSetter> _characterName;
  Ref<TextSetter> _text;
};

// Two answers.
class DialogueChoice : public Component {
 public:
  using OnChosen = std::function<void(int)>;

  void Setup(const DialogueSO& entry, OnChosen onChosen);

 private:
  friend struct DialogueChoiceType;

  void PickFirst() { Pick(0); }
  void PickSecond() { Pick(1); }
  void Pick(int index);

  Ref<TextSetter> _first;
  Ref<TextSetter> _second;
  // Null before Setup() and again after the first answer; taps are then ignored.
  OnChosen _onChosen;
};

}  // namespace Zemlo
