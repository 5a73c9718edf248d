/*
 * Registers commands that open the shop scrolled to one section. Each command binds its own
 * instance of OpenShop, so a further section needs only its element type and one more entry.
 */
#include "engine/base/Command.h"
#include "game/shell/contracts/configs/ShopPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

// The section is a template argument, which leaves a function without parameters to register as a
// command.
template <class TSection>
void OpenShop() {
  const auto config = std::make_shared<ShopPanelConfig>();
  config->SetScrollTo<TSection>();
  PanelsManager::Show(PanelType::Shop, config);
}

}  // namespace

COMMANDS_AS(ShopCommands, "shop.") {
  Command("open.scroll_to.featured", &OpenShop<ScrollToFeaturedOffersElement>, "opens the shop at the featured offers");
  Command("open.scroll_to.chests", &OpenShop<ScrollToChestsElement>, "opens the shop at the chests");
  Command("open.scroll_to.energy", &OpenShop<ScrollToEnergyElement>, "opens the shop at the energy");
  Command("open.scroll_to.gems", &OpenShop<ScrollToGemsElement>, "opens the shop at the gems");
  Command("open.scroll_to.special", &OpenShop<ScrollToSpecialElement>, "opens the shop at the special offers");
}

}  // namespace Zemlo
