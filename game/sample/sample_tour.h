#pragma once

#include <memory>
#include <string>

#include "engine/platform/loopback_server.h"
#include "framework/kernel/manager.h"
#include "framework/persistence/tables/localisation_data_storage.h"

namespace Game::Sample {

// Goes through what the framework can do and prints what happens: texts in two languages, a file,
// a download, taps and swipes, a restart. Then it ends the run.
class SampleTour final : public Brumbold::Manager {
 public:
  ENGINE_BASES(SampleTour, Manager);

  void OnRegister() override;
  void OnLoadSceneAssets(
      const std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>& parentHandle) override;
  void OnAssetLoadingComplete(
      const std::shared_ptr<Brumbold::SceneManagement::IScene>& scene) override;
  void OnDeactivate() override;

 private:
  engine::Routine Run();
  engine::Routine ShowFiles();
  engine::Routine ShowDownload();
  engine::Routine ShowTouches();
  void ShowTexts();
  void Say(const std::string& text) const;

  engine::Ref<Brumbold::DataManagement::LocalisationDataStorage> texts_;
  std::unique_ptr<engine::LoopbackServer> server_;
  int rounds_ = 0;
};

// The texts of the sample.
class SampleTexts final : public Brumbold::DataManagement::LocalisationDataStorageNode {
 public:
  ENGINE_BASES(SampleTexts, LocalisationDataStorageNode);
};

}  // namespace Game::Sample
