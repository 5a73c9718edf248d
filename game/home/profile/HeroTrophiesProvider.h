#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/WeakEvent.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/league/Season.h"
#include "game/model/player/PlayersHistory.h"

namespace Zemlo {

// Finds the trophies of a hero. A kind of competition adds a provider of its own to the template of the profile.
class HeroTrophiesProvider : public Component {
 public:
  using Trophies = std::vector<std::shared_ptr<IHeroTrophy>>;

  // Returns the best trophies.
  virtual Trophies Get(std::int64_t heroId) const = 0;
  virtual Trophies GetBySeason(std::int64_t heroId, std::int32_t seasonNo) const = 0;

  WeakEvent<> RefreshEvent;  // the trophies may have changed
};

// The trophies for a season's league. Without one, the place of the missing trophy is returned.
class SeasonHeroTrophiesProvider : public ListeningTo<HeroTrophiesProvider, PlayersHistory> {
 public:
  Trophies Get(std::int64_t heroId) const override;
  Trophies GetBySeason(std::int64_t heroId, std::int32_t seasonNo) const override;

  void OnEvent(PlayersHistory&) override { RefreshEvent.Raise(); }
};

}  // namespace Zemlo
