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

// Finds the name of an asset by parameters, such as the platform or a theme. The mapping is a tree:
//
//   platform
//     android: icon_android
//     default: theme
//       winter: icon_snow
//       default: icon
//
// At each parameter, a query follows the branch for its value, or "default" if there is none. Keys
// and names are in lower case. Use lower-case values in queries, too, because they aren't
// converted.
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
    // Throws DuplicateKeyError if the branch already exists.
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

  // Leads to another branch of the same parameter. GetName returns the key of that branch.
  class Alias final : public Entry {
   public:
    ENGINE_BASES(Alias, Entry);
    using Entry::Entry;
    // Throws KeyNotFoundError if the branch to which the alias leads doesn't exist.
    const Entry* GetSelf(bool allowAlias) const override;
  };

  AssetMapping() : rootParameter_(std::make_shared<Parameter>("Root")) {}
  explicit AssetMapping(std::string_view json) : AssetMapping() { Deserialise(json); }

  // Throws FormatError if the text is invalid, and then keeps the current tree.
  void Deserialise(std::string_view json);
  std::string Serialise() const;
  Parameter& GetRoot() const { return *rootParameter_; }

  // Returns the name of the asset that the query selects. Throws AssetMappingNotFoundException if a
  // parameter has neither a branch for its value nor one called "default". An alias that leads to
  // another alias gives an empty string.
  std::string Query(const AssetMappingQuery& query) const;
  std::string Query(const AssetMappingQuery::Parameters& parameters) const {
    return Query(AssetMappingQuery(parameters));
  }
  // Returns the values for which a parameter has branches. `desiredValue` is the name of this
  // parameter. The query must contain a value for each parameter on the way to it, but none for the
  // parameter itself. Otherwise, throws AssetMappingNotFoundException.
  std::vector<std::string> FindAllKeys(const AssetMappingQuery& query,
                                       std::string_view desiredValue) const;

  using KeySet = std::set<std::string>;
  using KeyMap = std::map<std::string, KeySet, std::less<>>;
  using Filter = AssetMappingQuery::Parameters;

  // Returns the parameter values that lead to the asset, grouped by parameter. An empty name stands
  // for any asset. `filter` can restrict parameters to one value each. The search of a parameter
  // stops at the first value that leads directly to a matching asset.
  KeyMap ReverseQuery(std::string_view asset, bool includeAlias, const Filter& filter = {}) const;
  // Like the overload above, but returns only the values of one parameter. Returns an empty set if
  // none of them leads to the asset.
  KeySet ReverseQuery(std::string_view parameter, std::string_view asset, bool includeAlias,
                      const Filter& filter = {}) const;
  // Like ReverseQuery, but finds any asset directly below a parameter whose name is `assetGroup`.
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
