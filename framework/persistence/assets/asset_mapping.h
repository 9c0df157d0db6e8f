#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/base/errors.h"
#include "engine/type/value_storage.h"
#include "framework/kernel/engine_behaviour.h"
#include "framework/persistence/values/insertion_ordered_map.h"

namespace Brumbold::AssetManagement {

// Values for the parameters of an AssetMapping, such as "platform" = "android".
class AssetMappingQuery {
 public:
  using Parameters = std::map<std::string, std::string, std::less<>>;

  AssetMappingQuery() = default;
  explicit AssetMappingQuery(Parameters parameters) : parameters_(std::move(parameters)) {}

  // Throws DuplicateKeyError if the parameter already has a value.
  void Add(const std::string& key, std::string value);
  // Returns nullptr if the parameter has no value.
  const std::string* Find(std::string_view key) const;

  // Throws InvalidOperationError if the text is empty.
  static void Validate(std::string_view parameter);

 private:
  Parameters parameters_;
};

class AssetMappingNotFoundException : public engine::Error {
 public:
  using Error::Error;
};

// Finds the name of an asset by parameters, such as the platform or a theme. The mapping is a tree.
// Below each parameter, it lists the parameter's values, and "default" for all other values:
//
//   platform
//     android: icon_android
//     default: theme
//       winter: icon_snow
//       default: icon
//
// For platform = ios and theme = winter, Query returns icon_snow. Use lower case for all names and
// values, both in the tree and in queries.
class AssetMapping {
 public:
  static constexpr std::string_view Default = "default";
  static constexpr std::string_view NewValue = "newvalue";
  static constexpr std::string_view Unspecified = "Unspecified";
  static constexpr std::string_view UnspecifiedTemplate = "prefab_unknown";

  class Parameter;

  class Entry {
   public:
    static void Describe(engine::TypeBuilder<Entry>& type);

    explicit Entry(std::string_view name = {}) { SetName(name); }
    virtual ~Entry() = default;
    Entry(const Entry&) = delete;
    Entry& operator=(const Entry&) = delete;

    const std::string& GetName() const { return lowerCaseName_; }
    void SetName(std::string_view name);
    void Modify(std::string_view name) { SetName(name); }
    // Returns nullptr for the root, and for an entry that was removed from its tree.
    const Parameter* GetParent() const { return parent_; }

    // Returns the entry itself. For an alias, returns the entry to which the alias leads, or
    // nullptr if allowAlias is false.
    virtual const Entry* GetSelf(bool /*allowAlias*/) const { return this; }
    // Returns nullptr if the entry isn't an asset.
    virtual const std::string* GetAssetName() const { return nullptr; }

   private:
    friend class Parameter;

    std::string lowerCaseName_;
    const Parameter* parent_ = nullptr;
  };

  class Parameter final : public Entry {
   public:
    using ChildMap = InsertionOrderedMap<std::shared_ptr<Entry>>;

    static void Describe(engine::TypeBuilder<Parameter>& type);

    using Entry::Entry;
    ~Parameter() override;

    const ChildMap& GetChildren() const { return children_; }
    // Throws DuplicateKeyError if there is already a child for `value`.
    void AddChild(std::string_view value, std::shared_ptr<Entry> child);
    void RemoveChild(std::string_view value);
    const Entry* GetChild(std::string_view lowerCaseName, bool includeAlias) const;

   private:
    void SetChildren(const ChildMap& children);
    // Sets the child's parent to nullptr, because the child may outlive its parent.
    void ClearParent(Entry& child) const;

    ChildMap children_;
  };

  class Asset final : public Entry {
   public:
    ENGINE_BASES(Asset, Entry);
    using Entry::Entry;
    const std::string* GetAssetName() const override { return &GetName(); }
  };

  // Treats one value of a parameter like another, for example "snow" like "winter". GetName returns
  // the other value ("winter").
  class Alias final : public Entry {
   public:
    ENGINE_BASES(Alias, Entry);
    using Entry::Entry;
    // Throws KeyNotFoundError if the alias refers to a value that doesn't exist.
    const Entry* GetSelf(bool allowAlias) const override;
  };

  AssetMapping() : rootParameter_(std::make_shared<Parameter>("Root")) {}
  explicit AssetMapping(std::string_view json) : AssetMapping() { Deserialise(json); }

  // Throws FormatError if the text is invalid, and then keeps the current tree.
  void Deserialise(std::string_view json);
  std::string Serialise() const;
  Parameter& GetRoot() const { return *rootParameter_; }

  // Returns the name of the asset for the query's parameter values. Throws
  // AssetMappingNotFoundException if there is neither an asset for them nor a default.
  std::string Query(const AssetMappingQuery& query) const;
  std::string Query(const AssetMappingQuery::Parameters& parameters) const {
    return Query(AssetMappingQuery(parameters));
  }
  // Returns all values that the mapping lists for the parameter called `parameterName`, such as
  // "winter" and "default" for "theme". `query` must contain a value for each parameter that is
  // looked up before this one, but none for this one. Otherwise, throws
  // AssetMappingNotFoundException.
  std::vector<std::string> FindAllKeys(const AssetMappingQuery& query,
                                       std::string_view parameterName) const;

  using KeySet = std::set<std::string>;
  using KeyMap = std::map<std::string, KeySet, std::less<>>;
  using Filter = AssetMappingQuery::Parameters;

  // The reverse of Query: returns the parameter values for which Query returns `asset`. An empty
  // `asset` stands for any asset. `filter` limits the search to the given values. If several values
  // lead to the asset, some of them may be missing from the result.
  KeyMap ReverseQuery(std::string_view asset, bool includeAlias, const Filter& filter = {}) const;
  // Returns only the values of `parameter` for which Query returns the asset. Empty if there are
  // none.
  KeySet ReverseQuery(std::string_view parameter, std::string_view asset, bool includeAlias,
                      const Filter& filter = {}) const;
  // Like ReverseQuery, but accepts any asset directly below the parameter called `assetGroup`.
  KeyMap ReverseQueryGroup(std::string_view assetGroup, bool includeAlias,
                           const Filter& filter = {}) const;
  KeySet ReverseQueryGroup(std::string_view parameter, std::string_view assetGroup,
                           bool includeAlias, const Filter& filter = {}) const;

 private:
  std::shared_ptr<Parameter> rootParameter_;
};

// Reads the mapping from a text asset on first use.
class AssetMappingStorage final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<AssetMappingStorage>& type);

  // Throws InvalidOperationError if there is no text asset.
  const AssetMapping& GetAssetMapping();

 private:
  engine::Ref<engine::TextAsset> asset_;
  std::unique_ptr<AssetMapping> cachedAssetMapping_;
};

}  // namespace Brumbold::AssetManagement

template <>
struct engine::ValueTraits<Brumbold::AssetManagement::AssetMapping::Parameter::ChildMap> {
  using Map = Brumbold::AssetManagement::AssetMapping::Parameter::ChildMap;

  static Json Write(const Map& value, JsonContext& context);
  static void Read(Map& value, const Json& json, JsonContext& context);
  static void Copy(Map& target, const Map& source, CopyContext& context);
};
