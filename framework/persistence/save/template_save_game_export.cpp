#include <algorithm>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/preference_store.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"
#include "framework/persistence/save/template_save_game_manager.h"
#include "framework/persistence/values/json_dot_net_helper.h"
#include "framework/utilities/device/application_helper.h"
#include "framework/utilities/device/application_info.h"

namespace Brumbold {

namespace {

constexpr std::string_view exportHeader = "---DiagnosticStart---";
constexpr std::string_view exportFooter = "---DiagnosticEnd---";
constexpr std::size_t lineLength = 60;

// Changes each byte of the crash report, so that mail programs don't mistake the report for an
// attachment. To reverse this, compute (value - 91) * 23 modulo 256.
constexpr std::uint8_t Substitute(std::uint8_t value) {
  return static_cast<std::uint8_t>(value * 167 + 91);
}

// Keeps only the low byte of each UTF-16 unit, because the tools that read the crash report expect
// that.
std::vector<std::uint8_t> ToNarrowBytes(std::string_view text) {
  std::vector<std::uint8_t> bytes;
  for (const char16_t unit : engine::ToUtf16(text)) {
    bytes.push_back(static_cast<std::uint8_t>(unit));
  }
  return bytes;
}

// Replaces invalid UTF-8, which error messages may contain.
std::string MakeValid(std::string_view text) {
  return engine::ToUtf8(engine::ToUtf16(text));
}

// Returns null if the text is empty. Throws FormatError if it isn't a JSON object.
engine::Json ParseSavedGame(const std::string& contents) {
  engine::Json dictionary = JsonDotNetHelper::ParseText(contents);
  if (!dictionary.is_object() && !dictionary.is_null()) {
    throw engine::FormatError("The save document is not a dictionary.");
  }
  return dictionary;
}

std::string EncodeReport(const engine::Json& report) {
  std::vector<std::uint8_t> bytes = engine::CompressGzip(ToNarrowBytes(engine::FormatJson(report)));
  std::ranges::transform(bytes, bytes.begin(), Substitute);
  return engine::EncodeBase64(bytes);
}

}  // namespace

std::string TemplateSaveGameManager::Export(const std::exception_ptr& exception,
                                            std::string_view marker) {
  const std::string contents = engine::GetService<engine::PreferenceStore>().GetString(contentsKey);
  std::string comment =
      "An exception was thrown\nException:\n" + engine::DescribeException(exception);
  if (!marker.empty()) {
    comment.append("\nMarker: ").append(marker);
  }
  engine::Json dictionary;
  try {
    dictionary = ParseSavedGame(contents);
  } catch (const engine::FormatError&) {
    dictionary = engine::Json::object();
    comment += "\nDecode Exception:\n" + engine::DescribeException(std::current_exception()) +
               "\nContents:\n" + contents;
  }
  return Export(dictionary, comment);
}

std::string TemplateSaveGameManager::Export(const engine::Json& dictionary,
                                            std::string_view comment) {
  const engine::ApplicationFacts& facts = engine::GetService<engine::ApplicationFacts>();
  // The tools that read crash reports expect these short names.
  engine::Json report;
  report["i"] = facts.identifier;
  report["v"] = facts.version + ApplicationInfo::GetBuildNumberSuffix();
  report["p"] = ApplicationHelper::GetReportedPlatform();
  report["c"] = MakeValid(comment);
  report["d"] = dictionary;
  const std::string body = EncodeReport(report);

  std::string block = std::string(exportHeader) + "\n";
  for (std::size_t start = 0; start < body.size(); start += lineLength) {
    block.append(body, start, lineLength);
    block += "\n";
  }
  block += exportFooter;
  block += "\n";
  return block;
}

}  // namespace Brumbold
