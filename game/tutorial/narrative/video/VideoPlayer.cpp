/*
 * Advances a clip's time each frame and keeps the matching picture in the target texture.
 * ShowPicture hands the wanted time to the pool thread and sets IsBusy; Run decodes there and
 * posts the result to the main thread, where OnDecoded clears IsBusy and writes the picture. While
 * IsBusy is set, the main thread must leave the decoder, its picture and Time alone.
 */
#include "game/tutorial/narrative/video/VideoPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/threads/IBackgroundWorker.h"

namespace Zemlo {

TYPE(VideoPlayer, Component) {}

// Shared by the player and its pool thread, which decodes one picture at a time.
struct VideoPlayer::Decoding {
  explicit Decoding(std::shared_ptr<VideoClip> clip) : Decoder(std::move(clip)) {}

  static void Run(const std::shared_ptr<Decoding>& decoding, IDispatcher& dispatcher, IThreadRun& run) {
    while (run.Wait("waiting for the next picture")) {
      const Picture* picture = decoding->Decoder.Decode(decoding->Time);
      // The picture lives inside the decoder. The captured pointer keeps both alive until the main
      // thread has run this, even if the clip has changed since.
      dispatcher.TryExecuteOnMainThreadAsync([decoding, picture] { decoding->Decoded.Invoke(picture); });
    }
  }

  VideoDecoder Decoder;
  double Time = 0;
  bool IsBusy = false;  // the pool thread uses the members above
  Event<const Picture*> Decoded;
  std::shared_ptr<IThreadRun> Thread;
};

VideoPlayer::~VideoPlayer() {
  SetClip(nullptr);
}

void VideoPlayer::SetClip(std::shared_ptr<VideoClip> clip) {
  if (clip == _clip) return;
  Stop();
  if (_decoding) {
    // A picture that is already on its way then reaches no listener. Otherwise OnDecoded would
    // apply it to the next clip's _decoding, or to none.
    _decoding->Decoded.RemoveAll();
    if (_decoding->Thread) _decoding->Thread->Shutdown();
  }
  _clip = std::move(clip);
  _decoding = nullptr;
  if (!_clip) return;
  _decoding = std::make_shared<Decoding>(_clip);
  _decoding->Decoded.Add(this, &VideoPlayer::OnDecoded);
  _decoding->Thread = Services::Core()->BackgroundWorker->TryExecuteOnBackgroundThread(
      [decoding = _decoding](IDispatcher& dispatcher, IThreadRun& run) { Decoding::Run(decoding, dispatcher, run); },
      "decoding " + _clip->Name());
}

void VideoPlayer::SetTargetTexture(std::shared_ptr<Texture> target) {
  _target = std::move(target);
}

void VideoPlayer::Play() {
  if (!IsPrepared()) return;
  // A clip that ran out is Stopped too, so it starts again. A time set while stopped is lost here.
  if (_state == State::Stopped) _time = 0;
  _state = State::Playing;
  ShowPicture();
}

void VideoPlayer::Pause() {
  if (IsPlaying()) _state = State::Paused;
}

void VideoPlayer::Stop() {
  _state = State::Stopped;
  _time = 0;
}

void VideoPlayer::SetCurrentTime(double seconds) {
  _time = std::clamp(seconds, 0.0, Length());
  ShowPicture();
}

void VideoPlayer::Update() {
  if (!IsPlaying()) return;
  _time += Time::DeltaTime();
  const bool hasEnded = _time >= Length();
  if (hasEnded && _isLooping) {
    // Keeps the overshoot: with a length of 3 s, 3.02 becomes 0.02.
    _time = std::fmod(_time, Length());
  } else if (hasEnded) {
    _time = Length();
    _state = State::Stopped;
  }
  ShowPicture();
  // Raised last, so a listener can restart the player or change its clip without Update
  // overwriting that.
  if (hasEnded) ClipEnded.Invoke();
}

void VideoPlayer::ShowPicture() {
  if (!_decoding || !_decoding->Thread || !_target) return;
  // IsBusy must be tested first, because IsCurrent reads times that the pool thread writes while
  // it decodes.
  if (_decoding->IsBusy || _decoding->Decoder.IsCurrent(_time)) return;
  _decoding->IsBusy = true;
  _decoding->Time = _time;
  _decoding->Thread->Resume();
}

void VideoPlayer::OnDecoded(const Picture* picture) {
  _decoding->IsBusy = false;
  if (picture == nullptr || !_target) return;
  _target->Write(0, 0, *picture);
  ShowPicture();  // the time may have changed
}

}  // namespace Zemlo
