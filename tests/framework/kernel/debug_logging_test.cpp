/*
 * Checks how debug logging derives categories from class names, filters messages by category and
 * log type, and copies its output to a file. Each test gets its own set of services and a handler
 * that records what comes through as lines of text, which the test compares with the expected
 * ones. Reading the record also empties it, so a test sees just what was logged since the last
 * read. The filter tests register the debug logging handler before they start, while the
 * configuration tests set the fields of a configuration first and then activate it.
 */
#include "framework/kernel/debug_logging.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/debug_logging_configuration.h"
#include "framework/kernel/notification_manager.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/assets/asset_bundle_manager.h"
#include "framework/persistence/assets/asset_manager.h"
#include "framework/persistence/tables/data_storage_asset.h"
#include "tests/temporary_folder.h"

namespace Brumbold {

// These classes are outside the tests' namespace, so that their full names look like those of real
// classes.
class ChattyService : public IDebugLogType {
 public:
  // The second attribute claims the reserved name on purpose: it makes GetCategories log the error
  // that ReportsAReservedCategoryName expects. Removing it would break that test.
  static void Describe(engine::TypeBuilder<ChattyService>& type) {
    type.Base<IDebugLogType>()
        .Mark(DebugLogging::CategoryAttribute{"Adverts"})
        .Mark(DebugLogging::CategoryAttribute{"<Uncategorised>"});
  }
};
// Shows that an instance of a class template falls back to <Uncategorised> instead of using its
// full name, "Brumbold.ChattyList<int>", as a category.
template <typename Item>
class ChattyList : public IDebugLogType {
 public:
  // Inside, Base needs the template keyword, because the builder's type depends on Item. Without
  // it, the compiler would read the angle bracket as a comparison.
  static void Describe(engine::TypeBuilder<ChattyList>& type) {
    type.template Base<IDebugLogType>();
  }
};

namespace DebugLoggingTests {

ENGINE_REGISTER_TYPE(ChattyService);
ENGINE_REGISTER_TYPE(ChattyList<int>);

using DebugLogging::Output;
using engine::LogType;

using Lines = std::vector<std::string>;

// Puts only the log type in front of the formatted text. A category in a recorded line, as in
// "Error Adverts: shown", therefore comes from the format and arguments that the logger passes.
class RecordingHandler final : public engine::LogHandler {
 public:
  void LogFormat(LogType type, const engine::Ref<engine::Object>&, std::string_view format,
                 std::span<const std::string> arguments) override {
    lines_.push_back(std::string(engine::GetLogTypeName(type)) + " " +
                     engine::FormatArguments(format, arguments));
  }
  // Drops the details of the exception, so tests that use this record can only tell that one
  // arrived.
  void LogException(std::exception_ptr, const engine::Ref<engine::Object>&) override {
    lines_.push_back("exception");
  }

  // Returns the lines and leaves an empty list in one step, so no line is seen by two checks.
  Lines Take() { return std::exchange(lines_, {}); }

 private:
  Lines lines_;
};

class DebugLoggingTest : public testing::Test {
 protected:
  // Redirects persistent files to the temporary folder, so the log file of a test never touches
  // real data. The members are complete at this point, because they are initialised before this
  // body runs.
  DebugLoggingTest() {
    engine::GetService<engine::ApplicationFacts>().persistentDataFolder = folder_.GetPath();
    logger_.SetHandler(output_);
  }

