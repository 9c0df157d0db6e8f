/*
 * Builds the final text of a node by replacing tokens and then adding the prefix and the suffix.
 * Each token is looked up in substitutionList, and the node found there formats its own text
 * before it is inserted, so replacement descends through nested nodes. The isSubstituting_ flag
 * marks the texts on the current path and stops them from inserting each other in a circle.
 * Loading moves the nodes of the older lists into substitutionList, the only list that is
 * searched.
 */
#include "framework/ui/binding/texts/ui_data_storage_node_text_common.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/ui/data/text_value_nodes.h"
#include "framework/ui/data/ui_data_storage_node_filter_attribute.h"

namespace Brumbold::Ui {

namespace {

// Sets a flag until the end of the scope.
class ScopedFlag {
 public:
  explicit ScopedFlag(bool& flag) : flag_(flag) { flag_ = true; }
  // Also runs when FindSubstitution throws, so the node can be inserted again later. It sets false
  // instead of restoring the earlier value, so two of these must not be nested on the same flag.
  ~ScopedFlag() { flag_ = false; }

 private:
  bool& flag_;
};

// Throws an InvalidCastError if the node has no text.
const IUiDataStorageTextSubstitution& AsSubstitution(const UiDataStorageNode& node) {
  const auto* const substitution = dynamic_cast<const IUiDataStorageTextSubstitution*>(&node);
  if (substitution == nullptr) {
    throw engine::InvalidCastError("The node \"" + node.identifier +
                                   "\" can't replace a token, because it has no text.");
  }
  return *substitution;
}

}  // namespace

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
  // Old data files have three lists instead of substitutionList.
  const auto move = [this](auto& nodes) {
    substitutionList.insert(substitutionList.end(), nodes.begin(), nodes.end());
    nodes.clear();
  };
  // The order of these calls matters if identifiers occur twice, because FindSubstitution takes
  // the first node that matches.
  move(substitutionTextList_);
  move(substitutionStringList_);
  move(substitutionLocalisationList_);
}

void UiDataStorageNodeTextCommon::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNode::RemapReferences(referenceMap);
  referenceMap.RemapAll(substitutionList);
}

std::string UiDataStorageNodeTextCommon::FormatText(std::string originalText) const {
  // Tokens are replaced first, so braces in the prefix or the suffix stay as they are.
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
  // This flag keeps two texts that contain each other from replacing their tokens endlessly.
  const ScopedFlag flag(isSubstituting_);
  std::string result;
  // The text before this position has already been added to `result`.
  std::size_t position = 0;
  while (open != std::string::npos) {
    // In "Hi {name}!", open is 3, close is 8 and the token is "name". Then position becomes 9, and
    // the append after the loop adds "!".
    const std::size_t close = text.find('}', open);
    if (close == std::string::npos) {
      // A brace that is never closed ends the search, and the append after the loop keeps the rest
      // unchanged.
      break;
    }
    result.append(text, position, open - position);
    const std::string_view token = std::string_view(text).substr(open + 1, close - open - 1);
    const IUiDataStorageTextSubstitution* const source = FindSubstitution(token);
    if (source != nullptr) {
      result += source->Format(source->GetAssignedText());
    } else {
      result.append(text, open, close + 1 - open);
    }
    position = close + 1;
    // This searches the original text and not `result`, so braces in an inserted text aren't taken
    // for tokens.
    open = text.find('{', position);
  }
  result.append(text, position);
  text = std::move(result);
}

const IUiDataStorageTextSubstitution* UiDataStorageNodeTextCommon::FindSubstitution(
    std::string_view token) const {
  for (const engine::Ref<UiDataStorageNode>& node : substitutionList) {
    if (!node) {
      continue;
    }
    const IUiDataStorageTextSubstitution& source = AsSubstitution(*node);
    if (source.GetSubstitutionIdentifier() == token) {
      // Don't insert a text that is still replacing its own tokens. Otherwise, texts that contain
      // each other would do this endlessly.
      const auto* const text = dynamic_cast<const UiDataStorageNodeTextCommon*>(&source);
      const bool isRecursive = text != nullptr && text->isSubstituting_;
      // The first match decides. If it is unassigned or still replacing its own tokens, the token
      // stays, even if a later node has the same identifier.
      return source.IsAssigned() && !isRecursive ? &source : nullptr;
    }
  }
  return nullptr;
}

}  // namespace Brumbold::Ui
