#pragma once

#include <string>
#include <vector>

#include "parts/dormant/homeroll/roll/RollAnimator.h"

namespace Parts {

// One track of a timeline: a state of an animator. The track's object is hidden while it is muted.
struct TimelineTrack {
  std::string Name;
  Ref<Animator> Player;
  std::string State;
  bool IsMuted = false;
};

// Plays several animators on one clock.
class Timeline : public Component {
 public:
  void Play() { _isPlaying = true; }  // continues from the current time
  void Pause() { _isPlaying = false; }
  void Stop();  // pauses at the start
  void SetMuted(const std::string& track, bool isMuted);
  void Evaluate();  // shows the current time

 protected:
  void OnEnable() override { Evaluate(); }
  void Update() override;

 private:
  friend struct TimelineType;

  std::vector<TimelineTrack> _tracks;
  float _seconds = 1;

  float _time = 0;
  bool _isPlaying = false;
};

// Chooses between two tracks of a timeline, by the type of a roll.
class RollTypeEnabler : public Component {
 public:
  void Setup(RollAnimator::RollType rollType);  // without restarting the timeline
  void Play();                                  // from the start
  void Pause();
  void Resume();

 private:
  friend struct RollTypeEnablerType;

  Ref<Timeline> _director;
  std::string _trackNormalName;
  std::string _trackAlmostName;
};

}  // namespace Parts
