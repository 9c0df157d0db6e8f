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

// Behind every text of a panel, with its look. It turns a raw text into the one that is shown:
// tokens such as "{points}" give way to the texts of other nodes, then come prefix and suffix.
//
// Populators format at every refresh, so nobody has to tell them that a part has changed.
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
  // The members with "sdf" are for mesh texts.
  FontValue font;
  SdfTextFontValue sdfFont;
  FontStyleValue fontStyle;
  SdfTextFontStyleValue sdfFontStyle;
  FloatValue fontSize;
  FloatValue fontScale;
  // Whose texts stand in for the tokens. The first one with a token's identifier counts.
  std::vector<engine::Ref<UiDataStorageNode>> substitutionList;
  // Shows the raw text as it is.
  bool bypassFormatting = false;

 protected:
  // Kinds that make their text themselves ignore the given one.
  virtual std::string FormatText(std::string originalText) const;

 private:
  void ProcessSubstitutions(std::string& text) const;
  // Empty when the token stays as it is.
  const IUiDataStorageTextSubstitution* FindSubstitution(std::string_view token) const;

  // Older data has these in place of the one list.
  std::vector<engine::Ref<UiDataStorageNodeTextCommon>> substitutionTextList_;
  std::vector<engine::Ref<UiDataStorageNodeStringValue>> substitutionStringList_;
  std::vector<engine::Ref<UiDataStorageNodeLocalisationValue>> substitutionLocalisationList_;
  // Texts that contain each other would never end.
  mutable bool isSubstituting_ = false;
};

// With a slot for the raw text, of the given kind.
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
