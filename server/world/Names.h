#pragma once

#include <string>

#include "server/base/Random.h"

namespace Server {

struct PersonName {
  std::string Name, Country;
};
PersonName PickPerson(Random& random);
std::string PickGuild(std::size_t number);  // each number has its own name
std::string PickMotto(Random& random);

}  // namespace Server
