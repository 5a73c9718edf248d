#include "demos/dormant/clicker/ClickerModel.h"
#include "demos/dormant/cooking/CookingModel.h"
#include "demos/dormant/homeroll/HomeRollModel.h"
#include "demos/dormant/levelunlock/LevelUnlockModel.h"
#include "engine/base/Type.h"
#include "product/model/VavuviZorezArivira.h"

namespace Wavecrest {

// The product's data with the contracts of each dormant module on top. A module needs those of the modules to its
// right.
using DormantGameplayModel =
    HomeRollGameplay<CookingGameplay<ClickerGameplay<LevelUnlockGameplay<VododiDorurodiZozod>>>>;
using DormantStaticModel = HomeRollStatic<CookingStatic<ClickerStatic<LevelUnlockStatic<DoveruRevideRovuv>>>>;

class DormantModelAdapter : public FerrowModelAdapter<DormantGameplayModel, DormantStaticModel> {};

TYPE(DormantModelAdapter, ModelAdapter) {}

}  // namespace Wavecrest
