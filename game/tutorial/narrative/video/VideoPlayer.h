#pragma once

#include <memory>

#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "game/tutorial/narrative/video/VideoClip.h"

namespace Zemlo {

// Plays a clip into a texture, in game time. Its pictures are decoded on a pool thread, so they appear a frame later.
class VideoPlayer : public Component {
 public:
  ~VideoPlayer() override;

  void SetClip(std::shared_ptr<VideoClip> clip);  // the same clip keeps its position
  void SetLooping(bool isLooping) { _isLooping = isLooping; }
  const std::shared_ptr<Texture>& TargetTexture() const { return _target; }
  void SetTargetTexture(std::shared_ptr<Texture> target);

  // Resumes a paused clip. Any other one starts from the beginning.
  void Play();
  void Pause();
  void Stop();

  bool IsPrepared() const { return _clip != nullptr; }
  bool IsPlaying() const { return _state == State::Playing; }
  double Length() const { return _clip ? _clip->Length() : 0; }
  double CurrentTime() const { return _time; }
  void SetCurrentTime(double seconds);

  // Raised at the end of the clip, and of each round if it loops.
  Event<> ClipEnded;

 protected:
  void Update() override;
  void OnDisable() override { Stop(); }

 private:
  enum class State { Stopped, Playing, Paused };

  struct Decoding;

  void ShowPicture();
  void OnDecoded(const Picture* picture);

  std::shared_ptr<VideoClip> _clip;
  std::shared_ptr<Decoding> _decoding;  // of this clip
  std::shared_ptr<Texture> _target;
  State _state = State::Stopped;
  double _time = 0;
  bool _isLooping = false;
};

}  // namespace Zemlo
