#pragma once

#include <string>
#include <vector>

#include "framework/ui/data/ui_data_storage_node_selector_bitmask_enumeration.h"
#include "framework/ui/data/ui_data_storage_node_selector_enumeration.h"

// Selector nodes that any panel can use. A selector is in one of several named states, such as "On"
// or "Off".
namespace Brumbold::Ui {

enum class ToggleState { On = 0, Off = 1 };
ENGINE_ENUMERATION(ToggleState, On, Off);

class UiDataStorageNodeSelectorToggle final
    : public UiDataStorageNodeSelectorEnumeration<ToggleState> {
 public:
  using State = ToggleState;

  ENGINE_BASES(UiDataStorageNodeSelectorToggle, UiDataStorageNodeSelectorEnumeration<ToggleState>);

  bool GetCurrentBooleanState() const { return GetCurrentState() == State::On; }
  void SetCurrentBooleanState(bool isOn) { SetCurrentState(isOn ? State::On : State::Off); }
};

enum class NotchState { None = 0, IPhoneX = 1 };
ENGINE_ENUMERATION(NotchState, None, IPhoneX);

// A read-only selector that tells whether the device's screen has a notch. Read the state with
// GetCurrentStateString, because the inherited GetCurrentState ignores the device.
class UiDataStorageNodeSelectorNotch final
    : public UiDataStorageNodeSelectorEnumeration<NotchState> {
 public:
  using State = NotchState;

  ENGINE_BASES(UiDataStorageNodeSelectorNotch, UiDataStorageNodeSelectorEnumeration<NotchState>);

  const std::string& GetCurrentStateString() const override;
  void SetCurrentStateString(const std::string& stateString) override;
};

enum class Quadrant { BottomLeft = 0, TopLeft = 1, TopRight = 2, BottomRight = 3 };
ENGINE_ENUMERATION(Quadrant, BottomLeft, TopLeft, TopRight, BottomRight);

class UiDataStorageNodeSelectorQuadrant final
    : public UiDataStorageNodeSelectorEnumeration<Quadrant> {
 public:
  ENGINE_BASES(UiDataStorageNodeSelectorQuadrant, UiDataStorageNodeSelectorEnumeration<Quadrant>);

  static Quadrant GetQuadrant(bool bottom, bool left);
};

// Which buttons are shown to a new player. FTUE is the first-time user experience.
enum class FtueUiButtonsState { Off = 0, BottomButtons = 1, LeftButtons = 2, AllButtons = 3 };
ENGINE_ENUMERATION(FtueUiButtonsState, Off, BottomButtons, LeftButtons, AllButtons);

class UiDataStorageNodeSelectorFtueUiButtonValues final
    : public UiDataStorageNodeSelectorEnumeration<FtueUiButtonsState> {
 public:
  ENGINE_BASES(UiDataStorageNodeSelectorFtueUiButtonValues,
               UiDataStorageNodeSelectorEnumeration<FtueUiButtonsState>);
};

// Which currencies are shown to a new player.
enum class FtueUiTopState { Off = 0, Gold = 1, Gems = 2, All = 3 };
ENGINE_ENUMERATION(FtueUiTopState, Off, Gold, Gems, All);

class UiDataStorageNodeSelectorFtueUiTopValues final
    : public UiDataStorageNodeSelectorEnumeration<FtueUiTopState> {
 public:
  ENGINE_BASES(UiDataStorageNodeSelectorFtueUiTopValues,
               UiDataStorageNodeSelectorEnumeration<FtueUiTopState>);
};

// A selector whose state is a number. An editor only offers 0 to 31, but code may set higher
// numbers.
class UiDataStorageNodeSelectorIndex final : public UiDataStorageNodeSelector {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeSelectorIndex>& type);

  // Returns "0" to "31", the states that an editor offers.
  static const std::vector<std::string>& GetEditorIndexList();

  std::vector<std::string> GetStateStringList() const override { return GetEditorIndexList(); }
  const std::string& GetCurrentStateString() const override;
  void SetCurrentStateString(const std::string& stateString) override;

  // Counts as 0 while it is not assigned.
  IntegerValue index;

 private:
  mutable int cachedIndex_ = 0;
  mutable std::string cachedStateString_ = "0";
};

// A read-only selector whose state is the name of the platform.
class UiDataStorageNodeSelectorDevice final : public UiDataStorageNodeSelector {
 public:
  ENGINE_BASES(UiDataStorageNodeSelectorDevice, UiDataStorageNodeSelector);

  std::vector<std::string> GetStateStringList() const override;
  const std::string& GetCurrentStateString() const override;
  void SetCurrentStateString(const std::string& /*stateString*/) override {}
};

// A selector that accepts any text as its state. Doesn't raise events, so a change only becomes
// visible at the next refresh.
class UiDataStorageNodeSelectorGeneric final : public UiDataStorageNodeSelector {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeSelectorGeneric>& type);

  std::vector<std::string> GetStateStringList() const override { return {}; }
  const std::string& GetCurrentStateString() const override { return currentStateString_; }
  void SetCurrentStateString(const std::string& stateString) override {
    currentStateString_ = stateString;
  }

 private:
  std::string currentStateString_;
};

}  // namespace Brumbold::Ui

// The buttons of the navigation bar, and a data node that selects some of them.
enum class NavigationBarButtonId {
  None = 0,
  Leaderboards = 4,
  Like = 8,
  Upload = 16,
  Rate = 32,
  StoreBasic = 64,
  StorePremium = 128,
  StoreEnvironment = 256,
  Reward = 512,
  Settings = 1024,
  StoreCombined = 2048,
  StoreSpecial = 4096,
  All = 8191
};
ENGINE_FLAGS(NavigationBarButtonId, None, Leaderboards, Like, Upload, Rate, StoreBasic,
             StorePremium, StoreEnvironment, Reward, Settings, StoreCombined, StoreSpecial, All);

class UiDataStorageNodeSelectorNavigationBarBitmask final
    : public Brumbold::Ui::UiDataStorageNodeSelectorBitmaskEnumeration<NavigationBarButtonId> {
 public:
  using ButtonId = NavigationBarButtonId;

  ENGINE_BASES(UiDataStorageNodeSelectorNavigationBarBitmask,
               Brumbold::Ui::UiDataStorageNodeSelectorBitmaskEnumeration<NavigationBarButtonId>);
};
