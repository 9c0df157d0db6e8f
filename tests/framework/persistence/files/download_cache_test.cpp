/*
 * Checks how requests share a cached file, and how a URL becomes a path in the cache. CacheManager
 * gives a file to one request, and later requests wait in line until the holder disposes of it,
 * finishes a write, or has an operation release it. The fixture records these events in steps_, so
 * many tests compare the order of the steps. The tests of CacheUrl work without the manager, on
 * names, JSON and the move of a finished download.
 */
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

// RequestFile uses this URL for all its requests, so those with the same folder compete for one
// file.
constexpr std::string_view url = "https://example.com/a.png";

class CacheTest : public tests::ManagerFixture {
 protected:
  CacheTest() { StartScene<CacheManager>(); }

  // Requests the file for `url`. As soon as the request gets the file, adds its name to steps_, and
  // keeps the file in grantedFile_ until the test releases it.
  CacheManager::Handle RequestFile(std::string name, std::string_view folder = "images") {
    // If the file is free, the callback runs inside GetPath, and the step is there without a
    // frame. A waiting callback runs after this method has returned, so it needs its own copy of
    // the name.
    return Get<CacheManager>().GetPath(folder, url, [this, name](const FilePath& filePath) {
      steps_.push_back(name);
      grantedFile_ = filePath;
    });
  }

  void ReleaseGrantedFile() {
    // Dispose can pass the file straight to the next request, whose callback replaces
    // grantedFile_. Without this copy, that could destroy the object while its Dispose is still
    // running.
    const FilePath released = grantedFile_;
    released->Dispose();
  }

  auto RecordStep(std::string name) {
    // Takes any arguments, so that it fits callbacks for success, failure and cancellation.
    return [this, name](const auto&...) { steps_.push_back(name); };
  }

  Strings steps_;
  FilePath grantedFile_;
};

TEST_F(CacheTest, GivesAFileToOneRequestAtATime) {
  EXPECT_EQ(RequestFile("first"), nullptr) << "The file is free, so there is nothing to cancel.";
  RequestFile("second");
  RequestFile("third");
  // Each request adds its name to `steps_` when it gets the file.
  EXPECT_EQ(steps_, Strings({"first"}));
  ReleaseGrantedFile();
  EXPECT_EQ(steps_, Strings({"first", "second"}));
  ReleaseGrantedFile();
  EXPECT_EQ(steps_, Strings({"first", "second", "third"}));
  ReleaseGrantedFile();
  EXPECT_EQ(RequestFile("fourth"), nullptr) << "The file should be free again.";
}

TEST_F(CacheTest, IgnoresTheLetterCaseOfPaths) {
  RequestFile("lower case", "images");
  // A handle that isn't null means that the request has to wait.
  EXPECT_NE(RequestFile("upper case", "IMAGES"), nullptr) << "Both requests are for the same file.";
  EXPECT_EQ(steps_, Strings({"lower case"}));
}

TEST_F(CacheTest, OnlyCancelsWaitingRequests) {
  RequestFile("first");
  const CacheManager::Handle second = RequestFile("second");
  const CacheManager::Handle cancelled = RequestFile("cancelled");
  RequestFile("last");
  EXPECT_TRUE(cancelled->Cancel());
  EXPECT_FALSE(cancelled->Cancel()) << "The request was already cancelled.";

  // Passes the file to "second". The next release skips "cancelled" and passes it to "last".
  ReleaseGrantedFile();
  EXPECT_FALSE(second->Cancel()) << "This request has the file now.";
  ReleaseGrantedFile();
  // These requests got the file.
  EXPECT_EQ(steps_, Strings({"first", "second", "last"}));
}

TEST_F(CacheTest, RefusesToUseAReleasedFile) {
  // Both requests are for the same file.
  RequestFile("first");
  RequestFile("second");
  // The release changes grantedFile_, so the test keeps the first request's object to use it
  // again.
  const FilePath first = grantedFile_;
  first->Dispose();
  // The second request has the file now, so the first one must not release or write it.
  EXPECT_THROW(first->Dispose(), engine::InvalidOperationError);
  EXPECT_THROW(first->WriteAndDispose({}), engine::InvalidOperationError);
}

