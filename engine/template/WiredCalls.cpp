/*
 * Splits the text of an event attribute into calls and each call into target, handler and optional
 * argument. The results are views into the given text, which must outlive them.
 */
#include "engine/template/WiredCalls.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace Engine {
namespace {

std::string_view Trim(std::string_view text) {
  // For blank text the start is capped at the size, and npos + 1 wraps to 0 below, which gives an
  // empty view.
  const std::size_t start = std::min(text.find_first_not_of(" \t\n"), text.size());
  text.remove_prefix(start);
  return text.substr(0, text.find_last_not_of(" \t\n") + 1);
}

// A call ends at the first ";" outside parentheses.
std::size_t EndOfCall(std::string_view text) {
  int depth = 0;
  for (std::size_t index = 0; index < text.size(); ++index) {
    if (text[index] == '(') ++depth;
    if (text[index] == ')') --depth;
    if (text[index] == ';' && depth <= 0) return index;
  }
  return text.size();
}

WiredCall ParseCall(std::string_view text) {
  const std::size_t open = std::min(text.find('('), text.size());
  // Only the part before the parenthesis is searched, so an argument may contain dots.
  const std::size_t dot = text.substr(0, open).rfind('.');
  const bool isClosed = open == text.size() || text.back() == ')';
  if (dot == std::string_view::npos || dot == 0 || dot + 1 == open || !isClosed) {
    throw std::runtime_error("\"" + std::string(text) +
                             "\" is not a call of the form ^.Handler or #id.Handler(argument)");
  }
  WiredCall call{.Target = text.substr(0, dot), .Handler = text.substr(dot + 1, open - dot - 1)};
  // In "^.Choose(3)" the parenthesis is at 8 and the size is 11, so one character is taken from 9.
  // "()" gives an empty argument, not an absent one.
  if (open < text.size()) call.Argument = text.substr(open + 1, text.size() - open - 2);
  return call;
}

}  // namespace

std::vector<WiredCall> ParseWiredCalls(std::string_view text) {
  std::vector<WiredCall> calls;
  while (!text.empty()) {
    const std::size_t end = EndOfCall(text);
    if (const std::string_view call = Trim(text.substr(0, end)); !call.empty()) calls.push_back(ParseCall(call));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return calls;
}

}  // namespace Engine
