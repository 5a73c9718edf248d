#pragma once

#include <memory>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/base/Promise.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "game/tutorial/narrative/video/VideoClip.h"
#include "game/tutorial/narrative/video/VideoImage.h"

namespace Zemlo {

class VideoPlayer;

// Something that happens at a time of a clip. The skip button jumps to the next one that is a skip mark.
class VideoTimedEvent : public Component {
 public:
  double TimeInSeconds() const { return _timeInSeconds; }
  bool IsSkipMark() const { return _isSkipMark; }
  bool HasTriggered() const { return _hasTriggered; }

  void Execute();
  void Reset() { _hasTriggered = false; }

 private:
  friend struct VideoTimedEventType;

  double _timeInSeconds = 0;
  Event<> _event;
  bool _isSkipMark = false;
  bool _hasTriggered = false;
};

// A step of a VideoSequence.
class VideoConfigBase : public Component {
 public:
  // Resolves when the next step may start.
  Promise<> Play();
  virtual void ResetData();
  // Ends the step early. With `fastForward` everything that was still to happen happens now.
  virtual void Stop(bool fastForward);
  // Finds the next skip mark and goes there, if the step has a clip.
  virtual bool TryGetNextSkip(double& time);

 protected:
  virtual Promise<> PlayInternal() = 0;
  void CheckEvents(double time);

 private:
  friend struct VideoConfigBaseType;

  Event<> _started;
  Event<> _finished;
  std::vector<Ref<VideoTimedEvent>> _timedEvents;
};

struct VideoResolution {
  int Width = 0;
  int Height = 0;
};

class IVideoPlayerConfig {
 public:
  virtual Ref<VideoPlayer> Player() const = 0;
  virtual void SetPlayer(Ref<VideoPlayer> player) = 0;
  virtual VideoResolution Resolution() const = 0;

 protected:
  ~IVideoPlayerConfig() = default;
};

class IVideoRawImageConfig {
 public:
  virtual void SetMainImage(Ref<VideoImage> image) = 0;
  virtual void SetBackImage(Ref<RawImage> image) = 0;  // the picture before the transition; may be null

 protected:
  ~IVideoRawImageConfig() = default;
};

// Plays a clip.
class VideoConfig : public VideoConfigBase, public IVideoPlayerConfig {
 public:
  void Setup(std::shared_ptr<VideoClip> clip, bool loop);

  Ref<VideoPlayer> Player() const override { return _player; }
  void SetPlayer(Ref<VideoPlayer> player) override { _player = std::move(player); }
  VideoResolution Resolution() const override;

  void ResetData() override;
  void Stop(bool fastForward) override;
  bool TryGetNextSkip(double& time) override;

 protected:
  Promise<> PlayInternal() override;
  void Update() override;

 private:
  friend struct VideoConfigType;

  void OnClipEnded();
  void Forget();

  std::shared_ptr<VideoClip> _video;
  bool _loop = false;

  Ref<VideoPlayer> _player;         // given by the sequence
  Ref<VideoPlayer> _playingPlayer;  // while the clip plays
  Promise<> _promise;
};

// The base of steps that bring in the next clip over the last picture of the previous one.
class VideoTransition : public VideoConfigBase, public IVideoRawImageConfig {
 public:
  void SetMainImage(Ref<VideoImage> image) override { MainImage = std::move(image); }
  void SetBackImage(Ref<RawImage> image) override { BackImage = std::move(image); }

  void ResetData() override;
  void Stop(bool fastForward) override;

 protected:
  // Shows the whole picture.
  virtual void Restore() = 0;

  Ref<VideoImage> MainImage;
  Ref<RawImage> BackImage;
  Tween _tween;
};

// The next clip appears in a growing circle.
class CircleWipeTransition : public VideoTransition {
 protected:
  Promise<> PlayInternal() override;
  void Restore() override;

 private:
  friend struct CircleWipeTransitionType;

  float _duration = 1;
  Ease _easing = Ease::Linear;
  float _edgeSmoothness = 0.2f;

  std::shared_ptr<CircleWipeMaterial> _instanceMaterial;
};

// The next clip fades in.
class FadeInTransition : public VideoTransition {
 protected:
  Promise<> PlayInternal() override;
  void Restore() override;

 private:
  friend struct FadeInTransitionType;

  float _duration = 0;
};

}  // namespace Zemlo
