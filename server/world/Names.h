#pragma once

#include <string>

#include "server/base/Dice.h"

namespace Server {

struct PersonName {
  std::string Name, Country;
};
PersonName PickPerson(Dice& dice);
std::string PickGuild(std::size_t number);  // each number has its own name
std::string PickMotto(Dice& dice);

}  // namespace Server
