/*
 * Registers the module's enums and data objects, and ties the short keys of the data to their
 * fields. The keys must match the data exactly, while a field can be renamed in the code as long
 * as its line here follows. A field without a line, such as Index of the multiplier setting, is
 * not filled through this table and has to be set by code.
 */
#include "engine/base/Enum.h"
#include "engine/base/Type.h"
#include "framework/data/BoolConverter.h"
#include "parts/dormant/homeroll/HomeRollPanelType.h"
#include "parts/dormant/homeroll/model/HomeMove.h"
#include "parts/dormant/homeroll/model/HomeRollSettings.h"
#include "parts/dormant/homeroll/model/Raid.h"
#include "parts/dormant/homeroll/model/Sabotage.h"

namespace Parts {

// HomeRollButton lists these names as the results that can be forced, so a new result must be
// added here to be offered there.
ENUM(HomeRollResult, Unknown, SoftCurrency, Sabotage, PickyClient, Attack, Shield, Energy, Gift, FarmRobbery, Raid)
    .UnknownIsZero();
ENUM(HomeRollPanelType, Unknown, Sabotage, PickyClient, PickyClientResult, Raid, RaidWin, RaidLose);

TYPE(HomeMove, Bridge) {
  Member("type", &HomeMove::Type);
  Member("slots", &HomeMove::Slots);
  Member("val", &HomeMove::Value);
}

TYPE(RaidData, Bridge) {
  Member("pl", &RaidData::PlayerId);
  Member("sc_max", &RaidData::SoftCurrencyMax);
  Member("mul", &RaidData::Multiplier);
  Member("grid", &RaidData::Gird);
}
TYPE(RaidResult, Bridge) {
  Member("slot_no", &RaidResult::SlotId);
  Member("pl", &RaidResult::PlayerId);
  Member("is_bomb", &RaidResult::IsBomb).Read<BoolConverter>();
  Member("is_key", &RaidResult::IsKey).Read<BoolConverter>();
  Member("sc_bon", &RaidResult::SoftCurrencyBonus);
}

TYPE(SabotageData, Bridge) {
  Member("pl", &SabotageData::PlayerId);
  Member("exp", &SabotageData::Expired);
  Member("mul", &SabotageData::Multiplier);
  Member("prot", &SabotageData::ProtectionTimestamp);
  Member("repair", &SabotageData::RepairsCost);
}
TYPE(SabotageResult, Bridge) {
  Member("pl", &SabotageResult::PlayerId);
  Member("block", &SabotageResult::Block).Read<BoolConverter>();
  Member("sh", &SabotageResult::ShieldsLeft);
  Member("sc_stolen", &SabotageResult::SoftCurrencyStolen);
}

TYPE(HomeRollMultiplierRequiredEnergySetting, Bridge) {
  // Fields are read by their place, so the order of the lines below counts: [5,50] gives
  // Multiplier 5 and RequiredEnergy 50.
  ByPosition();
  Member("multiplier", &HomeRollMultiplierRequiredEnergySetting::Multiplier);
  Member("requiredEnergy", &HomeRollMultiplierRequiredEnergySetting::RequiredEnergy);
}

}  // namespace Parts
