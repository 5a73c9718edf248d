/*
 * Steps through the entries of a dialogue and builds the views for each. OnSetup() starts at entry
 * 0, and Play() shows the current entry or, past the last one, finishes. A tap reaches Next()
 * through its handler, while an answer goes through OnChosen(), which stores the answer first so
 * that the following entry can respond to it. The views of the current entry are instances owned
 * by the panel and exchanged through Replace() and Remove().
 */
#include "game/tutorial/narrative/dialogues/DialoguePanel.h"

#include "engine/base/Type.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/shell/panels/GamePanel.h"
#include "game/tutorial/narrative/dialogues/DialogueViews.h"

namespace Zemlo {

ENUM(DialoguePanelType, DialoguePanel);

// Plays a short dialogue. The player taps for the next entry, or answers.
class DialoguePanel : public ConfiguredPanel<DialoguePanelConfig> {
 private:
  friend struct DialoguePanelTable;

  void OnSetup(const Config& /*config*/, int /*tabIndex*/) override {
    _dialogueIndex = 0;
    _choiceIndex = 0;
    _isFinished = false;
    Play();
  }

  void Next() {
    if (_isFinished) return;
    ++_dialogueIndex;
    Play();
  }
  void OnChosen(int index) {
    _choiceIndex = index;
    Next();
  }

  void Play() {
    const Config& config = CurrentConfig();
    // A config without dialogues counts as empty and finishes at once. With two entries, indices 0
    // and 1 are shown and the second Next() makes the index 2, which ends the dialogue.
    const std::size_t count = config.Dialogues ? config.Dialogues->Entries().size() : 0;
    if (_dialogueIndex >= count) {
      // Set before the callback runs, so that a further Next() cannot finish twice. The callback
      // is copied because it may close this panel or give it another config while it runs. The
      // last entry's views stay as they are.
      _isFinished = true;
      if (const auto onFinish = config.OnFinish) onFinish();
      return;
    }
    const DialogueSO& entry = config.Dialogues->Entries()[_dialogueIndex];
    // The background is rebuilt for each entry, even with KeepLast, which concerns only the
    // character and the text.
    Replace(_background, entry.Background ? entry.Background : _defaultBackground, _dialogueBackgroundParent)
        .Setup(entry);
    ShowCharacter(entry);
    ShowText(entry);
    ShowChoice(entry);
    _tapToContinue->SetState(!entry.Choice);
  }

  void ShowCharacter(const DialogueSO& entry) {
    // A sprite alone is enough for a character, which then uses the default view. An entry with
    // neither clears the last character unless it has KeepLast.
    if (entry.Character || entry.CharacterSprite) {
      Replace(_character, entry.Character ? entry.Character : _defaultCharacter, _dialogueCharacterParent).Setup(entry);
    } else if (!entry.KeepLast) {
      Remove(_character);
    }
  }

  void ShowText(const DialogueSO& entry) {
    // UseLastChoiceIndex counts as a text of its own, since the words then come from Responses and
    // TextString may be empty.
    if (entry.Text || !entry.TextString.empty() || entry.UseLastChoiceIndex) {
      Replace(_text, entry.Text ? entry.Text : _defaultText, _textLine).Setup(entry, _choiceIndex);
    } else if (!entry.KeepLast) {
      Remove(_text);
    }
  }

  void ShowChoice(const DialogueSO& entry) {
    if (entry.Choice) {
      Replace(_choice, entry.Choice, _choiceParent).Setup(entry, [this](int index) { OnChosen(index); });
    } else {
      // KeepLast is not asked here: a choice must not outlast its entry.
      Remove(_choice);
    }
  }

  template <class T>
  static void Remove(Ref<T>& view) {
    if (!view) return;
    view->Host().SetActive(false);  // destruction is deferred until after the frame is drawn
    ResourceManager::Destroy(view->Host());
    view = nullptr;
  }
  template <class T>
  static T& Replace(Ref<T>& view, const Ref<T>& source, const Ref<SceneObject>& parent) {
    // The old instance goes first, as the reference to it is overwritten next and it could no
    // longer be destroyed.
    Remove(view);
    view = &ResourceManager::Instantiate(*source, parent.Get());
    return *view;
  }

  Ref<SceneObject> _dialogueBackgroundParent;
  Ref<SceneObject> _textLine;
  Ref<SceneObject> _dialogueCharacterParent;
  Ref<SceneObject> _choiceParent;
  Ref<DialogueBackground> _defaultBackground;
  Ref<DialogueText> _defaultText;
  Ref<DialogueCharacter> _defaultCharacter;
  Ref<MultiSwitch> _tapToContinue;

  std::size_t _dialogueIndex = 0;
  // Kept until the next answer, so several entries in a row can respond to the same one; 0 before
  // the first answer.
  int _choiceIndex = 0;
  bool _isFinished = false;
  Ref<DialogueBackground> _background;
  Ref<DialogueCharacter> _character;
  Ref<DialogueText> _text;
  Ref<DialogueChoice> _choice;
};

// DialoguePanelType is the name of the enumeration.
TYPE_AS(DialoguePanelTable, DialoguePanel, GamePanel) {
  Field("_dialogueBackgroundParent", &DialoguePanel::_dialogueBackgroundParent);
  Field("_textLine", &DialoguePanel::_textLine);
  Field("_dialogueCharacterParent", &DialoguePanel::_dialogueCharacterParent);
  Field("_choiceParent", &DialoguePanel::_choiceParent);
  Field("_defaultBackground", &DialoguePanel::_defaultBackground);
  Field("_defaultText", &DialoguePanel::_defaultText);
  Field("_defaultCharacter", &DialoguePanel::_defaultCharacter);
  Field("_tapToContinue", &DialoguePanel::_tapToContinue);
  Handler("Next", &DialoguePanel::Next);
}

}  // namespace Zemlo
