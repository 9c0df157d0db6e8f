#include "framework/persistence/files/cache_manager.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "framework/base/relative_path.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/files/cache_url.h"
#include "framework/persistence/files/file.h"

namespace Brumbold::Cache {

using Io::FileManager;
using Io::Path::SystemPath;

namespace {

// Returns a path below the persistent data folder. Throws if the arguments would lead out of it.
SystemPath GetCachePath(std::string_view folder, std::string_view filename) {
  const Io::Path::RelativePath path({folder, filename});
  if (path.HasParentParts()) {
    throw engine::ArgumentError("The path leads out of the cache: " + path.ToString());
  }
  return SystemPath::PersistentDataPath().Append(path);
}

// Writes the asset to the file, unless the file already exists. Then releases the file.
void ExtractAsset(const engine::Ref<engine::TextAsset>& asset, CacheManager::IFilePath& filePath) {
  if (filePath.Exists()) {
    filePath.Dispose();
    return;
  }
  const auto bytes = engine::AsBytes(asset->bytes);
  filePath.WriteAndDispose({bytes.begin(), bytes.end()});
}

}  // namespace

class CacheManager::FilePath final : public IFilePath,
                                     public std::enable_shared_from_this<FilePath> {
 public:
  FilePath(const engine::Ref<CacheManager>& manager, SystemPath path, Action action)
      : manager_(manager), path_(std::move(path)), action_(std::move(action)) {}

  void NotifyHolder() {
    // Clear action_, so that the callback is destroyed after this call. Otherwise it would keep
    // other objects alive.
    const Action action = std::exchange(action_, nullptr);
    action(shared_from_this());
  }

  bool Exists() const override { return Io::File::Exists(path_); }
  const SystemPath& GetPath() const override { return path_; }

  void WriteAndDispose(FileManager::Bytes data, DefaultAsynchronousOperation<> operation) override {
    if (!handle_.expired()) {
      throw engine::InvalidOperationError("File is already being written");
    }
    ThrowIfDisposed();
    const auto self = shared_from_this();
    // However the write ends, release the file before calling the caller's callback.
    DefaultAsynchronousOperation<> releaseAndReport([self, operation] {
      self->OnWriteEnded();
      operation.OnComplete();
    });
    releaseAndReport.failedAction.Add(
        [self, operation](const std::shared_ptr<Error::IError>& error) {
          self->OnWriteEnded();
          operation.OnFailed(error);
        });
    releaseAndReport.exceptionAction.Add([self, operation](const std::exception_ptr& exception) {
      self->OnWriteEnded();
      operation.OnException(exception);
    });
    releaseAndReport.cancelAction.Add([self, operation] {
      self->OnWriteEnded();
      operation.OnCancel();
    });
    handle_ = manager_->fileManager_->WriteFile(path_, std::move(data), std::move(releaseAndReport),
                                                PersistDeactivate::Yes);
  }

  void CancelWrite() { Helper::HandleHelper::Cancel(handle_.lock()); }

  void Dispose() override {
    ThrowIfDisposed();
    disposed_ = true;
    if (manager_) {
      manager_->Release(*this);
    }
  }

 private:
  void ThrowIfDisposed() const {
    if (disposed_) {
      throw engine::InvalidOperationError("FilePath has already been disposed");
    }
  }

  void OnWriteEnded() {
    handle_.reset();
    // The caller may have called Dispose while the write was running.
    if (!disposed_) {
      Dispose();
    }
  }

  const engine::Ref<CacheManager> manager_;
  const SystemPath path_;
  Action action_;
  // The running write, which belongs to the FileManager. Its callbacks own this object, so a
  // shared_ptr would keep both alive forever if the application ends during the write.
  std::weak_ptr<IHandle> handle_;
  bool disposed_ = false;
};

class CacheManager::GetPathHandle final : public IHandle {
 public:
  GetPathHandle(const engine::Ref<CacheManager>& manager, std::shared_ptr<FilePath> filePath)
      : manager_(manager), filePath_(std::move(filePath)) {}

