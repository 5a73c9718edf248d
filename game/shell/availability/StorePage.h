#pragma once

namespace Zemlo {

// Opens the game's page in the platform's store. Does nothing on a platform without a store.
void OpenStorePage();

}  // namespace Zemlo
