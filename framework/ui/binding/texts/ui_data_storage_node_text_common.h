#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/ui/data/text_substitution.h"
#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

class UiDataStorageNodeStringValue;
class UiDataStorageNodeLocalisationValue;

// Base class of all text nodes. Contains the font and the colour of the text. Format replaces
// tokens such as "{points}" by the texts of other nodes, and then adds the prefix and the suffix.
class UiDataStorageNodeTextCommon : public UiDataStorageNode,
                                    public IUiDataStorageTextSubstitution {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeTextCommon>& type);

  const std::string& GetSubstitutionIdentifier() const final { return identifier; }
  std::string Format(std::string originalText) const final {
    return bypassFormatting ? std::move(originalText) : FormatText(std::move(originalText));
  }

  void RemapReferences(const ReferenceMap& referenceMap) override;
  void OnAfterLoad() override;

  StringValue prefix;
  StringValue suffix;
  ColourValue colour;
  // Texts of the class engine::MeshText use sdfFont and sdfFontStyle instead of font and fontStyle.
  FontValue font;
  SdfTextFontValue sdfFont;
  FontStyleValue fontStyle;
  SdfTextFontStyleValue sdfFontStyle;
  FloatValue fontSize;
  FloatValue fontScale;
  // The nodes whose texts replace tokens such as "{points}". A token is replaced by the text of the
  // first node with that identifier, here "points".
  std::vector<engine::Ref<UiDataStorageNode>> substitutionList;
  bool bypassFormatting = false;

 protected:
  // Subclasses that generate their own text ignore originalText.
  virtual std::string FormatText(std::string originalText) const;

 private:
  void ProcessSubstitutions(std::string& text) const;
  // Returns the node whose text replaces `token`, or null if the token must stay as it is.
  const IUiDataStorageTextSubstitution* FindSubstitution(std::string_view token) const;

  // Old data files have these three lists instead of substitutionList.
  std::vector<engine::Ref<UiDataStorageNodeTextCommon>> substitutionTextList_;
  std::vector<engine::Ref<UiDataStorageNodeStringValue>> substitutionStringList_;
  std::vector<engine::Ref<UiDataStorageNodeLocalisationValue>> substitutionLocalisationList_;
  // Prevents an endless recursion of texts that contain each other.
  mutable bool isSubstituting_ = false;
};

// Base class of the text nodes with a member `text`, which is a StringValue or a LocalisationValue.
template <typename TValue>
class UiDataStorageNodeTextOf : public UiDataStorageNodeTextCommon {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeTextOf>& type);

  bool IsAssigned() const override { return text.IsAssigned(); }
  void RemapReferences(const ReferenceMap& referenceMap) override {
    UiDataStorageNodeTextCommon::RemapReferences(referenceMap);
    text.RemapReference(referenceMap);
  }

  TValue text;
};

}  // namespace Brumbold::Ui
