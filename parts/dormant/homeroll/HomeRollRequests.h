/*
 * Defines the requests of the home roll, each of which fills in its own fields in the constructor.
 */
#pragma once

#include <cstdint>
#include <string_view>

#include "framework/net/NetworkMessage.h"

namespace Parts {

class CookingHomeRollMessage : public LoggedMessage {
 public:
  // `forceMove` is the name of a result, for development servers.
  CookingHomeRollMessage(std::int32_t multiplier, bool isAuto, std::string_view forceMove)
      : LoggedMessage("cooking/homeroll") {
    Add("multiplier", multiplier);
    AddFlag("isAuto", isAuto);
    // An empty name leaves the field out, so an ordinary roll does not mention a forced result.
    AddIfNotEmpty("dev_force_move", forceMove);
  }
};

class ExecuteSabotageMessage : public LoggedMessage {
 public:
  explicit ExecuteSabotageMessage(std::int32_t targetNumber) : LoggedMessage("cooking/executesabotage") {
    Add("target_no", targetNumber);
    IsBlocking = true;
  }
};

class RepairSabotageMessage : public LoggedMessage {
 public:
  // Elements are numbered from 1, so an index into an array needs 1 added before it is passed
  // here.
  explicit RepairSabotageMessage(std::int32_t elementNumber) : LoggedMessage("cooking/repairsabotage") {
    Add("no", elementNumber);
    IsBlocking = true;
  }
};

class ExecuteRaidMessage : public LoggedMessage {
 public:
  // Cells are numbered from 1 as well: the first cell is 1, not 0.
  explicit ExecuteRaidMessage(std::int32_t fieldNumber) : LoggedMessage("cooking/executeraid") {
    Add("field_no", fieldNumber);
    IsBlocking = true;
  }
};

class PickyClientMiniGameBeginMessage : public LoggedMessage {
 public:
  explicit PickyClientMiniGameBeginMessage(std::int32_t pickyNumber) : LoggedMessage("cooking/minigamebegin") {
    Add("picky_no", pickyNumber);
  }
};

}  // namespace Parts
