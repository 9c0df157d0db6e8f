#include "framework/ui/binding/texts/ui_data_storage_node_text_common.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/ui/data/text_value_nodes.h"
#include "framework/ui/data/ui_data_storage_node_filter_attribute.h"

namespace Brumbold::Ui {

void UiDataStorageNodeTextCommon::Describe(engine::TypeBuilder<UiDataStorageNodeTextCommon>& type) {
  type.Base<UiDataStorageNode>();
  type.Base<IUiDataStorageTextSubstitution>();
  ENGINE_MEMBERS(UiDataStorageNodeTextCommon, prefix, suffix, colour, font, sdfFont, fontStyle,
                 sdfFontStyle, fontSize, fontScale);
  type.Member("substitutionList", &UiDataStorageNodeTextCommon::substitutionList)
      .Mark(UiDataStorageNodeFilterAttribute{{&engine::TypeOf<IUiDataStorageTextSubstitution>()}});
  type.Member("substitutionTextList", &UiDataStorageNodeTextCommon::substitutionTextList_)
      .Private();
  type.Member("substitutionStringList", &UiDataStorageNodeTextCommon::substitutionStringList_)
      .Private();
  type.Member("substitutionLocalisationList",
              &UiDataStorageNodeTextCommon::substitutionLocalisationList_)
      .Private();
  ENGINE_MEMBERS(UiDataStorageNodeTextCommon, bypassFormatting);
}

void UiDataStorageNodeTextCommon::OnAfterLoad() {
  UiDataStorageNode::OnAfterLoad();
  const auto move = [this](auto& nodes) {
    substitutionList.insert(substitutionList.end(), nodes.begin(), nodes.end());
    nodes.clear();
  };
  move(substitutionTextList_);
  move(substitutionStringList_);
  move(substitutionLocalisationList_);
}

void UiDataStorageNodeTextCommon::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNode::RemapReferences(referenceMap);
  referenceMap.RemapAll(substitutionList);
}

std::string UiDataStorageNodeTextCommon::FormatText(std::string originalText) const {
  ProcessSubstitutions(originalText);
  if (prefix.IsAssigned()) {
    originalText.insert(0, prefix.GetValue());
  }
  if (suffix.IsAssigned()) {
    originalText += suffix.GetValue();
  }
  return originalText;
}

void UiDataStorageNodeTextCommon::ProcessSubstitutions(std::string& text) const {
  std::size_t open = text.find('{');
  if (open == std::string::npos || substitutionList.empty()) {
    return;
  }
  struct Mark {
    explicit Mark(bool& flag) : flag_(flag) { flag_ = true; }
    ~Mark() { flag_ = false; }
    bool& flag_;
  };
  const Mark mark(isSubstituting_);
  const std::string original = std::exchange(text, {});
  std::size_t copied = 0;
  for (; open != std::string::npos; open = original.find('{', copied)) {
    const std::size_t close = original.find('}', open + 1);
    if (close == std::string::npos) {
      break;
    }
    const std::string_view token = std::string_view(original).substr(open + 1, close - open - 1);
    if (const IUiDataStorageTextSubstitution* const source = FindSubstitution(token)) {
      text.append(original, copied, open - copied);
      text += source->Format(source->GetAssignedText());
    } else {
      text.append(original, copied, close + 1 - copied);
    }
    copied = close + 1;
  }
  text.append(original, copied);
}

const IUiDataStorageTextSubstitution* UiDataStorageNodeTextCommon::FindSubstitution(
    std::string_view token) const {
  for (const engine::Ref<UiDataStorageNode>& node : substitutionList) {
    if (!node) {
      continue;
    }
    const auto* const source = dynamic_cast<const IUiDataStorageTextSubstitution*>(node.Get());
    if (source == nullptr) {
      throw engine::InvalidCastError("The node \"" + node->identifier +
                                     "\" can't replace a token, because it has no text.");
    }
    if (source->GetSubstitutionIdentifier() == token) {
      const auto* const text = dynamic_cast<const UiDataStorageNodeTextCommon*>(source);
      const bool containsThisText = text != nullptr && text->isSubstituting_;
      return !containsThisText && source->IsAssigned() ? source : nullptr;
    }
  }
  return nullptr;
}

}  // namespace Brumbold::Ui
