/*
 * Choose starts the LightUp sequence, which lights the stars on a timer and then invokes _onAll
 * for a full row or _onFewer for a smaller count. The listeners are not told the count itself.
 */
#include "engine/scene/Event.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Zemlo {

// A row of stars. A tap lights the stars up to the one that was tapped, and then reports the choice.
class RateStars : public Component {
 public:
  void Choose(int count) {
    // A tap during a running sequence is ignored, so the first choice stands and is reported once.
    if (!_lighting.IsRunning()) _lighting = StartSequence(LightUp(count));
  }

 protected:
  void OnEnable() override { Clear(); }

 private:
  friend struct RateStarsType;

  void Clear() {
    for (const Ref<MultiSwitch>& star : _stars) SetStateSafe(star, false);
  }

  Sequence LightUp(int count) {
    constexpr double secondsPerStar = 0.08;
    constexpr double secondsToLook = 0.5;
    Clear();
    // With five stars and a count of 3, indexes 0 to 2 light up, and _onFewer follows after 3 *
    // 0.08 + 0.5 = 0.74 seconds. A count above the row's length stops at the last star and leads
    // to _onAll.
    for (int star = 0; star < count && star < static_cast<int>(_stars.size()); ++star) {
      SetStateSafe(_stars[static_cast<std::size_t>(star)], true);
      co_await Seconds(secondsPerStar);
    }
    co_await Seconds(secondsToLook);
    (count < static_cast<int>(_stars.size()) ? _onFewer : _onAll).Invoke();
  }

  std::vector<Ref<MultiSwitch>> _stars;
  Event<> _onAll;
  Event<> _onFewer;

  SequenceHandle _lighting;
};

TYPE(RateStars, Component) {
  Field("_stars", &RateStars::_stars);
  Event("_onAll", &RateStars::_onAll);
  Event("_onFewer", &RateStars::_onFewer);
  Handler("Choose", &RateStars::Choose);
}

}  // namespace Zemlo
