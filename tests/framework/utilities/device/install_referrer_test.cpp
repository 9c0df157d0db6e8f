#include "framework/utilities/device/install_referrer.h"

#include <utility>
#include <vector>

#include "engine/platform/preference_store.h"
#include "framework/utilities/values/aes_gcm_helper.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace InstallReferrerTests {

using engine::InstallReferrerMessage;

class InstallReferrerTest : public tests::ApplicationFixture {
 protected:
  // Returns the links that were delivered.
  std::vector<std::string> Activate() {
    std::vector<std::string> links;
    StartEmptyScene();
    InstallReferrer::Activate(
        [&links](InstallReferrer::Result& result) { links.push_back(result.referrerUrl); });
    RunFrames(3);
    return links;
  }

  void Answer(std::vector<engine::InstallReferrerService::Answer> answers) {
    service_.answers = std::move(answers);
  }

  engine::InstallReferrerService& service_ = engine::GetService<engine::InstallReferrerService>();
};

using Links = std::vector<std::string>;

TEST_F(InstallReferrerTest, AsksTheStoreOnce) {
  Answer({{InstallReferrerMessage::Setup, "0"},
          {InstallReferrerMessage::Get, R"({"referrerUrl":"a=1","referrerClickTime":5})"}});
  EXPECT_EQ(Activate(), Links({"a=1"}));
  EXPECT_EQ(Activate(), Links({"a=1"}));
  EXPECT_EQ(service_.GetActivationCount(), 1);
}

TEST_F(InstallReferrerTest, AsksAgainAfterAFailure) {
  const engine::InstallReferrerService::Answer good = {InstallReferrerMessage::Get,
                                                       R"({"referrerUrl":"a=1"})"};
  // Answers after a failure are ignored.
  Answer({{InstallReferrerMessage::Setup, "2"}, good});
  EXPECT_EQ(Activate(), Links());
  engine::GetService<engine::PreferenceStore>().DeleteAll();
  Answer({{InstallReferrerMessage::Disconnect, "gone"}});
  EXPECT_EQ(Activate(), Links());
  for (const std::string text : {"{", "{}", R"({"referrerUrl":null})", "[]"}) {
    Answer({{InstallReferrerMessage::Get, text}});
    EXPECT_EQ(Activate(), Links()) << text;
    EXPECT_EQ(TakeExceptions().size(), 1u) << text;
  }
  // An earlier version may have stored an empty result.
  engine::GetService<engine::PreferenceStore>().SetString("InstallReferrer_Result", "{}");
  Answer({{InstallReferrerMessage::Setup, "?"}, good});
  EXPECT_EQ(Activate(), Links({"a=1"}));
  EXPECT_EQ(service_.GetActivationCount(), 7);
}

TEST_F(InstallReferrerTest, ParsesTheParametersOfTheLink) {
  InstallReferrer::Result result;
  result.referrerUrl = "utm_source=a%20b+c&utm_medium=x&none&two=1=2&=empty&utm_medium=y&last=";
  result.Decode();
  const std::map<std::string, std::string, std::less<>> expected = {
      {"utm_source", "a b+c"}, {"utm_medium", "y"}, {"last", ""}};
  EXPECT_EQ(result.parameterMap, expected);
  EXPECT_FALSE(result.facebook);
  result.referrerUrl = "utm_content=spring";
  result.Decode();
  EXPECT_FALSE(result.facebook);
}

TEST_F(InstallReferrerTest, DecryptsTheCampaign) {
  AesGcmHelper helper;
  helper.SetRandomKey();
  helper.SetNonce(AesGcmHelper::Bytes(12, 7));
  helper.SetTextMessage(R"({"ad_id":"5","campaign_group_name":"Group"})");
  helper.Encrypt();
  InstallReferrer::Result result;
  result.referrerUrl =
      "utm_content=" +
      engine::EscapeUrl(R"({"source":{"data":")" + helper.GetHexMessage().substr(24) +
                        R"(","nonce":")" + helper.GetHexNonce() + R"("}})");
  result.Decode();
  ASSERT_TRUE(result.facebook);
  const std::string key = helper.GetHexKey();
  for (const std::string& wrong : {std::string(), key.substr(2), std::string(64, '0'), "x" + key}) {
    result.facebook->Decode(wrong);
    EXPECT_FALSE(result.facebook->decoded) << wrong;
  }
  result.facebook->Decode(key);
  ASSERT_TRUE(result.facebook->decoded);
  EXPECT_EQ(result.facebook->decoded->adId, "5");
  EXPECT_EQ(result.facebook->decoded->campaignGroupName, "Group");
}

TEST(AesGcmHelperTest, EncryptsAndDecryptsMessages) {
  AesGcmHelper sender;
  EXPECT_THROW(sender.Encrypt(), engine::InvalidOperationError);
  sender.SetRandomKey();
  EXPECT_THROW(sender.Encrypt(), engine::InvalidOperationError);
  const AesGcmHelper::Bytes payload = {1, 2, 3};
  std::vector<AesGcmHelper::Bytes> messages;
  for (int round = 0; round < 2; ++round) {
    sender.SetTextMessage("secret");
    sender.Encrypt(payload);
    messages.push_back(sender.GetMessage());

    AesGcmHelper receiver;
    receiver.SetHexKey(sender.GetHexKey());
    receiver.SetBase64Message(sender.GetBase64Message());
    receiver.SetNonSecretPayloadLength(payload.size());
    receiver.Decrypt();
    EXPECT_EQ(receiver.GetTextMessage(), "secret");
  }
  // The same text gives another message, because each one has its own nonce.
  EXPECT_NE(messages[0], messages[1]);
}

TEST(AesGcmHelperTest, RefusesDamagedMessages) {
  AesGcmHelper helper;
  helper.SetRandomKey();
  for (const std::size_t length : {1u, 31u, 32u, 40u}) {
    helper.SetMessage(AesGcmHelper::Bytes(length, 9));
    EXPECT_THROW(helper.Decrypt(), engine::FormatError) << length;
    EXPECT_EQ(helper.GetMessage().size(), length);
  }
  helper.SetNonSecretPayloadLength(~std::size_t{0});
  EXPECT_THROW(helper.Decrypt(), engine::FormatError);
}

}  // namespace InstallReferrerTests
}  // namespace Brumbold
