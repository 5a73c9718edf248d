/*
 * Runs the critical hit bar in a loop and judges each hit locally. Play makes a game with a random
 * winning range and a new controller on the same view, and Update ticks that controller. Once the
 * result has been shown, the finish callback calls Play again.
 */
#include "engine/math/Random.h"
#include "framework/core/ServiceLocator.h"
#include "game/battle/bonus_bar/BonusBarController.h"
#include "game/model/battle/Crit.h"

namespace Wavecrest {

namespace {

struct PracticeBar : BonusBarController {
  using BonusBarController::BonusBarController;
  void Start(const CritGameInit& game, std::function<void()> onFinish) {
    Setup(std::move(onFinish));
    View->SetBonus(game.RangeMin, game.RangeMax);
  }
  // Ignores its argument and decides the win from where the bar stands now.
  void ShowResult(std::uint64_t) override {
    // The cast holds because Play creates each PracticeBar with a CritGameInit.
    const auto& game = static_cast<const CritGameInit&>(*InitData);
    View->ShowResult(game.IsWin(CurrentRatio(), Settings->Bouncing), {}, OnFinish);
  }
};

}  // namespace

// Plays the bar of a critical hit again and again.
class GalleryCritBar : public Component {
 private:
  friend struct GalleryCritBarType;

  void Start() override { Play(); }
  void Update() override { _controller->Tick(); }

  void Play() {
    const auto game = std::make_shared<CritGameInit>();
    const auto settings =
        std::make_shared<IBonusBarSettings>(IBonusBarSettings{.Bouncing = true, .AnimationTime = 1.5});
    const auto clock = [] { return Services::Core()->UnixTimeProvider->GetUnixTimeMilliseconds(); };
    // The clock gives milliseconds, and one of them is 1'000'000 nanoseconds.
    game->StartNanoSeconds = static_cast<std::uint64_t>(clock()) * 1'000'000;
    game->RangeMin = Random::Shared().Float(0.08f, 0.4f);
    // The range is 0.1 wide and starts between 0.08 and 0.4, so it ends at about 0.5 at most.
    game->RangeMax = game->RangeMin + 0.1f;
    _controller = std::make_shared<PracticeBar>(*_bar, game, settings, clock);
    // A Ref, because the bar may finish after this component is gone; the loop then stops.
    _controller->Start(*game, [self = Ref(this)] {
      if (self) self->Play();
    });
  }

  Ref<BonusBarView> _bar;
  std::shared_ptr<PracticeBar> _controller;
};

TYPE(GalleryCritBar, Component) {
  Field("_bar", &GalleryCritBar::_bar);
}

}  // namespace Wavecrest
