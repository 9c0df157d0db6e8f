/*
 * Pins down what happens when a hash set, a list or a dictionary is changed while a loop runs over
 * it or while Acquire holds it. Such changes wait until the release, yet lookups, counts and new
 * loops over the items or keys already take them into account. Three small adapters give the
 * collections the same Add, Contains and Visit, so one group of typed tests covers the common
 * rules. The later tests cover return values, insert positions, error texts and dictionary values.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "framework/collections/deferred_dictionary.h"
#include "framework/collections/deferred_hash_set.h"
#include "framework/collections/deferred_list.h"
#include "framework/collections/tuple.h"

namespace Brumbold::Collections::Generic {
namespace DeferredCollectionsTests {

using Names = std::vector<std::string>;

// Takes a forwarding reference, so it accepts a named collection as well as the temporary that
// Keys() returns. Each item is recorded before the body runs, so an item that the body removes is
// still in the result.
template <typename Collection>
Names Visit(Collection&& collection, const std::function<void(const std::string&)>& body = {}) {
  Names visited;
  for (const std::string& item : collection) {
    visited.push_back(item);
    if (body) {
      body(item);
    }
  }
  return visited;
}

Names Sorted(Names names) {
  std::ranges::sort(names);
  return names;
}

// Fails the test if nothing is thrown or the text differs. An exception of another class isn't
// caught here and goes on to the test framework, which reports it as a failure.
template <typename Failure, typename Action>
void ExpectError(const std::string& message, Action action) {
  try {
    action();
    ADD_FAILURE() << "Nothing has thrown this error: " << message;
  } catch (const Failure& failure) {
    EXPECT_EQ(failure.what(), message);
  }
}

// The typed tests check the rules that all three collections share. Each collection starts with
// "a", "b" and "c".
struct SetKind {
  DeferredHashSet<std::string> collection;
  void Add(const std::string& item) { collection.Add(item); }
  bool Contains(const std::string& item) { return collection.Contains(item); }
  Names Visit(const std::function<void(const std::string&)>& body = {}) {
    // The qualified name is needed because the member Visit hides the free function of the same
    // name.
    return DeferredCollectionsTests::Visit(collection, body);
  }
};
struct ListKind {
  DeferredList<std::string> collection;
  void Add(const std::string& item) { collection.Add(item); }
  bool Contains(const std::string& item) { return collection.Contains(item); }
  Names Visit(const std::function<void(const std::string&)>& body = {}) {
    return DeferredCollectionsTests::Visit(collection, body);
  }
};
struct DictionaryKind {
  DeferredDictionary<std::string, int> collection;
  void Add(const std::string& item) { collection.Add(item, 1); }
  bool Contains(const std::string& item) { return collection.ContainsKey(item); }
  Names Visit(const std::function<void(const std::string&)>& body = {}) {
    return DeferredCollectionsTests::Visit(collection.Keys(), body);
  }
};

template <typename Kind>
class DeferredCollections : public testing::Test {
 protected:
  DeferredCollections() {
    for (const char* item : {"a", "b", "c"}) {
      kind.Add(item);
    }
  }

  Kind kind;
};
using Kinds = testing::Types<SetKind, ListKind, DictionaryKind>;
TYPED_TEST_SUITE(DeferredCollections, Kinds);

// The loop starts with a, b and c. At a, the body removes two items and adds one, so the count is
// 3 - 2 + 1 = 2. The loop then skips b, which is gone before its turn, and doesn't visit d, which
// came too late.
TYPED_TEST(DeferredCollections, AppliesChangesToTheNextEnumeration) {
  auto& kind = this->kind;
  const Names visited = kind.Visit([&](const std::string& item) {
    if (item == "a") {
      kind.collection.Remove("a");
      kind.collection.Remove("b");
      kind.Add("d");
      EXPECT_FALSE(kind.Contains("b"));
      EXPECT_TRUE(kind.Contains("d"));
      EXPECT_EQ(kind.collection.Count(), 2);
      EXPECT_EQ(item, "a") << "A removed item must stay intact until the enumeration ends.";
    }
  });
  EXPECT_EQ(visited, (Names{"a", "c"}));
  EXPECT_EQ(kind.Visit(), (Names{"c", "d"}));
  EXPECT_EQ(kind.collection.GetReferenceCount(), 0);
}

// The outer loop doesn't visit d, which was added after it started. The nested loop misses the a
// that its own body adds, since a had been removed before that loop began.
TYPED_TEST(DeferredCollections, NestedEnumerationsSeeEarlierChanges) {
  auto& kind = this->kind;
  Names nested;
  const Names outer = kind.Visit([&](const std::string& item) {
    if (item != "b") {
      return;
    }
    // The nested loop starts with "b", "c" and "d".
    kind.collection.Remove("a");
    kind.Add("d");
    nested = kind.Visit([&](const std::string& inner) {
      if (inner == "b") {
        kind.collection.Remove("c");
        kind.Add("a");
      }
    });
    EXPECT_EQ(kind.collection.GetReferenceCount(), 1) << "Only the outer loop must be left.";
  });
  // Both loops skip "c", which was removed before they reached it.
  EXPECT_EQ(outer, (Names{"a", "b"}));
  // The set visits pending additions first, so it may yield d before b. Sorting makes one
  // expectation fit all three collections.
  EXPECT_EQ(Sorted(nested), (Names{"b", "d"}));
  EXPECT_EQ(Sorted(kind.Visit()), (Names{"a", "b", "d"}));
}

// The throw happens at the first item. Leaving the loop through an exception must release the
// collection just as a normal end does, and the removal made before the throw is applied, not
// rolled back.
TYPED_TEST(DeferredCollections, AnExceptionReleasesTheCollection) {
  auto& kind = this->kind;
  const auto removeAndThrow = [&kind](const std::string&) {
    kind.collection.Remove("c");
    throw engine::FormatError("");
  };
  EXPECT_THROW(kind.Visit(removeAndThrow), engine::FormatError);
  EXPECT_EQ(kind.collection.GetReferenceCount(), 0);
  EXPECT_EQ(kind.Visit(), (Names{"a", "b"}));
}

TYPED_TEST(DeferredCollections, RefusesMoreReleasesThanAcquisitions) {
  ExpectError<engine::InvalidOperationError>("More release calls than acquisitions.",
                                             [this] { this->kind.collection.Release(); });
}

TYPED_TEST(DeferredCollections, CannotBeClearedWhileAcquired) {
  auto& collection = this->kind.collection;
  collection.Acquire();
  // All three collections use the same text, though it speaks of a list. The refused call must
  // leave every item in place.
  ExpectError<engine::InvalidOperationError>(
      "Cannot clear a deferred list whilst it is being referenced.", [&] { collection.Clear(); });
  collection.Release();
  EXPECT_EQ(collection.Count(), 3);
  collection.Clear();
  EXPECT_EQ(collection.Count(), 0);
  EXPECT_EQ(this->kind.Visit(), Names{});
}

TEST(DeferredHashSet, AddAndRemoveReturnWhetherTheSetChanged) {
  DeferredHashSet<std::string> set;
  EXPECT_TRUE(set.Add("old"));
  EXPECT_FALSE(set.Add("old"));
  // From now on, changes are only applied at the release, but Add and Remove must already know
  // them.
  set.Acquire();
  // The answers have to combine the stored items with the pending changes. For old, a removal is
  // pending, so a second Remove returns false and the next Add returns true. For new, only an
  // addition is pending, and Remove takes that back.
  EXPECT_TRUE(set.Remove("old"));
  EXPECT_FALSE(set.Remove("old"));
  EXPECT_TRUE(set.Add("old"));
  EXPECT_FALSE(set.Add("old"));
  EXPECT_TRUE(set.Add("new"));
  EXPECT_FALSE(set.Add("new"));
  // Items that are new since Acquire come first.
  EXPECT_EQ(Visit(set), (Names{"new", "old"}));
  EXPECT_TRUE(set.Remove("new"));
  EXPECT_FALSE(set.Remove("new"));
  set.Release();
  EXPECT_EQ(Visit(set), Names{"old"});
}

TEST(DeferredHashSet, ALoopVisitsOnlyItemsThatWerePresentAtItsStart) {
  DeferredHashSet<std::string> set;
  set.Add("a");
  set.Add("b");
  // Keeps the changes below pending, as an outer loop would.
  set.Acquire();
  const Names visited = Visit(set, [&](const std::string& item) {
    if (item == "a") {
      set.Remove("b");
      set.Add("b");
    }
  });
  EXPECT_EQ(visited, (Names{"a", "b"})) << "b was present at the start, and is present again.";

  // This removal is still pending when the next loop starts, so b doesn't belong to the items of
  // that loop, even though the body adds it back at the first item.
  set.Remove("b");
  const Names visitedWithoutB = Visit(set, [&](const std::string&) { set.Add("b"); });
  EXPECT_EQ(visitedWithoutB, Names{"a"}) << "b was only added during the loop.";
  set.Release();
}

// Uses std::set as a model: both sets get the same changes, and their return values, contents and
// sizes must agree. The contents carry over between rounds, and the fixed seed makes each run
// repeat the same changes.
TEST(DeferredHashSet, MatchesAnOrdinarySetAfterManyRandomChanges) {
  constexpr int seed = 7;
  std::mt19937 random(seed);
  DeferredHashSet<int> set;
  std::set<int> expected;
  for (int round = 0; round < 400; ++round) {
    // In every third round, the changes are only applied when the set is released.
    const bool isDeferred = round % 3 == 0;
    if (isDeferred) {
      set.Acquire();
    }
    for (int change = 0; change < 20; ++change) {
      const int item = static_cast<int>(random() % 64);
      if (random() % 2 == 0) {
        EXPECT_EQ(set.Add(item), expected.insert(item).second);
      } else {
        EXPECT_EQ(set.Remove(item), expected.erase(item) > 0);
      }
    }
    if (isDeferred) {
      set.Release();
    }
    std::vector<int> visited;
    for (const int item : set) {
      visited.push_back(item);
    }
    std::sort(visited.begin(), visited.end());
    ASSERT_EQ(visited, std::vector<int>(expected.begin(), expected.end()));
    ASSERT_EQ(set.Count(), static_cast<int>(expected.size()));
  }
}

// Unlike Remove of the set, this one returns whether an equal item is left, and it throws if there
// is none to remove. The first call leaves once and twice and returns true, the second leaves once
// and returns false, and the third throws.
TEST(DeferredList, RemovesOnlyOneOfTwoEqualItems) {
  DeferredList<std::string> list;
  for (const char* item : {"twice", "once", "twice"}) {
    list.Add(item);
  }
  const Names visited = Visit(list, [&](const std::string& item) {
    if (item == "once") {
      const bool hasEqualItem = list.Remove("twice");
      EXPECT_TRUE(hasEqualItem);
    }
  });
  EXPECT_EQ(visited, (Names{"twice", "once", "twice"})) << "The list still has an equal item.";
  EXPECT_EQ(Visit(list), (Names{"once", "twice"}));

  const bool hasEqualItem = list.Remove("twice");
  EXPECT_FALSE(hasEqualItem);
  EXPECT_THROW(list.Remove("twice"), engine::KeyNotFoundError);
  EXPECT_EQ(list.Count(), 1);
}

TEST(DeferredList, InsertsDeferredItemsAtTheirSortedPosition) {
  // std::lower_bound needs sorted items, which holds because each item of this list is inserted
  // with this function. For b in a list with only d, it returns 0.
  const auto findSortedPosition = [](const Names& items, const std::string& item) {
    return static_cast<std::size_t>(std::lower_bound(items.begin(), items.end(), item) -
                                    items.begin());
  };
  DeferredList<std::string> list;
  list.Insert("d", findSortedPosition);
  list.Insert("b", findSortedPosition);
  list.Acquire();
  list.Insert("c", findSortedPosition);
  list.Insert("a", findSortedPosition);
  list.Remove("b");
  EXPECT_EQ(list.GetAppliedItems(), (Names{"b", "d"})) << "The changes must wait for the release.";
  EXPECT_EQ(Visit(list), (Names{"a", "c", "d"})) << "A new loop must see the changes already.";
  list.Release();
  EXPECT_EQ(list.GetAppliedItems(), (Names{"a", "c", "d"}));
}

// A position from a function may lie past the end and then means the end, both for a loop before
// the release and for the stored items after it.
TEST(DeferredList, InsertsDeferredItemsAtTheEndIfTheirPositionIsPastIt) {
  const auto findPositionPastTheEnd = [](const Names&, const std::string&) {
    return std::size_t{99};
  };
  DeferredList<std::string> list;
  list.Add("first");
  list.Acquire();
  list.Insert("last", findPositionPastTheEnd);
  EXPECT_EQ(Visit(list), (Names{"first", "last"}));
  list.Release();
  EXPECT_EQ(list.GetAppliedItems(), (Names{"first", "last"}));
}

// An explicit index is stricter than a position function: it is refused while the list is
// acquired, and one past the end is an error instead of meaning the end.
TEST(DeferredList, InsertsAtAnIndexUnlessAcquired) {
  DeferredList<std::string> list;
  list.Add("a");
  const std::string front = "front";
  list.Acquire();
  ExpectError<engine::InvalidOperationError>(
      "Cannot insert an item when the list has already been acquired elsewhere.",
      [&] { list.Insert(0, front); });
  list.Release();
  list.Insert(0, front);
  EXPECT_EQ(list.GetAppliedItems(), (Names{"front", "a"}));
  const std::size_t indexPastTheEnd = 3;
  EXPECT_THROW(list.Insert(indexPastTheEnd, front), engine::ArgumentOutOfRangeError);
}

TEST(DeferredDictionary, NamesTheKeyInItsErrors) {
  DeferredDictionary<int, int> dictionary;
  dictionary.Add(1, 10);
  dictionary.Acquire();
  dictionary.Add(2, 20);
  // The key 2 counts, too, although it is pending until the release.
  for (const int key : {1, 2}) {
    ExpectError<engine::DuplicateKeyError>(
        "The key '" + std::to_string(key) + "' already exists in this dictionary.",
        [&] { dictionary.Add(key, 0); });
  }
  dictionary.Remove(1);
  const int neverAdded = 3;
  for (const int key : {1, neverAdded}) {
    ExpectError<engine::KeyNotFoundError>("Cannot find key " + std::to_string(key),
                                          [&] { dictionary.GetValue(key); });
  }
  dictionary.Release();
  EXPECT_EQ(dictionary.GetValue(2), 20) << "The refused Add must not have replaced the value.";
}

// The keys cover three cases of Set: a stored key, a key whose removal is pending and a new key.
// Reading 2 afterwards proves that Set won, even over the earlier Remove.
TEST(DeferredDictionary, AppliesValuesSetWhileAcquired) {
  DeferredDictionary<std::string, int> dictionary;
  dictionary.Add("kept", 1);
  dictionary.Add("removed", 1);
  dictionary.Acquire();
  dictionary.Set("kept", 2);
  dictionary.Remove("removed");
  dictionary.Set("removed", 2);
  dictionary.Set("new", 2);
  dictionary.Release();
  for (const char* key : {"kept", "removed", "new"}) {
    EXPECT_EQ(dictionary.GetValue(key), 2) << key;
  }
}

// Values() differs from Keys() here: a loop that starts while changes are pending still yields 2,
// the value of the removed key b, and leaves out 3, the value of the new key c.
TEST(DeferredDictionary, ValuesShowChangesOnlyAfterRelease) {
  DeferredDictionary<std::string, int> dictionary;
  dictionary.Add("a", 1);
  dictionary.Add("b", 2);
  dictionary.Acquire();
  dictionary.Remove("b");
  dictionary.Add("c", 3);
  std::vector<int> visited;
  for (const int value : dictionary.Values()) {
    visited.push_back(value);
  }
  EXPECT_EQ(visited, (std::vector<int>{1, 2}));
  dictionary.Release();
  EXPECT_TRUE(dictionary.Values().Contains(3));
  EXPECT_FALSE(dictionary.Values().Contains(2));
}

TEST(DeferredCollection, CopiesIntoAnArrayFromAnIndexOn) {
  DeferredHashSet<std::string> set;
  DeferredDictionary<std::string, int> dictionary;
  for (const char* const item : {"a", "b"}) {
    set.Add(item);
    dictionary.Add(item, 1);
  }
  Names array = {"0", "1", "2"};
  CopyTo(set, array, 1);
  EXPECT_EQ(array, (Names{"0", "a", "b"}));
  CopyTo(dictionary.Keys(), array, 0);
  // Only the first two places are written, so the b in the last one is left from the previous
  // copy.
  EXPECT_EQ(array, (Names{"a", "b", "b"}));
  EXPECT_THROW(CopyTo(set, array, 2), engine::ArgumentError) << "There is only room for one item.";
  EXPECT_EQ(set.GetReferenceCount(), 0) << "CopyTo must not keep the set acquired.";
}

TEST(Tuple, ToStringListsTheItems) {
  // The extra parentheses keep the preprocessor from splitting the macro argument at the comma
  // between the template arguments.
  EXPECT_EQ((Tuple<std::string, int>{"x", 2}.ToString()), "(item1=x, item2=2)");
}

}  // namespace DeferredCollectionsTests
}  // namespace Brumbold::Collections::Generic
