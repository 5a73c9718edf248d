/*
 * Gives the platform sign-in a storage that looks up the local data on each call, so the storage
 * itself keeps no state.
 */
#include "engine/base/Type.h"
#include "engine/scene/Component.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "services/accounts/social/SocialLoginManager.h"

namespace Zemlo {

// Creates the platform sign-in, which keeps its user in the game's local data.
class SocialLoginInitializer : public Component {
  struct Storage final : ISocialLoginStorage {
    LocalDataSetting<std::string>* SocialLoginUserId() override {
      return GameServices::LocalData()->SocialLoginUserId.get();
    }
    LocalDataSetting<std::string>* SocialLoginUserName() override {
      return GameServices::LocalData()->SocialLoginUserName.get();
    }
  };

  // The Halvik qualifier is needed because the plain name means this class here.
  void Awake() override { Halvik::SocialLoginInitializer::Create(std::make_shared<Storage>(), false); }
};

TYPE(SocialLoginInitializer, Component) {}

}  // namespace Zemlo
