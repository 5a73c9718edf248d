#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"

namespace Engine {

class BundleContent;

// Refers to a bundle's content: weakly in a prototype, which the content owns, and strongly in every copy.
class BundleReference {
 public:
  BundleReference() = default;
  BundleReference(const BundleReference& other) { *this = other; }
  BundleReference& operator=(const BundleReference& other) {
    _held = other._content.lock();
    _content = _held;
    return *this;
  }

  void Watch(std::weak_ptr<BundleContent> content) { _content = std::move(content); }

 private:
  std::weak_ptr<BundleContent> _content;
  std::shared_ptr<BundleContent> _held;
};

// A reference has no text form; templates cannot set it.
inline bool ParseText(std::string_view, BundleReference&) {
  return false;
}
inline std::string WriteText(const BundleReference&) {
  return {};
}

// Added to the root of every template in a bundle, so that a clone keeps the clips, effects and other templates of its
// bundle alive.
class BundleLink : public Component {
 public:
  BundleReference Content;
};

}  // namespace Engine
