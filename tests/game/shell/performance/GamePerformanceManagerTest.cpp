/*
 * Runs the manager through starts and stops in the wrong order against a tuner that keeps every
 * open handle in a map. A handle enters the map on a start and leaves it on a stop, so an empty
 * map at the end means that nothing leaked.
 */
#include "game/shell/performance/GamePerformanceManager.h"
#include "tests/framework/core/CoreFixture.h"

namespace Zemlo {

namespace {

// Lists the groups and records that are open.
struct OpenTunerRecords : IPerformanceTuner {
  std::string Start() override { return "Ok"; }
  Handle StartLoadingGroup(const LoadingTimeMetadata& metadata, const TunerAnnotation&) override {
    // Handles count up from 1 and are never reused, so the map is ordered by age and begin() is
    // the oldest one still open.
    Open[++Last] = metadata.LoadingState;
    return Last;
  }
  Handle StartRecordingLoadingTime(const LoadingTimeMetadata& metadata, const TunerAnnotation& annotation) override {
    return StartLoadingGroup(metadata, annotation);
  }
  // Erasing an unknown or already stopped handle returns 0, which fails the test.
  void StopLoadingGroup(Handle group) override { EXPECT_EQ(Open.erase(group), 1u); }
  void StopRecordingLoadingTime(Handle record) override { StopLoadingGroup(record); }

  std::map<Handle, LoadingTimeMetadata::State> Open;
  Handle Last = 0;
};

class GamePerformanceManagerTest : public CoreTest {};

TEST_F(GamePerformanceManagerTest, MisuseLeavesNoTelemetryRecordOpen) {
  const auto tuner = std::make_shared<OpenTunerRecords>();
  Core->AddService<IPerformanceTuner>(tuner);
  GamePerformanceManager manager;
  manager.BeginBattleLoading(true);
  EXPECT_TRUE(tuner->Open.empty()) << "telemetry is off by default";

  manager.UseAndroidPerformanceTuner = true;
  manager.StartGroup(TunerAnnotation::Panel::Loading, LoadingTimeMetadata::State::FirstRun);
  manager.BeginBattleLoading(false);
  manager.BeginBattleLoading(true);
  Logged();
  manager.FinishGroup(TunerAnnotation::Panel::Loading);
  EXPECT_NE(Logged().find("cannot stop Loading group, current Battle"), std::string::npos);
  // Finishing a group that is not the current one only logs an error and leaves the battle's
  // handles open. The oldest is HotStart, so the FirstRun group started earlier has already been
  // stopped.
  ASSERT_EQ(tuner->Open.size(), 2u);
  EXPECT_EQ(tuner->Open.begin()->second, LoadingTimeMetadata::State::HotStart);
  manager.EndBattleLoading();
  EXPECT_TRUE(tuner->Open.empty());
}

}  // namespace

}  // namespace Zemlo
