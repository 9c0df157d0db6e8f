#pragma once

#include <string>
#include <type_traits>
#include <utility>

#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/data/element_value.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

// The text that a component shows for a node. While the node has no text, this is the component's
// authored text, which is a translation key if TNodeText is translated.
template <typename TNodeText>
class NodeText {
 public:
  NodeText() = default;
  NodeText(const engine::Ref<TNodeText>& node, std::string authoredText)
      : node_(node), value_(node, node->text, std::move(authoredText)) {
    if constexpr (isTranslated) {
      // Only the authored text has to be refreshed here. The node refreshes its own.
      if (const engine::Ref<UiManagerServices> manager = node->GetManager()) {
        languageHasChanged_ = manager->LanguageHasChanged().Subscribe(
            [authored = value_.GetDefault()] { authored->Refresh(); });
      }
    }
  }

  // Replaces `text`, and usually reuses its memory, because this is called in every frame.
  void Format(std::string& text) const {
    if constexpr (isTranslated) {
      text = UiDataStorageNodeText::Translate(value_.GetValue());
    } else {
      text = value_.GetValue();
    }
    text = node_->Format(std::move(text));
  }

 private:
  static constexpr bool isTranslated = std::is_same_v<TNodeText, UiDataStorageNodeText>;
  using Value =
      std::conditional_t<isTranslated, LocalisationElementValue, ElementValue<std::string>>;

  engine::Ref<TNodeText> node_;
  Value value_;
  engine::Subscription languageHasChanged_;
};

}  // namespace Brumbold::Ui
