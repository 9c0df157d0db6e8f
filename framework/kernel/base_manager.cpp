#include "framework/kernel/base_manager.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"

namespace Brumbold {

void BaseManager::OnActivate(bool /*firstActivation*/) {
  SetPaused(false);
}

void BaseManager::OnDeactivate() {
  // SetPaused calls OnPause. If that throws, still dispose the managed objects. Otherwise, they
  // would live on in the next scene.
  engine::CatchAndLog(engine::Ref<engine::Object>(this), [this] { SetPaused(true); });
  DisposeAll(managedObjectMap_);
}

void BaseManager::OnShutdown() {
  // OnDeactivate has already disposed the non-persistent objects, but new ones may have been
  // created since then.
  DisposeAll(managedObjectMap_);
  DisposeAll(persistentManagedObjectMap_);
  GetAsynchronousExecutors().Dispose();
}

engine::DateTime BaseManager::GetEpoch() const {
  return initialiser_->GetEpoch();
}

double BaseManager::GetRealEpochSeconds() const {
  return initialiser_->GetRealEpochSeconds();
}

std::int64_t BaseManager::GetEpochSeconds() const {
  return engine::SaturatingCast<std::int64_t>(GetRealEpochSeconds());
}

void BaseManager::ReleaseManagedObject(IManaged& managed) {
  // Keep `managed` alive, because Dispose may drop all other references to it.
  ManagedObjects keptAlive;
  for (const ManagedObjects* objects : {&managedObjectMap_, &persistentManagedObjectMap_}) {
    std::copy_if(objects->begin(), objects->end(), std::back_inserter(keptAlive),
                 [&managed](const ManagedReference& known) { return known.Is(managed); });
  }
  managed.Dispose();
  RemoveReference(managedObjectMap_, managed);
  RemoveReference(persistentManagedObjectMap_, managed);
  if (keptAlive.empty()) {
    throw engine::InvalidOperationError("Object is not owned by this manager. Ensure " +
                                        GetType().GetShortName() +
                                        ".Create/RegisterManagedObject was called");
  }
}

void BaseManager::PersistManagedObject(IManaged& managed) {
  const auto find = [&managed](ManagedObjects& objects) {
    return std::find_if(objects.begin(), objects.end(), [&managed](const ManagedReference& known) {
      return known.Get() == &managed;
    });
  };
  const auto nonPersistent = find(managedObjectMap_);
  const bool isPersistent = find(persistentManagedObjectMap_) != persistentManagedObjectMap_.end();
  if (nonPersistent == managedObjectMap_.end()) {
    if (!isPersistent) {
      throw engine::InvalidOperationError(
          "Managed object cannot be found. Ensure that it is created with CreateManaged*Object()?");
    }
    return;
  }
  if (isPersistent) {
    throw engine::InvalidOperationError("Managed object was both persistent and non-persistent");
  }
  persistentManagedObjectMap_.push_back(*nonPersistent);
  managedObjectMap_.erase(nonPersistent);
}

void BaseManager::ForEachManaged(const std::function<void(IManaged&)>& action) const {
  ManagedObjects all = managedObjectMap_;
  all.insert(all.end(), persistentManagedObjectMap_.begin(), persistentManagedObjectMap_.end());
  for (const ManagedReference& reference : all) {
    if (IManaged* managed = reference.Get()) {
      action(*managed);
    }
  }
}

int BaseManager::GetManagedCount() const {
  return static_cast<int>(managedObjectMap_.size() + persistentManagedObjectMap_.size());
}

void BaseManager::OnApplicationPause(bool paused) {
  SetPaused(paused);
}

void BaseManager::OnApplicationQuit() {
  EngineBehaviour::OnApplicationQuit();
  SetPaused(true);
}

Io::Path::RelativePath BaseManager::GetAssetPath() const {
  return Io::Path::RelativePath({"ManagerAssets", engine::ToLower(GetType().GetShortName())});
}

void BaseManager::ValidateManager() const {
  if (!initialiser_) {
    throw engine::InvalidOperationError(
        "Manager has been shut down and cannot be used at this point in time");
  }
}

void BaseManager::DisposeAll(ManagedObjects& objects) {
  // Disposing an object may remove other objects from `objects`, or add new ones. Don't dispose
  // these removed or new objects.
  const ManagedObjects snapshot = objects;
  for (const ManagedReference& reference : snapshot) {
    IManaged* managed = reference.Get();
    if (managed != nullptr &&
        std::any_of(objects.begin(), objects.end(),
                    [managed](const ManagedReference& known) { return known.Is(*managed); })) {
      // If one object throws, the others must still be disposed.
      engine::CatchAndLog(engine::Ref<engine::Object>(this), [managed] { managed->Dispose(); });
      RemoveReference(objects, *managed);
    }
  }
  std::erase_if(objects, [](const ManagedReference& known) { return known.Get() == nullptr; });
}

void BaseManager::RemoveReference(ManagedObjects& objects, const IManaged& managed) {
  std::erase_if(objects, [&managed](const ManagedReference& known) { return known.Is(managed); });
}

void BaseManager::SetPaused(bool paused) {
  if (previousPauseState_ != paused) {
    previousPauseState_ = paused;
    OnPause(paused);
  }
}

}  // namespace Brumbold
