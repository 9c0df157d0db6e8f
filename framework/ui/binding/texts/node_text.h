#pragma once

#include <string>
#include <type_traits>
#include <utility>

#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/data/element_value.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

// The text that a component shows: the text of its data node or, if that isn't set, the component's
// original text. If TNodeText is translated, the original text is a translation key.
template <typename TNodeText>
class NodeText {
 public:
  NodeText() = default;
  NodeText(const engine::Ref<TNodeText>& node, std::string authoredText)
      : node_(node), value_(node, node->text, std::move(authoredText)) {
    if constexpr (isTranslated) {
      // When the language changes, translate the component's original text again. If the data node
      // has a text, the node translates that itself.
      if (const engine::Ref<UiManagerServices> manager = node->GetManager()) {
        languageSubscription_ = manager->LanguageHasChanged().Subscribe(
            [authored = value_.GetDefault()] { authored->Refresh(); });
      }
    }
  }

  // Writes the formatted text to `text`. Takes a reference to reuse the string's memory, because
  // this is called in every frame.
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
  engine::Subscription languageSubscription_;
};

}  // namespace Brumbold::Ui
