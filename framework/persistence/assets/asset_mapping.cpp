/*
 * Resolves a set of parameter values to an asset name by walking down a tree. Each Parameter
 * branches on one key of the query, and its children are assets, further parameters, or aliases
 * for siblings. Query descends until it reaches an asset, FindAllKeys stops at the first parameter
 * that the query leaves open, and the reverse queries collect the values that lead to given
 * assets. The tree is read from and written to JSON, for which the ValueTraits functions handle
 * the child maps. AssetMappingStorage parses its text when the mapping is first requested.
 */
#include "framework/persistence/assets/asset_mapping.h"

#include <functional>
#include <utility>

#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/values/json_dot_net_helper.h"

namespace Brumbold::AssetManagement {

using Entry = AssetMapping::Entry;
using Parameter = AssetMapping::Parameter;

namespace {

constexpr std::string_view defaultHint =
    "There must always be an entry in every parameter (if non are applicable, then one called "
    "\"default\" should be added";

// Looks up the value of `parameter` in `query`, and returns the child for this value, or the
// "default" child if there is none. Adds the parameter and the value to `trail`, for error
// messages.
const Entry* Follow(const Parameter& parameter, const AssetMappingQuery& query,
                    std::string& trail) {
  constexpr bool includeAlias = true;
  const std::string* const value = query.Find(parameter.GetName());
  trail += "/" + parameter.GetName() + "=" + (value != nullptr ? *value : "");
  if (value != nullptr) {
    if (const Entry* const child = parameter.GetChild(*value, includeAlias)) {
      return child;
    }
  }
  // Gives nullptr if there is no "default" child either. Query and FindAllKeys both turn that into
  // an AssetMappingNotFoundException.
  return parameter.GetChild(AssetMapping::Default, includeAlias);
}

// Searches the tree depth-first for one reverse query. A value is recorded only once a match below
// it is known, so branches without a match leave no trace. If root "a" leads by "x" to parameter
// "b", and "b" leads by "y" to the asset, `found` becomes b={y}, a={x}. `found` only grows, so use
// a new object for each query, and keep `filter` alive as long as the search.
struct ReverseSearch {
  // Whether `asset`, a direct child of `parameter`, is one of the assets to find.
  std::function<bool(const Parameter& parameter, const std::string& asset)> matches;
  bool includeAlias;
  const AssetMapping::Filter& filter;
  // The values that lead to one of the assets, for each parameter on the way.
  AssetMapping::KeyMap found = {};

