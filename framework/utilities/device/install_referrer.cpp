#include "framework/utilities/device/install_referrer.h"

#include <utility>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/preference_store.h"
#include "engine/scene/scenes.h"
#include "engine/text/encoding.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/values/json_dot_net_helper.h"
#include "framework/utilities/values/aes_gcm_helper.h"

namespace Brumbold {

namespace {

constexpr std::string_view resultKey = "InstallReferrer_Result";

template <typename Object>
Object ReadJson(std::string_view json) {
  return JsonDotNetHelper::DeserialiseObject<Object>(json, PrivateVariables::Exclude,
                                                     JsonTypeHandling::Auto);
}

// Parses the store's response. Throws FormatError if the response does not contain a link.
InstallReferrer::Result ReadResult(std::string_view text) {
  // Check the link first, because ReadJson also accepts a response without it.
  const engine::Json json = JsonDotNetHelper::ParseText(text);
  const auto url = json.find("referrerUrl");
  if (url == json.end() || !url->is_string()) {
    throw engine::FormatError("The install referrer has no link");
  }
  auto result = ReadJson<InstallReferrer::Result>(text);
  result.Decode();
  return result;
}

}  // namespace

void InstallReferrer::FacebookData::Describe(engine::TypeBuilder<FacebookData>& type) {
  type.Member("Source", &FacebookData::source).JsonName("source");
}

void InstallReferrer::FacebookData::SourceData::Describe(engine::TypeBuilder<SourceData>& type) {
  type.Member("Data", &SourceData::data).JsonName("data");
  type.Member("Nonce", &SourceData::nonce).JsonName("nonce");
}

void InstallReferrer::FacebookData::DecodedData::Describe(engine::TypeBuilder<DecodedData>& type) {
  type.Member("AdId", &DecodedData::adId).JsonName("ad_id");
  type.Member("AdObjectiveName", &DecodedData::adObjectiveName).JsonName("ad_objective_name");
  type.Member("AdGroupId", &DecodedData::adGroupId).JsonName("adgroup_id");
  type.Member("AdGroupName", &DecodedData::adGroupName).JsonName("adgroup_name");
  type.Member("CampaignId", &DecodedData::campaignId).JsonName("campaign_id");
  type.Member("CampaignName", &DecodedData::campaignName).JsonName("campaign_name");
  type.Member("CampaignGroupId", &DecodedData::campaignGroupId).JsonName("campaign_group_id");
  type.Member("CampaignGroupName", &DecodedData::campaignGroupName).JsonName("campaign_group_name");
  type.Member("AccountId", &DecodedData::accountId).JsonName("account_id");
}

void InstallReferrer::Result::Describe(engine::TypeBuilder<Result>& type) {
  type.Member("ReferrerUrl", &Result::referrerUrl).JsonName("referrerUrl");
  type.Member("ReferrerClickTime", &Result::referrerClickTime).JsonName("referrerClickTime");
  type.Member("AppInstallTime", &Result::appInstallTime).JsonName("appInstallTime");
  type.Member("InstantExperienceLaunched", &Result::instantExperienceLaunched)
      .JsonName("instantExperienceLaunched");
}

void InstallReferrer::FacebookData::Decode(std::string_view hexKey) {
  try {
    AesGcmHelper helper;
    helper.SetHexMessage(source.data);
    helper.SetHexNonce(source.nonce);
    helper.SetHexKey(hexKey);
    helper.Decrypt();
    std::optional<DecodedData> read = ReadJson<std::optional<DecodedData>>(helper.GetTextMessage());
    // Empty if the message is the JSON value null.
    if (read) {
      decoded = std::move(read);
    }
  } catch (const engine::Error&) {
    // Ignore invalid data, because the link comes from outside the game.
  }
}

void InstallReferrer::Result::Decode() {
  DecodeReferrerUrl(referrerUrl);
  const auto content = parameterMap.find("utm_content");
  if (content != parameterMap.end()) {
    try {
      facebook = ReadJson<std::optional<FacebookData>>(content->second);
    } catch (const engine::FormatError&) {
      // Ignore the error, because "utm_content" only contains this data if the link belongs to a
      // Facebook campaign.
    }
  }
}

void InstallReferrer::Result::DecodeReferrerUrl(std::string_view url) {
  parameterMap.clear();
  for (const std::string_view piece : engine::Split(url, '&')) {
    const std::vector<std::string_view> parts = engine::Split(piece, '=');
    // Skip pieces that don't have the form "name=value".
    if (parts.size() == 2 && !parts[0].empty()) {
      parameterMap.insert_or_assign(std::string(parts[0]), engine::UnescapeUrl(parts[1]));
    }
  }
}

void InstallReferrer::Activate(std::function<void(Result&)> onComplete) {
  const auto referrer = engine::GetService<engine::Scenes>()
                            .CreateObject("BrumboldInstallReferrer")
                            ->AddComponent<InstallReferrer>();
  referrer->hasCompleted_.Add(std::move(onComplete));
}

void InstallReferrer::OnStart() {
  std::optional<Result> stored;
  try {
    stored = ReadResult(engine::GetService<engine::PreferenceStore>().GetString(resultKey));
  } catch (const engine::FormatError&) {
    // No valid response is stored yet.
    RequestFromStore();
    return;
  }
  hasCompleted_.Raise(*stored);
  // The listeners need the result only once.
  hasCompleted_.Clear();
}

void InstallReferrer::RequestFromStore() {
  engine::GetService<engine::InstallReferrerService>().Activate(
      [self = engine::Ref<InstallReferrer>(this)](engine::InstallReferrerMessage message,
                                                  const std::string& text) {
        if (self) {
          self->OnMessage(message, text);
        }
      });
}

void InstallReferrer::OnMessage(engine::InstallReferrerMessage message, const std::string& text) {
  switch (message) {
    case engine::InstallReferrerMessage::Setup:
      OnSetup(text);
      break;
    case engine::InstallReferrerMessage::Get:
      OnGet(text);
      break;
    case engine::InstallReferrerMessage::Error:
    case engine::InstallReferrerMessage::Disconnect:
      // Remove the listeners, because they must not get a result after a failure.
      hasCompleted_.Clear();
      break;
  }
}

void InstallReferrer::OnSetup(std::string_view code) {
  const auto response = engine::TryParseInteger<std::int32_t>(code);
  // Only a known failure removes the listeners. After a code that isn't a number, the store may
  // still send the result.
  if (response && *response != static_cast<std::int32_t>(Response::Ok)) {
    hasCompleted_.Clear();
  }
}

void InstallReferrer::OnGet(const std::string& json) {
  // ReadResult throws if the response is invalid. The response then isn't stored, so the game asks
  // the app store again at its next start.
  Result result = ReadResult(json);
  engine::GetService<engine::PreferenceStore>().SetString(resultKey, json);
  hasCompleted_.Raise(result);
}

}  // namespace Brumbold
