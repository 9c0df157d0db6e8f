#pragma once

#include <string>
#include <vector>

#include "framework/ui/data/ui_data_storage_node_selector_bitmask_enumeration.h"
#include "framework/ui/data/ui_data_storage_node_selector_enumeration.h"
#include "template/configuration/authored_options.h"
#include "template/panels/game_panels.h"

// UI data nodes that let the template's panels show something different for each state, such as for
// each page of the consent panel.
namespace Template {

enum class DebugMenuMode { Disabled = 0, DebugManager = 1, Console = 2, Stats = 3 };
ENGINE_ENUMERATION(DebugMenuMode, Disabled, DebugManager, Console, Stats);

class UiDataStorageNodeSelectorBannerSetting final
    : public Brumbold::Ui::UiDataStorageNodeSelectorEnumeration<BannerSetting> {
 public:
  ENGINE_BASES(UiDataStorageNodeSelectorBannerSetting,
               Brumbold::Ui::UiDataStorageNodeSelectorEnumeration<BannerSetting>);
};

class UiDataStorageNodeSelectorDebugMenuMode final
    : public Brumbold::Ui::UiDataStorageNodeSelectorEnumeration<DebugMenuMode> {
 public:
  ENGINE_BASES(UiDataStorageNodeSelectorDebugMenuMode,
               Brumbold::Ui::UiDataStorageNodeSelectorEnumeration<DebugMenuMode>);
};

class UiDataStorageNodeSelectorGdprMode final
    : public Brumbold::Ui::UiDataStorageNodeSelectorEnumeration<GdprMode> {
 public:
  ENGINE_BASES(UiDataStorageNodeSelectorGdprMode,
               Brumbold::Ui::UiDataStorageNodeSelectorEnumeration<GdprMode>);
};

// Tells which features a game has, so that panels can hide the buttons of missing features.
// Implemented by the game manager.
class IGameFeatures {
 public:
  virtual bool SupportsManager() const = 0;
  virtual bool SupportsCrossPromotion() const = 0;
  virtual bool SupportsBanners() const = 0;
  virtual bool SupportsUnlocks() const = 0;
  virtual bool SupportsGenericMenu1() const = 0;
  virtual bool SupportsGenericMenu2() const = 0;
  virtual bool SupportsGenericMenu3() const = 0;
  virtual bool SupportsEarnEffect() const = 0;
  virtual bool SupportsHardCurrency() const = 0;
  virtual bool SupportsCampaign() const = 0;

 protected:
  ~IGameFeatures() = default;
};

enum class GameFeature {
  Manager = 0,
  CrossPromotion = 1,
  Banners = 2,
  Unlocks = 3,
  GenericMenu1 = 4,
  GenericMenu2 = 5,
  GenericMenu3 = 6,
  EarnEffect = 7,
  HardCurrency = 8,
  Campaign = 9
};
ENGINE_ENUMERATION(GameFeature, Manager, CrossPromotion, Banners, Unlocks, GenericMenu1,
                   GenericMenu2, GenericMenu3, EarnEffect, HardCurrency, Campaign);

// A selector whose state lists all features that the game manager currently supports. The list is
// empty if there is no game manager.
class UiDataStorageNodeSelectorSupport final
    : public Brumbold::Ui::UiDataStorageNodeSelectorBitmaskEnumeration<GameFeature> {
 public:
  using Feature = GameFeature;

  ENGINE_BASES(UiDataStorageNodeSelectorSupport,
               Brumbold::Ui::UiDataStorageNodeSelectorBitmaskEnumeration<GameFeature>);

  bool IsFeatureSupported(Feature feature) const;
  // Returns whether anything has changed.
  bool RebuildFeatureSet() const;

  // Returns the names of the supported features, for example "Manager|Banners". They are in the
  // order in which the features became available.
  const std::string& GetCurrentStateString() const override;

 private:
  engine::Ref<IGameFeatures> FindGame() const;

  mutable std::vector<Feature> featureSet_;
  mutable std::string cachedCurrentStateString_;
};

}  // namespace Template
