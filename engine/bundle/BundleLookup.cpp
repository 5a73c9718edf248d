/*
 * Resolves names against a bundle: the one written into a bound name, or else the current one.
 * BundleScope sets the current bundle and restores the outer one when it ends, so scopes nest and
 * must end in reverse order. Template lookups know only the current bundle.
 */
#include "engine/bundle/BundleLookup.h"

#include <utility>

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"
#include "engine/bundle/BundleContent.h"
#include "engine/ui/graphic/ParticleEffect.h"

namespace Engine {
namespace {

thread_local BundleContent* currentBundle = nullptr;

template <class TResult>
TResult FindInBundle(std::string_view name, TResult (BundleContent::*find)(std::string_view)) {
  // The owner is held during the call, so its content cannot be released midway. If it lacks the
  // name, the result is null, without a second try in the current bundle.
  if (const auto owner = BundleContent::TakeOwner(name)) return (*owner.*find)(name);
  return currentBundle == nullptr ? nullptr : (currentBundle->*find)(name);
}

}  // namespace

BundleScope::BundleScope(BundleContent* content) : _outer(std::exchange(currentBundle, content)) {}

BundleScope::~BundleScope() {
  currentBundle = _outer;
}

std::shared_ptr<Sprite> BundleLookup::FindSprite(std::string_view name) {
  return FindInBundle(name, &BundleContent::FindSprite);
}

std::shared_ptr<Texture> BundleLookup::FindTexture(std::string_view name) {
  return FindInBundle(name, &BundleContent::FindTexture);
}

std::shared_ptr<const AnimationController> BundleLookup::FindController(std::string_view name) {
  return FindInBundle(name, &BundleContent::FindController);
}

std::shared_ptr<ParticleSettings> BundleLookup::FindEffect(std::string_view name) {
  return FindInBundle(name, &BundleContent::FindEffect);
}

TemplateFile* BundleLookup::FindTemplateFile(std::string_view name) {
  return currentBundle == nullptr ? nullptr : currentBundle->FindTemplateFile(name);
}

SceneObject* BundleLookup::FindTemplate(std::string_view name) {
  return currentBundle == nullptr ? nullptr : currentBundle->FindTemplate(name);
}

std::string BundleLookup::Bind(const Type& type, std::string_view field, std::string text) {
  if (currentBundle == nullptr) return text;
  // The field and type are tested first, because the Find call also builds the content. Errors in
  // a clip or effect thus show up while the template is built.
  const bool isOwn = (field == "controller" && type.Is(Type::Of<Animator>()) && currentBundle->FindController(text)) ||
                     (field == "effect" && type.Is(Type::Of<ParticleEffect>()) && currentBundle->FindEffect(text));
  return isOwn ? currentBundle->BoundName(text) : text;
}

}  // namespace Engine
