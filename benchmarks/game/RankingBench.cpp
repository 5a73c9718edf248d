/*
 * Compares scrolling through a long ranking with scrolling through a short one, to show whether
 * the cost of a frame depends on the number of rows. OpenRanking puts the ranking view into the
 * running game; MeasureFrame then replaces the data, raises the event for it and scrolls. Both
 * sizes use the same view and the same rankings object.
 */
#include <algorithm>
#include <chrono>

#include "benchmarks/Bench.h"
#include "benchmarks/game/RunningGame.h"
#include "engine/template/Templates.h"
#include "framework/data/Json.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/seasons/rankings/events/RankingTab.h"
#include "game/seasons/rankings/model/EventRankings.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {
namespace {

// The ranking of an event in the game itself.
class OpenRanking : RunningGame {
 public:
  OpenRanking() {
    _view = &Templates::Create("EventRanking", &PanelsManager::Instance()->Host());
    _view->GetComponent<RankingTab>()->Setup(
        std::make_shared<EnumRankingId<GlobalRanking>>(GlobalRanking::HitThreeEventGlobal));
    // MeasureFrame uses the rankings without a check, so construction ends only when they exist.
    RunUntil([] { return GameServices::Data()->Get<Rankings>() != nullptr; });
  }

  // The median seconds of a frame in which new rows come into view.
  double MeasureFrame(int rows) {
    std::string ladder;
    for (int row = 1; row <= rows; ++row) {
      // Three rows give [2,1001],[1,1002],[0,1003]: the first numbers fall to zero while the
      // second ones rise and stay distinct.
      ladder += (row == 1 ? "[" : ",[") + std::to_string(rows - row) + "," + std::to_string(1000 + row) + "]";
    }
    const auto update = Json::Deserialize<Rankings>(R"({"HitThreeEventGlobal":{"ladder":[)" + ladder + "]}}");
    const auto rankings = GameServices::Data()->Get<Rankings>();
    rankings->Update(*update);
    Services::Core()->EventsHub->RiseAs(rankings);
    for (int frame = 0; frame < 30; ++frame) Frame();

    auto* scroll = _view->Find("list/view")->GetComponent<ScrollRectEx>();
    std::vector<double> times;
    for (int frame = 0; frame < 240; ++frame) {
      // Turns round every 30 frames, so that the list keeps moving over the 240 frames. Setting
      // the velocity anew each frame keeps it from fading.
      scroll->SetVelocity({0, frame % 60 < 30 ? 6000.f : -6000.f});
      const auto start = std::chrono::steady_clock::now();
      FrameLoop::StepAsInRealTime(1. / 60);
      times.push_back(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
    // Puts the median in its place without a full sort.
    std::ranges::nth_element(times, times.begin() + 120);
    return times[120];
  }

 private:
  SceneObject* _view = nullptr;
};

// A scrolling frame of an event's ranking with 1,000 rows, against one with 50.
BENCH(RankingScroll, "ranking-scroll") {
  OpenRanking ranking;
  double large = 1e9, small = 1e9;
  for (int round = 0; round < 5; ++round) {
    large = std::min(large, ranking.MeasureFrame(1000));
    small = std::min(small, ranking.MeasureFrame(50));
  }
  Bench::Report(name, large * 1e3, "ms", small * 1e3, "50-rows");
}

}  // namespace
}  // namespace Zemlo
