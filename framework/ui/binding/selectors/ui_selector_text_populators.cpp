/*
 * Gives a component the text, the colour and, for mesh texts, the font that belong to a selector's
 * current state. Register swaps in the selector's own text nodes, Setup calls Initialise to save
 * the component's original look and to build the values of each state, and Refresh writes the
 * matching values to the component. Register has to come before Setup, because the values are
 * built from the nodes that the states hold at that moment and don't follow a later swap.
 */
#include "framework/ui/binding/selectors/ui_selector_text_populators.h"

#include <utility>

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

template <typename TNodeText, typename TComponent>
void UiSelectorPopulatorTextCommon<TNodeText, TComponent>::State::Describe(
    engine::TypeBuilder<State>& type) {
  // The value fields are left out, because Initialise builds them from textData.
  ENGINE_MEMBERS(State, state, textData);
}

template <typename TNodeText, typename TComponent>
void UiSelectorPopulatorTextCommon<TNodeText, TComponent>::Describe(
    engine::TypeBuilder<UiSelectorPopulatorTextCommon>& type) {
  type.template Base<UiSelectorPopulator>();
  type.Member("text", &UiSelectorPopulatorTextCommon::text_).Private();
  type.Member("stateList", &UiSelectorPopulatorTextCommon::stateList_).Private();
}

template <typename TNodeText, typename TComponent>
void UiSelectorPopulatorTextCommon<TNodeText, TComponent>::Register(
    const engine::Ref<UiDataStorageNode>& node) {
  UiSelectorPopulator::Register(node);
  if (!GetSelector()) {
    return;
  }
  // Each element of a list has its own clones of the text nodes, which its selector refers to. Show
  // these clones instead of the original nodes.
  for (const engine::Ref<UiDataStorageNode>& reference : GetSelector()->referenceList) {
    // The list can refer to nodes of other types. The cast gives null for these, and they are
    // skipped.
    const engine::Ref<TNodeText> text = reference.template As<TNodeText>();
    if (!text) {
      continue;
    }
    // Doesn't stop at the first match, because several states may use the same text node.
    for (State& state : stateList_) {
      if (state.textData && text->Matches(*state.textData)) {
        state.textData = text;
      }
    }
  }
}

template <typename TNodeText, typename TComponent>
bool UiSelectorPopulatorTextCommon<TNodeText, TComponent>::Setup() {
  if (!UiSelectorPopulator::Setup() || !text_) {
    return false;
  }
  Initialise();
  return true;
}

template <typename TNodeText, typename TComponent>
void UiSelectorPopulatorTextCommon<TNodeText, TComponent>::Initialise() {
  // Must be read before the first Refresh overwrites them. Otherwise, a state's text would become
  // the fallback.
  defaultText_ = text_->GetText();
  defaultColour_ = text_->GetColour();
  for (State& state : stateList_) {
    // Each state must have a text node by now. Otherwise, this throws an exception.
    state.textValue = NodeText<TNodeText>(state.textData, defaultText_);
    state.colourValue = ColourValue(state.textData, state.textData->colour, defaultColour_);
  }
}

template <typename TNodeText, typename TComponent>
void UiSelectorPopulatorTextCommon<TNodeText, TComponent>::Refresh() {
  Refresh(FindState(stateList_, GetSelector()->GetCurrentStateString()));
}

template <typename TNodeText, typename TComponent>
void UiSelectorPopulatorTextCommon<TNodeText, TComponent>::Refresh(const State* textState) {
  if (textState != nullptr) {
    text_->SetColour(textState->colourValue.GetValue());
    textState->textValue.Format(shownText_);
  } else {
    text_->SetColour(defaultColour_);
    shownText_ = defaultText_;
  }
  // The display mode applies to the original text too. With UpperCase, "Ready" is shown as
  // "READY", while defaultText_ stays "Ready".
  shownText_ = ApplyDisplayMode(std::move(shownText_));
  // Compares after the conversion, since the component holds the converted text. Comparing "Ready"
  // with "READY" would set the text again on every refresh.
  if (shownText_ != text_->GetText()) {
    text_->SetText(shownText_);
  }
}

template <typename TNodeText>
void UiSelectorPopulatorSdfTextCommon<TNodeText>::Describe(
    engine::TypeBuilder<UiSelectorPopulatorSdfTextCommon>& type) {
  // The first Base is the method of the type builder, the second the alias for the parent class.
  type.template Base<Base>();
  type.Member("mode", &UiSelectorPopulatorSdfTextCommon::mode_).Private();
  type.Member("editorStateIndex", &UiSelectorPopulatorSdfTextCommon::editorStateIndex_).Private();
}

template <typename TNodeText>
void UiSelectorPopulatorSdfTextCommon<TNodeText>::Initialise() {
  // The parent saves the text and colour and builds their values. Only the font is added here.
  Base::Initialise();
  defaultFont_ = this->text_->GetFont();
  for (typename Base::State& state : this->stateList_) {
    state.fontValue =
        UiPopulator::SdfTextFontValue(state.textData, state.textData->sdfFont, defaultFont_);
  }
}

template <typename TNodeText>
void UiSelectorPopulatorSdfTextCommon<TNodeText>::Refresh(const typename Base::State* textState) {
  Base::Refresh(textState);
  this->text_->SetFont(textState != nullptr ? textState->fontValue.GetValue() : defaultFont_);
}

void UiSelectorPopulatorText::Describe(engine::TypeBuilder<UiSelectorPopulatorText>& type) {
  type.Base<UiSelectorPopulatorTextCommon>();
}

void UiSelectorPopulatorRawText::Describe(engine::TypeBuilder<UiSelectorPopulatorRawText>& type) {
  type.Base<UiSelectorPopulatorTextCommon>();
}

void UiSelectorPopulatorSdfText::Describe(engine::TypeBuilder<UiSelectorPopulatorSdfText>& type) {
  type.Base<UiSelectorPopulatorSdfTextCommon>();
}

void UiSelectorPopulatorRawSdfText::Describe(
    engine::TypeBuilder<UiSelectorPopulatorRawSdfText>& type) {
  type.Base<UiSelectorPopulatorSdfTextCommon>();
}

// The template members are defined in this source file, so a class with other template arguments
// must be added here too.
ENGINE_REGISTER_TYPE(UiSelectorPopulatorText);
ENGINE_REGISTER_TYPE(UiSelectorPopulatorRawText);
ENGINE_REGISTER_TYPE(UiSelectorPopulatorSdfText);
ENGINE_REGISTER_TYPE(UiSelectorPopulatorRawSdfText);

}  // namespace Brumbold::Ui