TEST_F(CacheTest, ReleasesAWrittenFileBeforeReportingCompletion) {
  RequestFile("writer");
  RequestFile("reader");
  const FilePath writer = grantedFile_;
  EXPECT_FALSE(writer->Exists());
  // After the write, the file first goes to the waiting reader, and then the callback runs. A
  // callback can therefore not count on still having the file.
  writer->WriteAndDispose({1, 2}, RecordStep("written"));
  FinishWork();
  EXPECT_EQ(steps_, Strings({"writer", "reader", "written"}));
  // `grantedFile_` changed when the second request got the file.
  const FilePath reader = grantedFile_;
  EXPECT_TRUE(reader->Exists());
}

TEST_F(CacheTest, RefusesASecondWriteDuringTheFirst) {
  RequestFile("writer");
  grantedFile_->WriteAndDispose({1});
  // The first write holds the file until it has finished. The refused call must leave no trace, so
  // the file ends up with the byte 1.
  EXPECT_THROW(grantedFile_->WriteAndDispose({2}), engine::InvalidOperationError);
  FinishWork();
  // GetPath still works after the write has released the file.
  EXPECT_EQ(Io::File::ReadAllBytes(grantedFile_->GetPath()), Io::FileManager::Bytes({1}));
}

TEST_F(CacheTest, AShutdownCancelsTheRunningWrite) {
  RequestFile("writer");
  DefaultAsynchronousOperation<> operation;
  operation.cancelAction.Add(RecordStep("cancelled"));
  // The outcome is due in a later frame. The write therefore counts as running until then, even if
  // a worker has already stored the byte.
  grantedFile_->WriteAndDispose({1}, operation);
  // Shut down the cache by starting a scene without it.
  StartScene<>();
  EXPECT_EQ(steps_, Strings({"writer", "cancelled"}));
}

TEST_F(CacheTest, FreesARequestIfTheApplicationEndsDuringItsWrite) {
  RequestFile("writer");
  grantedFile_->WriteAndDispose({1});
  // A weak pointer doesn't keep the request alive. Once grantedFile_ is reset too, the test owns
  // nothing, and the request must expire when the application drops the unreported write.
  const std::weak_ptr<CacheManager::IFilePath> request = grantedFile_;
  grantedFile_.reset();
  // Write the file, but end the application before it reports the outcome in the next frame.
  engine::GetService<engine::ThreadPool>().WaitUntilIdle();
  KillApplication();
  EXPECT_TRUE(request.expired());
}

TEST_F(CacheTest, OperationsCanReleaseTheFileOnSuccess) {
  RequestFile("first");
  RequestFile("second");
  FilePathAsynchronousOperation<int> operation(grantedFile_, RecordStep("success"),
                                               RecordStep("failure"), DisposeOnSuccess::Yes);
  constexpr int anyResult = 1;
  // The test reports the outcome by hand, so it needs no write and no frame.
  operation.OnComplete(anyResult);
  // The second request gets the file before the success is reported.
  EXPECT_EQ(steps_, Strings({"first", "second", "success"}));
}

TEST_F(CacheTest, OperationsReleaseTheFileOnFailure) {
  RequestFile("first");
  RequestFile("second");
  FilePathAsynchronousOperationFailure operation(grantedFile_, RecordStep("failure"));
  // This operation has a single callback, and a cancellation counts as a failure: it releases the
  // file and then calls that callback.
  operation.OnCancel();
  EXPECT_EQ(steps_, Strings({"first", "second", "failure"}));
}

