/*
 * Adds the home roll's live data to the model class given as TBase. Its own three objects come
 * from the live root, while the mini-game data is forwarded from the base.
 */
#pragma once

#include "framework/data/Root.h"
#include "parts/dormant/homeroll/model/IHomeRollGameplayModel.h"

namespace Wavecrest {

// The live data of the home roll. It needs that of the cooking module.
template <class TBase>
class HomeRollGameplay : public TBase, public Parts::IHomeRollGameplayModel {
 public:
  // TBase must already have this method, so CookingGameplay belongs further down the chain. The
  // explicit call to the base avoids endless recursion.
  std::shared_ptr<Parts::PlayerMiniGames> PlayerMiniGames() const override { return TBase::PlayerMiniGames(); }
  std::shared_ptr<Parts::PlayerMiniGameResult> PlayerMiniGameResult() const override {
    return TBase::PlayerMiniGameResult();
  }
  std::shared_ptr<Parts::HomeMove> HomeMove() const override { return Member<Parts::HomeMove>(); }
  std::shared_ptr<Parts::SabotageResult> SabotageResult() const override { return Member<Parts::SabotageResult>(); }
  std::shared_ptr<Parts::RaidResult> RaidResult() const override { return Member<Parts::RaidResult>(); }

 private:
  template <class T>
  std::shared_ptr<T> Member() const {
    // Unchecked cast: the object behind Live() must be a Halvik::Data::Root.
    return static_cast<Halvik::Data::Root&>(this->Live()).template Get<T>();
  }
};

template <class TBase>
class HomeRollStatic : public TBase {};

}  // namespace Wavecrest
