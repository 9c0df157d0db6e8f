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
  DisposeAll(managedObjects_);
}

void BaseManager::OnShutdown() {
  // OnDeactivate has already disposed the non-persistent objects, but new ones may have been
  // created since then.
  DisposeAll(managedObjects_);
  DisposeAll(persistentManagedObjects_);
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
  // Copy the references, because Dispose may remove them from the lists. Without the copies, the
  // object could be destroyed while it is still being disposed.
  const ManagedObjects nonPersistent = FindReferences(managedObjects_, managed);
  const ManagedObjects persistent = FindReferences(persistentManagedObjects_, managed);
  managed.Dispose();
  RemoveReferences(managedObjects_, managed);
  RemoveReferences(persistentManagedObjects_, managed);
  // Check the owner only now, because the object is disposed even if this manager doesn't own it.
  const bool isOwned = !nonPersistent.empty() || !persistent.empty();
  if (!isOwned) {
    throw engine::InvalidOperationError("Object is not owned by this manager. Ensure " +
                                        GetType().GetShortName() +
                                        ".Create/RegisterManagedObject was called");
  }
}

void BaseManager::PersistManagedObject(IManaged& managed) {
  const auto refersToObject = [&managed](const ManagedReference& reference) {
    return reference.Get() == &managed;
  };
  const auto nonPersistent =
      std::find_if(managedObjects_.begin(), managedObjects_.end(), refersToObject);
  const bool isNonPersistent = nonPersistent != managedObjects_.end();
  const bool isPersistent = std::any_of(persistentManagedObjects_.begin(),
                                        persistentManagedObjects_.end(), refersToObject);
  if (!isNonPersistent && !isPersistent) {
    throw engine::InvalidOperationError(
        "Managed object cannot be found. Ensure that it is created with CreateManaged*Object()?");
  }
  if (isNonPersistent && isPersistent) {
    throw engine::InvalidOperationError("Managed object was both persistent and non-persistent");
  }
  if (isNonPersistent) {
    persistentManagedObjects_.push_back(*nonPersistent);
    managedObjects_.erase(nonPersistent);
  }
}

void BaseManager::ForEachManaged(const std::function<void(IManaged&)>& action) const {
  // Loop over copies, because the action may register or release objects.
  ManagedObjects all = managedObjects_;
  all.insert(all.end(), persistentManagedObjects_.begin(), persistentManagedObjects_.end());
  for (const ManagedReference& reference : all) {
    if (IManaged* managed = reference.Get()) {
      action(*managed);
    }
  }
}

int BaseManager::GetManagedCount() const {
  return static_cast<int>(managedObjects_.size() + persistentManagedObjects_.size());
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
    IManaged* const managed = reference.Get();
    const bool isDestroyed = managed == nullptr;
    if (isDestroyed || FindReferences(objects, *managed).empty()) {
      continue;
    }
    // If one object throws, the others must still be disposed.
    engine::CatchAndLog(engine::Ref<engine::Object>(this), [managed] { managed->Dispose(); });
    RemoveReferences(objects, *managed);
  }
  // Forget the objects that the engine has destroyed.
  std::erase_if(objects, [](const ManagedReference& known) { return known.Get() == nullptr; });
}

BaseManager::ManagedObjects BaseManager::FindReferences(const ManagedObjects& objects,
                                                        const IManaged& managed) {
  ManagedObjects found;
  std::copy_if(objects.begin(), objects.end(), std::back_inserter(found),
               [&managed](const ManagedReference& reference) { return reference.Is(managed); });
  return found;
}

void BaseManager::RemoveReferences(ManagedObjects& objects, const IManaged& managed) {
  std::erase_if(objects,
                [&managed](const ManagedReference& reference) { return reference.Is(managed); });
}

void BaseManager::SetPaused(bool paused) {
  if (previousPauseState_ != paused) {
    previousPauseState_ = paused;
    OnPause(paused);
  }
}

}  // namespace Brumbold
