#include "framework/utilities/device/install_referrer.h"

#include <iterator>
#include <limits>
#include <utility>
#include <vector>

#include "engine/platform/preference_store.h"
#include "framework/utilities/values/aes_gcm_helper.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace InstallReferrerTests {

using engine::InstallReferrerMessage;
using Links = std::vector<std::string>;

const engine::InstallReferrerService::Answer validAnswer = {InstallReferrerMessage::Get,
                                                            R"({"referrerUrl":"a=1"})"};

class InstallReferrerTest : public tests::ApplicationFixture {
 protected:
  // Requests the referrer, and returns the links that the callback gets. The list is empty if the
  // request fails.
  Links Activate() {
    Links links;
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

TEST_F(InstallReferrerTest, AsksTheStoreOnlyOnce) {
  Answer({{InstallReferrerMessage::Setup, "0"},
          {InstallReferrerMessage::Get, R"({"referrerUrl":"a=1","referrerClickTime":5})"}});
  EXPECT_EQ(Activate(), Links({"a=1"}));
  EXPECT_EQ(Activate(), Links({"a=1"})) << "The stored answer must be delivered again.";
  EXPECT_EQ(service_.GetActivationCount(), 1);
}

TEST_F(InstallReferrerTest, DeliversNothingAfterAFailedSetup) {
  const std::string notSupported = "2";
  Answer({{InstallReferrerMessage::Setup, notSupported}, validAnswer});
  EXPECT_EQ(Activate(), Links());
}

TEST_F(InstallReferrerTest, AsksAgainAfterAFailure) {
  Answer({{InstallReferrerMessage::Disconnect, "gone"}});
  EXPECT_EQ(Activate(), Links());
  const std::vector<std::string> invalidAnswers = {"{", "{}", R"({"referrerUrl":null})", "[]"};
  for (const std::string& text : invalidAnswers) {
    Answer({{InstallReferrerMessage::Get, text}});
    EXPECT_EQ(Activate(), Links()) << text;
    EXPECT_EQ(TakeExceptions().size(), 1u) << text;
  }
  Answer({validAnswer});
  EXPECT_EQ(Activate(), Links({"a=1"}));
  const auto failures = 1 + std::ssize(invalidAnswers);
  EXPECT_EQ(service_.GetActivationCount(), failures + 1);
}

TEST_F(InstallReferrerTest, AsksAgainIfTheStoredAnswerIsInvalid) {
  // An earlier version may have stored an empty result.
  engine::GetService<engine::PreferenceStore>().SetString("InstallReferrer_Result", "{}");
  Answer({validAnswer});
  EXPECT_EQ(Activate(), Links({"a=1"}));
  EXPECT_EQ(service_.GetActivationCount(), 1);
}

TEST_F(InstallReferrerTest, IgnoresAnUnknownSetupCode) {
  const std::string unknownCode = "?";
  Answer({{InstallReferrerMessage::Setup, unknownCode}, validAnswer});
  EXPECT_EQ(Activate(), Links({"a=1"}));
}

TEST_F(InstallReferrerTest, ParsesTheParametersOfTheLink) {
  InstallReferrer::Result result;
  // Pieces without a name or with several "=" are skipped. The last "utm_medium" counts.
  result.referrerUrl = "utm_source=a%20b+c&utm_medium=x&none&two=1=2&=empty&utm_medium=y&last=";
  result.Decode();
  const std::map<std::string, std::string, std::less<>> expected = {
      {"utm_source", "a b+c"}, {"utm_medium", "y"}, {"last", ""}};
  EXPECT_EQ(result.parameterMap, expected);
  EXPECT_FALSE(result.facebook) << "Only \"utm_content\" can contain a Facebook campaign.";
}

TEST_F(InstallReferrerTest, IgnoresContentThatIsNotFromFacebook) {
  InstallReferrer::Result result;
  result.referrerUrl = "utm_content=spring";
  result.Decode();
  EXPECT_FALSE(result.facebook);
}

struct FacebookReferrer {
  InstallReferrer::Result referrer;
  std::string hexKey;
};

// Returns a referrer whose link contains encrypted data of a Facebook campaign, and the key to it.
FacebookReferrer CreateFacebookReferrer() {
  constexpr std::size_t nonceLength = 12;
  AesGcmHelper helper;
  helper.SetRandomKey();
  helper.SetNonce(AesGcmHelper::Bytes(nonceLength, 7));
  helper.SetTextMessage(R"({"ad_id":"5","campaign_group_name":"Group"})");
  helper.Encrypt();
  // The encrypted message begins with the nonce, which the link holds separately. In hexadecimal,
  // each byte has two digits.
  const std::string data = helper.GetHexMessage().substr(2 * nonceLength);
  InstallReferrer::Result result;
  result.referrerUrl =
      "utm_content=" + engine::EscapeUrl(R"({"source":{"data":")" + data + R"(","nonce":")" +
                                         helper.GetHexNonce() + R"("}})");
  return {result, helper.GetHexKey()};
}

