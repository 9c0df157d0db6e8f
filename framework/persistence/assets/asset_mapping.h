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

// A value for each parameter by which a mapping chooses.
class AssetMappingQuery {
 public:
  using Parameters = std::map<std::string, std::string, std::less<>>;

  AssetMappingQuery() = default;
  explicit AssetMappingQuery(Parameters parameters) : parameters_(std::move(parameters)) {}

  // A duplicate-key error for a parameter that has a value.
  void Add(const std::string& key, std::string value);
  // Nullptr when there is none.
  const std::string* Find(std::string_view key) const;

  // An invalid-operation error for an empty text.
  static void Validate(std::string_view parameter);

 private:
  Parameters parameters_;
};

class AssetMappingNotFoundException : public engine::Error {
 public:
  using Error::Error;
};

// Chooses an asset's name by named parameters, such as the platform or a theme. It is a tree:
// parameters branch into the values that they can take, and the leaves are names of assets. A query
// follows the branch of its value, or the one called "default".
//
// Keys and names are lower case. Values of queries are compared as they are.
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
    // Nullptr for the root, and for what has been taken out of its tree.
    const Parameter* GetParent() const { return parent_; }

    // What the branch stands for; nullptr for an alias that is not allowed.
    virtual const Entry* GetSelf(bool /*allowAlias*/) const { return this; }
    // Nullptr for what is no asset.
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
    // A duplicate-key error for a branch that is there.
    void AddChild(std::string_view value, std::shared_ptr<Entry> child);
    void RemoveChild(std::string_view value);
    const Entry* GetChild(std::string_view lowerCaseName, bool includeAlias) const;

   private:
    void SetChildren(const ChildMap& children);
    // The children may live on elsewhere.
    void LetGo(Entry& child) const;

    ChildMap children_;
  };

  class Asset final : public Entry {
   public:
    ENGINE_BASES(Asset, Entry);
    using Entry::Entry;
    const std::string* GetAssetName() const override { return &GetName(); }
  };

  // Stands for the branch beside it that it is called after.
  class Alias final : public Entry {
   public:
    ENGINE_BASES(Alias, Entry);
    using Entry::Entry;
    // A key-not-found error when there is no such branch.
    const Entry* GetSelf(bool allowAlias) const override;
  };

  AssetMapping() : rootParameter_(std::make_shared<Parameter>("Root")) {}
  explicit AssetMapping(std::string_view json) : AssetMapping() { Deserialise(json); }

  // A format error for text that does not fit; the present tree then stays.
  void Deserialise(std::string_view json);
  std::string Serialise() const;
  Parameter& GetRoot() const { return *rootParameter_; }

  // Empty for a branch that leads to no asset; the mapping's own error where a branch is missing.
  std::string Query(const AssetMappingQuery& query) const;
  std::string Query(const AssetMappingQuery::Parameters& parameters) const {
    return Query(AssetMappingQuery(parameters));
  }
  // The values of the parameter to which the query leads without having one for it.
  std::vector<std::string> FindAllKeys(const AssetMappingQuery& query,
                                       std::string_view desiredValue) const;

  using KeySet = std::set<std::string>;
  using KeyMap = std::map<std::string, KeySet, std::less<>>;
  using Filter = AssetMappingQuery::Parameters;

  // By parameter: which branches lead to the asset, or to any for an empty name. Of several assets
  // that match at one parameter only the first counts. The filter leaves open one branch of each
  // parameter that it names.
  KeyMap ReverseQuery(std::string_view asset, bool includeAlias, const Filter& filter = {}) const;
  // Empty when no branch of the parameter does.
  KeySet ReverseQuery(std::string_view parameter, std::string_view asset, bool includeAlias,
                      const Filter& filter = {}) const;
  // The same for all assets that lie right below the parameter of that name.
  KeyMap ReverseQueryGroup(std::string_view assetGroup, bool includeAlias,
                           const Filter& filter = {}) const;
  KeySet ReverseQueryGroup(std::string_view parameter, std::string_view assetGroup,
                           bool includeAlias, const Filter& filter = {}) const;

 private:
  std::shared_ptr<Parameter> rootParameter_;
};

// Reads the mapping of its text asset when it is first asked for.
class AssetMappingStorage final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<AssetMappingStorage>& type);

  // An invalid-operation error without a text asset.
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
