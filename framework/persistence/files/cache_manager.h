#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "framework/kernel/asynchronous_operation.h"
#include "framework/kernel/handle.h"
#include "framework/kernel/manager.h"
#include "framework/persistence/files/file_manager.h"
#include "framework/persistence/files/system_path.h"

namespace Brumbold::Cache {

// Names the files in which downloads are kept, and hands out each of them to one holder at a time.
// The others wait in the order in which they asked.
class CacheManager final : public Manager {
 public:
  ENGINE_BASES(CacheManager, Manager);

  // A file that its holder may read and write until he gives it back.
  class IFilePath {
   public:
    virtual ~IFilePath() = default;

    virtual bool Exists() const = 0;
    virtual const Io::Path::SystemPath& GetPath() const = 0;

    // Gives the file back when it has been written, whatever the outcome, and then reports that.
    virtual void WriteAndDispose(Io::FileManager::Bytes data,
                                 DefaultAsynchronousOperation<> operation = {}) = 0;
    // Gives the file back: the next one who waits for it is called before this returns.
    virtual void Dispose() = 0;
  };

  using Handle = std::shared_ptr<IHandle>;
  using Action = std::function<void(const std::shared_ptr<IFilePath>& filePath)>;

  // The digest of the URL, then "." and the extension when there is one.
  static std::string GetFilename(std::string_view url, std::string_view extension = {});
  // Below the persistent data. A folder or extension that leads out of it is an argument error.
  static Io::Path::SystemPath GetPath(std::string_view folder, std::string_view url,
                                      std::string_view extension = {});

  // Calls back with the file at once, and then returns no handle, or when it is free. Cancelling
  // the handle ends the waiting.
  Handle GetPath(std::string_view folder, std::string_view url, Action onComplete,
                 std::string_view extension = {});
  Handle GetPath(const Io::Path::SystemPath& path, Action onComplete);

  // Copies the text assets below a resources path into a folder of the cache, but for those that
  // are there already.
  void ExtractAssets(std::string_view folder, std::string_view assetPath);

  void OnRegister() override;
  void OnShutdown() override;

 private:
  class FilePath;
  class GetPathHandle;

  void Release(const FilePath& holder);
  bool StopWaiting(const FilePath& filePath);

  engine::Ref<Io::FileManager> fileManager_;
  // The first of each file's requests is its holder.
  std::unordered_map<Io::Path::SystemPath, std::deque<std::shared_ptr<FilePath>>>
      activeFilePathMap_;
};

}  // namespace Brumbold::Cache