  // The order of these members matters. They are initialised from top to bottom, so the scope is
  // in place when logger_ asks for its service. They are destroyed in reverse, so the folder
  // outlives the services that may still write to it.
  const tests::TemporaryFolder folder_;
  engine::Services services_;
  engine::ServicesScope scope_{services_};
  engine::Logger& logger_ = engine::GetService<engine::Logger>();
  const std::shared_ptr<RecordingHandler> output_ = std::make_shared<RecordingHandler>();
};

TEST_F(DebugLoggingTest, UsesClassNamesAsCategories) {
  EXPECT_EQ(DebugLogging::GetLogCategory(ChattyService()), "Brumbold.ChattyService");
  EXPECT_EQ(DebugLogging::GetLogCategory(ChattyList<int>()), "<Uncategorised>");
  // Asking by type must give the same answer as asking by object, because the tests of the
  // constants below use only the type.
  EXPECT_EQ(DebugLogging::GetLogCategory(engine::TypeOf<ChattyList<int>>()), "<Uncategorised>");
}

TEST_F(DebugLoggingTest, CollectsTheCategoriesOfAllClasses) {
  // ChattyService has its own name as a category, and declares "Adverts" in addition.
  const DebugLogging::CategorySet categories = DebugLogging::GetCategories();
  for (const char* const present :
       {"<Uncategorised>", "Brumbold.DebugLogging", "Brumbold.ChattyService", "Adverts"}) {
    EXPECT_TRUE(categories.contains(present)) << present;
  }
  // The common base class and instances of class templates have no categories.
  for (const char* const absent : {"Brumbold.IDebugLogType", "Brumbold.ChattyList<int>"}) {
    EXPECT_FALSE(categories.contains(absent)) << absent;
  }
}

TEST_F(DebugLoggingTest, ReportsAReservedCategoryName) {
  // ChattyService declares this category.
  DebugLogging::GetCategories();
  // The result of GetCategories isn't needed here, only its message. Comparing the whole record
  // also shows that the valid categories cause no messages.
  EXPECT_EQ(output_->Take(),
            Lines{"Error Brumbold.DebugLogging: Cannot use <Uncategorised> as a category name"});
}

// Compares the constant that a class declares by hand with the name derived from its registered
// type. It fails when somebody renames a class or moves it to another namespace and forgets the
// constant.
template <typename TClass>
void ExpectCategoryIsClassName() {
  EXPECT_EQ(TClass::logCategory, DebugLogging::GetLogCategory(engine::TypeOf<TClass>()));
}

TEST_F(DebugLoggingTest, LogCategoryConstantsMatchTheClassNames) {
  ExpectCategoryIsClassName<SceneManager>();
  ExpectCategoryIsClassName<NotificationManagement::NotificationManager>();
  ExpectCategoryIsClassName<AssetManagement::AssetManager>();
  ExpectCategoryIsClassName<AssetManagement::AssetBundleManager>();
  ExpectCategoryIsClassName<DataManagement::DataStorageAsset>();
}

TEST_F(DebugLoggingTest, RegistersItsHandlerOnce) {
  const std::shared_ptr<DebugLogging::Handler> handler = DebugLogging::RegisterHandler();
  // Looks only at the last line, so registering may log other lines before it.
  EXPECT_EQ(output_->Take().back(), "Log Brumbold.DebugLogging: Registered handler");
  // A second call must return the existing handler and stay silent, which the empty record on the
  // next line shows.
  EXPECT_EQ(DebugLogging::RegisterHandler(), handler);
  EXPECT_EQ(output_->Take(), Lines());
}

// Starts with the filter's default settings.
class DebugLoggingFilterTest : public DebugLoggingTest {
 protected:
  // The base class has already installed the recording handler. Registering logs a line of its
  // own, which must be dropped, or the first IsLogged would return true for a message that was
  // filtered out.
  DebugLoggingFilterTest() {
    DebugLogging::RegisterHandler();
    output_->Take();
  }

  // Returns true if anything at all is in the record, so the record must be empty before the call.
  // Each call empties it again for the next one.
  bool IsLogged(LogType type, std::string_view category) {
    logger_.Log(type, category, "text");
    return !output_->Take().empty();
  }
};

TEST_F(DebugLoggingFilterTest, LogsOnlyWarningsAndErrorsOfCategoriesByDefault) {
  EXPECT_FALSE(IsLogged(LogType::Log, "Adverts"));
  EXPECT_FALSE(IsLogged(LogType::Log, "Brumbold.DebugLogging"));
  EXPECT_TRUE(IsLogged(LogType::Warning, "Adverts"));
  EXPECT_TRUE(IsLogged(LogType::Error, "Adverts"));
}

TEST_F(DebugLoggingFilterTest, LogsEverythingWithoutAKnownCategoryByDefault) {
  // No class declares this name, so the message passes, although a plain message of a known
  // category such as "Adverts" doesn't.
  EXPECT_TRUE(IsLogged(LogType::Log, "not a category"));
  logger_.Log(LogType::Log, "without a category");
  EXPECT_EQ(output_->Take(), Lines{"Log without a category"});
}

TEST_F(DebugLoggingFilterTest, CanSwitchOneLogTypeOfACategory) {
  DebugLogging::EnableCategory("Adverts", LogType::Log, Output::On);
  EXPECT_TRUE(IsLogged(LogType::Log, "Adverts"));
  DebugLogging::EnableCategory("Adverts", LogType::Log, Output::Off);
  EXPECT_FALSE(IsLogged(LogType::Log, "Adverts"));
  // Switching one log type must leave the others of the category at their defaults.
  EXPECT_TRUE(IsLogged(LogType::Error, "Adverts"));
}

TEST_F(DebugLoggingFilterTest, CanAddToOrReplaceTheLogTypesOfACategory) {
  // By default, errors are logged and plain messages are not.
  DebugLogging::LogTypeFlags onlyLog;
  // Add extends the default warnings and errors by plain messages, so all three pass. Replace then
  // leaves nothing but plain messages, which is why the error is hidden at the end.
  onlyLog.Set(LogType::Log, true);
  DebugLogging::EnableCategorySet({"Adverts"}, onlyLog, DebugLogging::FlagsChange::Add);
  EXPECT_TRUE(IsLogged(LogType::Log, "Adverts"));
  EXPECT_TRUE(IsLogged(LogType::Error, "Adverts"));
  DebugLogging::EnableCategorySet({"Adverts"}, onlyLog, DebugLogging::FlagsChange::Replace);
  EXPECT_TRUE(IsLogged(LogType::Log, "Adverts"));
  EXPECT_FALSE(IsLogged(LogType::Error, "Adverts"));

  // Now switch off the only log type that is left.
  DebugLogging::EnableCategory("Adverts", LogType::Log, Output::Off);
  // A category without any log type left must stay silent. It must not be treated like an unknown
  // category, whose messages pass by default.
  EXPECT_FALSE(IsLogged(LogType::Log, "Adverts"));
}

TEST_F(DebugLoggingFilterTest, AlwaysLogsExceptions) {
  // This call passes no category, so the settings of the categories have nothing to act on.
  logger_.LogException(std::make_exception_ptr(std::runtime_error("broken")));
  EXPECT_EQ(output_->Take(), Lines{"exception"});
}

class DebugLoggingConfigurationTest : public DebugLoggingTest {
 protected:
  // Creates the folder up front, because KeepsTheLogFileOfThePreviousRun writes files there before
  // it activates anything.
  DebugLoggingConfigurationTest() { engine::CreateFolder(logFile_.parent_path()); }

