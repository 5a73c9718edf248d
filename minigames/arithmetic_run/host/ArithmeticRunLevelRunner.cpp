/*
 * Takes the player through a list of levels: PlayLevel prepares one, the callback before the level
 * decides when StartLevel runs, and OnFinished reports the result and waits for a choice. That
 * choice leads back to PlayLevel or settles the promise of Play. Setup must be called before Play,
 * as it supplies the levels and both callbacks.
 */
#include "minigames/arithmetic_run/host/ArithmeticRunLevelRunner.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArithmeticRunLevelRunner, Component) {}

void ArithmeticRunLevelRunner::Setup(std::vector<std::string> levelIds, OnBeforeLevelStart onBeforeLevelStart,
                                     OnLevelFinished onLevelFinished) {
  _levelIds = std::move(levelIds);
  _onBeforeLevelStart = std::move(onBeforeLevelStart);
  _onLevelFinished = std::move(onLevelFinished);
  _finishedLevels.clear();
}

Promise<> ArithmeticRunLevelRunner::Play() {
  _finishedPlaying = {};
  // The caller gets its own copy, because Continue may settle the promise at once, for example
  // when the list is empty.
  const Promise<> finished = _finishedPlaying;
  Continue();
  return finished;
}

void ArithmeticRunLevelRunner::Continue() {
  // The number of won levels is also the index of the next one: with levels a, b and c and only a
  // won, the size is 1 and b is played. This needs distinct ids, since a repeated id does not make
  // the set grow.
  if (_finishedLevels.size() >= _levelIds.size()) {
    _finishedPlaying.Resolve();
    return;
  }
  PlayLevel(_levelIds[_finishedLevels.size()]);
}

void ArithmeticRunLevelRunner::PlayLevel(const std::string& levelId) {
  _currentLevelId = levelId;
  auto* game = FindService<IArithmeticRunGame>();
  if (game == nullptr) {
    _finishedPlaying.Reject("the run's scene is not loaded");
    return;
  }
  // Keeps the promise of this Play, so a late failure does not reject the promise of a newer one.
  const Promise<> finished = _finishedPlaying;
  game->InitLevel(levelId)
      .Then(this,
            [this] {
              // The callback may be kept for long, so it holds a Ref and does nothing once the
              // runner is gone.
              _onBeforeLevelStart([owner = Ref(this)] {
                if (owner) owner->StartLevel();
              });
            })
      .Catch([finished](std::exception_ptr error) { finished.Reject(std::move(error)); });
}

void ArithmeticRunLevelRunner::StartLevel() {
  auto* game = FindService<IArithmeticRunGame>();
  if (game == nullptr) return;
  game->StartLevel([owner = Ref(this)](LevelResult result) {
    if (owner) owner->OnFinished(result);
  });
}

void ArithmeticRunLevelRunner::OnFinished(LevelResult result) {
  // A defeat adds nothing, so Continue picks the same level again. Winning a level a second time
  // after Retry does not skip one either.
  if (result == LevelResult::Victory) _finishedLevels.insert(_currentLevelId);
  const auto* game = FindService<IArithmeticRunGame>();
  const LevelResultData data{result, game == nullptr ? 0 : game->CurrentScore()};
  _onLevelFinished(_finishedLevels.size() < _levelIds.size(), data,
                   [owner = Ref(this)](LevelFinishedContextAction action) {
                     if (owner) owner->Choose(action);
                   });
}

void ArithmeticRunLevelRunner::Choose(LevelFinishedContextAction action) {
  switch (action) {
    case LevelFinishedContextAction::Retry:
      // PlayLevel assigns _currentLevelId, so it gets a copy and not a reference to that field.
      PlayLevel(std::string(_currentLevelId));
      break;
    case LevelFinishedContextAction::Continue:
      Continue();
      break;
    case LevelFinishedContextAction::Finish:
      _finishedPlaying.Resolve();
      break;
  }
}

void ArithmeticRunLevelRunner::ForceFinishLevel() {
  if (auto* game = FindService<IArithmeticRunGame>()) game->ForceFinish();
}

}  // namespace Zemlo::ArithmeticRun
