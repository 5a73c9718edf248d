#pragma once

#include <map>
#include <string>

#include "server/net/Connection.h"

namespace Server {

using Form = std::map<std::string, std::string>;

// Both throw a Refusal if the result is not valid UTF-8.
std::string UrlDecode(std::string_view text);
Form ReadForm(const HttpRequest& request);

// Parses a multipart body. Each part named "files" is stored as "files/<its file name>".
Form ReadMultipartForm(const HttpRequest& request);

}  // namespace Server
