/*
 * Holds a prefab with the data nodes for its parts, and turns a localisation key into finished
 * text. Format fetches the translation, ReplaceTokens goes through its tokens, and FindTokenSource
 * finds the node that supplies the text for each. RemapReferences redirects the references to
 * other nodes list by list, so a new part list must be added there as well as in Describe.
 */
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"

#include "engine/base/logger.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "engine/ui/rect_transform.h"
#include "framework/ui/binding/controls/text_tokens.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/lists/ui_prefab_instance.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text_common.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/ui/data/text_substitution.h"
#include "framework/ui/data/ui_data_storage_node_filter_attribute.h"

namespace Brumbold::Ui {

template <typename TNode>
void UiDataStorageNodePrefab::Part<TNode>::Describe(engine::TypeBuilder<Part>& type) {
  ENGINE_MEMBERS(Part, id, data);
}

void UiDataStorageNodePrefab::Describe(engine::TypeBuilder<UiDataStorageNodePrefab>& type) {
  using Node = UiDataStorageNodePrefab;
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(Node, prefab, parent);
  // The entries are declared as plain UiDataStorageNode references, so the filter names the
  // interface that they have to implement. FindTokenSource relies on it when it casts them.
  type.Member("substitutionList", &Node::substitutionList)
      .Mark(UiDataStorageNodeFilterAttribute{{&engine::TypeOf<IUiDataStorageTextSubstitution>()}});
  ENGINE_MEMBERS(Node, progressList, indexList, countList, buttonList, enableList, textList);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodePrefab);

std::string UiDataStorageNodePrefab::Format(const std::string& originalText) const {
  const std::string original = GetLocalisationConverter()->ConvertLocalisationText(originalText);
  std::string result = original;
  try {
    ReplaceTokens(original, result);
  } catch (const std::exception& error) {
    // Return the text anyway. It still contains the tokens that haven't been replaced.
    engine::GetService<engine::Logger>().Log(
        engine::LogType::Log,
        "\"" + identifier + "\" could not replace the tokens in its text: " + error.what());
  }
  return result;
}

void UiDataStorageNodePrefab::ReplaceTokens(const std::string& original,
                                            std::string& result) const {
  // Search `original` for tokens, not `result`, so that a token that only occurs in an inserted
  // text isn't replaced.
  ForEachToken(original, [&](std::string_view token) {
    const IUiDataStorageTextSubstitution* const source = FindTokenSource(token);
    // A token without a node, or whose node has no text assigned, stays visible: "Hi {name}" is
    // then returned unchanged.
    if (source != nullptr && source->IsAssigned()) {
      const std::string text = source->Format(source->GetAssignedText());
      // The token comes without its braces, so they are added again for the search. If "Hi {name}"
      // gets the text "{rank}" for "name", the result is "Hi {rank}", and "rank" is never looked
      // up.
      result = engine::Replace(result, "{" + std::string(token) + "}", text);
    }
  });
}

const IUiDataStorageTextSubstitution* UiDataStorageNodePrefab::FindTokenSource(
    std::string_view identifier) const {
  for (const engine::Ref<UiDataStorageNode>& node : substitutionList) {
    const IUiDataStorageTextSubstitution& source = *node.As<IUiDataStorageTextSubstitution>();
    if (source.GetSubstitutionIdentifier() == identifier) {
      // The raw pointer doesn't keep the node alive. ReplaceTokens uses it at once and doesn't
      // store it.
      return &source;
    }
  }
  return nullptr;
}

void UiDataStorageNodePrefab::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNode::RemapReferences(referenceMap);
  referenceMap.RemapAll(substitutionList);
  // The lambda is generic because each part list has its own element type. Only `data` is
  // remapped, while `id` keeps naming the same part of the prefab.
  const auto remapParts = [&referenceMap](auto& parts) {
    for (auto& part : parts) {
      referenceMap.TryRemap(part.data);
    }
  };
  remapParts(progressList);
  remapParts(indexList);
  remapParts(countList);
  remapParts(buttonList);
  remapParts(enableList);
  remapParts(textList);
}

}  // namespace Brumbold::Ui
