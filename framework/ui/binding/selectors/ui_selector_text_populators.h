#pragma once

#include <string>
#include <vector>

#include "engine/ui/bitmap_text.h"
#include "engine/ui/mesh_text.h"
#include "framework/ui/binding/selectors/selector_matching.h"
#include "framework/ui/binding/texts/node_text.h"
#include "framework/ui/binding/texts/text_display_mode.h"
#include "framework/ui/binding/ui_selector_populator.h"

namespace Brumbold::Ui {

// Shows a different text for each state of a selector (a data node with several named states). In a
// state that has no entry in stateList_, shows the component's original text and colour.
template <typename TNodeText, typename TComponent>
class UiSelectorPopulatorTextCommon : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    engine::Ref<TNodeText> textData;

    // Set by UiSelectorPopulatorTextCommon::Setup.
    NodeText<TNodeText> textValue;
    ColourValue colourValue;
    // Only for mesh texts.
    SdfTextFontValue fontValue;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorTextCommon>& type);

  // Sets the selector. Also replaces each text node in stateList_ by the node with the same
  // identifier in the selector's referenceList, so that each list element shows its own clone of
  // the text node.
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

 protected:
  bool Setup() override;
  virtual void Initialise();
  void Refresh() final;
  // If textState is null, shows the original text and colour.
  virtual void Refresh(const State* textState);
  virtual std::string ApplyDisplayMode(std::string text) const { return text; }

  engine::Ref<TComponent> text_;
  std::vector<State> stateList_;

 private:
  std::string defaultText_;
  std::string shownText_;
  engine::Colour defaultColour_;
};

template <typename TNodeText>
class UiSelectorPopulatorSdfTextCommon
    : public UiSelectorPopulatorTextCommon<TNodeText, engine::MeshText> {
 public:
  using DisplayMode = TextDisplayMode;
  using Base = UiSelectorPopulatorTextCommon<TNodeText, engine::MeshText>;

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorSdfTextCommon>& type);

  std::vector<std::string> GetStateNameList() const { return GetStateNames(this->stateList_); }

 protected:
  void Initialise() override;
  using Base::Refresh;
  void Refresh(const typename Base::State* textState) override;
  std::string ApplyDisplayMode(std::string text) const override {
    return ModeFormat(std::move(text), mode_);
  }

 private:
  DisplayMode mode_ = DisplayMode::AsIs;
  // The index of the state that an editor shows. The game ignores it.
  int editorStateIndex_ = 0;
  engine::Ref<engine::Font> defaultFont_;
};

class UiSelectorPopulatorText final
    : public UiSelectorPopulatorTextCommon<UiDataStorageNodeText, engine::BitmapText> {
 public:
  static void Describe(engine::TypeBuilder<UiSelectorPopulatorText>& type);
};

class UiSelectorPopulatorRawText final
    : public UiSelectorPopulatorTextCommon<UiDataStorageNodeRawText, engine::BitmapText> {
 public:
  static void Describe(engine::TypeBuilder<UiSelectorPopulatorRawText>& type);
};

class UiSelectorPopulatorSdfText final
    : public UiSelectorPopulatorSdfTextCommon<UiDataStorageNodeText> {
 public:
  static void Describe(engine::TypeBuilder<UiSelectorPopulatorSdfText>& type);
};

class UiSelectorPopulatorRawSdfText final
    : public UiSelectorPopulatorSdfTextCommon<UiDataStorageNodeRawText> {
 public:
  static void Describe(engine::TypeBuilder<UiSelectorPopulatorRawSdfText>& type);
};

}  // namespace Brumbold::Ui
