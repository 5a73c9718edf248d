#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "framework/ui/panels/PanelSettings.h"
#include "game/model/guilds/GuildBannerLook.h"
#include "game/model/guilds/Guilds.h"

namespace Zemlo {

// What a player has entered for a new guild.
struct GuildDraft {
  std::string Name;
  std::string Description;
  std::int32_t ReqLevel = 0;
  GuildType Type = GuildType::Open;
};

// For PanelType::GuildCreate and PanelType::GuildEdit.
struct GuildCreatePanelConfig : PanelConfig {
  GuildCreatePanelConfig(bool isEditMode, std::shared_ptr<IGuildBannerLook> bannerLook, std::function<void()> onClose)
      : IsEditMode(isEditMode), GuildBannerLook(std::move(bannerLook)), OnClose(std::move(onClose)) {}

  bool IsEditMode;
  std::shared_ptr<IGuildBannerLook> GuildBannerLook;  // of the new guild; may be null
  std::function<void()> OnClose;                      // may be empty
  std::shared_ptr<GuildDraft> Draft;  // keeps the entries while the player changes the banner; may be null
};

}  // namespace Zemlo
