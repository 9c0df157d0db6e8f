#include "framework/persistence/values/json_dot_net_helper.h"

#include <algorithm>
#include <utility>

#include "engine/assets/data_asset.h"
#include "engine/base/errors.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace Brumbold::JsonDotNetHelper {

CustomContractResolver::CustomContractResolver(PrivateVariables includePrivateVariables,
                                               JsonTypeHandling typeHandling)
    : JsonContext(engine::DataForm::Serialised) {
  privateMembers = includePrivateVariables;
  typeTags = typeHandling;
}

engine::MemberRules CustomContractResolver::CreateRules(const engine::Type& type) {
  // Some members have no default rule, for example because they are private.
  engine::MemberRules defaultRules = JsonContext::CreateRules(type);
  engine::MemberRules rules;
  for (const engine::Member& member : type.GetMembers()) {
    const auto defaultRule = std::find_if(
        defaultRules.begin(), defaultRules.end(),
        [&member](const engine::MemberRule& candidate) { return candidate.member == &member; });
    const bool hasDefaultRule = defaultRule != defaultRules.end();

    const bool isForced = member.IsSerialised() && ForceIncludeProperty(member);
    if (isForced) {
      engine::MemberRule rule{&member, member.GetName()};
      if (hasDefaultRule) {
        rule = std::move(*defaultRule);
      }
      // Like SerialiseIncludeAttribute, this includes read-only members when reading.
      rule.isRead = !member.IsComputed();
      rules.push_back(std::move(rule));
      continue;
    }
    if (!hasDefaultRule) {
      continue;
    }
    const bool hasIncludeAttribute =
        member.FindAttribute<engine::SerialiseIncludeAttribute>() != nullptr;
    if (hasIncludeAttribute || !ForceIgnoreProperty(member)) {
      rules.push_back(std::move(*defaultRule));
    }
  }
  return rules;
}

engine::Json CustomContractResolver::WriteReference(const engine::Ref<engine::Object>& reference,
                                                    const engine::Type& declared) {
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
  if (!type.IsA(engine::TypeOf<engine::DataAsset>()) || type.IsAbstract()) {
    return JsonContext::ReadReference(json, type);
  }
  const engine::Ref<engine::Object> asset = engine::CreateDataAsset(type).As<engine::Object>();
  try {
    ReadMembers(*asset, json);
  } catch (...) {
    // Otherwise, the asset would stay in memory, because nobody else knows it.
    engine::GetService<engine::ObjectHeap>().DestroyLater(asset);
    throw;
  }
  return asset;
}

bool DataAssetContractResolver::ForceIgnoreProperty(const engine::Member& member) const {
  return member.GetName() == "name" || member.GetName() == "hideFlags";
}

engine::Json ParseText(std::string_view json) {
  return engine::Trim(json).empty() ? engine::Json() : engine::ParseJson(json);
}

}  // namespace Brumbold::JsonDotNetHelper
