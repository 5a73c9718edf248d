/*
 * Maps a component class and field name to a function that checks whether the named content
 * exists, so that a wrong name is found by a check and not only when the content is first needed.
 * Lookup walks a constant table. The checks ask the theme, load resources, bind clips or question
 * the component, and report by throwing.
 */
#include "engine/template/ContentCheck.h"

#include <stdexcept>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/animation/BoundClip.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "engine/bundle/BundleLookup.h"
#include "engine/controls/Button.h"
#include "engine/sound/AudioEmitter.h"
#include "engine/ui/Theme.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/graphic/ParticleEffect.h"

namespace Engine {
namespace {

void Require(bool isThere, std::string_view kind, std::string_view name) {
  if (!isThere) throw std::runtime_error("there is no " + std::string(kind) + " \"" + std::string(name) + "\"");
}

void CheckStyle(Component&, std::string_view name) {
  Require(Theme::HasStyle(name), "text style", name);
}

void CheckFont(Component&, std::string_view name) {
  Require(Theme::HasFont(name), "font", name);
}

void CheckEffect(Component&, std::string_view name) {
  // A bundled effect is enough; only otherwise is the name tried as a resource, so "spark" is
  // loaded from "effects/spark". An empty name passes.
  if (BundleLookup::FindEffect(name)) return;
  Require(name.empty() || Resources::Load<ParticleSettings>("effects/" + std::string(name)), "effect", name);
}

// Events from banks that are loaded later cannot be checked; templates refer to those by hex id.
void CheckSound(Component&, std::string_view name) {
  Require(!AudioEventId::Of(name) || AudioRuntime::Find(name), "sound", name);
}

void CheckController(Component& animator, std::string_view name) {
  if (name.empty()) return;
  const auto controller = AnimationController::Load(std::string(name));
  Require(controller != nullptr, "usable controller", name);
  for (const auto& [clipName, clip] : controller->Clips) {
    // Binding to the actual host finds clips that load but do not fit this object. Only the first
    // error is thrown.
    const BoundClip bound(animator.Host(), clip, clipName);
    if (!bound.Errors.empty()) throw std::runtime_error(bound.Errors.front());
  }
}

void CheckTween(Component& tween, std::string_view) {
  // The cast relies on the table, which pairs this check only with TweenAnimation fields.
  static_cast<TweenAnimation&>(tween).Check();
}

constexpr struct {
  const Type& (*Class)();
  std::string_view Field;
  ContentCheck Check;
} Checks[] = {
    {Type::Of<Label>, "style", CheckStyle},
    {Type::Of<Label>, "font", CheckFont},
    {Type::Of<ParticleEffect>, "effect", CheckEffect},
    {Type::Of<AudioEmitter>, "event", CheckSound},
    {Type::Of<Button>, "clickSound", CheckSound},
    {Type::Of<Animator>, "controller", CheckController},
    {Type::Of<TweenAnimation>, "field", CheckTween},
    {Type::Of<TweenAnimation>, "ease", CheckTween},
};

}  // namespace

ContentCheck FindContentCheck(const Type& type, std::string_view field) {
  for (const auto& entry : Checks) {
    // The class is compared with Is(), so that subclasses get the checks of their base.
    if (entry.Field == field && type.Is(entry.Class())) return entry.Check;
  }
  return nullptr;
}

}  // namespace Engine
