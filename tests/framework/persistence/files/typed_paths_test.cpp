/*
 * Pins down how typed paths treat text: how it is normalised, joined, split and compared, and
 * which inputs raise an error. Texts go in through the path constructors and come back through
 * Manipulator::GetAsString, so most results can be compared as plain strings. Failure cases check
 * the message of the exception where it matters, not just its type. The last test alone sets up
 * services and a temporary folder, because it asks for folders that depend on the running
 * application.
 */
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

// Comparing the returned strings is stricter than comparing paths, whose == ignores case: "/a/B"
// and "/A/b" are equal as paths but not as texts.
std::string TextOf(const BasePath& path) {
  return BasePath::Manipulator::GetAsString(path);
}

// Returns the message of the Failure that the action throws, or "no error" if it returns normally,
// so a missing exception shows up as a wrong message. An exception of another type isn't caught
// here; it leaves the function and fails the calling test.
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
  // Relative texts are resolved against the folder that the tests run in, so their expected values
  // can't be constants.
  const std::string here = std::filesystem::current_path().string();
  // A ".." removes the part before it and is dropped at the root, so "/../../p" becomes "/p".
  // Doubled slashes and "." parts vanish and backslashes become slashes, but a slash at the end
  // stays: "/p//./data/" becomes "/p/data/".
  const std::pair<std::string, std::string> textsAndFullPaths[] = {
      {"/p/data/..", "/p"}, {"/p//./data/", "/p/data/"}, {"/../../p", "/p"}, {"/p/..", "/"},
      {"\\p\\q", "/p/q"},   {"x/y", here + "/x/y"},      {".", here}};
  for (const auto& [text, fullPath] : textsAndFullPaths) {
    EXPECT_EQ(TextOf(SystemPath(text)), fullPath) << text;
  }
  EXPECT_EQ(SystemPath::CreateFullPath(RelativePath("x")), SystemPath("x"));
}

TEST(SystemPath, RefusesAnEmptyText) {
  // The message names the type with dots, unlike the C++ namespace. ToString uses the same name.
  EXPECT_EQ(MessageOf<engine::ArgumentError>([] { SystemPath(""); }),
            "Cannot specify empty strings when using path-type Brumbold.Io.Path.SystemPath");
}

TEST(TypedPaths, RefuseNullCharacters) {
  // The explicit length keeps the null character and the "b". Without it, the view would end
  // before the null and hold "a", which is a valid path.
  const std::string_view textWithNull("a\0b", 3);
  // The variable needs a name: the statement RelativePath(textWithNull) would declare a new
  // variable called textWithNull instead of passing the text to the constructor.
  EXPECT_THROW(RelativePath path(textWithNull), engine::ArgumentError);
}

TEST(TypedPaths, AppendPathsWithASingleSlash) {
  EXPECT_EQ(TextOf(SystemPath("/p").Append(RelativePath("Data"))), "/p/Data");
  // Both sides bring a slash here and neither does in the line above. Either way, exactly one
  // remains, and the leading slash of "/Data" doesn't start again at the root.
  EXPECT_EQ(TextOf(SystemPath("/p/").AppendRelativePath("/Data")), "/p/Data");
}

TEST(TypedPaths, AppendingTheCurrentFolderChangesNothing) {
  EXPECT_EQ(TextOf(RelativePath(".").AppendRelativePath("Data")), "Data");
  EXPECT_EQ(TextOf(RelativePath("a").AppendRelativePath("")), "a");
  EXPECT_EQ(TextOf(RelativePath("a").AppendRelativePath(".")), "a");
}

TEST(TypedPaths, GiveTheirFolder) {
  EXPECT_EQ(TextOf(RelativePath{"a", "b", "c"}.GetDirectory()), "a/b");
  // A single part has no folder. The result is an empty text, which a RelativePath may hold.
  EXPECT_EQ(TextOf(RelativePath("a").GetDirectory()), "");
  EXPECT_THROW(SystemPath("/p").GetDirectory(), engine::ArgumentError)
      << "The text of the folder would be empty, which a SystemPath can't be.";
}

