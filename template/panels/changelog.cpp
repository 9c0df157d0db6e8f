/*
 * Stores the changes of each game version as table rows and turns a range of them into rich text.
 * The node holds one row, the asset names the node type, and the storage names the asset type and
 * formats the rows. Format filters the rows by version, sorts them and then joins them.
 */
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
  return Brumbold::VersionNumber(version_);
}

// Uses the raw version_ text instead of GetVersion, so a row whose version can't be parsed still
// gets a name.
std::string MetaDataStorageNodeChangelog::GetDisplayName(int /*index*/,
                                                         const List& /*nodeList*/) const {
  if (changes_.empty()) {
    return version_;
  }
  constexpr std::size_t maxLength = 23;
  const std::string ellipsis = "...";
  std::string shownChanges = changes_;
  // Count and cut in UTF-16, because a cut in UTF-8 could split a non-ASCII letter.
  const std::u16string changes = engine::ToUtf16(changes_);
  if (changes.size() > maxLength) {
    // The ellipsis counts towards the limit. A text of 30 letters is cut to 20 and gets three
    // dots, which makes 23, while a text of exactly 23 letters stays whole.
    shownChanges = engine::ToUtf8(changes.substr(0, maxLength - ellipsis.size())) + ellipsis;
  }
  return version_ + " [" + shownChanges + "]";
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

std::string MetaDataStorageChangelog::Format(
    const Brumbold::VersionNumber& previous, const Brumbold::VersionNumber& current,
    const engine::Ref<Brumbold::Localisation::ILocalisationConverter>& texts) const {
  auto rows = GetDataStorage<MetaDataStorageNodeChangelog>();
  // The lower bound is excluded and the upper one included. From 1.2 to 1.4, the rows for 1.3 and
  // 1.4 stay, but those for 1.2 and 1.5 go. If both versions are equal, no row is left and the
  // result is empty.
  std::erase_if(rows, [&](const auto& row) {
    const bool isNew = previous < row->GetVersion() && row->GetVersion() <= current;
    return !isNew;
  });
  // The sort is stable, so several rows for the same version keep their order from the table.
  std::stable_sort(rows.begin(), rows.end(), [](const auto& left, const auto& right) {
    return left->GetVersion() > right->GetVersion();
  });
  std::string text;
  for (const auto& row : rows) {
    const std::string changes =
        texts ? texts->ConvertLocalisationText(row->GetChanges()) : row->GetChanges();
    // The version number is smaller than the changes, and half transparent.
    text += "<size=75%><alpha=#7f>v" + row->GetVersion().ToString() + "<alpha=#ff></size><br>" +
            changes + "<br><br>";
  }
  return text;
}

}  // namespace Template
