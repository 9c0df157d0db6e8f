#include "framework/ui/binding/controls/ui_data_storage_node_url_button.h"

#include "engine/base/services.h"
#include "engine/platform/system_screens.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/ui/binding/controls/text_tokens.h"
#include "framework/ui/data/text_value_nodes.h"

namespace Brumbold::Ui {

void UiDataStorageNodeUrlButton::Describe(engine::TypeBuilder<UiDataStorageNodeUrlButton>& type) {
  type.Base<UiDataStorageNodeInteractable>();
  ENGINE_MEMBERS(UiDataStorageNodeUrlButton, displayText, titleText, openUrl, url);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeUrlButton);

void UiDataStorageNodeUrlButton::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNodeInteractable::RemapReferences(referenceMap);
  referenceMap.TryRemap(displayText);
}

void UiDataStorageNodeUrlButton::OnPressed(engine::PointerEventData* /*data*/) {
  pressedAction_.Raise();
  pressedActionShared_.Raise(this);
  pressedActionWithData_.Raise(url);
  if (openUrl) {
    engine::GetService<engine::SystemScreens>().OpenAddress(url);
  }
}

std::string UiDataStorageNodeUrlButton::GetTitle() const {
  return titleText && titleText->IsAssigned() ? titleText->GetAssignedText() : url;
}

std::string UiDataStorageNodeUrlButton::GetFormattedText() const {
  if (!displayText || !displayText->IsAssigned()) {
    return url;
  }
  try {
    const std::string text = displayText->GetAssignedText();
    return text.empty() ? url : ReplaceTokens(text);
  } catch (const std::exception&) {
    // Show at least the address if a text can't be translated.
    return url;
  }
}

std::string UiDataStorageNodeUrlButton::ReplaceTokens(const std::string& text) const {
  std::string result = text;
  ForEachToken(text, [&](std::string_view token) {
    if (token == "url") {
      result = engine::Replace(result, "{url}", url);
    } else if (token == "title") {
      result = engine::Replace(result, "{title}", GetTitle());
    }
  });
  return result;
}

}  // namespace Brumbold::Ui