  // Searches the tree below `parameter`, and adds the result to `found`. Returns whether there is a
  // matching asset.
  bool Run(const Parameter& parameter) {
    // A parameter that the filter doesn't mention is unrestricted. With the filter a=x, each
    // parameter named "a" is searched only below "x".
    const auto onlyValue = filter.find(parameter.GetName());
    bool anyMatch = false;
    for (const auto& [value, child] : parameter.GetChildren()) {
      if (onlyValue != filter.end() && onlyValue->second != value) {
        continue;
      }
      if (const std::string* const asset = child->GetAssetName()) {
        if (matches(parameter, *asset)) {
          found[parameter.GetName()].insert(value);
          // The result may lack the remaining values, see ReverseQuery.
          return true;
        }
        continue;
      }
      // GetChild resolves an alias to its sibling, whereas `child` is the alias itself. If "q" is
      // an alias of the branch "p" and that branch has a match, both "p" and "q" are recorded.
      // Without includeAlias, GetChild returns nullptr for "q", and only "p" is recorded.
      const auto* const branch =
          dynamic_cast<const Parameter*>(parameter.GetChild(value, includeAlias));
      if (branch != nullptr && Run(*branch)) {
        found[parameter.GetName()].insert(value);
        // Goes on with the next value, because other branches can lead to a matching asset too.
        anyMatch = true;
      }
    }
    return anyMatch;
  }
};

// Takes the map by value, so that the set can be moved out of it. A parameter that isn't in the
// map gives an empty set, just as a search without a match does.
AssetMapping::KeySet ExtractKeys(AssetMapping::KeyMap map, std::string_view parameter) {
  const auto found = map.find(parameter);
  return found != map.end() ? std::move(found->second) : AssetMapping::KeySet();
}

}  // namespace

void AssetMappingQuery::Add(const std::string& key, std::string value) {
  // If the key exists, emplace leaves its first value unchanged.
  if (!parameters_.emplace(key, std::move(value)).second) {
    throw engine::DuplicateKeyError("An item with the same key has already been added. Key: " +
                                    key);
  }
}

// Returns nullptr only if the key is missing. FindAllKeys relies on this to notice which parameter
// the query leaves open.
const std::string* AssetMappingQuery::Find(std::string_view key) const {
  const auto found = parameters_.find(key);
  return found != parameters_.end() ? &found->second : nullptr;
}

void AssetMappingQuery::Validate(std::string_view parameter) {
  if (parameter.empty()) {
    throw engine::InvalidOperationError("Cannot have a null or empty parameter value");
  }
}

void Entry::Describe(engine::TypeBuilder<Entry>& type) {
  // The setter goes through SetName, so that a name assigned by way of this property is put in
  // lower case too.
  type.Property("Name", &Entry::GetName,
                [](Entry& entry, const std::string& name) { entry.SetName(name); });
}

void Parameter::Describe(engine::TypeBuilder<Parameter>& type) {
  type.Base<Entry>();
  // Uses SetChildren as the setter because it also sets each child's parent, without which an
  // alias can't find its sibling.
  type.Property("Children", &Parameter::GetChildren, &Parameter::SetChildren);
}

// Register these classes, because stored mappings refer to them by name.
ENGINE_REGISTER_TYPE(AssetMapping::Parameter);
ENGINE_REGISTER_TYPE(AssetMapping::Asset);
ENGINE_REGISTER_TYPE(AssetMapping::Alias);

void Entry::SetName(std::string_view name) {
  // AddChild puts its keys in lower case as well. An alias named "Foo" therefore finds a sibling
  // that was added as "FOO", because both become "foo".
  lowerCaseName_ = engine::ToLower(name);
}

// Shares ownership of the child, which must not be null. The child's pointer back to this
// parameter owns nothing, so RemoveChild and the destructor clear it.
void Parameter::AddChild(std::string_view value, std::shared_ptr<Entry> child) {
  Entry& added = *children_.Add(engine::ToLower(value), std::move(child));
  added.parent_ = this;
}

void Parameter::RemoveChild(std::string_view value) {
  const std::string key = engine::ToLower(value);
  if (const std::shared_ptr<Entry>* const child = children_.Find(key)) {
    // `child` points into the map, so it has to be used before the entry is removed.
    ClearParent(**child);
    children_.Remove(key);
  }
}

// Children are shared and can outlive this parameter. Without this loop, their parent pointers
// would dangle.
Parameter::~Parameter() {
  for (const auto& [key, child] : children_) {
    ClearParent(*child);
  }
}

void Parameter::ClearParent(Entry& child) const {
  // The child may have been added to another parameter in the meantime.
  if (child.parent_ == this) {
    child.parent_ = nullptr;
  }
}

// Doesn't convert the name, so pass it in lower case. Returns nullptr for an unknown name, and
// also for an alias if aliases aren't allowed. Throws if an allowed alias refers to a missing
// sibling.
const Entry* Parameter::GetChild(std::string_view lowerCaseName, bool includeAlias) const {
  const std::shared_ptr<Entry>* const child = children_.Find(lowerCaseName);
  return child != nullptr ? (*child)->GetSelf(includeAlias) : nullptr;
}

// Unlike AddChild, takes the keys over unchanged, so they should already be in lower case.
void Parameter::SetChildren(const ChildMap& children) {
  children_.Clear();
  for (const auto& [key, child] : children) {
    children_.Add(key, child)->parent_ = this;
  }
}

const Entry* AssetMapping::Alias::GetSelf(bool allowAlias) const {
  if (!allowAlias) {
    return nullptr;
  }
  // An alias stands for a sibling, and its name is the key of that sibling.
  const std::shared_ptr<Entry>* const sibling =
      GetParent() != nullptr ? GetParent()->GetChildren().Find(GetName()) : nullptr;
  if (sibling == nullptr) {
    throw engine::KeyNotFoundError("The alias refers to the missing branch \"" + GetName() + "\".");
  }
  // Resolves one step only. Two aliases that refer to each other therefore can't cause endless
  // recursion.
  return sibling->get();
}

void AssetMapping::Deserialise(std::string_view json) {
  auto root = JsonDotNetHelper::DeserialiseObject<std::shared_ptr<Parameter>>(
      json, PrivateVariables::Exclude, JsonTypeHandling::Auto);
  if (root == nullptr) {
    throw engine::FormatError("The mapping has no root.");
  }
  // Replaces the tree only after the new one has been read and checked, so an exception leaves the
  // old mapping in place.
  rootParameter_ = std::move(root);
}

std::string AssetMapping::Serialise() const {
  // Keep the settings for private variables and type handling the same as in Deserialise, which
  // reads this format.
  return JsonDotNetHelper::SerialiseObject(rootParameter_, PrivateVariables::Exclude,
                                           JsonTypeHandling::Auto, JsonLayout::Indented);
}

// For example, the root "a" has a branch "x" that leads to parameter "b", whose children are "y"
// and "default". The query a=x, b=z then returns the asset of "default". Without that child, the
// exception shows the trail "/a=x/b=z".
std::string AssetMapping::Query(const AssetMappingQuery& query) const {
  std::string trail;
  const Parameter* parameter = rootParameter_.get();
  while (parameter != nullptr) {
    const Entry* const child = Follow(*parameter, query, trail);
    if (child == nullptr) {
      throw AssetMappingNotFoundException("Cannot find value for parameter \"" +
                                          parameter->GetName() + "\" (" + trail + "). " +
                                          std::string(defaultHint));
    }
    if (const std::string* const asset = child->GetAssetName()) {
      return *asset;
    }
    parameter = dynamic_cast<const Parameter*>(child);
  }
  // The last child is neither an asset nor a parameter, for example an alias of another alias.
  return {};
}

std::vector<std::string> AssetMapping::FindAllKeys(const AssetMappingQuery& query,
                                                   std::string_view parameterName) const {
  // Go down the tree until a parameter has no value in the query. This must be the parameter called
  // `parameterName`.
  std::string trail;
  const Parameter* parameter = rootParameter_.get();
  while (parameter != nullptr && query.Find(parameter->GetName()) != nullptr) {
    // If the child is missing or is an asset, the cast gives nullptr. This ends the loop and leads
    // to the exception below.
    parameter = dynamic_cast<const Parameter*>(Follow(*parameter, query, trail));
  }
  if (parameter == nullptr || parameter->GetName() != parameterName) {
    throw AssetMappingNotFoundException("Cannot find parameters for value \"" +
                                        std::string(parameterName) + "\" (" + trail + "). " +
                                        std::string(defaultHint));
  }
  std::vector<std::string> keys;
  // The children aren't filtered, so the keys include "default" and the names of aliases where
  // these exist.
  for (const auto& [key, child] : parameter->GetChildren()) {
    keys.push_back(key);
  }
  return keys;
}

AssetMapping::KeyMap AssetMapping::ReverseQuery(std::string_view asset, bool includeAlias,
                                                const Filter& filter) const {
  // An empty name matches each asset, but the search still leaves a parameter at its first
  // matching asset.
  const auto isWanted = [asset](const Parameter&, const std::string& name) {
    return asset.empty() || name == asset;
  };
  ReverseSearch search{.matches = isWanted, .includeAlias = includeAlias, .filter = filter};
  search.Run(*rootParameter_);
  // A member of a local object isn't moved implicitly, so std::move saves copying the map.
  return std::move(search.found);
}

AssetMapping::KeySet AssetMapping::ReverseQuery(std::string_view parameter, std::string_view asset,
                                                bool includeAlias, const Filter& filter) const {
  // Runs the full search and then picks one parameter. To get several parameters, call the
  // overload that returns the whole map once.
  return ExtractKeys(ReverseQuery(asset, includeAlias, filter), parameter);
}

AssetMapping::KeyMap AssetMapping::ReverseQueryGroup(std::string_view assetGroup, bool includeAlias,
                                                     const Filter& filter) const {
  // The group is the name of the parameter directly above the asset. The asset's own name plays no
  // part, and an empty group matches each asset.
  const auto isInGroup = [assetGroup](const Parameter& parameter, const std::string&) {
    return assetGroup.empty() || parameter.GetName() == assetGroup;
  };
  ReverseSearch search{.matches = isInGroup, .includeAlias = includeAlias, .filter = filter};
  search.Run(*rootParameter_);
  return std::move(search.found);
}

AssetMapping::KeySet AssetMapping::ReverseQueryGroup(std::string_view parameter,
                                                     std::string_view assetGroup, bool includeAlias,
                                                     const Filter& filter) const {
  return ExtractKeys(ReverseQueryGroup(assetGroup, includeAlias, filter), parameter);
}

void AssetMappingStorage::Describe(engine::TypeBuilder<AssetMappingStorage>& type) {
  type.Base<EngineBehaviour>();
  ENGINE_MEMBERS(AssetMappingStorage, asset_);
}
ENGINE_REGISTER_TYPE(AssetMappingStorage);

const AssetMapping& AssetMappingStorage::GetAssetMapping() {
  if (!asset_) {
    throw engine::InvalidOperationError("TextAsset for the mapping file is null");
  }
  if (cachedAssetMapping_ == nullptr) {
    // If this throws, nothing is cached, and the next call tries again.
    cachedAssetMapping_ = std::make_unique<AssetMapping>(asset_->bytes);
  }
  return *cachedAssetMapping_;
}

}  // namespace Brumbold::AssetManagement

