/*
 * Checks the text block that TemplateSaveGameManager::Export makes from an exception, a marker and
 * the stored game. The fixture undoes the export step by step: JoinLines removes the frame and the
 * line breaks, and Decode turns the rest back into JSON that the tests can inspect. Saved games
 * are planted directly in the preference store, which also allows contents that can't be parsed.
 * The decoding mirrors the export, so a change to the format must be made in both places.
 */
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
  // The key must be the one that Export reads. With another key, the report would look as if there
  // were no saved game.
  static void StoreDocument(const std::string& contents) {
    engine::GetService<engine::PreferenceStore>().SetString("TemplateSaveGameManager_Contents",
                                                            contents);
  }

  // Returns the crash report for error_, decoded.
  engine::Json ExportReport(std::string_view marker = "") const {
    const std::string block = TemplateSaveGameManager::Export(error_, marker);
    return Decode(JoinLines(block));
  }

  // Removes the header, the footer and the line breaks.
  static std::string JoinLines(const std::string& block) {
    // The pieces are views into block and must not outlive it. Split also returns the empty text
    // after the last line break, which has to be removed before the footer is the last element.
    std::vector<std::string_view> lines = engine::Split(block, '\n');
    EXPECT_EQ(lines.back(), "") << "The last line should end in a line break, too.";
    lines.pop_back();
    EXPECT_EQ(lines.front(), "---DiagnosticStart---");
    EXPECT_EQ(lines.back(), "---DiagnosticEnd---");
    return engine::Join(std::vector(lines.begin() + 1, lines.end() - 1), "");
  }

  // Reverses the steps of the export.
  static engine::Json Decode(const std::string& body) {
    std::vector<std::uint8_t> bytes = engine::DecodeBase64(body);
    for (std::uint8_t& value : bytes) {
      // Undoes value * 167 + 91 modulo 256, because 23 * 167 = 3841 = 15 * 256 + 1. For example,
      // 31, the first byte of gzip data, is stored as 148, and (148 - 91) * 23 = 1311, whose
      // lowest eight bits are 31. The cast drops the higher bits and also makes negative
      // differences wrap around correctly.
      value = static_cast<std::uint8_t>((value - 91) * 23);
    }
    constexpr std::size_t maximumSize = 1 << 20;
    // Each UTF-16 code unit is stored as one byte.
    const std::vector<std::uint8_t> units = engine::DecompressGzip(bytes, maximumSize);
    // Each byte is widened to a UTF-16 code unit again, and then converted to UTF-8 for the
    // parser. Parsing the bytes directly would misread characters from 128 to 255.
    return engine::ParseJson(engine::ToUtf8(std::u16string(units.begin(), units.end())));
  }

  // Creates the error without throwing it. All reports of one test describe this same error, so
  // their comments can be compared.
  const std::exception_ptr error_ = std::make_exception_ptr(engine::FormatError("It broke."));
};

TEST_F(TemplateSaveGameExportTest, DescribesTheErrorAndTheApplication) {
  // The names stand for "identifier", "version", "platform" and "comment".
  const engine::Json report = ExportReport();
  EXPECT_EQ(report["i"], "com.brumbold.stadium");
  EXPECT_EQ(report["v"], "1.0.0.1") << "The last part is the number of the build.";
  EXPECT_EQ(report["p"], "Android");
  const std::string comment = report["c"];
  // Only the beginning and the end of the comment are fixed; the text between them isn't checked.
  EXPECT_TRUE(comment.starts_with("An exception was thrown\nException:\n")) << comment;
  EXPECT_TRUE(comment.ends_with("It broke.")) << "The message of the error is missing: " << comment;
}

TEST_F(TemplateSaveGameExportTest, AppendsTheMarkerToTheComment) {
  // The report without a marker supplies the expected beginning, so the test doesn't depend on how
  // the error is described.
  const std::string comment = ExportReport()["c"];
  EXPECT_EQ(ExportReport("Loading")["c"], comment + "\nMarker: Loading");
}

TEST_F(TemplateSaveGameExportTest, ContainsTheSavedGame) {
  EXPECT_TRUE(ExportReport()["d"].is_null()) << "There is no saved game yet.";
  StoreDocument(R"({"coins":5})");
  // The saved game is embedded as a JSON object, not as a quoted text.
  EXPECT_EQ(ExportReport()["d"], engine::Json({{"coins", 5}}));
}

TEST_F(TemplateSaveGameExportTest, ContainsTheTextOfAnUnreadableSavedGame) {
  // The object isn't closed, and the byte 0xff can't occur in UTF-8.
  StoreDocument("{\"coins\":\xff");
  const engine::Json report = ExportReport();
  // An unreadable game gives an empty object, whereas a missing one gives null, so the two can be
  // told apart.
  EXPECT_EQ(report["d"], engine::Json::object());
  const std::string comment = report["c"];
  // The expected text stops before the invalid byte, so the test leaves open how that byte is
  // shown.
  EXPECT_NE(comment.find("\nContents:\n{\"coins\":"), std::string::npos) << comment;
}

TEST_F(TemplateSaveGameExportTest, BreaksTheBlockIntoLinesOfEqualLength) {
  constexpr std::size_t lineLength = 60;
  const std::string block = TemplateSaveGameManager::Export(error_, "");
  const std::vector<std::string_view> lines = engine::Split(block, '\n');
  // Must be an ASSERT, because the subtraction below would wrap around for fewer than three lines.
  // Five lines are the header, two lines of contents, the footer and the empty text, so the loop
  // checks at least one full line.
  ASSERT_GT(lines.size(), 4u) << "The contents should need several lines.";
  // The first line is the header. After the contents come the footer and an empty text.
  const std::size_t lastLine = lines.size() - 3;
  for (std::size_t index = 1; index < lastLine; ++index) {
    EXPECT_EQ(lines[index].size(), lineLength);
  }
  // The last line takes what is left over. It may be full or shorter, but contents that fill their
  // lines exactly must not add an empty one.
  EXPECT_GT(lines[lastLine].size(), 0u);
  EXPECT_LE(lines[lastLine].size(), lineLength);
}

}  // namespace TemplateSaveGameExportTests
}  // namespace Brumbold
