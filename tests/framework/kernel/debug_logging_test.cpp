#include "framework/kernel/debug_logging.h"

#include <gtest/gtest.h>

#include <stdexcept>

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

// Outside the tests' namespace, so that its full name is as short as that of a real class.
class ChattyService : public IDebugLogType {
 public:
  static void Describe(engine::TypeBuilder<ChattyService>& type) {
    type.Base<IDebugLogType>()
        .Mark(DebugLogging::CategoryAttribute{"Adverts"})
        .Mark(DebugLogging::CategoryAttribute{"<Uncategorised>"});
  }
};
template <typename Item>
class ChattyList : public IDebugLogType {
 public:
  static void Describe(engine::TypeBuilder<ChattyList>& type) {
    type.template Base<IDebugLogType>();
  }
};

namespace DebugLoggingTests {

ENGINE_REGISTER_TYPE(ChattyService);
ENGINE_REGISTER_TYPE(ChattyList<int>);

using DebugLogging::Output;
using engine::LogType;

class RecordingHandler final : public engine::LogHandler {
 public:
  void LogFormat(LogType type, const engine::Ref<engine::Object>&, std::string_view format,
                 std::span<const std::string> arguments) override {
    lines += std::string(engine::GetLogTypeName(type)) + " " +
             engine::FormatArguments(format, arguments) + "\n";
  }
  void LogException(std::exception_ptr, const engine::Ref<engine::Object>&) override {
    lines += "exception\n";
  }

  std::string Take() { return std::exchange(lines, {}); }

  std::string lines;
};

class DebugLoggingTest : public testing::Test {
 protected:
  DebugLoggingTest() {
    engine::GetService<engine::ApplicationFacts>().persistentDataFolder = folder_.GetPath();
    logger_.SetHandler(output_);
  }

  const tests::TemporaryFolder folder_;
  engine::Services services_;
  engine::ServicesScope scope_{services_};
  engine::Logger& logger_ = engine::GetService<engine::Logger>();
  const std::shared_ptr<RecordingHandler> output_ = std::make_shared<RecordingHandler>();
};

TEST_F(DebugLoggingTest, UsesClassNamesAsCategories) {
  EXPECT_EQ(DebugLogging::GetLogCategory(ChattyService()), "Brumbold.ChattyService");
  EXPECT_EQ(DebugLogging::GetLogCategory(ChattyList<int>()), "<Uncategorised>");
  EXPECT_EQ(DebugLogging::GetLogCategory(engine::TypeOf<ChattyList<int>>()), "<Uncategorised>");

  const DebugLogging::CategorySet categories = DebugLogging::GetCategories();
  for (const char* const present :
       {"<Uncategorised>", "Brumbold.DebugLogging", "Brumbold.ChattyService", "Adverts"}) {
    EXPECT_TRUE(categories.contains(present)) << present;
  }
  EXPECT_FALSE(categories.contains("Brumbold.IDebugLogType"));
  EXPECT_FALSE(categories.contains("Brumbold.ChattyList<int>"));
  EXPECT_EQ(output_->Take(),
            "Error Brumbold.DebugLogging: Cannot use <Uncategorised> as a category name\n");
}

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

TEST_F(DebugLoggingTest, FiltersByCategoryAndType) {
  const std::shared_ptr<DebugLogging::Handler> handler = DebugLogging::RegisterHandler();
  EXPECT_EQ(DebugLogging::RegisterHandler(), handler);
  EXPECT_TRUE(output_->Take().ends_with("Log Brumbold.DebugLogging: Registered handler\n"));

  const auto passes = [this](LogType type, std::string_view category) {
    logger_.Log(type, category, "text");
    return !output_->Take().empty();
  };
  EXPECT_FALSE(passes(LogType::Log, "Adverts"));
  EXPECT_FALSE(passes(LogType::Log, "Brumbold.DebugLogging"));
  EXPECT_TRUE(passes(LogType::Warning, "Adverts"));
  EXPECT_TRUE(passes(LogType::Log, "not a category"));
  logger_.Log(LogType::Log, "without a tag");
  EXPECT_EQ(output_->Take(), "Log without a tag\n");

  DebugLogging::EnableCategory("Adverts", LogType::Log, Output::On);
  EXPECT_TRUE(passes(LogType::Log, "Adverts"));
  DebugLogging::EnableCategory("Adverts", LogType::Log, Output::Off);
  EXPECT_FALSE(passes(LogType::Log, "Adverts"));
  EXPECT_TRUE(passes(LogType::Error, "Adverts"));

  DebugLogging::LogTypeFlags plain;
  plain.Set(LogType::Log, true);
  DebugLogging::EnableCategorySet({"Adverts"}, plain, DebugLogging::FlagsChange::Add);
  EXPECT_TRUE(passes(LogType::Log, "Adverts") && passes(LogType::Error, "Adverts"));
  DebugLogging::EnableCategorySet({"Adverts"}, plain, DebugLogging::FlagsChange::Replace);
  EXPECT_FALSE(passes(LogType::Error, "Adverts"));
  DebugLogging::EnableCategory("Adverts", LogType::Log, Output::Off);
  EXPECT_FALSE(passes(LogType::Log, "Adverts"));

  logger_.LogException(std::make_exception_ptr(std::runtime_error("broken")));
  EXPECT_EQ(output_->Take(), "exception\n");
}

TEST_F(DebugLoggingTest, AConfigurationSetsTheFilterAndTheLogFile) {
  const std::filesystem::path file = folder_.GetPath() / "Brumbold" / "DebugLogging.log";
  const std::filesystem::path previous = folder_.GetPath() / "Brumbold" / "DebugLogging.log.old";
  engine::CreateFolder(file.parent_path());
  engine::WriteFile(file, std::string_view("last run"));
  engine::WriteFile(previous, std::string_view("the run before"));

  const auto configuration = engine::CreateDataAsset<DebugLoggingConfiguration>();
  configuration->logEnabledCategoryList = {"Adverts"};
  configuration->warningDisabledCategoryList = {"Adverts"};
  configuration->logToFile = true;
  configuration->Activate();
  configuration->Activate();
  output_->Take();
  EXPECT_EQ(engine::ReadFileText(previous), "last run");

  logger_.Log(LogType::Log, "Adverts", "shown");
  logger_.Log(LogType::Warning, "Adverts", "hidden");
  logger_.Log(LogType::Log, "hidden too");
  logger_.LogException(std::make_exception_ptr(std::runtime_error("broken")));
  EXPECT_EQ(engine::ReadFileText(file), "Log: Adverts: shown\nException: broken\n");
  EXPECT_EQ(output_->Take(), "Log Adverts: shown\nexception\n");
}

}  // namespace DebugLoggingTests
}  // namespace Brumbold
