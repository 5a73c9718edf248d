#pragma once

#include <functional>
#include <memory>

#include "framework/ui/panels/PanelSettings.h"
#include "game/model/guilds/GuildBannerLook.h"

namespace Zemlo {

// For PanelType::GuildCreate and PanelType::GuildEdit.
struct GuildCreatePanelConfig : PanelConfig {
  GuildCreatePanelConfig(bool isEditMode, std::shared_ptr<IGuildBannerLook> bannerLook, std::function<void()> onClose)
      : IsEditMode(isEditMode), GuildBannerLook(std::move(bannerLook)), OnClose(std::move(onClose)) {}

  bool IsEditMode;
  std::shared_ptr<IGuildBannerLook> GuildBannerLook;  // of the new guild; may be null
  std::function<void()> OnClose;                      // may be empty
};

}  // namespace Zemlo
