/*
 * Declares one data class for each optional panel. Each class is a set of references to the nodes
 * that a panel class reads, changes or subscribes to, and has no behaviour of its own. The static
 * Describe method of each class, defined in the .cpp file, lists these fields for the type system.
 * A new field therefore needs an entry there as well as a declaration here.
 */
#pragma once

#include "framework/ui/data/ui_data_storage_node_panel.h"
#include "template/panels/template_selectors.h"

namespace Brumbold::Ui {
// Forward declarations are enough here, because the fields only hold references to the nodes. Code
// that uses a node must include the header that defines it.
class UiDataStorageNodeAnimate;
class UiDataStorageNodeAspectRatioFitter;
class UiDataStorageNodeButton;
class UiDataStorageNodeCanvas;
class UiDataStorageNodeCanvasGroup;
class UiDataStorageNodeCell;
class UiDataStorageNodeImageUrl;
class UiDataStorageNodeInput;
class UiDataStorageNodeList;
class UiDataStorageNodeNumberText;
class UiDataStorageNodeRawText;
class UiDataStorageNodeSelectorToggle;
class UiDataStorageNodeSlider;
class UiDataStorageNodeText;
class UiDataStorageNodeTransform;
class UiDataStorageNodeVideoPlayer;
}  // namespace Brumbold::Ui

// The data of optional panels. The panels themselves don't exist yet: a game that needs one must
// write its own panel class.
namespace Template {

// The two buttons are separate nodes, so a panel class must subscribe to each of them.
class UiDataPanelGdprBanner final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<UiDataPanelGdprBanner>& type);

  engine::Ref<Brumbold::Ui::UiDataStorageNodeCanvas> rootCanvas;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> closeButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> settingsButton;
};

// The only node is a selector: this data gives a panel class no button, text or canvas to work
// with.
class UiDataPanelInGame final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<UiDataPanelInGame>& type);

  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> bannerSelector;
};

// Closing and proceeding have their own buttons, so a panel class can tell which of the two the
// player chose.
class UiDataPanelBonus final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<UiDataPanelBonus>& type);

  engine::Ref<Brumbold::Ui::UiDataStorageNodeCanvas> rootCanvas;
  // An animate node is played with SetAnimateState, as GdprPanel does to fade in and out.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeAnimate> bonusAnimate;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> closeButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> proceedButton;
};

// Has no canvas reference, unlike the banner and the bonus panel. A panel class has to work
// through the canvas group and the transform instead.
class UiDataPanelCrossPromotion final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<UiDataPanelCrossPromotion>& type);

  engine::Ref<Brumbold::Ui::UiDataStorageNodeCanvasGroup> canvasGroup;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeTransform> transform;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeVideoPlayer> videoPlayer;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> button;
};

// Combines a list of buttons, a text input and a slider in one panel. The input and the slider
// each have their own toggle, cancel button and accept button, so a panel class must handle the
// two groups separately.
class UiDataPanelDebugMenu final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<UiDataPanelDebugMenu>& type);

  // This type has no forward declaration above, so it must come from an included header.
  engine::Ref<UiDataStorageNodeSelectorDebugMenuMode> modeSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeCell> debugButtonCell;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> debugButtonList;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> debugButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeRawText> debugButtonText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeRawText> debugFPSText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeRawText> debugTestText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeRawText> debugInfoText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> debugCloseButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> debugInputToggle;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeInput> debugInput;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeRawText> debugInputText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> debugInputCancelButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> debugInputAcceptButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> debugSliderToggle;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSlider> debugInputSlider;
  // These three are number texts, whereas the other texts of this menu are raw texts.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> debugSliderMin;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> debugSliderMax;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> debugSliderProgress;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> debugSliderCancelButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> debugSliderAcceptButton;
};

// There are two lists, pageList and gridList, but only one cell, gameCell.
class UiDataPanelStreak final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<UiDataPanelStreak>& type);

  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> backButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> streakButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> uploadButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeTransform> gamesSectionTransform;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeAspectRatioFitter> aspectRatioFitter;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> pageList;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> gridList;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeCell> gameCell;
  // The number and the words beside it are separate nodes, so the count can change without the
  // text being built again.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> streakDayCount;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> streakDaysText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeImageUrl> gameIcon;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> gameHighScore;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> gameButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> gamePlayedToggle;
};

// The title and the page each have a selector besides their texts, so a panel class must keep the
// two kinds of node in step.
class UiDataPanelTips final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<UiDataPanelTips>& type);

  engine::Ref<Brumbold::Ui::UiDataStorageNodeCanvas> rootCanvas;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeCanvasGroup> rootCanvasGroup;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> tapButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> titleText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> bodyText;
  // The current page and the total are separate nodes. Turning a page changes only this one.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> pageNumber;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> pageCount;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> titleSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> pageSelector;
};

}  // namespace Template
