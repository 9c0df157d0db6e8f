/*
 * Adapts the engine's JSON conversion in two ways: it adjusts which members of a type are
 * converted, and it stores a referenced data asset as a whole object in place. WriteReference and
 * ReadReference are counterparts, and both leave what isn't a data asset to the base class.
 * CreateRules starts from the default rules and then asks ForceIncludeProperty and
 * ForceIgnoreProperty about the members.
 */
#include "framework/persistence/values/json_dot_net_helper.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/assets/data_asset.h"
#include "engine/base/errors.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace Brumbold::JsonDotNetHelper {

namespace {

// Compares addresses, so the member must be the very object that the rules point to, not a copy.
// The rule is returned as a copy, which the caller can change freely.
std::optional<engine::MemberRule> FindRule(const engine::MemberRules& rules,
                                           const engine::Member& member) {
  const auto rule = std::ranges::find(rules, &member, &engine::MemberRule::member);
  return rule != rules.end() ? std::optional(*rule) : std::nullopt;
}

}  // namespace

CustomContractResolver::CustomContractResolver(PrivateVariables includePrivateVariables,
                                               JsonTypeHandling typeHandling)
    : JsonContext(engine::DataForm::Serialised) {
  privateMembers = includePrivateVariables;
  typeTags = typeHandling;
}

// Keeps the order of the type's members. Forced inclusion is tested first, so it wins over
// ForceIgnoreProperty. A member with SerialiseIncludeAttribute can't be ignored either.
engine::MemberRules CustomContractResolver::CreateRules(const engine::Type& type) {
  const engine::MemberRules defaultRules = JsonContext::CreateRules(type);
  engine::MemberRules rules;
  // Must be a reference, because the rules store the member's address after the loop has moved on.
  for (const engine::Member& member : type.GetMembers()) {
    // Empty if the member isn't included by default, for example because it is private.
    std::optional<engine::MemberRule> rule = FindRule(defaultRules, member);
    if (member.IsSerialised() && ForceIncludeProperty(member)) {
      if (!rule) {
        rule = engine::MemberRule{&member, member.GetName()};
      }
      // Like SerialiseIncludeAttribute, this includes read-only members when reading.
      rule->isRead = !member.IsComputed();
    } else if (member.FindAttribute<engine::SerialiseIncludeAttribute>() == nullptr &&
               ForceIgnoreProperty(member)) {
      rule.reset();
    }
    // Without a rule, the member is neither written nor read.
    if (rule) {
      rules.push_back(*std::move(rule));
    }
  }
  return rules;
}

engine::Json CustomContractResolver::WriteReference(const engine::Ref<engine::Object>& reference,
                                                    const engine::Type& declared) {
  // The declared type may be a base class, so the exact type decides whether this is a data asset
  // and which members are written.
  const engine::TypedAddress object = engine::GetExactTypedAddress(*reference);
  if (!object.type->IsA(engine::TypeOf<engine::DataAsset>())) {
    // Throws, because only data assets can be stored.
    return JsonContext::WriteReference(reference, declared);
  }
  return WriteObject(object.address, *object.type, declared);
}

engine::Ref<engine::Object> CustomContractResolver::ReadReference(const engine::Json& json,
                                                                  const engine::Type& wanted) {
  const engine::Type& type = ReadTypeTag(json, wanted);
  // An abstract type can't be instantiated, so it takes the base class's path even if it is a data
  // asset.
  if (!type.IsA(engine::TypeOf<engine::DataAsset>()) || type.IsAbstract()) {
    return JsonContext::ReadReference(json, type);
  }
  // Each call creates a new asset. If two references to one asset were written, they are read back
  // as two separate assets.
  const engine::Ref<engine::Object> asset = engine::CreateDataAsset(type).As<engine::Object>();
  try {
    ReadMembers(*asset, json);
  } catch (...) {
    // Otherwise, the asset would stay in memory, because nobody else knows it.
    engine::GetService<engine::ObjectHeap>().DestroyLater(asset);
    // The caller still gets the original error.
    throw;
  }
  return asset;
}

// The names must match exactly, including case. CreateRules still keeps such a member if it is
// forced in or has SerialiseIncludeAttribute.
bool DataAssetContractResolver::ForceIgnoreProperty(const engine::Member& member) const {
  return member.GetName() == "name" || member.GetName() == "hideFlags";
}

// Empty or blank text gives a default Json value and never reaches the parser.
engine::Json ParseText(std::string_view json) {
  return engine::Trim(json).empty() ? engine::Json() : engine::ParseJson(json);
}

}  // namespace Brumbold::JsonDotNetHelper
