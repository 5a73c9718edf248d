/*
 * Follows a handle through its life: it waits for a resource, tells its listeners, hands out
 * assets and releases the resource when the last count is given back. ScopedAssetHandle and
 * AssetDestroyGuard each hold a count on the shared handle, so the tests watch ReferenceCount and
 * the Releases counter together. Listeners registered before completion run in a later tick, which
 * is why a frame has to pass before their effects are checked.
 */
#include "engine/ui/graphic/Image.h"
#include "framework/assets/handles/AssetDestroyGuard.h"
#include "tests/framework/assets/AssetPipelineFixture.h"

namespace Halvik {
namespace {

struct CountingResource : AssetResourceObject {
  explicit CountingResource(AssetObject object = nullptr) : AssetResourceObject(std::move(object), nullptr) {}
  void Release() override { ++Releases; }
  int Releases = 0;
};

struct AssetHandleTest : AssetPipelineTest {
  std::shared_ptr<AssetHandle> NewHandle() {
    return std::make_shared<AssetHandle>(Core->Logger, AssetInfo(7, "icon.png"), &Holder);
  }
  static std::shared_ptr<CountingResource> TemplateResource() {
    // The prototype is created inactive, and the empty deleter below keeps the shared pointer from
    // deleting it.
    SceneObject& prototype = SceneObject::Create("Card", nullptr, false);
    prototype.AddComponent<Image>();
    return std::make_shared<CountingResource>(AssetObject(&prototype, [](Object*) {}));
  }

