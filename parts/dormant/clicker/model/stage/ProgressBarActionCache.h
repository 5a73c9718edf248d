/*
 * Keeps the computed layout of one bar together with its config. The layout is fixed after
 * construction, so later changes to element sizes do not move the zones, while types and ratings
 * are read from the shared elements when asked for. The config must not be null.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "parts/dormant/clicker/model/stage/IStageGame.h"

namespace Parts::ClickerMiniGames {

class ProgressBarActionCache : public IProgressBarActionCache {
 public:
  explicit ProgressBarActionCache(std::shared_ptr<const IProgressBarActionConfig> config);

  const IProgressBarActionConfig& Config() const override { return *_config; }
  ProgressBarActionElementType GetType(float cursorPosition) const override;
  std::int32_t GetMaxScore() const override { return _maxScore; }
  std::int32_t GetScore(float cursorPosition) const override;
  std::shared_ptr<const IProgressBarActionElementConfig> GetBarElement(float cursorPosition) const override;
  BarSpan GetPositionAndSizeNormalized01(const IProgressBarActionElementConfig& element) const override;
  std::int32_t GetCount(ProgressBarActionElementType type) const;

 private:
  struct Zone {
    std::shared_ptr<const IProgressBarActionElementConfig> Element;
    BarSpan Span;
  };
  const Zone* FindZone(float cursorPosition) const;

  const std::shared_ptr<const IProgressBarActionConfig> _config;
  std::vector<Zone> _elementsPositionAndWidth;
  // Starting from 0 keeps it at 0 for an empty bar or one with only negative ratings.
  std::int32_t _maxScore = 0;
};

}  // namespace Parts::ClickerMiniGames
