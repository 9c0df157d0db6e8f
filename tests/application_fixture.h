#pragma once

#include <gtest/gtest.h>

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/run/application.h"
#include "engine/scene/scenes.h"
#include "tests/temporary_folder.h"

namespace tests {

// An application with its own temporary folders. An exception that leaves a callback fails the
// test, unless the test removes it with TakeExceptions.
class ApplicationFixture : public testing::Test {
 protected:
  ApplicationFixture() {
    engine::ApplicationFacts& facts = engine::GetService<engine::ApplicationFacts>();
    facts.persistentDataFolder = folder_.GetPath() / "persistent";
    facts.temporaryCacheFolder = folder_.GetPath() / "cache";
    facts.authoredDataFolder = folder_.GetPath() / "data";
    facts.streamingAssetsFolder = folder_.GetPath() / "streaming";
    // Keeps expected errors out of the test's output.
    engine::GetService<engine::Logger>().SetEnabled(false);
  }

  // Destroys the application before the members of the test, because its last hooks may still use
  // them.
  void TearDown() override {
    EXPECT_EQ(TakeExceptions(), std::vector<std::string>());
    ownedApplication_.reset();
  }

  void WriteData(const std::string& name, std::string_view text) {
    const std::filesystem::path file =
        engine::GetService<engine::ApplicationFacts>().authoredDataFolder / name;
    engine::CreateFolder(file.parent_path());
    engine::WriteFile(file, text);
  }

  // Simulates a full disk: the preferences cannot be written until FreeDiskSpace is called.
  static void FillDisk() { engine::CreateFolder(GetNextPreferences()); }
  static void FreeDiskSpace() {
    engine::DeleteFolder(GetNextPreferences(), engine::FolderDeletion::OnlyWhenEmpty);
  }

  // For tests that create their objects in code instead of loading a scene file.
  void StartEmptyScene() { engine::GetService<engine::Scenes>().CreateScene("Test"); }

  void RunFrames(int count, double seconds = 0.1) {
    for (int frame = 0; frame < count; ++frame) {
      application_.RunFrame(seconds);
    }
  }

  // Simulates a process that is killed and started again: the files keep their present contents,
  // and the new application starts with fresh services.
  void KillApplication() {
    EXPECT_EQ(TakeExceptions(), std::vector<std::string>());
    const engine::ApplicationFacts facts = engine::GetService<engine::ApplicationFacts>();
    // Copy the files first, because an application that is destroyed may still save something.
    const std::filesystem::path copy = folder_.GetPath() / "copy";
    std::filesystem::copy(facts.persistentDataFolder, copy,
                          std::filesystem::copy_options::recursive);
    ownedApplication_.reset();
    ownedApplication_.emplace();
    engine::GetService<engine::ApplicationFacts>() = facts;
    engine::GetService<engine::Logger>().SetEnabled(false);
    std::filesystem::remove_all(facts.persistentDataFolder);
    std::filesystem::rename(copy, facts.persistentDataFolder);
  }

  static std::vector<std::string> TakeExceptions() {
    return engine::GetService<engine::Logger>().TakeReportedExceptions();
  }

  const TemporaryFolder folder_;

 private:
  // Returns the temporary file that replaces the preferences. If there is a folder with this name,
  // the file can't be written.
  static std::filesystem::path GetNextPreferences() {
    return engine::GetService<engine::ApplicationFacts>().persistentDataFolder /
           "preferences.json.new";
  }

  std::optional<engine::Application> ownedApplication_{std::in_place};

 protected:
  // KillApplication creates the new application in the same place, so this stays valid.
  engine::Application& application_ = *ownedApplication_;
};

}  // namespace tests
