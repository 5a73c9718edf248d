/*
 * Passes a banner look, the mode and a close callback to the banner editor. The look is shared and
 * not copied, so a change made through this pointer is visible to the caller too.
 */
#pragma once

#include <functional>
#include <memory>

#include "framework/ui/panels/PanelSettings.h"
#include "game/model/guilds/GuildBannerLook.h"

namespace Zemlo {

struct GuildBannerCreatorPanelConfig : PanelConfig {
  GuildBannerCreatorPanelConfig(bool createGuildMode, std::shared_ptr<IGuildBannerLook> bannerLook,
                                std::function<void()> onClose)
      : BannerLook(std::move(bannerLook)), CreateGuildMode(createGuildMode), OnClose(std::move(onClose)) {}

  std::shared_ptr<IGuildBannerLook> BannerLook;  // may be null
  bool CreateGuildMode;
  std::function<void()> OnClose;  // may be empty
};

}  // namespace Zemlo
