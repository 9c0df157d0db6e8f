#include "engine/type/type_builder.h"
#include "framework/persistence/files/cache_file_operation.h"
#include "framework/persistence/files/cache_manager.h"
#include "framework/persistence/files/cache_url.h"
#include "framework/persistence/files/directory.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold::Cache {
namespace DownloadCacheTests {

using FilePath = std::shared_ptr<CacheManager::IFilePath>;
using Strings = std::vector<std::string>;

class CacheTest : public tests::ManagerFixture {
 protected:
  CacheTest() { StartScene<CacheManager>(); }

  // Records the name of the request that gets the file, and keeps the file reserved until the test
  // disposes of `held_`.
  CacheManager::Action RecordStep(std::string name) {
    return [this, name](const FilePath& filePath) {
      granted_.push_back(name);
      held_ = filePath;
    };
  }

  Strings granted_;
  FilePath held_;
};

constexpr std::string_view url = "https://example.com/a.png";

TEST_F(CacheTest, GivesAFileToOneRequestAtATime) {
  CacheManager& cache = Get<CacheManager>();
  EXPECT_EQ(cache.GetPath("images", url, RecordStep("first")), nullptr);
  const CacheManager::Handle second = cache.GetPath("images", url, RecordStep("second"));
  const CacheManager::Handle third = cache.GetPath("IMAGES", url, RecordStep("third"));
  const CacheManager::Handle fourth = cache.GetPath("images", url, RecordStep("fourth"));
  EXPECT_EQ(granted_, Strings({"first"}));

  EXPECT_TRUE(third->Cancel());
  EXPECT_FALSE(third->Cancel());
  const FilePath first = held_;
  first->Dispose();
  EXPECT_EQ(granted_, Strings({"first", "second"}));
  EXPECT_FALSE(second->Cancel());
  EXPECT_THROW(first->Dispose(), engine::InvalidOperationError);
  EXPECT_THROW(first->WriteAndDispose({}), engine::InvalidOperationError);
  held_->Dispose();
  EXPECT_EQ(granted_, Strings({"first", "second", "fourth"}));
  held_->Dispose();
  EXPECT_EQ(cache.GetPath("images", url, RecordStep("fifth")), nullptr);
}

TEST_F(CacheTest, ReleasesAWrittenFileBeforeReportingCompletion) {
  CacheManager& cache = Get<CacheManager>();
  cache.GetPath("images", url, RecordStep("writer"));
  cache.GetPath("images", url, RecordStep("reader"));
  const FilePath writer = held_;
  EXPECT_FALSE(writer->Exists());
  writer->WriteAndDispose({1, 2}, [this] { granted_.push_back("written"); });
  EXPECT_THROW(writer->WriteAndDispose({3}), engine::InvalidOperationError);
  FinishWork();
  EXPECT_EQ(granted_, Strings({"writer", "reader", "written"}));
  EXPECT_TRUE(held_->Exists());

  // A shutdown cancels a write that is under way.
  DefaultAsynchronousOperation<> operation;
  operation.cancelAction.Add([this] { granted_.push_back("cancelled"); });
  held_->WriteAndDispose({3}, operation);
  StartScene<>();
  EXPECT_EQ(granted_.back(), "cancelled");
}

TEST_F(CacheTest, ReleasesTheFileWhenACallEnds) {
  CacheManager& cache = Get<CacheManager>();
  const auto log = [this](std::string text) {
    return [this, text](const auto&...) { granted_.push_back(text); };
  };
  cache.GetPath("images", url, RecordStep("first"));
  cache.GetPath("images", url, RecordStep("second"));
  FilePathAsynchronousOperation<int>(held_, log("success"), log("failure"), DisposeOnSuccess::Yes)
      .OnComplete(1);
  FilePathAsynchronousOperationFailure(held_, log("failure")).OnCancel();
  EXPECT_EQ(granted_, Strings({"first", "second", "success", "failure"}));
  EXPECT_EQ(cache.GetPath("images", url, RecordStep("third")), nullptr);
}

TEST_F(CacheTest, NamesFilesByHash) {
  // The MD5 hash of "abc".
  EXPECT_EQ(CacheManager::GetFilename("abc"), "900150983CD24FB0D6963F7D28E17F72");
  EXPECT_EQ(CacheManager::GetFilename("abc", "png"), "900150983CD24FB0D6963F7D28E17F72.png");
  EXPECT_EQ(CacheManager::GetPath("images", "abc"),
            Io::Path::SystemPath::PersistentDataPath().AppendRelativePath(
                "images/900150983CD24FB0D6963F7D28E17F72"));
  EXPECT_THROW(CacheManager::GetPath("../images", "abc"), engine::ArgumentError);
  EXPECT_THROW(CacheManager::GetPath("images", "abc", "/../../png"), engine::ArgumentError);
}

TEST_F(CacheTest, ExtractsTextAssetsWithoutOverwritingFiles) {
  WriteData("resources/seed/one.txt", "1");
  WriteData("resources/seed/two.bytes", "2");
  CacheManager& cache = Get<CacheManager>();
  const auto folder = Io::Path::SystemPath::PersistentDataPath().AppendRelativePath("extracted");
  Io::Directory::CreateDirectory(folder);
  Io::File::WriteAllText(folder.AppendRelativePath("two"), "changed");
  cache.ExtractAssets("extracted", "seed");
  FinishWork();
  EXPECT_EQ(Io::File::ReadAllText(folder.AppendRelativePath("one")), "1");
  EXPECT_EQ(Io::File::ReadAllText(folder.AppendRelativePath("two")), "changed");
}

TEST_F(CacheTest, DerivesPathsFromDownloadUrls) {
  const CacheUrl video("https://example.com/v1.0/video.mp4?size=2");
  EXPECT_EQ(video.GetExtension(), ".mp4");
  EXPECT_EQ(video.GetCategory(), "Internal");
  EXPECT_EQ(video.GetId().size(), 32u);
  const CacheUrl named("https://example.com/v1.0/video", "CrossPromotion", "17");
  const std::string path =
      (folder_.GetPath() / "persistent/Brumbold/CacheUrl/CrossPromotion/17").string();
  EXPECT_EQ(named.GetPath(), Io::Path::SystemPath(path));
  EXPECT_EQ(named.GetDownloadPath(), Io::Path::SystemPath(path + ".dl"));
  EXPECT_EQ(named.GetFileUrl(), "file://" + path);

  EXPECT_FALSE(CacheUrl::Valid(nullptr));
  const CacheUrl empty("");
  EXPECT_FALSE(CacheUrl::Valid(&empty));
  EXPECT_THROW(CacheUrl("video.mp4"), engine::FormatError);
  EXPECT_THROW(CacheUrl(url, "Cross-Promotion", "1"), engine::ArgumentError);
  EXPECT_THROW(CacheUrl(url, "CrossPromotion", "1\n"), engine::ArgumentError);
  // No URL leads out of the cache folder.
  EXPECT_EQ(CacheUrl("https://example.com/a.b\\..\\..\\c", "A", "1").GetPath().GetDirectory(),
            CacheUrl(url, "A", "1").GetPath().GetDirectory());
}

TEST_F(CacheTest, StoresSimpleCacheUrlsAsPlainText) {
  engine::JsonContext context;
  for (const std::string_view text :
       {R"("https://example.com/video.mp4")", R"("")",
        R"({"url":"https://example.com/v","category":"CrossPromotion","id":"17"})"}) {
    const CacheUrl url = engine::ReadValue<CacheUrl>(engine::ParseJson(text), context);
    EXPECT_EQ(engine::WriteValue(url, context).dump(), text);
  }
  for (const std::string_view bad : {R"("video.mp4")", "5", R"({"url":"https://example.com/v"})"}) {
    EXPECT_THROW(engine::ReadValue<CacheUrl>(engine::ParseJson(bad), context), engine::FormatError);
  }
}

TEST_F(CacheTest, MarksDownloadsAsComplete) {
  const CacheUrl video("https://example.com/video.mp4");
  EXPECT_TRUE(video.MarkComplete());
  EXPECT_FALSE(video.IsComplete());
  const auto download = [&video] {
    Io::Directory::EnsureExists(video.GetPath().GetDirectory());
    Io::File::WriteAllText(video.GetDownloadPath(), "film");
  };
  download();
  EXPECT_TRUE(video.IsIncomplete());
  EXPECT_TRUE(video.MarkComplete());
  EXPECT_TRUE(video.IsComplete());
  EXPECT_FALSE(video.IsIncomplete());
  download();
  EXPECT_FALSE(video.MarkComplete());
  EXPECT_TRUE(video.ClearIncomplete());
  EXPECT_FALSE(video.IsIncomplete());
}

}  // namespace DownloadCacheTests
}  // namespace Brumbold::Cache
