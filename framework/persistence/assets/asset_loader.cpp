#include "framework/persistence/assets/asset_loader.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "framework/kernel/error_value.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/assets/asset_bundle_manager.h"

namespace Brumbold::AssetManagement {

void AssetLoader::SetParent(const std::shared_ptr<AssetLoader>& parent) {
  if (parent_ != nullptr) {
    throw engine::InvalidOperationError("Parent has already been set");
  }
  if (parent != nullptr) {
    if (parent->IsFinalised()) {
      throw engine::InvalidOperationError("Parent has already finalised");
    }
    parent_ = parent;
    ++parent_->referenceCount_;
  }
}

bool AssetLoader::Cancel() {
  return ReportEnd([this] {
    if (actions_.cancelled) {
      actions_.cancelled();
    }
  });
}

void AssetLoader::EndWithoutCallbacks() {
  actions_ = {};
  finished_ = true;
  Finalise();
}

void AssetLoader::OnShutdown() {
  if (!released_) {
    released_ = true;
    engine::CatchAndLog(GetManager(), [this] { Cancel(); });
    if (!finished_ && !reportingEnd_) {
      // The cancel action has thrown. End this load anyway, because its parent waits for it.
      finished_ = true;
      Finalise();
    }
  }
  ManagedObject::OnShutdown();
}

void AssetLoader::Complete(const std::function<void()>& completion) {
  ReportEnd(completion);
}

void AssetLoader::Fail(const std::string& message) {
  Fail(std::make_shared<Error::LogError>(std::string(AssetManager::logCategory), message));
}

void AssetLoader::Fail(const std::shared_ptr<Error::IError>& error) {
  ReportEnd([this, &error] {
    if (actions_.failed) {
      actions_.failed(error);
    }
  });
}

void AssetLoader::Fail(const std::exception_ptr& exception) {
  ReportEnd([this, &exception] {
    if (actions_.exception) {
      actions_.exception(exception);
    }
  });
}

bool AssetLoader::ReportEnd(const std::function<void()>& report) {
  if (finished_ || reportingEnd_) {
    return false;
  }
  const std::shared_ptr<AssetLoader> self = shared_from_this();
  reportingEnd_ = true;
  try {
    report();
  } catch (...) {
    reportingEnd_ = false;
    if (GetManager()) {
      GetInitialiser()->InitialisationException(std::current_exception());
    }
    throw;
  }
  reportingEnd_ = false;
  finished_ = true;
  Finalise();
  return true;
}

void AssetLoader::Finalise() {
  if (referenceCount_ == 0) {
    throw engine::InvalidOperationError("Reference count error");
  }
  if (--referenceCount_ > 0) {
    return;
  }
  const std::shared_ptr<AssetLoader> self = shared_from_this();
  // Clear the callbacks, because they often refer to the object that holds this load. Otherwise,
  // that object and this load would keep each other alive.
  if (const std::function<void()> finalise = std::exchange(actions_, {}).finalise) {
    // An exception must not prevent this load and its parent from ending.
    engine::CatchAndLog(GetManager(), finalise);
  }
  if (const std::shared_ptr<AssetLoader> parent = std::exchange(parent_, nullptr)) {
    parent->Finalise();
  }
  if (!released_) {
    released_ = true;
    GetManager()->ReleaseManagedObject(*this);
  }
}

void ResourceAssetLoader::Load(const std::string& assetName, const engine::Type& type,
                               std::function<void(const engine::Ref<engine::Object>&)> completion) {
  GetManager()->StartRoutine(
      WaitForAsset(std::static_pointer_cast<ResourceAssetLoader>(shared_from_this()), assetName,
                   engine::GetService<engine::ResourceLibrary>().LoadLater(assetName, type),
                   std::move(completion)));
}

engine::Routine ResourceAssetLoader::WaitForAsset(
    std::shared_ptr<ResourceAssetLoader> loader, std::string assetName,
    std::shared_ptr<engine::ResourceOperation> operation,
    std::function<void(const engine::Ref<engine::Object>&)> completion) {
  co_await engine::Until(operation);
  const engine::Ref<engine::Object> asset = operation->GetAsset();
  if (asset) {
    loader->Complete([&] { completion(asset); });
  } else {
    loader->Fail("Failed to load asset: '" + assetName + "'.");
  }
}

void ResourceAssetLoader::LoadScene(const std::string& sceneName,
                                    std::function<void(const AssetManager::Scene&)> completion) {
  const auto self = std::static_pointer_cast<ResourceAssetLoader>(shared_from_this());
  sceneLoadHandle_ = GetManager()->GetSceneManager()->LoadSceneAdditive(
      sceneName,
      [self, sceneName, completion = std::move(completion)](const AssetManager::Scene& scene) {
        if (scene != nullptr) {
          self->Complete([&] { completion(scene); });
        } else {
          self->Fail("Failed to load scene: '" + sceneName + "'.");
        }
        self->sceneLoadHandle_.reset();
      },
      // Called when the scene manager cancels the load. The scene manager does so at each scene
      // change, even for loads with PersistDeactivate::Yes.
      [self] { self->AssetLoader::Cancel(); });
}

bool ResourceAssetLoader::Cancel() {
  const auto handle = std::exchange(sceneLoadHandle_, {}).lock();
  const bool cancelled = AssetLoader::Cancel();
  if (handle != nullptr) {
    handle->Cancel();
  }
  return cancelled;
}

void BundleAssetLoader::Load(AssetBundleManager& manager, const std::string& assetName,
                             const engine::Type& type,
                             std::function<void(const engine::Ref<engine::Object>&)> completion) {
  const auto self = std::static_pointer_cast<BundleAssetLoader>(shared_from_this());
  DefaultAsynchronousOperation<engine::Ref<engine::Object>> operation(
      [self, completion = std::move(completion)](const engine::Ref<engine::Object>& asset) {
        self->Complete([&] { completion(asset); });
      });
  operation.failedAction.Add(
      [self](const std::shared_ptr<Error::IError>& error) { self->Fail(error); });
  operation.exceptionAction.Add(
      [self](const std::exception_ptr& exception) { self->Fail(exception); });
  operation.cancelAction.Add([self] { self->AssetLoader::Cancel(); });
  handle_ = manager.LoadAsset(assetName, type, std::move(operation));
}

bool BundleAssetLoader::Cancel() {
  const std::shared_ptr<IHandle> handle = std::exchange(handle_, {}).lock();
  const bool cancelled = AssetLoader::Cancel();
  if (cancelled && handle != nullptr) {
    handle->Cancel();
  }
  return cancelled;
}

void GroupAssetLoader::Start(std::function<void()> completion) {
  GetManager()->StartRoutine(WaitOneFrame(
      std::static_pointer_cast<GroupAssetLoader>(shared_from_this()), std::move(completion)));
}

engine::Routine GroupAssetLoader::WaitOneFrame(std::shared_ptr<GroupAssetLoader> loader,
                                               std::function<void()> completion) {
  co_await engine::NextFrame();
  loader->Complete(completion);
}

}  // namespace Brumbold::AssetManagement