  bool Cancel() override { return manager_ && manager_->StopWaiting(*filePath_); }

 private:
  const engine::Ref<CacheManager> manager_;
  const std::shared_ptr<FilePath> filePath_;
};

std::string CacheManager::GetFilename(std::string_view url, std::string_view extension) {
  const std::string filename = CacheUrl::GetId(url);
  return extension.empty() ? filename : filename + "." + std::string(extension);
}

SystemPath CacheManager::GetPath(std::string_view folder, std::string_view url,
                                 std::string_view extension) {
  return GetCachePath(folder, GetFilename(url, extension));
}

CacheManager::Handle CacheManager::GetPath(std::string_view folder, std::string_view url,
                                           Action onComplete, std::string_view extension) {
  return GetPath(GetPath(folder, url, extension), std::move(onComplete));
}

CacheManager::Handle CacheManager::GetPath(const SystemPath& path, Action onComplete) {
  const engine::Ref<CacheManager> self(this);
  const auto filePath = std::make_shared<FilePath>(self, path, std::move(onComplete));
  std::deque<std::shared_ptr<FilePath>>& requests = activeFilePathMap_[path];
  const bool isInUse = !requests.empty();
  requests.push_back(filePath);
  if (isInUse) {
    return std::make_shared<GetPathHandle>(self, filePath);
  }
  filePath->NotifyHolder();
  // The file was free, so there is no waiting request that could be cancelled.
  return nullptr;
}

void CacheManager::ExtractAssets(std::string_view folder, std::string_view assetPath) {
  engine::ResourceLibrary& library = engine::GetService<engine::ResourceLibrary>();
  for (const std::string& name : library.FindNames(assetPath)) {
    if (const auto asset = library.Load<engine::TextAsset>(name)) {
      GetPath(
          GetCachePath(folder, asset->GetName()),
          [asset](const std::shared_ptr<IFilePath>& filePath) { ExtractAsset(asset, *filePath); });
    }
  }
}

void CacheManager::OnRegister() {
  Manager::OnRegister();
  fileManager_ = GetInitialiser()->AcquireManager<FileManager>();
}

void CacheManager::OnShutdown() {
  // Make a list of the holders first, because cancelling a write releases the file, which changes
  // activeFilePathMap_.
  std::vector<std::shared_ptr<FilePath>> holders;
  for (const auto& [path, requests] : activeFilePathMap_) {
    holders.push_back(requests.front());
  }
  for (const std::shared_ptr<FilePath>& holder : holders) {
    holder->CancelWrite();
  }
  Manager::OnShutdown();
}

void CacheManager::Release(const FilePath& holder) {
  // The file has an entry as long as somebody holds it, and the first request is the holder's.
  const auto entry = activeFilePathMap_.find(holder.GetPath());
  std::deque<std::shared_ptr<FilePath>>& requests = entry->second;
  requests.pop_front();
  if (requests.empty()) {
    activeFilePathMap_.erase(entry);
    return;
  }
  // Keep a reference, because the callback may release the file immediately.
  const std::shared_ptr<FilePath> next = requests.front();
  next->NotifyHolder();
}

bool CacheManager::StopWaiting(const FilePath& filePath) {
  const auto entry = activeFilePathMap_.find(filePath.GetPath());
  if (entry == activeFilePathMap_.end()) {
    return false;
  }
  std::deque<std::shared_ptr<FilePath>>& requests = entry->second;
  // Skip the first request, which holds the file. There always is one, because Release removes
  // empty lists.
  const auto waiting =
      std::find_if(requests.begin() + 1, requests.end(),
                   [&filePath](const auto& request) { return request.get() == &filePath; });
  if (waiting == requests.end()) {
    return false;
  }
  requests.erase(waiting);
  return true;
}

}  // namespace Brumbold::Cache
