#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "framework/ui/data/value_nodes.h"

namespace Brumbold::Ui {

// A colour for each language. For a language without one there is another colour node, and at last
// the node's own value.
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
    // Goes before the colour while it is assigned.
    engine::Ref<UiDataStorageNodeColourValue> reference;
  };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeLocalisedColourValue>& type);

  // An entry that is not assigned leaves the slots their constants, although a direct read of the
  // value goes on to the other colours.
  bool IsAssigned() const override;
  const engine::Colour& GetValue() const override;

  void OnAfterLoad() override;

  engine::Ref<UiDataStorageNodeColourValue> reference;
  std::vector<Entry> entryList;

 private:
  const Entry* FindEntry() const;

  // Places in the list, by languages in lower case.
  std::unordered_map<std::string, std::size_t> map_;
};

}  // namespace Brumbold::Ui
