/*
 * Checks how the memory cache counts bytes, evicts and forgets, mostly on a cache with a budget of
 * 4 megabytes and sprites of one megabyte each. An evicted asset is remembered weakly, so it can
 * be served for as long as someone else keeps it alive. The last test goes through the loader
 * instead, to see which budget it picks for a given device.
 */
#include "framework/assets/cache/AssetsCache.h"
#include "tests/framework/assets/AssetPipelineFixture.h"

namespace Halvik {
namespace {

struct AssetsCacheTest : AssetPipelineTest {
  // 512 x 512 pixels of 4 bytes are 1,048,576 bytes, so budgets and contents can be counted in
  // whole sprites.
  static std::shared_ptr<Sprite> Megabyte() { return SpriteOfSize(512, 512); }
  std::shared_ptr<Sprite> Cached(std::uint64_t id) {
    const auto handle = Cache.GetAssetHandle({id, "a.png"});
    return handle ? handle->GetAsset<Sprite>() : nullptr;
  }
  // Assets that are only weakly held are in brackets.
  std::string Content() const {
    std::string text;
    for (const CachedAsset& asset : Cache.GetAllCached()) text += asset.IsInCache ? asset.Id : "(" + asset.Id + ")";
    return text;
  }

  AssetsCache<Sprite, CachedSprite> Cache{4};
};

TEST_F(AssetsCacheTest, ShrinksToTheMostRecentlyUsedHalfWhenFull) {
  for (const std::uint64_t id : {1, 2, 3}) Cache.AddToCache(id, Megabyte());
  // The lookup counts as a use and moves 1 to the end, which gives the order 2, 3, 1.
  EXPECT_NE(Cached(1), nullptr);
  Frame();
  EXPECT_EQ(Content(), "231");
  // The fourth megabyte reaches the budget, and the cache shrinks to half of it. 2 and 3 were used
  // least recently and go; nobody else holds them, so they vanish entirely.
  Cache.AddToCache(4, Megabyte());
  EXPECT_EQ(Content(), "14");
  EXPECT_EQ(Cache.CurrentCacheSizeBytes(), 2 << 20);
}

TEST_F(AssetsCacheTest, ServesAnEvictedAssetWhileItIsAlive) {
  // 1024 x 1024 pixels take 4 megabytes and fill the budget alone. The sprite is accepted and
  // evicted at once, yet it is found until its last owner lets go.
  auto huge = SpriteOfSize(1024, 1024);
  EXPECT_TRUE(Cache.AddToCache(1, huge));
  EXPECT_EQ(Content(), "(1)");
  EXPECT_EQ(Cached(1), huge);
  Frame();
  huge = nullptr;
  EXPECT_EQ(Cached(1), nullptr);
}

TEST_F(AssetsCacheTest, KeepsTheFirstEntryOfAnIdAndRefusesOtherKinds) {
  const auto first = Megabyte();
  Cache.AddToCache(1, first);
  // True means that the id is cached, not that this sprite was stored: the first one stays.
  EXPECT_TRUE(Cache.AddToCache(1, Megabyte()));
  EXPECT_FALSE(Cache.AddToCache(0, first));
  EXPECT_FALSE(Cache.AddToCache(2, nullptr));
  EXPECT_FALSE(Cache.AddToCache(2, std::make_shared<Texture>(Picture(1, 1))));
  EXPECT_EQ(Content(), "1");
  EXPECT_EQ(Cached(1), first);
}

TEST_F(AssetsCacheTest, ServesATextureAsASpriteAndAsItself) {
  AssetsCache<Texture, CachedTexture2D> textures(4);
  const auto texture = std::make_shared<Texture>(Picture(6, 4), "sky");
  textures.AddToCache(1, texture);
  const auto handle = textures.GetAssetHandle({1, "sky.bundle"});
  EXPECT_EQ(handle->Source(), AssetSource::Cache);
  // The sprite is made from the cached texture and shares it as its page, so the picture is not
  // copied.
  EXPECT_EQ(handle->GetAsset<Sprite>()->Name(), "sky");
  EXPECT_EQ(handle->GetAsset<Sprite>()->Page(), texture);
  EXPECT_EQ(handle->GetAsset<Texture>(), texture);
}

TEST_F(AssetsCacheTest, ForgetsAReplacedVersionThatIsStillShown) {
  const auto old = Megabyte();
  Cache.AddToCache(1, old);
  const auto better = std::make_shared<AssetHandle>(nullptr, AssetInfo(1, "a.png"), nullptr);
  better->Release();
  // The old sprite is still alive, so the weak entry has to go as well. The second call returns
  // false because nothing is left to forget.
  EXPECT_TRUE(Cache.UpdateCache(*better));
  EXPECT_EQ(Cached(1), nullptr);
  EXPECT_FALSE(Cache.UpdateCache(*better));
}

TEST_F(AssetsCacheTest, TheBudgetFollowsTheDeviceMemory) {
  for (const auto& [memoryMB, keptMB] : {std::pair(6 * 1024, 5), std::pair(4 * 1024, 3)}) {
    DeviceInfo::SetPhysicalMemoryMB(memoryMB);
    // The restart comes after the memory is set, since each round needs a loader created for the
    // new size.
    StartPipeline("");
    for (std::uint64_t id = 1; id <= 5; ++id) Loader->AssetCaches.front()->AddToCache(id, Megabyte());
    // With 4 GB the result is that of a budget of 4: the fourth sprite shrinks the cache to 2, and
    // the fifth makes it 3. With 6 GB all five fit.
    EXPECT_EQ(Loader->AssetCaches.front()->CurrentCacheSizeBytes(), keptMB << 20);
  }
  // The memory size is static and would otherwise carry over into later tests.
  DeviceInfo::ResetRam();
}

}  // namespace
}  // namespace Halvik