TEST_F(CacheTest, NamesFilesByTheHashOfTheirUrl) {
  const std::string md5OfAbc = "900150983CD24FB0D6963F7D28E17F72";
  EXPECT_EQ(CacheManager::GetFilename("abc"), md5OfAbc);
  // GetFilename adds the dot, so the extension is passed without it.
  EXPECT_EQ(CacheManager::GetFilename("abc", "png"), md5OfAbc + ".png");
  EXPECT_EQ(CacheManager::GetPath("images", "abc"),
            Io::Path::SystemPath::PersistentDataPath().AppendRelativePath("images/" + md5OfAbc));
}

TEST_F(CacheTest, RefusesPathsThatLeadOutOfTheCache) {
  // The folder and the extension both become part of the path, so either could contain "..", and
  // both are checked.
  EXPECT_THROW(CacheManager::GetPath("../images", "abc"), engine::ArgumentError);
  EXPECT_THROW(CacheManager::GetPath("images", "abc", "/../../png"), engine::ArgumentError);
}

TEST_F(CacheTest, ExtractsTextAssetsWithoutOverwritingFiles) {
  WriteData("resources/seed/new.txt", "from the asset");
  WriteData("resources/seed/existing.bytes", "from the asset");
  const auto folder = Io::Path::SystemPath::PersistentDataPath().AppendRelativePath("extracted");
  Io::Directory::CreateDirectory(folder);
  // This is the name that the asset "existing.bytes" gets without its extension, so the extraction
  // meets a file that is already there.
  Io::File::WriteAllText(folder.AppendRelativePath("existing"), "changed");

  Get<CacheManager>().ExtractAssets("extracted", "seed");
  FinishWork();
  // An asset's name has no extension, so the files have none, either.
  EXPECT_EQ(Io::File::ReadAllText(folder.AppendRelativePath("new")), "from the asset");
  EXPECT_EQ(Io::File::ReadAllText(folder.AppendRelativePath("existing")), "changed");
}

class CacheUrlTest : public tests::ApplicationFixture {
 protected:
  // Writes the file of a download that MarkComplete hasn't been called for yet.
  static void Download(const CacheUrl& cacheUrl) {
    // The download lies next to the final file, in a folder that may not exist yet.
    Io::Directory::EnsureExists(cacheUrl.GetPath().GetDirectory());
    Io::File::WriteAllText(cacheUrl.GetDownloadPath(), "film");
  }

  // Reads a CacheUrl and writes it again. If the text comes back unchanged, nothing was lost on
  // the way.
  static std::string ReadAndWrite(std::string_view json) {
    engine::JsonContext context;
    const CacheUrl cacheUrl = engine::ReadValue<CacheUrl>(engine::ParseJson(json), context);
    return engine::WriteValue(cacheUrl, context).dump();
  }
};

TEST_F(CacheUrlTest, DerivesTheFilenameFromTheUrl) {
  // The extension comes from the last part of the path. Neither the dot in "v1.0" nor the query
  // "?size=2" may get into it. Without a category and an id, the URL gets "Internal" and its hash.
  const CacheUrl video("https://example.com/v1.0/video.mp4?size=2");
  EXPECT_EQ(video.GetCategory(), "Internal");
  EXPECT_EQ(video.GetId().size(), 32u) << "An MD5 hash has 32 hexadecimal digits.";
  EXPECT_EQ(video.GetExtension(), ".mp4");
}

TEST_F(CacheUrlTest, PutsTheFileIntoTheFolderOfItsCategory) {
  const std::string category = "CrossPromotion";
  const std::string id = "17";
  // The only dot in the path of this URL belongs to the folder "v1.0", so the file has no
  // extension and is just called "17".
  const CacheUrl named("https://example.com/v1.0/video", category, id);
  const std::string path =
      (folder_.GetPath() / "persistent/Brumbold/CacheUrl" / category / id).string();
  EXPECT_EQ(named.GetPath(), Io::Path::SystemPath(path));
  EXPECT_EQ(named.GetDownloadPath(), Io::Path::SystemPath(path + ".dl"));
  EXPECT_EQ(named.GetFileUrl(), "file://" + path);
}

