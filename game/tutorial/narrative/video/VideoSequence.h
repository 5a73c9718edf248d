#pragma once

#include <memory>
#include <vector>

#include "framework/core/ILogger.h"
#include "game/tutorial/narrative/video/VideoSteps.h"

namespace Engine {
class Label;
}
namespace Halvik {
class ProgressBarBase;
}

namespace Zemlo {

ILogger& VideoLog();

// Plays clips and the transitions between them, one after another.
class VideoSequence : public Component {
 public:
  // Does not start playing.
  void SetConfigs(std::vector<Ref<VideoConfigBase>> steps);

  // Resumes a paused step, or starts it.
  void Play() { PlayCurrent(); }
  void Pause();
  void Rewind();
  void FastForward();
  // Jumps to the next skip mark of the current step, or to the next step if there is none.
  void Skip();

 protected:
  void OnEnable() override;
  void Update() override;
  void OnDestroy() override;

 private:
  friend struct VideoSequenceType;

  VideoConfigBase* Current() const;
  void Reset();
  void PlayCurrent();
  void PlayNext();
  void PrepareTexture(const VideoResolution& resolution);
  void CaptureCurrentFrame();

  Ref<VideoPlayer> _videoPlayer;
  Ref<Label> _timeLabel;
  Ref<ProgressBarBase> _videoProgressBar;
  std::vector<Ref<VideoConfigBase>> _configs;
  bool _playOnEnable = true;
  Event<> _onFinished;
  Ref<VideoImage> _mainImage;
  Ref<RawImage> _backImage;  // shows the last picture during a transition

  std::size_t _index = 0;
  int _turn = 0;  // a step that was replaced must not lead to the next one
  std::shared_ptr<Texture> _temporaryRT;
};

}  // namespace Zemlo
