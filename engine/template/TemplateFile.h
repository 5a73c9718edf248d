#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include <pugixml.hpp>

#include "engine/base/Namespaces.h"

namespace Engine {

// The text of one template, and what was found wrong in it.
class TemplateFile {
 public:
  // `name` is what errors call it: "shop/ShopPanel.xml".
  TemplateFile(std::string name, std::string text);

  pugi::xml_node Root() const { return _document.document_element(); }
  bool IsCut() const { return _isCut; }  // it is no XML from some place on

  void Report(pugi::xml_node at, std::string_view message) { Report(at.name(), message); }
  void Report(pugi::xml_attribute at, std::string_view message) { Report(at.name(), message); }

  // New ones since the last call, by line: "shop/ShopPanel.xml:12: Image has no field "sprit" (sprite?)". Each is told
  // once, however often the template is used.
  std::vector<std::string> TakeErrors();

 private:
  void Report(const char* place, std::string_view message);
  std::size_t LineAt(std::size_t offset) const;

  std::string _name;
  std::string _text;
  std::string _parsed;  // the document's names point into it, which is how their places are known
  pugi::xml_document _document;
  bool _isCut = false;
  std::map<std::pair<std::size_t, std::string>, bool> _errors;  // line and message; whether it was taken
};

// " (sprite?)" when one of the names looks as if it was meant, else nothing.
std::string Suggest(std::string_view wrong, const std::vector<std::string_view>& names);

}  // namespace Engine
