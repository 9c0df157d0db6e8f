#pragma once

#include <memory>
#include <string>

#include "framework/ui/binding/pictures/picture_nodes.h"

namespace Brumbold::Ui {

// An image that is loaded from a web address, and cached if cacheFolder is set. The previous
// texture stays until a new one has loaded, so it also stays if loading fails.
class UiDataStorageNodeImageUrl final : public UiDataStorageNodeRawImage {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeImageUrl>& type);

  void SetUrl(const std::string& url);
  void Unset();
  // Cancels the current load, if there is one.
  void Cancel();

  void OnShutdown() override;

  // Read-only: call SetUrl to change it.
  StringValue imageUrl;
  StringValue cacheFolder;

 private:
  class Load;

  void ReadFromCacheOrDownload();
  void SetDownloadedTexture(const engine::Ref<engine::Texture>& downloaded);
  void DestroyDownloadedTexture();

  std::shared_ptr<Load> load_;
  // This node owns the texture and destroys it.
  engine::Ref<engine::Texture> downloadedTexture_;
};

}  // namespace Brumbold::Ui
