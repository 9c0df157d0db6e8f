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

// Manages the files in which downloads are cached. Only one caller at a time can use a file. Other
// requests for the same file wait in order.
class CacheManager final : public Manager {
 public:
  ENGINE_BASES(CacheManager, Manager);

  // A file whose holder may read and write it until they release it with one of the Dispose
  // functions.
  class IFilePath {
   public:
    virtual ~IFilePath() = default;

    virtual bool Exists() const = 0;
    virtual const Io::Path::SystemPath& GetPath() const = 0;

    // Writes the file, releases it even if that fails, and then reports the outcome.
    virtual void WriteAndDispose(Io::FileManager::Bytes data,
                                 DefaultAsynchronousOperation<> operation = {}) = 0;
    // Releases the file. If another request waits for the file, its callback runs before this
    // function returns.
    virtual void Dispose() = 0;
  };

  using Handle = std::shared_ptr<IHandle>;
  using Action = std::function<void(const std::shared_ptr<IFilePath>& filePath)>;

  // Returns the digest of the URL, followed by "." and the extension if there is one.
  static std::string GetFilename(std::string_view url, std::string_view extension = {});
  // Returns a path below the persistent data folder. Throws ArgumentError if the folder or
  // extension would lead out of it.
  static Io::Path::SystemPath GetPath(std::string_view folder, std::string_view url,
                                      std::string_view extension = {});

  // Call onComplete as soon as no other caller uses the file. If the file is free, this happens
  // immediately, and the functions return nullptr. Otherwise, they return a handle that can cancel
  // the request.
  Handle GetPath(std::string_view folder, std::string_view url, Action onComplete,
                 std::string_view extension = {});
  Handle GetPath(const Io::Path::SystemPath& path, Action onComplete);

  // Copies the text assets below a resource path into a folder of the cache, except those that
  // already exist there.
  void ExtractAssets(std::string_view folder, std::string_view assetPath);

  void OnRegister() override;
  void OnShutdown() override;

 private:
  class FilePath;
  class GetPathHandle;

  void Release(const FilePath& holder);
  bool StopWaiting(const FilePath& filePath);

  engine::Ref<Io::FileManager> fileManager_;
  // The requests for each file. The first request holds the file; the others wait.
  std::unordered_map<Io::Path::SystemPath, std::deque<std::shared_ptr<FilePath>>>
      activeFilePathMap_;
};

}  // namespace Brumbold::Cache
