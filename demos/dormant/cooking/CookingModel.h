/*
 * Adds the cooking module's live data to the model class given as TBase. Each getter asks the live
 * root for the object of its type, so nothing is stored here and callers get what the root holds
 * at that moment.
 */
#pragma once

#include "framework/data/Root.h"
#include "parts/dormant/cooking/model/data/CookingContracts.h"

namespace Wavecrest {

// The live data of the cooking module. The server sends it as soon as the player has received the starting items.
template <class TBase>
class CookingGameplay : public TBase, public Parts::ICookingRecipesGameplayModel {
 public:
  // Extends the list of the base instead of replacing it, so that stacked modules each keep their
  // contracts.
  std::vector<typename TBase::Contract> Contracts() const override {
    auto contracts = TBase::Contracts();
    contracts.push_back(TBase::Contract::template Of<Parts::PlayerIdle>());
    contracts.push_back(TBase::Contract::template Of<Parts::PlayerMiniGames>());
    return contracts;
  }

  // These methods have the same names as the types they return. Inside the class the method hides
  // the type, so the types need the Parts qualifier.
  std::shared_ptr<Parts::PlayerMiniGames> PlayerMiniGames() const override { return Member<Parts::PlayerMiniGames>(); }
  std::shared_ptr<Parts::PlayerMiniGameResult> PlayerMiniGameResult() const override {
    return Member<Parts::PlayerMiniGameResult>();
  }
  std::shared_ptr<Parts::PlayerIdle> PlayerIdle() const override { return Member<Parts::PlayerIdle>(); }
  std::shared_ptr<Parts::StartingRewardsAdded> StartingRewardsAdded() const override {
    return Member<Parts::StartingRewardsAdded>();
  }
  std::shared_ptr<Parts::PlayerIdleCollect> PlayerIdleCollect() const override {
    return Member<Parts::PlayerIdleCollect>();
  }

 private:
  template <class T>
  std::shared_ptr<T> Member() const {
    // The cast is not checked at run time: TBase must supply a Live() whose object really is a
    // Halvik::Data::Root.
    return static_cast<Halvik::Data::Root&>(this->Live()).template Get<T>();
  }
};

template <class TBase>
class CookingStatic : public TBase {};

}  // namespace Wavecrest
