#pragma once

#include <string>

#include "server/base/Random.h"

namespace Server {

struct PersonName {
  std::string Name, Country;
};
PersonName PickPerson(Random& random);
std::string PickGuildName(std::size_t number);  // a distinct name for each number
std::string PickMotto(Random& random);

}  // namespace Server