namespace engine {

using MappingChildren = Brumbold::AssetManagement::AssetMapping::Parameter::ChildMap;

Json ValueTraits<MappingChildren>::Write(const MappingChildren& value, JsonContext& context) {
  Json json = Json::object();
  for (const auto& [key, child] : value) {
    AppendJsonMember(json, key, WriteValue(child, context));
  }
  return json;
}

void ValueTraits<MappingChildren>::Copy(MappingChildren& target, const MappingChildren& source,
                                        CopyContext& context) {
  target.Clear();
  for (const auto& [key, child] : source) {
    // Adds the key with an empty pointer first, because CopyValue writes the copied child through
    // the reference that Add returns. This sets no parents, which is the task of
    // Parameter::SetChildren.
    CopyValue(target.Add(key, nullptr), child, context);
  }
}

void ValueTraits<MappingChildren>::Read(MappingChildren& value, const Json& json,
                                        JsonContext& context) {
  if (!json.is_object()) {
    throw FormatError("expected an object that contains the branches");
  }
  value.Clear();
  for (const auto& member : json.get_ref<const Json::object_t&>()) {
    // The type tag stands among the branches in the JSON object, but isn't one of them.
    if (member.first == typeTagName) {
      continue;
    }
    context.ReadPart(member.first, [&] {
      auto entry = ReadValue<std::shared_ptr<Brumbold::AssetManagement::AssetMapping::Entry>>(
          member.second, context);
      // The tree functions dereference children without a check, so a null branch has to be
      // rejected here.
      if (entry == nullptr) {
        throw FormatError("a branch must not be null");
      }
      value.Add(member.first, std::move(entry));
    });
  }
}

}  // namespace engine
