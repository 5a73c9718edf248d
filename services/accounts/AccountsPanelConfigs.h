/*
 * Describes what the account panels receive when they are opened. The controller fills in hero ids
 * and callbacks, and the panel reports the player's choice by running one of them.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "framework/ui/panels/PanelSettings.h"

// The panels that the AccountsController shows. Every action is optional.
namespace Parts {

// The enumerators are repeated by the ENUM list in AccountsController.cpp, and the two have to be
// kept alike.
enum class AccountsPanelType {
  SelectAccountToConnect,
  ConfirmAccountToConnect,
  ConfirmAccountToLogin,
  ConnectedAccountNotFound,
  YurtAccountCreatedBySocials,
};

// Also the config of ConnectedAccountNotFound.
struct AccountsPanelConfig : PanelConfig {
  std::function<void()> OnUserClose;
};

struct SelectAccountToConnectConfig : AccountsPanelConfig {
  // This is 0 if no hero is in play.
  std::int64_t LocalHeroId = 0;
  // This is 0 if the lookup left no linked hero to show.
  std::int64_t ConnectedHeroId = 0;
  std::function<void()> ConnectAction;
  std::function<void()> LoginAction;
};

struct ConfirmAccountToConnectConfig : AccountsPanelConfig {
  std::int64_t HeroId = 0;
  std::function<void()> ConnectAction;
};

struct ConfirmAccountToLoginConfig : AccountsPanelConfig {
  std::int64_t LocalHeroId = 0;  // the hero in play, or 0
  std::int64_t HeroId = 0;
  std::function<void()> LoginAction;
};

struct YurtAccountCreatedBySocialsConfig : AccountsPanelConfig {
  std::function<void()> CreateNewAccount;
  std::function<void()> FindAndLoginViaFacebook;
  std::function<void()> FindAndLoginViaMobilePlatform;
};

}  // namespace Parts
