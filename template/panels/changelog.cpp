#include "template/panels/changelog.h"

#include <algorithm>

#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace Template {

void MetaDataStorageNodeChangelog::Describe(
    engine::TypeBuilder<MetaDataStorageNodeChangelog>& type) {
  type.Base<Brumbold::DataManagement::MetaDataStorageNode>();
  ENGINE_MEMBERS(MetaDataStorageNodeChangelog, version_, changes_);
}
ENGINE_REGISTER_TYPE(MetaDataStorageNodeChangelog);
ENGINE_REGISTER_TYPE(MetaDataStorageChangelogAsset);
ENGINE_REGISTER_TYPE(MetaDataStorageChangelog);

Brumbold::VersionNumber MetaDataStorageNodeChangelog::GetVersion() const {
  return Brumbold::VersionNumber::TryParse(version_).value_or(Brumbold::VersionNumber::Zero());
}

std::string MetaDataStorageNodeChangelog::GetDisplayName(int /*index*/,
                                                         const List& /*nodeList*/) const {
  if (changes_.empty()) {
    return version_;
  }
  const std::u16string changes = engine::ToUtf16(changes_);
  return version_ + " [" +
         (changes.size() > 23 ? engine::ToUtf8(changes.substr(0, 20)) + "..." : changes_) + "]";
}

const engine::Type& MetaDataStorageChangelogAsset::GetBaseNodeType() const {
  return engine::TypeOf<MetaDataStorageNodeChangelog>();
}

std::vector<std::string> MetaDataStorageChangelogAsset::GetNamePrefixList() const {
  return {"DataStorage", "MetaDataStorageChangelog"};
}

const engine::Type& MetaDataStorageChangelog::GetAssetType() const {
  return engine::TypeOf<MetaDataStorageChangelogAsset>();
}

std::string MetaDataStorageChangelog::Format(const Brumbold::VersionNumber& previous,
                                             const Brumbold::VersionNumber& current) const {
  auto rows = GetDataStorage<MetaDataStorageNodeChangelog>();
  std::erase_if(rows, [&](const auto& row) {
    return !(previous < row->GetVersion() && row->GetVersion() <= current);
  });
  std::stable_sort(rows.begin(), rows.end(), [](const auto& left, const auto& right) {
    return left->GetVersion() > right->GetVersion();
  });
  std::string text;
  for (const auto& row : rows) {
    text += "<size=75%><alpha=#7f>v" + row->GetVersion().ToString() + "<alpha=#ff></size><br>" +
            row->GetChanges() + "<br><br>";
  }
  return text;
}

}  // namespace Template