TEST(TypedPaths, RecognisePartsThatLeadToTheParentFolder) {
  // Backslashes separate parts too, so this path has two ".." parts. In the next one, "..b" is an
  // ordinary name, which a plain search for two dots would get wrong.
  EXPECT_TRUE(RelativePath("a\\..\\..\\b").HasParentParts());
  EXPECT_FALSE(RelativePath("a/..b").HasParentParts());
}

TEST(TypedPaths, SplitTheFilenameFromItsExtension) {
  struct Case {
    std::string_view path;
    std::string_view filename;
    std::string_view withoutExtension;
    std::string_view extension;
  };
  // The split happens at the last dot of the filename, so "archive.tar.gz" gives "archive.tar" and
  // "gz", without the dot. The dot in the folder "a.b" doesn't count. A name whose only dot comes
  // first is all extension: ".hidden" gives "" and "hidden".
  const Case cases[] = {
      {.path = "a.b/archive.tar.gz",
       .filename = "archive.tar.gz",
       .withoutExtension = "archive.tar",
       .extension = "gz"},
      {.path = "a.b/plain", .filename = "plain", .withoutExtension = "plain", .extension = ""},
      {.path = ".hidden", .filename = ".hidden", .withoutExtension = "", .extension = "hidden"}};
  for (const Case& test : cases) {
    const RelativePath path(test.path);
    EXPECT_EQ(path.GetFilename(), test.filename);
    EXPECT_EQ(path.GetFilenameMinusExtension(), test.withoutExtension);
    EXPECT_EQ(path.GetExtension(), test.extension);
  }
}

TEST(TypedPaths, AFileIsHiddenIfItsNameBeginsWithADot) {
  EXPECT_TRUE(RelativePath(".hidden").Hidden());
  EXPECT_FALSE(RelativePath("a.b/plain").Hidden());
  EXPECT_FALSE(RelativePath("a.b/archive.tar.gz").Hidden());
  // After the slash there is no name to look at, so Hidden throws instead of answering false.
  EXPECT_EQ(MessageOf<engine::InvalidOperationError>([] { RelativePath("a/").Hidden(); }),
            "File name is empty");
}

TEST(TypedPaths, SplitIntoParts) {
  using Parts = std::vector<std::string>;
  EXPECT_EQ(RelativePath("/a/b").Split(), (Parts{"a", "b"}));
  // A slash at the beginning adds no empty part, but a doubled slash in the middle does. Unlike a
  // SystemPath, a RelativePath doesn't collapse it.
  EXPECT_EQ(RelativePath("a//b").Split(), (Parts{"a", "", "b"}));
}

TEST(TypedPaths, RecogniseSubPaths) {
  const SystemPath parent("/a/b");
  EXPECT_TRUE(SystemPath("/A/B/c").IsSubPath(parent));
  EXPECT_FALSE(parent.IsSubPath(parent));
  // The text "/a/bc/d" begins with "/a/b", but the match must end at a whole part, and "bc" isn't
  // "b". A path isn't a sub-path of itself either.
  EXPECT_FALSE(SystemPath("/a/bc/d").IsSubPath(parent));
}

TEST(TypedPaths, GiveTheRelativePathOfASubPath) {
  const SystemPath parent("/a/b");
  // Case is ignored when the parent is matched, so "/A/b" fits "/a/b", but the remaining parts
  // keep their own spelling.
  EXPECT_EQ(TextOf(parent.GetRelativePath(SystemPath("/A/b/C/d"))), "C/d");
  EXPECT_EQ(
      MessageOf<engine::InvalidOperationError>([&] { parent.GetRelativePath(SystemPath("/a")); }),
      "SubPath: /a: is not a sub-path of: /a/b");
}

TEST(TypedPaths, CompareIgnoringCase) {
  // The set finds duplicates only if equal paths also have equal hashes, so the hash must ignore
  // case just as == does.
  const std::unordered_set<SystemPath> paths = {SystemPath("/a/B"), SystemPath("/A/b")};
  EXPECT_EQ(paths.size(), 1) << "Both texts are the same path.";
  // By character codes, "B" (66) would come before "a" (97). The order must ignore case to agree
  // with ==.
  EXPECT_LT(RelativePath("a"), RelativePath("B"));
}

