#pragma once

#include <memory>
#include <string>

#include "framework/ui/binding/pictures/picture_nodes.h"

namespace Brumbold::Ui {

// A picture from a web address, which stays in the cache where it has a folder there. The previous
// texture stays until the new one is there, and when that cannot be had.
class UiDataStorageNodeImageUrl final : public UiDataStorageNodeRawImage {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeImageUrl>& type);

  void SetUrl(const std::string& url);
  void Unset();
  // Ends the present load, if there is one.
  void Cancel();

  void OnShutdown() override;

  // Read it here, set it above.
  StringValue imageUrl;
  StringValue cacheFolder;

 private:
  class Load;

  void ReadFromCacheOrDownload();
  void SetDownloadedTexture(const engine::Ref<engine::Texture>& downloaded);

  std::shared_ptr<Load> load_;
  // Made by this node, which ends it too.
  engine::Ref<engine::Texture> downloadedTexture_;
};

}  // namespace Brumbold::Ui
