#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "engine/base/logger.h"
#include "engine/type/type.h"
#include "framework/kernel/debug_log_type.h"

// Gives each log message a category, and only lets messages of enabled categories through. This
// filter is installed in front of the engine's log handler when it is first needed, and stays
// there.
namespace Brumbold::DebugLogging {

using CategorySet = std::set<std::string, std::less<>>;

// The category for messages without a category, or with an unknown one.
inline constexpr std::string_view uncategorised = "<Uncategorised>";
inline constexpr std::string_view internalCategory = "Brumbold.DebugLogging";

// Declares another log category for a class, in addition to the class's full name.
struct CategoryAttribute {
  std::string category;
};

enum class Output { Off, On };
enum class FlagsChange { Replace, Add };

struct LogTypeFlags {
  LogTypeFlags() = default;
  explicit LogTypeFlags(bool enabled)
      : log(enabled), warning(enabled), error(enabled), asset(enabled), exception(enabled) {}

  void Set(engine::LogType logType, bool enabled);
  bool Get(engine::LogType logType) const;
  bool IsEmpty() const { return !(log || warning || error || asset || exception); }
  void Add(const LogTypeFlags& other);

  bool log = false;
  bool warning = false;
  bool error = false;
  // Despite its name, `asset` is for failed assertions.
  bool asset = false;
  bool exception = false;
};

// The log handler that filters messages by category.
class Handler final : public engine::LogHandler {
 public:
  Handler(std::shared_ptr<engine::LogHandler> defaultHandler, CategorySet categorySet);

  void LogFormat(engine::LogType logType, const engine::Ref<engine::Object>& context,
                 std::string_view format, std::span<const std::string> arguments) override;
  void LogException(std::exception_ptr exception,
                    const engine::Ref<engine::Object>& context) override;

  void EnableCategory(std::string_view category, LogTypeFlags flags, FlagsChange change);
  void EnableCategory(std::string_view category, engine::LogType logType, Output output);
  // A category that GetCategorySet doesn't contain counts as uncategorised.
  bool CategoryEnabled(std::string_view category, engine::LogType logType) const;

  const CategorySet& GetCategorySet() const { return categorySet_; }

  // Sets the handler that receives the messages of enabled categories, and returns the previous
  // one.
  std::shared_ptr<engine::LogHandler> Embed(std::shared_ptr<engine::LogHandler> handler);

 private:
  LogTypeFlags GetFlags(std::string_view category) const;

  std::shared_ptr<engine::LogHandler> defaultHandler_;
  CategorySet categorySet_;
  // Messages of a category without an entry are dropped.
  std::map<std::string, LogTypeFlags, std::less<>> enabledCategoryMap_;
};

std::shared_ptr<Handler> RegisterHandler();
void EnableCategory(std::string_view category, engine::LogType logType, Output output);
void EnableCategorySet(const CategorySet& categorySet, LogTypeFlags flags, FlagsChange change);
std::shared_ptr<engine::LogHandler> EmbedHandler(std::shared_ptr<engine::LogHandler> handler);

// The full name of the class, or "<Uncategorised>" for an instance of a class template.
std::string GetLogCategory(const engine::Type& type);
std::string GetLogCategory(const IDebugLogType& logObject);

// Collects the categories of all classes that have a Describe function. The result isn't cached.
CategorySet GetCategories();

}  // namespace Brumbold::DebugLogging
