/*
 * Binds the keys "joining_token" and "ycoins" to the record's fields and registers the record as
 * "yurt".
 */
#include "services/yurt/model/YurtRootData.h"

#include "framework/data/RootMembers.h"
#include "framework/data/SecretText.h"

namespace Halvik {

TYPE(YurtRootData, Bridge) {
  Member("joining_token", &YurtRootData::GameAccountToken).Read<SecretText>();
  Member("ycoins", &YurtRootData::Coins);
}

static const Data::RootMember<YurtRootData> yurtRootMember("yurt");

}  // namespace Halvik
