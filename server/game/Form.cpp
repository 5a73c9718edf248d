/*
 * Decodes HTTP request bodies into maps from field name to value. URL-encoded bodies are split
 * into fields first and decoded afterwards, so an encoded '&' or '=' stays part of its value.
 * Multipart bodies are cut at their boundary marks and their values kept as raw bytes, without a
 * UTF-8 check.
 */
#include "server/game/Form.h"

#include "server/base/Text.h"
#include "server/game/Game.h"

namespace Server {

std::string UrlDecode(std::string_view text) {
  std::string plain;
  for (std::size_t at = 0; at < text.size(); ++at) {
    // Two characters must follow the percent sign: "%41" becomes "A", while a trailing "%4" is
    // copied as it stands.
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
    // A field without '=' gets an empty value. For "flag", equals is 4 and the value starts at
    // min(5, 4) = 4, which keeps substr within range. A repeated name keeps its last value.
    auto equals = std::min(field.find('='), field.size());
    form[UrlDecode(field.substr(0, equals))] =
        UrlDecode(std::string_view(field).substr(std::min(equals + 1, field.size())));
  }
  return form;
}

Form ReadMultipartForm(const HttpRequest& request) {
  auto mark = request.ContentType.find("boundary=");
  if (mark == std::string::npos) return {};
  std::string boundary = request.ContentType.substr(mark + 9);
  std::erase(boundary, '"');
  boundary = "--" + boundary.substr(0, boundary.find(';'));
  Form fields;
  std::string_view body = request.Body;
  // A part is the text between two neighbouring marks. The mark that ends one part begins the
  // next, and text after the last mark is ignored.
  for (auto at = body.find(boundary); at != body.npos;) {
    at += boundary.size();
    auto next = body.find(boundary, at);
    if (next == body.npos) break;
    auto part = body.substr(at, next - at);
    auto name = part.find("name=\""), content = part.find("\r\n\r\n");
    // The 6 is the blank line's 4 bytes plus the closing CRLF, and the size test keeps the
    // subtraction below from wrapping. With content at 50 and a part of 60 bytes, the value is the
    // 4 bytes from 54.
    if (name != part.npos && content != part.npos && name < content && part.size() >= content + 6) {
      const auto quoted = [&](std::size_t start) {
        return std::string(part.substr(start, part.find('"', start) - start));
      };
      std::string key = quoted(name + 6);
      // A file name counts only if it stands in the part's headers, not in its content.
      if (const auto file = part.find("filename=\""); key == "files" && file < content) key += "/" + quoted(file + 10);
      fields[key] = part.substr(content + 4, part.size() - content - 6);  // without the CRLF before the next boundary
    }
    at = next;
  }
  return fields;
}

}  // namespace Server
