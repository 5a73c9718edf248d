#include "server/game/Form.h"

#include "server/base/Text.h"
#include "server/game/Game.h"

namespace Server {

std::string UrlDecode(std::string_view text) {
  std::string plain;
  for (std::size_t at = 0; at < text.size(); ++at) {
    if (text[at] == '%' && at + 2 < text.size()) {
      plain += static_cast<char>(std::strtol(std::string(text.substr(at + 1, 2)).c_str(), nullptr, 16));
      at += 2;
    } else {
      plain += text[at] == '+' ? ' ' : text[at];
    }
  }
  if (!IsValidUtf8(plain)) throw Refusal("The form is not valid UTF-8");  // it could not be saved as JSON
  return plain;
}

Form ReadForm(const HttpRequest& request) {
  Form form;
  for (const auto& field : Split(request.Body, '&')) {
    auto equals = std::min(field.find('='), field.size());
    form[UrlDecode(field.substr(0, equals))] =
        UrlDecode(std::string_view(field).substr(std::min(equals + 1, field.size())));
  }
  return form;
}

}  // namespace Server
