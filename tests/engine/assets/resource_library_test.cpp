#include "engine/assets/resource_library.h"

#include "engine/assets/asset_bundle.h"
#include "engine/base/object_heap.h"
#include "engine/type/type_builder.h"
#include "tests/application_fixture.h"

namespace engine {
namespace ResourceLibraryTests {

class TestChapter final : public DataAsset {
 public:
  static void Describe(TypeBuilder<TestChapter>& type) {
    type.Base<DataAsset>();
    ENGINE_MEMBERS(TestChapter, next, other, pages);
  }

  Ref<TestChapter> next;
  Ref<TestChapter> other;
  int pages = 0;
};
ENGINE_REGISTER_TYPE(TestChapter);

using Chapter = Ref<TestChapter>;

class ResourceLibraryTest : public tests::ApplicationFixture {
 protected:
  void Write(const std::string& name, const std::string& members) {
    WriteData("resources/" + name + ".json", R"({ "type": "TestChapter", )" + members + " }");
  }
  static Chapter Load(std::string_view name) {
    return GetService<ResourceLibrary>().Load<TestChapter>(name);
  }
};

TEST_F(ResourceLibraryTest, ForgetsACycleOfAssetsThatFailedToLoad) {
  // The pages of "first" must be a number. "second" is valid, but can't be loaded without "first".
  Write("first", R"("next": "second", "pages": "many")");
  Write("second", R"("next": "first")");
  // Each attempt must fail, instead of returning what the previous one has left.
  for (const std::string_view name : {"first", "second", "first"}) {
    EXPECT_THROW(Load(name), FormatError) << name;
  }
  // Without the mistake, both can be loaded.
  Write("first", R"("next": "second")");
  EXPECT_EQ(Load("second")->next->next, Load("second"));
}

TEST_F(ResourceLibraryTest, ReloadsAssetsThatReferToAnUnloadedOne) {
  // "first" and "second" refer to each other, "cover" to "first" and "plain".
  Write("cover", R"("next": "first", "other": "plain")");
  Write("first", R"("next": "second")");
  Write("second", R"("next": "first")");
  Write("plain", R"("pages": 3)");
  const Chapter cover = Load("cover");
  const Chapter plain = cover->other;
  GetService<ResourceLibrary>().Unload(Load("second"));
  // Assets that are still in use stay alive, but lose their references to the unloaded one.
  EXPECT_TRUE(cover->next);
  EXPECT_FALSE(cover->next->next);

  const Chapter newCover = Load("cover");
  EXPECT_NE(newCover, cover);
  const Chapter first = newCover->next;
  const Chapter second = first->next;
  EXPECT_EQ(second->next, first);
  EXPECT_EQ(first, Load("first"));
  EXPECT_EQ(newCover->other, plain) << "An asset that refers to nothing must be kept.";
  EXPECT_EQ(Load("cover"), newCover) << "The asset must be read again only once.";
}

TEST_F(ResourceLibraryTest, ReloadsBundledAssetsThatReferToAnUnloadedOne) {
  Write("first", R"("pages": 3)");
  AssetBundle bundle("book", R"({ "Cover.asset": { "type": "TestChapter", "next": "first" } })");
  const Chapter cover = bundle.LoadAsset("Cover").As<TestChapter>();
  EXPECT_EQ(bundle.LoadAsset("Cover.asset"), cover) << "Both names must lead to the same asset.";
  GetService<ResourceLibrary>().Unload(Load("first"));
  EXPECT_EQ(bundle.LoadAsset("Cover").As<TestChapter>()->next->pages, 3);
  EXPECT_EQ(bundle.LoadAsset("Cover"), bundle.LoadAsset("Cover.asset"));
}

}  // namespace ResourceLibraryTests
}  // namespace engine
