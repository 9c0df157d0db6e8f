#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "framework/ui/data/value_nodes.h"

namespace Brumbold::Ui {

// A colour that depends on the language. Languages without an entry use the colour of `reference`
// or, if that is unassigned, the node's own value.
class UiDataStorageNodeLocalisedColourValue final : public UiDataStorageNodeColourValue {
 public:
  struct Entry {
    static void Describe(engine::TypeBuilder<Entry>& type);

    bool IsAssigned() const { return used || (reference && reference->IsAssigned()); }
    const engine::Colour& GetColour() const {
      return reference && reference->IsAssigned() ? reference->GetAssignedValue() : value;
    }

    std::string language;
    engine::Colour value = engine::transparent;
    bool used = false;
    // If `reference` is assigned, it replaces `value`.
    engine::Ref<UiDataStorageNodeColourValue> reference;
  };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeLocalisedColourValue>& type);

  // Whether the current language's entry has a colour. Without an entry, checks `reference`
  // instead. If that is empty, checks this node's own value.
  bool IsAssigned() const override;
  // Returns a colour even if IsAssigned returns false.
  const engine::Colour& GetValue() const override;

  void OnAfterLoad() override;

  engine::Ref<UiDataStorageNodeColourValue> reference;
  std::vector<Entry> entryList;

 private:
  const Entry* FindEntry() const;

  // Maps languages in lower case to indices in entryList.
  std::unordered_map<std::string, std::size_t> map_;
};

}  // namespace Brumbold::Ui
