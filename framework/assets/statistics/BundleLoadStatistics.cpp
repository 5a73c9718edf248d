#include "framework/assets/statistics/BundleLoadStatistics.h"

#include <limits>
#include <random>

#include "engine/base/Format.h"
#include "engine/frame/Time.h"
#include "framework/assets/statistics/StatsSender.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik {
namespace {

// Does not use the game's generator, which a recorded run seeds.
std::int32_t NewStatsSessionId() {
  using Limits = std::numeric_limits<std::int32_t>;
  std::random_device source;
  return std::uniform_int_distribution<std::int32_t>(Limits::min(), Limits::max() - 1)(source);
}

}  // namespace

std::shared_ptr<BundleLoadStatistics> BundleLoadStatistics::Create(GetStatsServerUrl serverUrl,
                                                                   const AssetsStatsConfig& config) {
  auto statistics = std::make_shared<BundleLoadStatistics>(std::move(serverUrl), config);
  Services::Core()->AddTicker(statistics);
  return statistics;
}

BundleLoadStatistics::BundleLoadStatistics(GetStatsServerUrl serverUrl, const AssetsStatsConfig& config)
    : _logger(LoggerFor("BUNDLES_STATS")),
      _sender(config.EnableStatsCollecting ? StatsSender::Start(_logger, std::move(serverUrl), config) : nullptr),
      _sessionId(NewStatsSessionId()) {
  if (const auto& application = Services::Core()->ApplicationController) {
    application->AddOnApplicationPause({this, &BundleLoadStatistics::OnPause});
    application->AddOnApplicationFocus({this, &BundleLoadStatistics::OnFocus});
  }
}

void BundleLoadStatistics::AddLoadedGraphic(const AssetInfo& assetInfo) {
  if (!_sender || assetInfo.ID == 0) return;
  _sender->Add({.Id = assetInfo.ID, .IsLateLoad = _isTimeLate, .SessionId = _sessionId});
}

void BundleLoadStatistics::SetTimeLate(bool isLate) {
  if (_isTimeLate.exchange(isLate) != isLate) _logger->Info(Format("setting time late: {0}", isLate));
}

void BundleLoadStatistics::Tick() {
  if (_sender) _sender->Save();
  if (_paused || _isTimeLate || std::exchange(_delayCounting, false)) return;
  _time += Time::UnscaledDeltaTime();
  if (_time >= LATE_TIME_SECONDS) _isTimeLate = true;
}

void BundleLoadStatistics::OnPause(bool isPaused) {
  if (isPaused) _paused = true;
}

void BundleLoadStatistics::OnFocus(bool hasFocus) {
  if (!hasFocus) return;
  _paused = false;
  _delayCounting = true;
}

}  // namespace Halvik
