#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "engine/platform/preference_store.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"
#include "engine/type/json.h"
#include "framework/persistence/save/template_save_game_manager.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace TemplateSaveGameExportTests {

class TemplateSaveGameExportTest : public tests::ApplicationFixture {
 protected:
  static void StoreDocument(const std::string& contents) {
    engine::GetService<engine::PreferenceStore>().SetString("TemplateSaveGameManager_Contents",
                                                            contents);
  }
  static engine::Json ReadBlock(const std::string& block) {
    const std::vector<std::string_view> lines = engine::Split(block, '\n');
    EXPECT_EQ(lines.front(), "---DiagnosticStart---");
    EXPECT_EQ(lines[lines.size() - 2], "---DiagnosticEnd---");
    EXPECT_EQ(lines.back(), "");
    std::string body;
    for (std::size_t index = 1; index + 2 < lines.size(); ++index) {
      const bool isLast = index + 3 == lines.size();
      EXPECT_TRUE(lines[index].size() == 60 || (isLast && !lines[index].empty()));
      body += lines[index];
    }
    std::vector<std::uint8_t> bytes = engine::DecodeBase64(body);
    for (std::uint8_t& value : bytes) {
      value = static_cast<std::uint8_t>((value - 91) * 23);
    }
    // Each UTF-16 code unit is stored as one byte.
    const std::vector<std::uint8_t> units = engine::DecompressGzip(bytes, 1 << 20);
    return engine::ParseJson(engine::ToUtf8(std::u16string(units.begin(), units.end())));
  }
};

TEST_F(TemplateSaveGameExportTest, ContainsTheErrorAndTheSaveDocument) {
  const auto failure = std::make_exception_ptr(engine::FormatError("It broke."));
  engine::Json block = ReadBlock(TemplateSaveGameManager::Export(failure, ""));
  EXPECT_EQ(block["i"], "com.brumbold.stadium");
  EXPECT_EQ(block["v"], "1.0.0.1");
  EXPECT_EQ(block["p"], "Android");
  EXPECT_TRUE(block["d"].is_null());
  const std::string comment = block["c"];
  EXPECT_TRUE(comment.starts_with("An exception was thrown\nException:\n"));
  EXPECT_TRUE(comment.ends_with("It broke."));

  StoreDocument(R"({"coins":5})");
  block = ReadBlock(TemplateSaveGameManager::Export(failure, "Loading"));
  EXPECT_EQ(block["d"], engine::Json({{"coins", 5}}));
  EXPECT_EQ(block["c"], comment + "\nMarker: Loading");

  StoreDocument("{\"coins\":\xff");
  block = ReadBlock(TemplateSaveGameManager::Export(failure, ""));
  EXPECT_EQ(block["d"], engine::Json::object());
  EXPECT_NE(block["c"].get<std::string>().find("\nContents:\n{\"coins\":"), std::string::npos);
}

}  // namespace TemplateSaveGameExportTests
}  // namespace Brumbold
