/*
 * Validates a tuning table without stopping at the first mistake. The constructor fetches the
 * rows, the checks test them, and each failure becomes a line of text in a list that the caller
 * owns. All checks end in one of the two Require methods, which alone write to that list, so
 * several tables can share it.
 */
#pragma once

#include <algorithm>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/type/enumeration.h"
#include "game/rules/tuning_storage.h"

namespace Game {

// Checks all rows of one table, and adds the problems to a list.
template <typename Row>
class TuningRows {
 public:
  TuningRows(const MetaDataStorageIdle& storage, std::vector<std::string>& problems)
      : TuningRows(engine::TypeOf<Row>().GetShortName(), storage.GetDataStorage<Row>(), problems) {}
  // Takes the rows directly, without a storage. The name in `table` is used only as the beginning
  // of each message.
  TuningRows(std::string table, std::vector<engine::Ref<Row>> rows,
             std::vector<std::string>& problems)
      : table_(std::move(table)),
        rows_(std::move(rows)),
        nodes_(rows_.begin(), rows_.end()),
        problems_(problems) {}

  auto begin() const { return rows_.begin(); }
  auto end() const { return rows_.end(); }
  std::size_t GetCount() const { return rows_.size(); }
  // The index isn't checked and must be less than GetCount().
  const Row& operator[](std::size_t index) const { return *rows_[index]; }
  template <typename Predicate>
  std::ptrdiff_t CountIf(Predicate predicate) const {
    return std::count_if(begin(), end(), [&](const auto& row) { return predicate(*row); });
  }

  // Adds `problem` to the list unless `condition` is true. Without an index, the problem concerns
  // the whole table.
  void Require(bool condition, std::string_view problem) {
    if (!condition) {
      problems_.push_back(table_ + ": " + std::string(problem));
    }
  }
  // Index 0 is reported as row 1, followed by the row's display name, as in "row 1 (Bronze3)". The
  // index must be valid if the condition is false, because the row is then read for its name.
  void Require(std::size_t index, bool condition, std::string_view problem) {
    if (!condition) {
      problems_.push_back(table_ + ", row " + std::to_string(index + 1) + " (" +
                          rows_[index]->GetDisplayName(static_cast<int>(index), nodes_) +
                          "): " + std::string(problem));
    }
  }
  template <typename Predicate>
  void RequireEach(Predicate predicate, std::string_view problem) {
    for (std::size_t index = 0; index < rows_.size(); ++index) {
      Require(index, predicate(*rows_[index]), problem);
    }
  }

  template <typename Key>
  void RequireRowForEach(Key Row::*key, const std::vector<Key>& keys) {
    for (const Key wanted : keys) {
      // Duplicates pass this check, since one row is enough. The key must be an enumeration,
      // because the message contains its name.
      Require(CountIf([&](const Row& row) { return row.*key == wanted; }) > 0,
              "The row of " + engine::GetEnumerationName(wanted) + " is missing.");
    }
  }
  // Requires exactly one row for each of the keys, and no other rows.
  template <typename Key>
  void RequireOneForEach(Key Row::*key, const std::vector<Key>& keys) {
    // The three checks complement each other. If the keys are A and B and the rows are A, A and C,
    // row 2 is reported as a duplicate, B as missing and row 3 as unused.
    RequireUnique(key);
    RequireRowForEach(key, keys);
    const auto isKnown = [&](const Row& row) { return std::ranges::count(keys, row.*key) > 0; };
    RequireEach(isKnown, "Nothing in the game uses this row.");
  }
  template <typename Key>
  void RequireUnique(Key Row::*key) {
    std::set<Key> seen;
    for (std::size_t index = 0; index < rows_.size(); ++index) {
      // insert() returns false in `second` if the key is already in the set. The first row with a
      // key therefore passes, and each later one is reported.
      const bool isNewKey = seen.insert((*rows_[index]).*key).second;
      Require(index, isNewKey, "An earlier row has the same key.");
    }
  }

 private:
  std::string table_;
  std::vector<engine::Ref<Row>> rows_;
  // The same rows as references to their base class, the form that GetDisplayName expects. This
  // must be declared after rows_, because members are initialised in the order of their
  // declaration and this one is filled from rows_.
  Brumbold::DataManagement::DataStorageNode::List nodes_;
  // Only a reference, so the caller's list must outlive this object.
  std::vector<std::string>& problems_;
};

}  // namespace Game
