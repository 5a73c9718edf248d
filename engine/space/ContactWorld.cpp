/*
 * Uses Bullet to find touching colliders and turns the result into enter and exit events. Add
 * wraps a collider in a Solid that Bullet knows. Update moves the solids to their colliders'
 * current places, gathers contacts from overlap and from sweeps, and compares them with those of
 * the last update. Events are raised only after the new set is stored, from local lists, because
 * listeners may add or remove colliders. Ids rise in the order of adding, which makes the order of
 * events repeatable.
 */
#include "engine/space/ContactWorld.h"

#include <algorithm>
#include <map>
#include <unordered_map>

#include <btBulletCollisionCommon.h>

#include "engine/space/Collider.h"
#include "engine/space/SpaceTransform.h"

namespace Engine {

namespace {

btVector3 ToBullet(Vector3 point) {
  return {point.X, point.Y, point.Z};
}

// Bullet's object points back to its Solid, so a Solid must keep its address. That is why the map
// holds it by unique_ptr.
struct Solid {
  std::uint64_t Id = 0;
  Ref<Collider> Owner;
  std::unique_ptr<btConvexShape> Shape;
  std::unique_ptr<btCollisionObject> Object;
  Vector3 HalfSize;
  btTransform Before;  // at the last update
  bool IsNew = true;
};

Solid& SolidOf(const btCollisionObject& object) {
  return *static_cast<Solid*>(object.getUserPointer());
}

// One direction is enough, whereas Bullet's default filter demands both. A solid with mask 0 is
// still compared with one whose mask contains its layer.
bool MayTouch(const btBroadphaseProxy& a, const btBroadphaseProxy& b) {
  return (a.m_collisionFilterMask & b.m_collisionFilterGroup) != 0 ||
         (b.m_collisionFilterMask & a.m_collisionFilterGroup) != 0;
}

// Bullet prepares room for this many pairs at once, and allocates more when they are needed. Its own number takes
// several megabytes, which delays the start of a game by a frame.
btDefaultCollisionConstructionInfo WithRoomFor(int pairs) {
  btDefaultCollisionConstructionInfo info;
  info.m_defaultMaxPersistentManifoldPoolSize = pairs;
  info.m_defaultMaxCollisionAlgorithmPoolSize = pairs;
  return info;
}

struct LayerFilter : btOverlapFilterCallback {
  bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override { return MayTouch(*a, *b); }
};

// Collects everything that a solid touches on its way.
struct Sweep : btCollisionWorld::ConvexResultCallback {
  const Solid* Moved = nullptr;
  std::vector<std::pair<const Solid*, float>> Hits;  // with the share of the way

  bool needsCollision(btBroadphaseProxy* other) const override {
    // The sweep starts inside the solid's own shape, so it has to be left out or it would hit
    // itself.
    const btBroadphaseProxy* own = Moved->Object->getBroadphaseHandle();
    return other != own && MayTouch(*own, *other);
  }
  btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool /*isNormalInWorldSpace*/) override {
    Hits.emplace_back(&SolidOf(*result.m_hitCollisionObject), result.m_hitFraction);
    return 1;  // keeps looking for later hits
  }
};

}  // namespace

// World refers to the dispatcher, broadphase and configuration, so they are declared before it and
// destroyed after it.
struct ContactWorld::State {
  using Pair = std::pair<std::uint64_t, std::uint64_t>;  // the lower id first
  struct Contact {
    Ref<Collider> First;
    Ref<Collider> Second;
    float MadeAt = 1;  // share of the step
    // Whether each side received Entered. Only then does it receive Exited.
    bool IsFirstTold = false;
    bool IsSecondTold = false;
  };
  using Contacts = std::map<Pair, Contact>;

  btDefaultCollisionConfiguration Configuration{WithRoomFor(128)};
  btCollisionDispatcher Dispatcher{&Configuration};
  btDbvtBroadphase Broadphase;
  btCollisionWorld World{&Dispatcher, &Broadphase, &Configuration};
  LayerFilter Filter;

  std::map<std::uint64_t, std::unique_ptr<Solid>> Solids;
  std::unordered_map<const Collider*, std::uint64_t> Ids;
  std::uint64_t LastId = 0;
  Contacts Touching;

  State() { Broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&Filter); }
  ~State() {
    // Solids is destroyed before World, which would be left with pointers to freed objects.
    for (const auto& [id, solid] : Solids) World.removeCollisionObject(solid->Object.get());
  }

  static void Place(Solid& solid);
  static void Note(Contacts& contacts, const Solid& a, const Solid& b, float madeAt);
  static bool Tell(const Ref<Collider>& collider, const Ref<Collider>& other);
  void AddTouching(Contacts& contacts);
  void AddSwept(Contacts& contacts, const Solid& solid);
};

ContactWorld::ContactWorld() : _state(std::make_unique<State>()) {}
// Defined here because unique_ptr needs the complete State to delete it.
ContactWorld::~ContactWorld() = default;

void ContactWorld::Add(Collider& collider) {
  auto solid = std::make_unique<Solid>();
  solid->Id = ++_state->LastId;
  solid->Owner = &collider;
  if (dynamic_cast<const SphereCollider*>(&collider) != nullptr) {
    // Shapes are made with radius or half size 1, so that Place can use the half size directly as
    // their scale.
    solid->Shape = std::make_unique<btSphereShape>(1);
  } else {
    solid->Shape = std::make_unique<btBoxShape>(btVector3(1, 1, 1));
  }
  solid->Object = std::make_unique<btCollisionObject>();
  solid->Object->setCollisionShape(solid->Shape.get());
  solid->Object->setUserPointer(solid.get());
  // Bullet computes the bounds of an object when it is added, so it must have its place and size
  // by then.
  State::Place(*solid);
  // Each layer becomes one bit. The shift is unsigned because layer 31 uses the top bit.
  _state->World.addCollisionObject(solid->Object.get(), static_cast<int>(1u << collider.Layer()),
                                   static_cast<int>(collider.Mask()));
  _state->Ids[&collider] = solid->Id;
  _state->Solids.emplace(solid->Id, std::move(solid));
}

