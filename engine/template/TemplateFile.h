#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include <pugixml.hpp>

#include "engine/base/Namespaces.h"

namespace Engine {

// The parsed source of one template, and its errors.
class TemplateFile {
 public:
  // `name` identifies the file in errors, e.g. "shop/ShopPanel.xml".
  TemplateFile(std::string name, std::string text);

  pugi::xml_node Root() const { return _document.document_element(); }
  bool HasSyntaxError() const { return _hasSyntaxError; }  // parsing stopped at an XML syntax error

  // Reports an error unless the outermost element is a template of this name.
  void CheckRoot(std::string_view name);

  void Report(pugi::xml_node at, std::string_view message) { Report(at.name(), message); }
  void Report(pugi::xml_attribute at, std::string_view message) { Report(at.name(), message); }

  bool HasErrors() const { return !_errors.empty(); }
  // Returns the errors since the last call, sorted by line: "shop/ShopPanel.xml:12: Image has no field "sprit"
  // (sprite?)". Each error is returned only once.
  std::vector<std::string> TakeErrors();

 private:
  void Report(const char* place, std::string_view message);
  std::size_t LineAt(std::size_t offset) const;

  std::string _name;
  std::string _text;
  std::string _parsed;  // parsed in place, so name pointers give source offsets
  pugi::xml_document _document;
  bool _hasSyntaxError = false;
  std::map<std::pair<std::size_t, std::string>, bool> _errors;  // (line, message) -> already returned
};

}  // namespace Engine
