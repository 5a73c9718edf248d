#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/Saturated.h"
#include "parts/core/items/IItemConfig.h"

// One component of a reward. Each kind has its own subclass and view.

namespace Zemlo {

class Config : public IItemConfig {
 public:
  bool Duplicate = false;  // replaces something the player already owns
  bool IsTaken = false;

  std::shared_ptr<IItemConfig> CombineWith(const IItemConfig& other) override;
  // Returns a new config with the summed amount. Logs an error and returns null if the kinds differ.
  virtual std::shared_ptr<Config> Add(const Config* other) = 0;
};

using Configs = std::vector<std::shared_ptr<Config>>;

namespace Detail {
std::shared_ptr<Config> LogIncompatible(std::string_view error = "Incompatible item configs added");
}

// Base for kinds that have only an amount.
template <class TSelf, class TAmount = std::uint64_t>
class AmountConfig : public Config {
 public:
  explicit AmountConfig(TAmount amount) : Amount(amount) {}

  const TAmount Amount;

  bool IsSameAs(const IItemConfig& other) const override { return dynamic_cast<const TSelf*>(&other) != nullptr; }
  std::shared_ptr<Config> Add(const Config* other) override {
    const auto* same = dynamic_cast<const TSelf*>(other);
    return same == nullptr ? Detail::LogIncompatible() : std::make_shared<TSelf>(Amount + same->Amount);
  }
};

struct GemConfig : AmountConfig<GemConfig> {
  using AmountConfig::AmountConfig;
};
struct EnergyConfig : AmountConfig<EnergyConfig> {
  using AmountConfig::AmountConfig;
};
struct SeasonPointsConfig : AmountConfig<SeasonPointsConfig> {
  using AmountConfig::AmountConfig;
};
struct SoftCurrencyConfig : AmountConfig<SoftCurrencyConfig> {
  using AmountConfig::AmountConfig;
};
struct XpPercentConfig : AmountConfig<XpPercentConfig, float> {
  using AmountConfig::AmountConfig;
  float Percent() const { return Amount; }
};

// Holds the amount earned before the server applied a cap.
class ICanBeCapped {
 public:
  virtual ~ICanBeCapped() = default;
  std::optional<std::int64_t> UncappedAmount;
};

template <class TSelf>
class CappedConfig : public AmountConfig<TSelf>, public ICanBeCapped {
 public:
  explicit CappedConfig(std::uint64_t amount, std::optional<std::int64_t> uncappedAmount = {})
      : AmountConfig<TSelf>(amount) {
    UncappedAmount = uncappedAmount;
  }

  std::shared_ptr<Config> Add(const Config* other) override {
    const auto* same = dynamic_cast<const TSelf*>(other);
    if (same == nullptr) return Detail::LogIncompatible();
    const bool isCapped = UncappedAmount || same->UncappedAmount;
    return std::make_shared<TSelf>(this->Amount + same->Amount,
                                   isCapped ? std::optional(SaturatedSum(Earned(), same->Earned())) : std::nullopt);
  }

 private:
  std::int64_t Earned() const { return UncappedAmount.value_or(static_cast<std::int64_t>(this->Amount)); }
};

struct AttackPointsConfig : CappedConfig<AttackPointsConfig> {
  using CappedConfig::CappedConfig;
};
struct XpConfig : CappedConfig<XpConfig> {
  using CappedConfig::CappedConfig;
};

class ItemConfig : public Config {
 public:
  ItemConfig(std::uint64_t id, std::int64_t amount) : Id(id), Amount(amount) {}

  const std::uint64_t Id;
  const std::int64_t Amount;
  bool ShowSingleAmount = false;
  bool PlusPrefix = false;

  bool IsSameAs(const IItemConfig& other) const override;
  std::shared_ptr<Config> Add(const Config* other) override;  // returns itself if `other` is a different item
};

// An icon with an amount.
class IconConfig : public Config {
 public:
  IconConfig(std::uint64_t assetId, std::int64_t amount) : AssetId(assetId), Amount(amount) {}

  const std::uint64_t AssetId;
  const std::int64_t Amount;

  bool IsSameAs(const IItemConfig& other) const override;
  std::shared_ptr<Config> Add(const Config* other) override;
};

// An unlocked game feature.
class FeatureRewardConfig : public Config {
 public:
  explicit FeatureRewardConfig(std::string name) : Name(std::move(name)) {}

  const std::string Name;

  bool IsSameAs(const IItemConfig& other) const override;
  std::shared_ptr<Config> Add(const Config* other) override;
};

// A temporary look for the hero's mount. Never merged with another config.
class MountOverlayConfig : public Config {
 public:
  MountOverlayConfig(std::string overlayType, std::int64_t daysDuration)
      : OverlayType(std::move(overlayType)), DaysDuration(daysDuration) {}

  const std::string OverlayType;
  const std::int64_t DaysDuration;

  bool IsSameAs(const IItemConfig&) const override { return false; }
  std::shared_ptr<Config> Add(const Config* other) override;
};

}  // namespace Zemlo