void ContactWorld::Remove(Collider& collider) {
  const auto id = _state->Ids.find(&collider);
  if (id == _state->Ids.end()) return;
  const auto solid = _state->Solids.find(id->second);
  // Bullet holds a plain pointer, so it lets go before the solid is destroyed. Touching is left
  // alone, and the next update reports the ends from it.
  _state->World.removeCollisionObject(solid->second->Object.get());
  _state->Solids.erase(solid);
  _state->Ids.erase(id);
}

void ContactWorld::State::Place(Solid& solid) {
  const Vector3 halfSize = solid.Owner->HalfSize();
  // IsNew forces the first scaling, even if the half size equals the initial value of the field.
  if (solid.IsNew || halfSize != solid.HalfSize) {
    solid.HalfSize = halfSize;
    solid.Shape->setLocalScaling(ToBullet(halfSize));
  }
  const SpaceTransform* transform = solid.Owner->Transform();
  const Quaternion turn = transform == nullptr ? Quaternion() : transform->WorldRotation();
  const btTransform now(btQuaternion(turn.X, turn.Y, turn.Z, turn.W), ToBullet(solid.Owner->Center()));
  // A new solid starts where it is, or its first sweep would run from a place it never had.
  solid.Before = solid.IsNew ? now : solid.Object->getWorldTransform();
  solid.Object->setWorldTransform(now);
  solid.IsNew = false;
}

void ContactWorld::State::Note(Contacts& contacts, const Solid& a, const Solid& b, float madeAt) {
  const Solid& first = a.Id < b.Id ? a : b;
  const Solid& second = a.Id < b.Id ? b : a;
  const auto [contact, isNew] = contacts.try_emplace({first.Id, second.Id}, Contact{first.Owner, second.Owner, madeAt});
  // The earliest time wins: a contact found by overlap at 1 and by a sweep at 0.3 is kept once,
  // with 0.3.
  if (!isNew) contact->second.MadeAt = std::min(contact->second.MadeAt, madeAt);
}

void ContactWorld::State::AddTouching(Contacts& contacts) {
  // Bullet keeps a manifold for solids that are merely close, so its points decide.
  for (int i = 0; i < Dispatcher.getNumManifolds(); ++i) {
    const btPersistentManifold& manifold = *Dispatcher.getManifoldByIndexInternal(i);
    for (int point = 0; point < manifold.getNumContacts(); ++point) {
      if (manifold.getContactPoint(point).getDistance() > 0) continue;  // near, but apart
      // Overlap is seen only at the end of the step, hence 1. One point is enough for the pair.
      Note(contacts, SolidOf(*manifold.getBody0()), SolidOf(*manifold.getBody1()), 1);
      break;
    }
  }
}

void ContactWorld::State::AddSwept(Contacts& contacts, const Solid& solid) {
  const btTransform& now = solid.Object->getWorldTransform();
  if (!solid.Owner->IsSwept() || now.getOrigin() == solid.Before.getOrigin()) return;
  Sweep sweep;
  sweep.Moved = &solid;
  // The other solids are tested where they are now, not along their own ways.
  World.convexSweepTest(solid.Shape.get(), solid.Before, now, sweep);
  for (const auto& [other, madeAt] : sweep.Hits) Note(contacts, solid, *other, madeAt);
}

void ContactWorld::Update() {
  for (const auto& [id, solid] : _state->Solids) State::Place(*solid);
  _state->World.performDiscreteCollisionDetection();
  State::Contacts now;
  _state->AddTouching(now);
  for (const auto& [id, solid] : _state->Solids) _state->AddSwept(now, *solid);

  State::Contacts ended = std::exchange(_state->Touching, {});
  std::vector<std::pair<float, State::Pair>> begun;
  for (auto& [pair, contact] : now) {
    if (const auto known = ended.find(pair); known != ended.end()) {
      // Takes over who was told, which the new entry does not know. What then remains in `ended`
      // no longer touches.
      contact = known->second;
      ended.erase(known);
    } else {
      begun.emplace_back(contact.MadeAt, pair);
    }
  }
  // Sorts by time, then by ids: 0.5 for (1, 4), 0.2 for (2, 3) and 0.5 for (1, 2) are told as (2,
  // 3), (1, 2), (1, 4).
  std::ranges::sort(begun);
  _state->Touching = std::move(now);

  for (const auto& [pair, contact] : ended) {
    // The receiver must still exist, but the other may be null by now.
    if (contact.IsFirstTold && contact.First) contact.First->Exited.Invoke(contact.Second);
    if (contact.IsSecondTold && contact.Second) contact.Second->Exited.Invoke(contact.First);
  }
  for (const auto& [madeAt, pair] : begun) {
    State::Contact& contact = _state->Touching[pair];
    contact.IsFirstTold = State::Tell(contact.First, contact.Second);
    contact.IsSecondTold = State::Tell(contact.Second, contact.First);
  }
}

// Does nothing if an earlier listener has removed one of them.
bool ContactWorld::State::Tell(const Ref<Collider>& collider, const Ref<Collider>& other) {
  // Each side is judged by its own mask, so one may be told and the other not. False also means
  // that this side will get no Exited.
  if (!collider || !other || !collider->IsRunning() || !other->IsRunning() || !collider->Meets(*other)) return false;
  collider->Entered.Invoke(other);
  return true;
}

}  // namespace Engine
