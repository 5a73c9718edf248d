/*
 * Holds the single instantiation of the templates declared extern in Json.h.
 */
#include "server/base/Json.h"

template class nlohmann::basic_json<>;
template class std::vector<nlohmann::json>;
template class std::map<std::string, nlohmann::json, std::less<>>;
