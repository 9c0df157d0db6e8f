/*
 * Checks which assets the cache requests, how it reports the outcome, and what its lookups do with
 * a missing name or a wrong class. The fixture writes three resources, starts a scene and creates
 * the cache. Load turns the callbacks of a request into text in steps_. The assets arrive while
 * frames run, so a test calls Load, then RunFrames, and then looks at steps_ or into the cache.
 */
#include "framework/persistence/assets/asset_cache.h"

#include <string>
#include <vector>

#include "engine/scene/transform.h"
#include "framework/kernel/scene_manager.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold::AssetManagement {
namespace AssetCacheTests {

using Steps = std::vector<std::string>;

class AssetCacheTest : public tests::ManagerFixture {
 protected:
  AssetCacheTest() {
    WriteData("resources/Text.txt", "Hello");
    WriteData("resources/More.txt", "More");
    WriteData("resources/Gate.json", R"({ "object": { "name": "Gate" } })");
    StartScene<SceneManager, AssetManager>();
    cache_ = AssetCache::Create(*initialiser_);
  }

  // Adds each callback to steps_, such as "loaded Gate Text".
  AssetManager::Handle Load(const std::vector<std::string>& names) {
    AssetNameGathering gathering;
    for (const std::string& name : names) {
      gathering.Add(name);
    }
    DefaultAsynchronousOperation<AssetsByName> callbacks([this](const AssetsByName& assets) {
      // The names follow the order of the map, not of the request. "Text" before "Gate" still
      // gives "loaded Gate Text".
      std::string step = "loaded";
      for (const auto& [name, asset] : assets) {
        step += " " + name;
      }
      steps_.push_back(step);
    });
    callbacks.failedAction.Add([this](const auto&) { steps_.push_back("failed"); });
    callbacks.cancelAction.Add([this] { steps_.push_back("cancelled"); });
    return cache_->LoadAssets(gathering, callbacks);
  }

  engine::Ref<AssetCache> cache_;
  Steps steps_;
};

TEST_F(AssetCacheTest, DeliversAllLoadedAssetsTogether) {
  const std::string missing = "Gone";
  // The empty name and the second "Text" leave no step. Of five names, one fails and two arrive
  // together in a single call, after the failure.
  Load({"Text", "", missing, "Text", "Gate"});
  RunFrames(3);
  EXPECT_EQ(steps_, (Steps{"failed", "loaded Gate Text"}));
  EXPECT_FALSE(cache_->Contains(missing));
}

TEST_F(AssetCacheTest, LoadsOnlyAssetsThatAreNotCachedYet) {
  Load({"Text"});
  RunFrames(3);
  steps_.clear();
  Load({"Text", "More"});
  RunFrames(3);
  EXPECT_EQ(steps_, Steps{"loaded More"});
  EXPECT_THROW(Load({"Text", "More"}), engine::InvalidOperationError) << "Nothing is left to load.";
}

TEST_F(AssetCacheTest, FindsAssetsByNameAndClass) {
  // "Gate" is a scene object.
  Load({"Text", "Gate"});
  RunFrames(3);
  EXPECT_EQ(cache_->GetAsset<engine::TextAsset>("Text")->bytes, "Hello");
  EXPECT_THROW(cache_->GetAsset<engine::TextAsset>("Gone"), engine::KeyNotFoundError);
  EXPECT_THROW(cache_->GetAsset<engine::TextAsset>("Gate"), engine::InvalidCastError);
  // Only a missing name becomes nullopt. An asset of the wrong class throws here, too.
  EXPECT_EQ(cache_->TryGetAsset<engine::TextAsset>("Gone"), std::nullopt);
  EXPECT_THROW(cache_->TryGetAsset<engine::TextAsset>("Gate"), engine::InvalidCastError);
}

TEST_F(AssetCacheTest, FindsComponentsOfCachedObjects) {
  Load({"Text", "Gate"});
  RunFrames(3);
  EXPECT_TRUE(cache_->GetComponent<engine::Transform>("Gate"));
  // The gate has a transform, but no EngineBehaviour. The result is an empty reference.
  EXPECT_FALSE(cache_->GetComponent<EngineBehaviour>("Gate"));
  // The optional tells whether "Gate" is cached, not whether it has the component.
  EXPECT_TRUE(cache_->TryGetComponent<EngineBehaviour>("Gate").has_value());
  EXPECT_FALSE(cache_->TryGetComponent<engine::Transform>("Gone").has_value());
  EXPECT_THROW(cache_->TryGetComponent<engine::Transform>("Text"), engine::InvalidCastError);
}

TEST_F(AssetCacheTest, ResetCancelsOnlyTheLastRequestedAsset) {
  Load({"More"});
  RunFrames(3);
  steps_.clear();
  // Each asset is loaded separately, in alphabetical order. The cache only has the handle of the
  // last load, the one for "Text".
  Load({"Gate", "Text"});
  cache_->Reset();
  EXPECT_FALSE(cache_->Contains("More")) << "Assets that are already loaded should be dropped.";
  // Reset reports the cancellation itself, before another frame runs.
  EXPECT_EQ(steps_, Steps{"cancelled"});
  RunFrames(3);
  // The load of "Gate" goes on after the reset and still puts its asset into the cache.
  EXPECT_EQ(steps_, (Steps{"cancelled", "loaded Gate"}));
  EXPECT_TRUE(cache_->Contains("Gate"));
}

}  // namespace AssetCacheTests
}  // namespace Brumbold::AssetManagement