TEST(TypedPaths, CannotBeComparedWithAnotherType) {
  const SystemPath system("/a");
  const RelativePath relative("/a");
  // Both parameters are references to the base class, so the types are only told apart at run
  // time. The two texts are equal, which leaves the type as the sole difference.
  const auto compare = [](const BasePath& left, const BasePath& right) { return left == right; };
  EXPECT_EQ(MessageOf<engine::ArgumentError>([&] { compare(system, relative); }),
            "Cannot test whether paths are equal because they're of different types.");
}

TEST(TypedPaths, ConvertToTextWithTheirType) {
  EXPECT_EQ(SystemPath("/a").ToString(), "[Brumbold.Io.Path.SystemPath: /a]");
}

TEST(TypedPaths, TemporaryNamesDiffer) {
  const SystemPath path("/a/file");
  constexpr std::size_t count = 100;
  std::set<std::string> names;
  for (std::size_t index = 0; index < count; ++index) {
    // The temporary path keeps the folder and the name "file", so the names can differ only in
    // their extension. A repeated one would leave the set with fewer than 100 entries.
    const SystemPath temporary = path.CreateTemporary();
    EXPECT_EQ(temporary.GetDirectory(), path.GetDirectory());
    EXPECT_EQ(temporary.GetFilenameMinusExtension(), "file");
    names.insert(TextOf(temporary));
  }
  EXPECT_EQ(names.size(), count);
}

TEST(ResourcesPath, IsRelativeToTheInnermostResourcesFolder) {
  // The last folder called "Resources", in any case, is the one that counts, and the extension is
  // dropped: "Assets/Resources/a/resources/b/c.asset" gives "b/c". In "Resources/resources", the
  // second one is the filename rather than a folder, so it becomes the name.
  const std::pair<std::string_view, std::string_view> pathsAndNames[] = {
      {"Resources/Configuration/AppConfig.asset", "Configuration/AppConfig"},
      {"Assets/Resources/a/resources/b/c.asset", "b/c"},
      {"Resources/resources", "resources"}};
  for (const auto& [path, name] : pathsAndNames) {
    EXPECT_EQ(ResourcesPath::Manipulator::GetAsString(ResourcesPath(path)), name);
  }
}

TEST(ResourcesPath, NeedsAResourcesFolder) {
  EXPECT_EQ(MessageOf<engine::InvalidOperationError>(
                [] { ResourcesPath::Manipulator::GetAsString(ResourcesPath("Data/x.asset")); }),
            "Specified path does not contain a 'Resources' folder - Data/x.asset");
}

TEST(SystemPath, KnowsTheApplicationsFolders) {
  const tests::TemporaryFolder folder;
  engine::Services services;
  // The static functions of SystemPath take no services, so they find the facts below through this
  // scope. It must exist before they are called.
  const engine::ServicesScope scope(services);
  auto& facts = services.Get<engine::ApplicationFacts>();
  facts.persistentDataFolder = folder.GetPath() / "persistent";
  facts.authoredDataFolder = folder.GetPath() / "data";

  // The test creates neither "persistent" nor "Data", so the call must create missing parent
  // folders as well.
  const std::filesystem::path persistentData = folder.GetPath() / "persistent/Data";
  EXPECT_EQ(TextOf(SystemPath::PersistentDataPath()), persistentData);
  EXPECT_TRUE(std::filesystem::is_directory(persistentData)) << "The folder should be created.";
  const std::filesystem::path logs = folder.GetPath() / "persistent/Logs";
  EXPECT_EQ(TextOf(SystemPath::LogPath()), logs);
  EXPECT_TRUE(std::filesystem::is_directory(logs)) << "The folder should be created.";
  // The project folder lies one level above the data folder that was set at the start.
  EXPECT_EQ(TextOf(SystemPath::ProjectPath()), folder.GetPath());
}

}  // namespace TypedPathsTests
}  // namespace Brumbold::Io::Path
