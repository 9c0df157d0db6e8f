/*
 * Works out on demand which features the game supports and turns them into a state string for the
 * UI. GetCurrentStateString calls RebuildFeatureSet, which asks IsFeatureSupported about each
 * feature, and that looks the game up through FindGame each time. The feature list and the string
 * are mutable caches that const functions update; the string is rebuilt when the list has changed,
 * and otherwise returned as it was.
 */
#include "template/panels/template_selectors.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Template {

ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorBannerSetting);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorDebugMenuMode);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorGdprMode);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorSupport);

engine::Ref<IGameFeatures> UiDataStorageNodeSelectorSupport::FindGame() const {
  const engine::Ref<Brumbold::BaseManager> manager = GetManager().As<Brumbold::BaseManager>();
  if (!manager) {
    return {};
  }
  // With several implementers the first in the list answers for all of them; with none the result
  // is null, which IsFeatureSupported reads as no support.
  const auto& games = manager->GetInitialiser()->GetManagerImplementerList<IGameFeatures>();
  return games.empty() ? engine::Ref<IGameFeatures>() : games.front();
}

bool UiDataStorageNodeSelectorSupport::IsFeatureSupported(Feature feature) const {
  const engine::Ref<IGameFeatures> game = FindGame();
  if (!game) {
    return false;
  }
  switch (feature) {
    case Feature::Manager:
      return game->SupportsManager();
    case Feature::CrossPromotion:
      return game->SupportsCrossPromotion();
    case Feature::Banners:
      return game->SupportsBanners();
    case Feature::Unlocks:
      return game->SupportsUnlocks();
    case Feature::GenericMenu1:
      return game->SupportsGenericMenu1();
    case Feature::GenericMenu2:
      return game->SupportsGenericMenu2();
    case Feature::GenericMenu3:
      return game->SupportsGenericMenu3();
    case Feature::EarnEffect:
      return game->SupportsEarnEffect();
    case Feature::HardCurrency:
      return game->SupportsHardCurrency();
    case Feature::Campaign:
      return game->SupportsCampaign();
  }
  // RebuildFeatureSet passes in each value of the enumeration, so a new feature needs a case
  // above, or this is thrown as soon as a game is found.
  throw engine::NotImplementedError("There is no feature " +
                                    std::to_string(static_cast<int>(feature)) + ".");
}

// Brings featureSet_, which is a cache, up to date. Returns whether it has changed.
bool UiDataStorageNodeSelectorSupport::RebuildFeatureSet() const {
  bool changed = false;
  for (const Feature feature : engine::GetEnumerationValues<Feature>()) {
    const auto found = std::find(featureSet_.begin(), featureSet_.end(), feature);
    const bool isListed = found != featureSet_.end();
    const bool isSupported = IsFeatureSupported(feature);
    // Add new features at the end, because the list is in the order in which they became available.
    if (isSupported && !isListed) {
      featureSet_.push_back(feature);
      changed = true;
    } else if (!isSupported && isListed) {
      // A feature that comes back later goes to the end: Manager|Banners becomes Banners when
      // Manager is lost, then Banners|Manager.
      featureSet_.erase(found);
      changed = true;
    }
  }
  return changed;
}

const std::string& UiDataStorageNodeSelectorSupport::GetCurrentStateString() const {
  if (RebuildFeatureSet()) {
    cachedCurrentStateString_.clear();
    for (const Feature feature : featureSet_) {
      if (!cachedCurrentStateString_.empty()) {
        cachedCurrentStateString_ += '|';
      }
      cachedCurrentStateString_ += engine::GetEnumerationName(feature);
    }
  }
  return cachedCurrentStateString_;
}

}  // namespace Template
