#pragma once

#include <vector>

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "minigames/arithmetic_run/stages/MiniGamesController.h"

namespace Halvik {
class GenericTimerBehaviour;
class ProgressBarBase;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo::ArithmeticRun {

// One stage of the banner, with its rewards.
class MiniGameBannerSlot : public Component {
 public:
  void Setup(std::int32_t stageIndex);

 private:
  friend struct MiniGameBannerSlotType;

  EnumMultiSwitchProperty<MiniGameState> _state;
  Ref<Slots> _rewards;
};

// The player's stages, and the button that plays the next one.
class MiniGamesBannerView : public Component {
 public:
  void Setup();

 private:
  friend struct MiniGamesBannerViewType;

  void Play();

  BoolMultiSwitchProperty _areAllFinished;
  BoolMultiSwitchProperty _canPlay;
  Ref<TextSetter> _spendEnergy;
  Ref<ProgressBarBase> _progressBar;
  Ref<GenericTimerBehaviour> _resetTimer;
  Ref<Slots> _stages;
};

// Shows the banner on the home screen and chooses its place.
class MiniGamesBannerSpawner : public Component {
 public:
  void Refresh();

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct MiniGamesBannerSpawnerType;

  Sequence OfferLeftRewards();
  void Place(const MiniGamesController& controller);
  bool TryPlaceAmongOthers();
  void PutUnder(SceneObject& parent);

  Ref<MiniGamesBannerView> _banner;
  Ref<SceneObject> _defaultActiveParent;
  std::vector<Ref<SceneObject>> _otherBannersParents;
  Ref<SceneObject> _finishedParent;
  std::int32_t _forcedIndex = 2;  // the banner's place among the others, from 1; 0: in front

  bool _isInitialized = false;
};

}  // namespace Zemlo::ArithmeticRun
