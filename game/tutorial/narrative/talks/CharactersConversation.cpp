/*
 * Shows a dialogue as a stack of bubbles and plays them one after another. Setup clones an
 * inactive statement for each line from the left or right template, then PlayNext activates the
 * one at _currentIndex; when its promise resolves, the index rises and PlayNext runs again. An
 * index behind the last statement means the end, where the promise that Setup returned is
 * resolved.
 */
#include "game/tutorial/narrative/talks/CharactersConversation.h"

#include <utility>

#include "engine/base/Type.h"
#include "parts/view/layout/AnimatedVerticalLayoutGroup.h"
#include "parts/view/layout/Followers.h"

namespace Zemlo {

TYPE(CharactersConversation, Component) {
  Field("_leftTemplate", &CharactersConversation::_leftTemplate);
  Field("_rightTemplate", &CharactersConversation::_rightTemplate);
  Field("_container", &CharactersConversation::_container);
  Field("_background", &CharactersConversation::_background);
  Handler("SkipToNext", &CharactersConversation::SkipToNext);
}

Promise<> CharactersConversation::Setup(const Dialogue& dialogue) {
  _container->Host().SetActive(false);
  Clear();
  if (dialogue.Lines) {
    for (const auto& line : dialogue.Lines->Value()) {
      // A null line gets no statement, so _currentIndex counts statements: the lines A, null, B
      // give the indices 0 and 1.
      if (!line) continue;
      const CharacterStatement& source = line->IsLeft() ? *_leftTemplate : *_rightTemplate;
      SceneObject& object = ResourceManager::InstantiateInactive(source.Host(), &_container->Host());
      _statements.emplace_back(object.GetComponent<CharacterStatement>());
      _statements.back()->Setup(line);
    }
  }
  _currentIndex = 0;
  _container->Host().SetActive(true);
  _background->SetTarget(_statements.empty() ? nullptr : &_statements.front()->Host());
  _onFinished = Promise<>();
  const Promise<> finished = _onFinished;
  PlayNext();
  return finished;
}

CharacterStatement* CharactersConversation::Current() const {
  return _currentIndex < _statements.size() ? _statements[_currentIndex].Get() : nullptr;
}

void CharactersConversation::PlayNext() {
  CharacterStatement* statement = Current();
  if (statement == nullptr) {
    // The local copy stays the same promise even if a callback calls Setup, which replaces
    // _onFinished.
    const Promise<> finished = _onFinished;
    finished.Resolve();
    return;
  }
  statement->Host().SetActive(true);
  _container->AddElement(statement->Host(), statement->Line()->IsLeft());
  const auto playNext = [this, life = Ref<CharacterStatement>(statement)] {
    // Once the index has moved on, the same statement cannot raise it a second time.
    if (Current() != life.Get()) return;
    ++_currentIndex;
    PlayNext();
  };
  statement->Play().Then(this, playNext);
}

void CharactersConversation::SkipToNext() {
  if (CharacterStatement* statement = Current()) statement->Skip();
}

void CharactersConversation::OnDisable() {
  Clear();
  const Promise<> finished = _onFinished;
  finished.Reject("the conversation was closed");
}

void CharactersConversation::Clear() {
  // The list is emptied before the first Destroy, so code that runs during it finds no current
  // statement.
  for (const auto& statement : std::exchange(_statements, {})) {
    if (statement) ResourceManager::Destroy(statement->Host());
  }
}

}  // namespace Zemlo
