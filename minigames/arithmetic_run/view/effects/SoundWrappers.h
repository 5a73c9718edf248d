#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/sound/AudioEmitter.h"

namespace Zemlo::ArithmeticRun {

// Plays a sound when something in the run calls for it.
class SoundWrapperBase : public Component {
 public:
  virtual void PlaySound() = 0;

 protected:
  void OnEnable() override;

 private:
  friend struct SoundWrapperBaseType;
  bool _playOnEnable = false;
};

// Drops the calls that come too soon after the last sound.
class SoundWrapperEveryXSeconds : public SoundWrapperBase {
 public:
  void PlaySound() override;

 protected:
  void OnEnable() override;

 private:
  friend struct SoundWrapperEveryXSecondsType;

  double& NextTime();

  Ref<SoundWrapperBase> _innerSound;
  float _seconds = 0.1f;
  std::string _group;  // all wrappers of a group share the interval
  double _nextTime = 0;
};

// Plays once in a frame, however often it is called.
class SoundWrapperGroupSoundsInOneFrame : public SoundWrapperBase {
 public:
  void PlaySound() override { ++_requests; }

 protected:
  void OnEnable() override;
  void LateUpdate() override;

 private:
  friend struct SoundWrapperGroupSoundsInOneFrameType;

  Ref<SoundWrapperBase> _innerSound;
  int _requests = 0;
};

// Starts the sound beside those that are already playing. It outlives this object.
class SoundWrapperEngineMultiple : public SoundWrapperBase {
 public:
  void PlaySound() override;

 private:
  friend struct SoundWrapperEngineMultipleType;
  Ref<AudioEmitter> _audioSource;
};

// The engine's sounds need no object of their own to outlive their source.
class SoundWrapperEngineInstantiate : public SoundWrapperEngineMultiple {};

// Restarts the sound, or lets it end first.
class SoundWrapperEngineSingle : public SoundWrapperBase {
 public:
  void PlaySound() override;

 private:
  friend struct SoundWrapperEngineSingleType;

  Ref<AudioEmitter> _audioSource;
  bool _playOnlyWhenFinished = false;
};

}  // namespace Zemlo::ArithmeticRun
