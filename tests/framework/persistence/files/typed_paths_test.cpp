#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <set>
#include <string>
#include <unordered_set>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "framework/base/relative_path.h"
#include "framework/persistence/files/resources_path.h"
#include "framework/persistence/files/system_path.h"
#include "tests/temporary_folder.h"

namespace Brumbold::Io::Path {
namespace TypedPathsTests {

std::string TextOf(const BasePath& path) {
  return BasePath::Manipulator::GetAsString(path);
}

template <typename Failure>
std::string MessageOf(const std::function<void()>& action) {
  try {
    action();
  } catch (const Failure& failure) {
    return failure.what();
  }
  return "no error";
}

TEST(SystemPath, IsAlwaysAFullPath) {
  const std::string here = std::filesystem::current_path().string();
  const std::pair<std::string, std::string> cases[] = {
      {"/p/data/..", "/p"}, {"/p//./data/", "/p/data/"}, {"/../../p", "/p"}, {"/p/..", "/"},
      {"\\p\\q", "/p/q"},   {"x/y", here + "/x/y"},      {".", here}};
  for (const auto& [text, expected] : cases) {
    EXPECT_EQ(TextOf(SystemPath(text)), expected) << text;
  }
  EXPECT_EQ(SystemPath::CreateFullPath(RelativePath("x")), SystemPath("x"));
  EXPECT_EQ(MessageOf<engine::ArgumentError>([] { SystemPath(""); }),
            "Cannot specify empty strings when using path-type Brumbold.Io.Path.SystemPath");
  EXPECT_THROW(SystemPath("/p").GetDirectory(), engine::ArgumentError);
  EXPECT_THROW(RelativePath(std::string_view("a\0b", 3)), engine::ArgumentError);
}

TEST(TypedPaths, AppendPathsAndGiveTheirFolder) {
  EXPECT_EQ(TextOf(SystemPath("/p").Append(RelativePath("Data"))), "/p/Data");
  EXPECT_EQ(TextOf(SystemPath("/p/").AppendRelativePath("/Data")), "/p/Data");
  EXPECT_EQ(TextOf(RelativePath(".").AppendRelativePath("Data")), "Data");
  for (const char* nowhere : {"", "."}) {
    EXPECT_EQ(TextOf(RelativePath("a").AppendRelativePath(nowhere)), "a");
  }
  EXPECT_EQ(TextOf(RelativePath{"a", "b", "c"}.GetDirectory()), "a/b");
  EXPECT_EQ(TextOf(RelativePath("a").GetDirectory()), "");
  EXPECT_TRUE(RelativePath("a\\..\\..\\b").HasParentParts());
  EXPECT_FALSE(RelativePath("a/..b").HasParentParts());
}

TEST(TypedPaths, SplitIntoNameExtensionAndParts) {
  struct Case {
    const char *text, *filename, *minusExtension, *extension;
  };
  for (const Case& test :
       {Case{"a.b/archive.tar.gz", "archive.tar.gz", "archive.tar", "gz"},
        Case{"a.b/plain", "plain", "plain", ""}, Case{".hidden", ".hidden", "", "hidden"}}) {
    const RelativePath path(test.text);
    EXPECT_EQ(path.GetFilename(), test.filename);
    EXPECT_EQ(path.GetFilenameMinusExtension(), test.minusExtension);
    EXPECT_EQ(path.GetExtension(), test.extension);
    EXPECT_EQ(path.Hidden(), test.filename[0] == '.');
  }
  using Parts = std::vector<std::string>;
  EXPECT_EQ(RelativePath("/a/b").Split(), (Parts{"a", "b"}));
  EXPECT_EQ(RelativePath("a//b").Split(), (Parts{"a", "", "b"}));
  EXPECT_EQ(MessageOf<engine::InvalidOperationError>([] { RelativePath("a/").Hidden(); }),
            "File name is empty");
}

TEST(TypedPaths, RecogniseSubPaths) {
  const SystemPath parent("/a/b");
  EXPECT_TRUE(SystemPath("/A/B/c").IsSubPath(parent));
  EXPECT_FALSE(parent.IsSubPath(parent));
  EXPECT_FALSE(SystemPath("/a/bc/d").IsSubPath(parent));
  EXPECT_EQ(TextOf(parent.GetRelativePath(SystemPath("/A/b/C/d"))), "C/d");
  EXPECT_EQ(
      MessageOf<engine::InvalidOperationError>([&] { parent.GetRelativePath(SystemPath("/a")); }),
      "SubPath: /a: is not a sub-path of: /a/b");
}

TEST(TypedPaths, CompareIgnoringCaseWithinOneType) {
  EXPECT_EQ(std::unordered_set<SystemPath>({SystemPath("/a/B"), SystemPath("/A/b")}).size(), 1);
  EXPECT_LT(RelativePath("a"), RelativePath("B"));
  const SystemPath system("/a");
  const RelativePath relative("/a");
  const auto equal = [](const BasePath& left, const BasePath& right) { return left == right; };
  EXPECT_EQ(MessageOf<engine::ArgumentError>([&] { equal(system, relative); }),
            "Cannot test whether paths are equal because they're of different types.");
  EXPECT_EQ(system.ToString(), "[Brumbold.Io.Path.SystemPath: /a]");
}

TEST(TypedPaths, TemporaryNamesDiffer) {
  const SystemPath path("/a/file");
  std::set<std::string> names;
  for (int count = 0; count < 100; ++count) {
    const SystemPath temporary = path.CreateTemporary();
    EXPECT_EQ(temporary.GetDirectory(), path.GetDirectory());
    EXPECT_EQ(temporary.GetFilenameMinusExtension(), "file");
    names.insert(TextOf(temporary));
  }
  EXPECT_EQ(names.size(), 100);
}

TEST(ResourcesPath, IsRelativeToTheInnermostResourcesFolder) {
  const std::pair<const char*, const char*> cases[] = {
      {"Resources/Configuration/AppConfig.asset", "Configuration/AppConfig"},
      {"Assets/Resources/a/resources/b/c.asset", "b/c"},
      {"Resources/resources", "resources"}};
  for (const auto& [text, name] : cases) {
    EXPECT_EQ(ResourcesPath::Manipulator::GetAsString(ResourcesPath(text)), name);
  }
  EXPECT_EQ(MessageOf<engine::InvalidOperationError>(
                [] { ResourcesPath::Manipulator::GetAsString(ResourcesPath("Data/x.asset")); }),
            "Specified path does not contain a 'Resources' folder - Data/x.asset");
}

TEST(SystemPath, KnowsTheApplicationsFolders) {
  const tests::TemporaryFolder folder;
  engine::Services services;
  const engine::ServicesScope scope(services);
  auto& facts = services.Get<engine::ApplicationFacts>();
  facts.persistentDataFolder = folder.GetPath() / "persistent";
  facts.authoredDataFolder = folder.GetPath() / "data";

  EXPECT_EQ(TextOf(SystemPath::PersistentDataPath()), folder.GetPath() / "persistent/Data");
  EXPECT_TRUE(std::filesystem::is_directory(folder.GetPath() / "persistent/Data"));
  EXPECT_EQ(TextOf(SystemPath::LogPath()), folder.GetPath() / "persistent/Logs");
  EXPECT_TRUE(std::filesystem::is_directory(folder.GetPath() / "persistent/Logs"));
  EXPECT_EQ(TextOf(SystemPath::ProjectPath()), folder.GetPath());
}

}  // namespace TypedPathsTests
}  // namespace Brumbold::Io::Path
