#include "framework/kernel/debug_logging_configuration.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/debug_logging.h"

namespace Brumbold {

namespace {

// Writes the log messages of all enabled categories to a file, and passes them on to the next log
// handler.
class FileLogHandler final : public engine::LogHandler {
 public:
  explicit FileLogHandler(std::filesystem::path logFilePath)
      : logFilePath_(std::move(logFilePath)) {}

  void SetNext(std::shared_ptr<engine::LogHandler> next) { next_ = std::move(next); }

  void LogFormat(engine::LogType logType, const engine::Ref<engine::Object>& context,
                 std::string_view format, std::span<const std::string> arguments) override {
    if (!format.empty() && !arguments.empty()) {
      Append(engine::GetLogTypeName(logType), engine::FormatArguments(format, arguments));
    }
    if (next_ != nullptr) {
      next_->LogFormat(logType, context, format, arguments);
    }
  }

  void LogException(std::exception_ptr exception,
                    const engine::Ref<engine::Object>& context) override {
    Append(engine::GetLogTypeName(engine::LogType::Exception), GetMessage(exception));
    if (next_ != nullptr) {
      next_->LogException(std::move(exception), context);
    }
  }

 private:
  static std::string GetMessage(const std::exception_ptr& exception) {
    try {
      std::rethrow_exception(exception);
    } catch (const std::exception& error) {
      return error.what();
    } catch (...) {
      return engine::DescribeException(exception);
    }
  }

  void Append(std::string_view typeName, const std::string& message) const {
    try {
      engine::AppendToFile(logFilePath_, std::string(typeName) + ": " + message + "\n");
    } catch (const engine::FileError&) {
      // A full disk must not stop the code that logs. The next handler still gets the message.
    }
  }

  const std::filesystem::path logFilePath_;
  std::shared_ptr<engine::LogHandler> next_;
};

// Renames the log file of the previous run, and returns the path for the new one.
std::filesystem::path StartLogFile() {
  const std::filesystem::path folder =
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder / "Brumbold";
  const std::filesystem::path path = folder / "DebugLogging.log";
  const std::filesystem::path previous = folder / "DebugLogging.log.old";
  engine::CreateFolder(folder);
  engine::DeleteFile(previous);
  if (engine::FileExists(path)) {
    engine::MoveFile(path, previous);
  }
  return path;
}

void EnableLogCategories(const std::vector<std::string>& categories, engine::LogType logType,
                         DebugLogging::Output output) {
  for (const std::string& category : categories) {
    DebugLogging::EnableCategory(category, logType, output);
  }
}

}  // namespace

void DebugLoggingConfiguration::Describe(engine::TypeBuilder<DebugLoggingConfiguration>& type) {
  type.Base<engine::DataAsset>();
  ENGINE_MEMBERS(DebugLoggingConfiguration, logEnabledCategoryList, warningDisabledCategoryList,
                 errorDisabledCategoryList, logToFile);
}

ENGINE_REGISTER_TYPE(DebugLoggingConfiguration);

void DebugLoggingConfiguration::Activate() {
  using DebugLogging::Output;
  if (logToFile && !isLoggingToFile_) {
    const auto fileHandler = std::make_shared<FileLogHandler>(StartLogFile());
    // From now on, the file handler gets the messages of all enabled categories, and passes them on
    // to the previous handler.
    const std::shared_ptr<engine::LogHandler> previousHandler =
        DebugLogging::EmbedHandler(fileHandler);
    fileHandler->SetNext(previousHandler);
    isLoggingToFile_ = true;
  }
  // Messages without a category are logged by default. Now they are logged only if
  // logEnabledCategoryList contains their category, "<Uncategorised>".
  DebugLogging::EnableCategory(DebugLogging::uncategorised, engine::LogType::Log, Output::Off);
  EnableLogCategories(logEnabledCategoryList, engine::LogType::Log, Output::On);
  EnableLogCategories(warningDisabledCategoryList, engine::LogType::Warning, Output::Off);
  EnableLogCategories(errorDisabledCategoryList, engine::LogType::Error, Output::Off);
}

}  // namespace Brumbold
