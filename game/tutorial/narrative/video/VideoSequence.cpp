/*
 * Plays a list of steps one at a time on a shared player. PlayCurrent equips the step at _index
 * with what its interfaces ask for and starts it; when the step's promise resolves, PlayNext moves
 * the index on, and running past the last step fires _onFinished. _turn ties each promise to the
 * start it came from, so Reset and every new start cut off older ones. Clips draw into a target
 * texture shown on the main image, while transitions get a copy of the last frame on the back
 * image.
 */
#include "game/tutorial/narrative/video/VideoSequence.h"

#include <cstdint>
#include <utility>

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "game/tutorial/narrative/video/VideoPlayer.h"

namespace Zemlo {

TYPE(VideoSequence, Component) {
  Field("_videoPlayer", &VideoSequence::_videoPlayer);
  Field("_timeLabel", &VideoSequence::_timeLabel).Optional();
  Field("_videoProgressBar", &VideoSequence::_videoProgressBar).Optional();
  Field("_configs", &VideoSequence::_configs);
  Field("_playOnEnable", &VideoSequence::_playOnEnable);
  Field("_mainImage", &VideoSequence::_mainImage);
  Field("_backImage", &VideoSequence::_backImage).Optional();
  Event("_onFinished", &VideoSequence::_onFinished);
  Handler("Play", &VideoSequence::Play);
  Handler("Pause", &VideoSequence::Pause);
  Handler("Rewind", &VideoSequence::Rewind);
  Handler("FastForward", &VideoSequence::FastForward);
  Handler("Skip", &VideoSequence::Skip);
}

ILogger& VideoLog() {
  static const std::shared_ptr<ILogger> log = LoggerFor("VIDEO");
  return *log;
}

void VideoSequence::OnEnable() {
  Reset();
  // PlayCurrent would take an empty list for a finished one and fire _onFinished.
  if (!_configs.empty() && _playOnEnable) PlayCurrent();
}

void VideoSequence::SetConfigs(std::vector<Ref<VideoConfigBase>> steps) {
  _configs = std::move(steps);
  Reset();
}

void VideoSequence::Reset() {
  ++_turn;
  for (const auto& step : _configs) step->ResetData();
  _index = 0;
}

void VideoSequence::Pause() {
  if (_videoPlayer && _videoPlayer->IsPrepared()) _videoPlayer->Pause();
}

void VideoSequence::Rewind() {
  if (_videoPlayer && _videoPlayer->IsPrepared() && _videoPlayer->CurrentTime() > 0) _videoPlayer->SetCurrentTime(0);
}

void VideoSequence::FastForward() {
  constexpr double LastPictureSeconds = 0.01;
  if (!_videoPlayer || !_videoPlayer->IsPrepared()) return;
  // A 12.5 s clip goes to 12.49 s, and the step still has to end by itself before the next one
  // starts.
  _videoPlayer->SetCurrentTime(_videoPlayer->Length() - LastPictureSeconds);
}

void VideoSequence::Skip() {
  VideoConfigBase* step = Current();
  double time = 0;
  // For a clip, TryGetNextSkip has already moved the player, so the time is not needed here.
  if (step == nullptr || step->TryGetNextSkip(time)) return;
  step->Stop(/*fastForward=*/true);
  PlayNext();
}

void VideoSequence::Update() {
  if (!_videoPlayer) return;
  const double time = _videoPlayer->CurrentTime();
  const double length = _videoPlayer->Length();
  if (_timeLabel) {
    // 83.456 s gives 8345 hundredths and the text 01:23.45; minutes are not wrapped into hours.
    const auto hundredths = static_cast<std::int64_t>(time * 100);
    _timeLabel->SetText(Format("{0:D2}:{1:D2}.{2:D2}", hundredths / 6000, hundredths / 100 % 60, hundredths % 100));
  }
  if (_videoProgressBar) _videoProgressBar->SetValue(length > 0 ? static_cast<float>(time / length) : 0);
}

void VideoSequence::OnDestroy() {
  if (_videoPlayer) _videoPlayer->SetTargetTexture(nullptr);
}

VideoConfigBase* VideoSequence::Current() const {
  return _index < _configs.size() ? _configs[_index].Get() : nullptr;
}

void VideoSequence::PlayNext() {
  ++_index;
  PlayCurrent();
}

void VideoSequence::PlayCurrent() {
  const int turn = ++_turn;
  VideoConfigBase* step = Current();
  if (step == nullptr) {
    _onFinished.Invoke();
    return;
  }
  VideoLog().Info(Format("Playing next video: index={0}", _index), this);
  if (auto* clip = dynamic_cast<IVideoPlayerConfig*>(step)) {
    clip->SetPlayer(_videoPlayer);
    PrepareTexture(clip->Resolution());
  }
  if (auto* transition = dynamic_cast<IVideoRawImageConfig*>(step)) {
    // Must happen now, as the next clip may draw into the same target and overwrite the frame.
    CaptureCurrentFrame();
    if (_backImage) _backImage->Host().SetActive(true);
    transition->SetMainImage(_mainImage);
    transition->SetBackImage(_backImage);
  }
  step->Play().Then(this, [this, turn] {
    // After a start with turn 3, a skip starts the next step as turn 4; if the promise of turn 3
    // still resolves, it is ignored and no step is jumped over.
    if (turn == _turn) PlayNext();
  });
}

void VideoSequence::PrepareTexture(const VideoResolution& resolution) {
  // A step without a clip reports a width of 0, and the current target stays.
  if (!_videoPlayer || resolution.Width == 0) return;
  std::shared_ptr<Texture> target = _videoPlayer->TargetTexture();
  if (!target || target->Width() != resolution.Width || target->Height() != resolution.Height) {
    target = std::make_shared<Texture>(Picture(resolution.Width, resolution.Height), "video");
    _videoPlayer->SetTargetTexture(target);
  }
  if (_mainImage) _mainImage->SetTexture(target);
}

void VideoSequence::CaptureCurrentFrame() {
  if (!_videoPlayer || !_videoPlayer->IsPrepared() || !_videoPlayer->TargetTexture() || !_backImage) return;
  const std::shared_ptr<const Picture> frame = _videoPlayer->TargetTexture()->Pixels();
  // A texture of the right size is written again; a new one is made only for the first frame or
  // another size.
  if (_temporaryRT && _temporaryRT->Width() == frame->Width() && _temporaryRT->Height() == frame->Height()) {
    _temporaryRT->Write(0, 0, *frame);
  } else {
    _temporaryRT = std::make_shared<Texture>(*frame, "video frame");
  }
  _backImage->SetTexture(_temporaryRT);
}

}  // namespace Zemlo