  // Activates the configuration and forgets the messages about that.
  void Activate() {
    configuration_->Activate();
    output_->Take();
  }

  // Must match the path that the logging code builds below persistentDataFolder, which the base
  // class sets to the same folder.
  const std::filesystem::path logFile_ = folder_.GetPath() / "Brumbold" / "DebugLogging.log";
  const engine::Ref<DebugLoggingConfiguration> configuration_ =
      engine::CreateDataAsset<DebugLoggingConfiguration>();
};

TEST_F(DebugLoggingConfigurationTest, SelectsWhatIsLogged) {
  // Both lists reverse a default: plain messages of a category are normally hidden, and warnings
  // are normally shown.
  configuration_->logEnabledCategoryList = {"Adverts"};
  configuration_->warningDisabledCategoryList = {"Adverts"};
  Activate();
  logger_.Log(LogType::Log, "Adverts", "shown");
  logger_.Log(LogType::Warning, "Adverts", "hidden");
  // The filter's own defaults would let this message through, but the activated configuration
  // doesn't.
  logger_.Log(LogType::Log, "hidden, because it has no category");
  EXPECT_EQ(output_->Take(), Lines{"Log Adverts: shown"});
}

TEST_F(DebugLoggingConfigurationTest, AlsoWritesWhatIsLoggedToAFile) {
  configuration_->logToFile = true;
  Activate();
  // A second activation must not write each message twice.
  Activate();
  // By default, errors are logged and plain messages are not.
  logger_.Log(LogType::Error, "Adverts", "shown");
  logger_.Log(LogType::Log, "Adverts", "hidden");
  logger_.LogException(std::make_exception_ptr(std::runtime_error("broken")));
  // The file has a colon after the log type and contains the exception's text, unlike the recorded
  // lines. It is read while logging is still active, so each message must have reached it by now.
  EXPECT_EQ(engine::ReadFileText(logFile_), "Error: Adverts: shown\nException: broken\n");
  EXPECT_EQ(output_->Take(), (Lines{"Error Adverts: shown", "exception"}))
      << "The usual output must still get the messages, too.";
}

TEST_F(DebugLoggingConfigurationTest, KeepsTheLogFileOfThePreviousRun) {
  // Appends to the full name, which gives "DebugLogging.log.old". The first activation must move
  // "last run" there and replace "the run before". Another move would replace "last run" with the
  // log of the current run.
  const std::filesystem::path previousLogFile = logFile_.string() + ".old";
  engine::WriteFile(logFile_, std::string_view("last run"));
  engine::WriteFile(previousLogFile, std::string_view("the run before"));
  configuration_->logToFile = true;
  Activate();
  // Must not rename the files again.
  Activate();
  EXPECT_EQ(engine::ReadFileText(previousLogFile), "last run");
}

}  // namespace DebugLoggingTests
}  // namespace Brumbold