  // Has to come before Handle, whose initializer takes the address of Holder.
  SceneObject& Holder = SceneObject::Create("holder", nullptr, false);
  const std::shared_ptr<AssetHandle> Handle = NewHandle();
  const std::shared_ptr<CountingResource> Resource = std::make_shared<CountingResource>();
};

TEST(AssetInfoTest, DerivesTheTypeFromTheFileName) {
  // The type is what follows the last dot, in lower case; without a dot it is empty.
  EXPECT_TRUE(AssetInfo(1, "a.b_c.BUNDLE").IsEngineBundle());
  EXPECT_EQ(AssetInfo(1, "plain").Type, "");
  EXPECT_EQ(AssetInfo(1, "").Type, "");
  EXPECT_EQ(AssetInfo(5, "a.PNG").ToString(), "ID:5\nFileName:a.PNG\nType:png");
}

TEST_F(AssetHandleTest, CallsEarlyListenersInALaterTickAndLateOnesImmediately) {
  std::string calls;
  // This exception must not keep the next listener from running.
  Handle->OnCompleted([](AssetHandle&) { throw std::runtime_error("a broken view"); });
  Handle->OnCompleted([&](AssetHandle& handle) { calls += handle.IsCompleted() ? "early " : "too early "; });
  Handle->SetResource(Resource, AssetSource::Remote);
  // By now the handle is completed, so this listener runs inside the call, ahead of those that
  // wait for the tick.
  Handle->OnCompleted([&](AssetHandle&) { calls += "late "; });
  EXPECT_EQ(calls, "late ");
  Frame();
  Frame();
  EXPECT_EQ(calls, "late early ");
}

TEST_F(AssetHandleTest, KeepsTheFirstResource) {
  Handle->SetResource(Resource, AssetSource::Remote);
  Handle->SetResource(EmptyResource::Instance(), AssetSource::Remote);
  EXPECT_EQ(Handle->GetResource(), Resource);
  EXPECT_EQ(CountOf("cannot set resource more than once: ID:7", Logged()), 1);
}

TEST_F(AssetHandleTest, ReleasesTheResourceWithItsLastHolder) {
  Handle->SetResource(Resource, AssetSource::Remote);
  // A new handle already has a count of 1, which Adopt takes over. Share makes it 2, the move
  // changes nothing, and the assignment adds one and gives one back, so it stays 2.
  ScopedAssetHandle first = ScopedAssetHandle::Adopt(Handle);
  ScopedAssetHandle second = first.Share();
  ScopedAssetHandle moved = std::move(first);
  moved = second.Share();
  EXPECT_EQ(Handle->ReferenceCount(), 2);
  moved.Reset();
  // The second reset finds an empty holder and must not give back the count that belongs to
  // second.
  moved.Reset();
  EXPECT_EQ(Resource->Releases, 0);
  second = {};
  EXPECT_EQ(Resource->Releases, 1);
  // At zero the handle cannot be revived, and a further release does not push the count below
  // zero.
  EXPECT_FALSE(Handle->Retain());
  Handle->Release();
  EXPECT_EQ(Handle->ReferenceCount(), 0);
}

TEST_F(AssetHandleTest, ReleasesAResourceThatArrivesAfterAForcedRelease) {
  Handle->Retain();
  Handle->OnCompleted([](AssetHandle&) { ADD_FAILURE(); });
  // Drops both counts at once and leaves -1. A resource that comes later is released on arrival,
  // and no listener hears of it.
  Handle->ForceRelease();
  Handle->SetResource(Resource, AssetSource::Remote);
  Frame();
  EXPECT_EQ(Handle->ReferenceCount(), -1);
  EXPECT_EQ(Resource->Releases, 1);
  EXPECT_EQ(Handle->GetResource(), nullptr);
}

TEST_F(AssetHandleTest, DoesNotCallAHolderThatMovedOnToAnotherAsset) {
  ScopedAssetHandle keeper = ScopedAssetHandle::Adopt(Handle);
  ScopedAssetHandle reusedBefore = keeper.Share();
  ScopedAssetHandle reusedDuring = keeper.Share();
  int calls = 0;
  // Registered first, this listener runs before that of reusedDuring and empties the holder just
  // in time.
  keeper.OnCompleted([&](AssetHandle&) { reusedDuring.Reset(); });
  reusedBefore.OnCompleted([](AssetHandle&) { ADD_FAILURE(); });
  reusedDuring.OnCompleted([](AssetHandle&) { ADD_FAILURE(); });
  keeper.OnCompleted([&](AssetHandle&) { ++calls; });
  Handle->SetResource(Resource, AssetSource::Remote);
  // The handle is complete but the tick has not come yet, so the waiting listener of reusedBefore
  // has to be dropped.
  reusedBefore = ScopedAssetHandle::Adopt(NewHandle());
  Frame();
  EXPECT_EQ(calls, 1);
}

TEST_F(AssetHandleTest, CopiesATemplateOnceAndDestroysTheCopyOnRelease) {
  const auto resource = TemplateResource();
  Handle->SetResource(resource, AssetSource::Remote);
  EXPECT_TRUE(Handle->HasAsset<Image>());
  EXPECT_FALSE(Handle->HasAsset<Sprite>());
  // The first request makes the copy and lets go of the template. The later request for the Image
  // is answered from the same copy.
  const Ref<SceneObject> copy = Handle->GetAsset<SceneObject>();
  EXPECT_EQ(copy->Name(), "Card");
  EXPECT_EQ(copy->Parent(), &Holder);
  EXPECT_EQ(&Handle->GetAsset<Image>()->Host(), copy.Get());
  EXPECT_EQ(Handle->GetResource(), nullptr);
  EXPECT_EQ(resource->Releases, 1);
  Handle->Release();
  Frame();
  EXPECT_FALSE(copy);
}

TEST_F(AssetHandleTest, LeavesAMovedCopyToItsNewOwner) {
  Handle->SetResource(TemplateResource(), AssetSource::Remote);
  const Ref<SceneObject> copy = Handle->GetAsset<SceneObject>();
  // With a new parent the copy no longer belongs to the handle, so the release leaves it alone.
  copy->SetParent(&SceneObject::Create("view"));
  Handle->Release();
  Frame();
  EXPECT_TRUE(copy);
}

TEST_F(AssetHandleTest, ReturnsAllAssetsInTheirPositions) {
  const auto sprite = SpriteOfSize(1, 1);
  EXPECT_TRUE(Handle->GetAllAssets<Sprite>().IsRejected());
  const AssetObjects objects{std::make_shared<Texture>(Picture(1, 1)), sprite};
  Handle->SetResource(std::make_shared<AssetResourceObjects>(objects, nullptr), AssetSource::Remote);
  // The texture is no sprite, but its place is kept as null so that positions match those of the
  // objects. A single asset of the wrong type is rejected instead.
  EXPECT_EQ(Handle->GetAllAssets<Sprite>().Get(), (std::vector<std::shared_ptr<Sprite>>{nullptr, sprite}));

  const auto single = NewHandle();
  single->SetResource(std::make_shared<AssetResourceSprite>(sprite), AssetSource::Remote);
  EXPECT_EQ(single->GetAsset<Sprite>(), sprite);
  EXPECT_EQ(single->GetAllAssets<Sprite>().Get(), std::vector{sprite});
  EXPECT_TRUE(single->GetAllAssets<Texture>().IsRejected());
}

TEST_F(AssetHandleTest, TakesOverABetterVersionUnlessItFailedToLoad) {
  std::string calls;
  Handle->SetResource(Resource, AssetSource::Stream);
  Handle->OnUpdated([&](AssetHandle&) { calls += "updated "; });
  Handle->OnCacheUpdate([&](AssetHandle&) { calls += "cache "; });
  const auto update = [&](std::shared_ptr<IAssetResource> resource) {
    const auto better = NewHandle();
    better->SetResource(std::move(resource), AssetSource::Remote);
    // Uses up the count of the better handle whether or not its resource is taken.
    Handle->UpdateResource(*better);
    EXPECT_TRUE(better->IsReleased());
    Frame();
  };
  // The empty resource is the result of a failed load here, so the older one stays and no listener
  // is called.
  update(EmptyResource::Instance());
  EXPECT_EQ(Handle->GetResource(), Resource);
  EXPECT_EQ(calls, "");

  const auto better = std::make_shared<CountingResource>();
  update(better);
  EXPECT_EQ(Handle->GetResource(), better);
  EXPECT_EQ(Resource->Releases, 1);
  // The resource has passed to the other handle, so it is not released together with its first
  // one.
  EXPECT_EQ(better->Releases, 0);
  // The cache listener runs first although it was added second.
  EXPECT_EQ(calls, "cache updated ");
}

TEST_F(AssetHandleTest, ChangesOnlyToAnotherFileOfTheSameId) {
  Handle->ChangeAssetToLoad({7, "small.png"});
  // The id 8 differs from the handle's 7, so this change is ignored.
  Handle->ChangeAssetToLoad({8, "other.png"});
  EXPECT_EQ(Handle->Info().FileName, "small.png");
}

TEST_F(AssetHandleTest, AGuardReleasesOneCountWhenItsObjectIsDestroyed) {
  for (const bool isActive : {true, false}) {
    auto& guard = SceneObject::Create("view", nullptr, isActive).AddComponent<AssetDestroyGuard>();
    guard.SetHandle(ScopedAssetHandle::Retain(*Handle));
    // The guard gives back its first count when it gets the second, so the total is the handle's
    // own 1 plus 1. Each round ends at 1 again, which the next one relies on.
    guard.SetHandle(ScopedAssetHandle::Retain(*Handle));
    EXPECT_EQ(Handle->ReferenceCount(), 2);
    guard.Host().Destroy();
    Frame();
    EXPECT_EQ(Handle->ReferenceCount(), 1);
  }
}

}  // namespace
}  // namespace Halvik
