/*
 * Gives typed access to the product's own fields in the shared local data.
 */
#include "game/shell/settings/ProductLocalData.h"

#include "game/flow/GameServices.h"

namespace Zemlo {

ProductLocalDataManager* ZevovoVarizEzevOdavude::LocalData() {
  return dynamic_cast<ProductLocalDataManager*>(GameServices::LocalData());
}

}  // namespace Zemlo