TEST_F(CacheUrlTest, AnEmptyUrlIsNotValid) {
  // An empty URL can be constructed, unlike a relative one, which throws. Code that gets a
  // CacheUrl may therefore have to ask Valid.
  const CacheUrl empty("");
  const CacheUrl image(url);
  EXPECT_FALSE(CacheUrl::Valid(nullptr));
  EXPECT_FALSE(CacheUrl::Valid(&empty));
  EXPECT_TRUE(CacheUrl::Valid(&image));
}

TEST_F(CacheUrlTest, RefusesRelativeUrlsAndUnsafeNames) {
  EXPECT_THROW(CacheUrl("video.mp4"), engine::FormatError);
  EXPECT_THROW(CacheUrl(url, "Cross-Promotion", "1"), engine::ArgumentError);
  // Some regular expressions let "$" match before a final line break. A check built on that would
  // accept this id.
  EXPECT_THROW(CacheUrl(url, "CrossPromotion", "1\n"), engine::ArgumentError);
}

TEST_F(CacheUrlTest, TheExtensionCannotLeadOutOfTheFolder) {
  const CacheUrl normal(url, "A", "1");
  // The text ends in a.b\..\..\c. Windows treats backslashes as separators, so this extension,
  // taken over unchanged, would lead to another folder there.
  const CacheUrl malicious("https://example.com/a.b\\..\\..\\c", "A", "1");
  EXPECT_EQ(malicious.GetPath().GetDirectory(), normal.GetPath().GetDirectory());
}

TEST_F(CacheUrlTest, JsonIsPlainTextUnlessTheUrlHasItsOwnId) {
  // The first two follow from the URL alone, so a string is enough. The third has a category and
  // an id that can't be derived from its URL, so it needs an object.
  for (const std::string_view json :
       {R"("https://example.com/video.mp4")", R"("")",
        R"({"url":"https://example.com/v","category":"CrossPromotion","id":"17"})"}) {
    EXPECT_EQ(ReadAndWrite(json), json);
  }
}

TEST_F(CacheUrlTest, RefusesInvalidJson) {
  const std::string_view relativeUrl = R"("video.mp4")";
  const std::string_view number = "5";
  // An object must have more than the URL. A URL on its own is written as a string.
  const std::string_view withoutId = R"({"url":"https://example.com/v"})";
  for (const std::string_view json : {relativeUrl, number, withoutId}) {
    EXPECT_THROW(ReadAndWrite(json), engine::FormatError) << json;
  }
}

TEST_F(CacheUrlTest, MarkCompleteMovesTheDownload) {
  const CacheUrl video("https://example.com/video.mp4");
  Download(video);
  // A file at the download path counts as incomplete, and one at the final path as complete.
  EXPECT_TRUE(video.IsIncomplete());
  EXPECT_FALSE(video.IsComplete());
  EXPECT_TRUE(video.MarkComplete());
  EXPECT_FALSE(video.IsIncomplete());
  EXPECT_TRUE(video.IsComplete());
}

TEST_F(CacheUrlTest, MarkCompleteDoesNothingWithoutADownload) {
  const CacheUrl video("https://example.com/video.mp4");
  // The result is true although there is no file. Only IsComplete tells whether one exists.
  EXPECT_TRUE(video.MarkComplete());
  EXPECT_FALSE(video.IsComplete());
}

TEST_F(CacheUrlTest, ASecondDownloadCannotReplaceTheFirst) {
  const CacheUrl video("https://example.com/video.mp4");
  Download(video);
  video.MarkComplete();
  Download(video);
  // The final path is taken by the first download, so the second one stays where it is until
  // ClearIncomplete removes it.
  EXPECT_FALSE(video.MarkComplete());
  EXPECT_TRUE(video.IsIncomplete());
  EXPECT_TRUE(video.ClearIncomplete());
  EXPECT_FALSE(video.IsIncomplete());
}

}  // namespace DownloadCacheTests
}  // namespace Brumbold::Cache