TEST_F(InstallReferrerTest, DecryptsTheFacebookCampaign) {
  auto [result, key] = CreateFacebookReferrer();
  result.Decode();
  ASSERT_TRUE(result.facebook);
  result.facebook->Decode(key);
  ASSERT_TRUE(result.facebook->decoded);
  // These are the values that CreateFacebookReferrer encrypts.
  EXPECT_EQ(result.facebook->decoded->adId, "5");
  EXPECT_EQ(result.facebook->decoded->campaignGroupName, "Group");
}

TEST_F(InstallReferrerTest, IgnoresWrongKeysForTheFacebookCampaign) {
  auto [result, key] = CreateFacebookReferrer();
  result.Decode();
  ASSERT_TRUE(result.facebook);
  // No key, a key that is one byte too short, the key of another message, and an invalid digit.
  for (const std::string& wrong : {std::string(), key.substr(2), std::string(64, '0'), "x" + key}) {
    result.facebook->Decode(wrong);
    EXPECT_FALSE(result.facebook->decoded) << wrong;
  }
  result.facebook->Decode(key);
  EXPECT_TRUE(result.facebook->decoded) << "The right key must still work.";
}

TEST(AesGcmHelperTest, NeedsAKeyAndAMessage) {
  AesGcmHelper helper;
  EXPECT_THROW(helper.Encrypt(), engine::InvalidOperationError);
  helper.SetRandomKey();
  EXPECT_THROW(helper.Encrypt(), engine::InvalidOperationError);
}

TEST(AesGcmHelperTest, EncryptsAndDecryptsMessages) {
  AesGcmHelper sender;
  sender.SetRandomKey();
  const AesGcmHelper::Bytes nonSecretPayload = {1, 2, 3};
  std::vector<AesGcmHelper::Bytes> messages;
  for (int round = 0; round < 2; ++round) {
    sender.SetTextMessage("secret");
    sender.Encrypt(nonSecretPayload);
    messages.push_back(sender.GetMessage());

    AesGcmHelper receiver;
    receiver.SetHexKey(sender.GetHexKey());
    receiver.SetBase64Message(sender.GetBase64Message());
    receiver.SetNonSecretPayloadLength(nonSecretPayload.size());
    receiver.Decrypt();
    EXPECT_EQ(receiver.GetTextMessage(), "secret");
  }
  EXPECT_NE(messages[0], messages[1]) << "Each message must have its own nonce.";
}

TEST(AesGcmHelperTest, ThrowsForDamagedMessages) {
  AesGcmHelper helper;
  helper.SetRandomKey();
  // A message has at least 32 bytes: 16 for the nonce and 16 for the tag, which is wrong here.
  for (const std::size_t length : {1u, 31u, 32u, 40u}) {
    helper.SetMessage(AesGcmHelper::Bytes(length, 9));
    EXPECT_THROW(helper.Decrypt(), engine::FormatError) << length;
    EXPECT_EQ(helper.GetMessage().size(), length);
  }
  // With this length, the sum of all lengths would overflow.
  helper.SetNonSecretPayloadLength(std::numeric_limits<std::size_t>::max());
  EXPECT_THROW(helper.Decrypt(), engine::FormatError);
}

}  // namespace InstallReferrerTests
}  // namespace Brumbold
