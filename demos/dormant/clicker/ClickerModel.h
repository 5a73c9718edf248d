/*
 * Wraps a model class given as TBase and adds the clicker's stages and recipe games to its static
 * data.
 */
#pragma once

#include <optional>

#include "demos/dormant/clicker/ClickerData.h"

namespace Wavecrest {

// The contracts of the clicker module.

template <class TBase>
class ClickerGameplay : public TBase {};

template <class TBase>
class ClickerStatic : public TBase, public Parts::ClickerMiniGames::IClickerMiniGamesStaticModel {
 public:
  // The games are added on each call, which relies on AddGames skipping items that already have
  // some.
  IStaticItems* Items() const override {
    IStaticItems* items = TBase::Items();
    if (items != nullptr) Data().AddGames(*items);
    return items;
  }
  const Parts::ClickerMiniGames::StaticClickerMiniGameConfigs* ClickerMiniGameConfigs() const override {
    return &Data().Stages();
  }

 private:
  // Creates the data on first use, even from const methods, hence the mutable member.
  const ClickerData& Data() const {
    if (!_data) _data.emplace();
    return *_data;
  }

  mutable std::optional<ClickerData> _data;
};

}  // namespace Wavecrest
