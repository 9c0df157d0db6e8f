#pragma once

#include <optional>
#include <string>

#include "engine/ui/text_graphic.h"
#include "framework/ui/binding/texts/node_text.h"
#include "framework/ui/binding/texts/text_display_mode.h"
#include "framework/ui/data/ui_populator.h"

namespace Brumbold::Ui {

// Shows the text, colour, font and size of a text node on a text component. Where the node has no
// value, the component keeps its original look.
class UiTextPopulatorCommon : public UiPopulator {
 public:
  using DisplayMode = TextDisplayMode;

  static void Describe(engine::TypeBuilder<UiTextPopulatorCommon>& type);

 protected:
  virtual engine::Ref<UiDataStorageNodeTextCommon> GetTextNode() const = 0;
  virtual engine::Ref<engine::TextGraphic> GetTextComponent() const = 0;

  bool Setup() final;
  // Stores the component's original look. Only called if the node and the component exist.
  virtual void Initialise() = 0;
  void InitialiseFont(FontValue font, float fontSize);

  void Refresh() final;
  // Updates the properties that only some classes of text component have.
  virtual void RefreshLook() = 0;
  // Only called when the requested size changes. A call in every refresh would overwrite the size
  // that a component such as TextElement chooses to make its text fit.
  virtual void SetFontSize(int fontSize) = 0;
  // Writes the node's text to `text`, including its prefix and suffix.
  virtual void WriteNodeText(std::string& text) const = 0;
  virtual void SetText(const std::string& newText);

 private:
  DisplayMode mode_ = DisplayMode::AsIs;
  ColourValue colourValue_;
  FontValue fontValue_;
  FloatValue fontSize_;
  FloatValue fontScale_;
  std::optional<int> appliedFontSize_;
  std::string shownText_;
};

// Shows a node of the class TNodeText on a text component. TComponentPopulator is the base class
// that works with this component, such as UiSdfTextPopulatorCommon.
template <typename TNodeText, typename TComponentPopulator>
class UiTextPopulatorOf : public TComponentPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiTextPopulatorOf>& type);

  engine::Ref<UiDataStorageNode> GetNode() const final { return textData_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) final {
    textData_ = UiPopulator::CastNode<TNodeText>(node);
  }

 protected:
  engine::Ref<UiDataStorageNodeTextCommon> GetTextNode() const final { return textData_; }
  void Initialise() final {
    textValue_ = NodeText<TNodeText>(textData_, this->GetTextComponent()->GetText());
    TComponentPopulator::Initialise();
  }
  void WriteNodeText(std::string& text) const final { textValue_.Format(text); }

 private:
  engine::Ref<TNodeText> textData_;
  NodeText<TNodeText> textValue_;
};

}  // namespace Brumbold::Ui
