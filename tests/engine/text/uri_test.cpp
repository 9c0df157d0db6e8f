#include "engine/text/uri.h"

#include <gtest/gtest.h>

#include "engine/base/errors.h"

namespace engine {
namespace UriTests {

TEST(Uri, ParsesAllPartsOfAUri) {
  const struct {
    const char* text;
    const char* scheme;
    const char* host;
    int port;
    const char* path;
    const char* query;
    const char* fragment;
    const char* written;
  } cases[] = {
      {" HTTPS://User@Example.COM:8080/A/b.MP4?x=1&y=/?#top ", "https", "example.com", 8080,
       "/A/b.MP4", "?x=1&y=/?", "#top", "https://User@example.com:8080/A/b.MP4?x=1&y=/?#top"},
      {"game://slink?a=1", "game", "slink", -1, "", "?a=1", "", "game://slink?a=1"},
      {"game:///42/x", "game", "", -1, "/42/x", "", "", "game:///42/x"},
      {"mailto:a@b.c", "mailto", "", -1, "a@b.c", "", "", "mailto:a@b.c"},
      {"http://[::1]:80/", "http", "[::1]", 80, "/", "", "", "http://[::1]:80/"},
      {"http://a:/b c\r\n\u00e9%20%x", "http", "a", -1, "/b%20c%0D%0A%C3%A9%20%25x", "", "",
       "http://a/b%20c%0D%0A%C3%A9%20%25x"}};
  for (const auto& expected : cases) {
    const Uri uri(expected.text);
    EXPECT_EQ(uri.GetScheme(), expected.scheme);
    EXPECT_EQ(uri.GetHost(), expected.host);
    EXPECT_EQ(uri.GetPort() ? *uri.GetPort() : -1, expected.port);
    EXPECT_EQ(uri.GetPath(), expected.path);
    EXPECT_EQ(uri.GetQuery(), expected.query);
    EXPECT_EQ(uri.GetFragment(), expected.fragment);
    EXPECT_EQ(uri.ToString(), expected.written);
    EXPECT_EQ(Uri(uri.ToString()), uri);
  }
}

TEST(Uri, RefusesInvalidOrRelativeUris) {
  for (const char* text :
       {"", "a/b", "/a", "//host/a", "://host", "1a://host", "a b://host", "http:", "http:///a",
        "http://a b/", "http://a\\b/", "http://a:65536/", "http://a:x/", "http://a:-1/"}) {
    EXPECT_THROW(Uri{text}, FormatError) << text;
    EXPECT_EQ(Uri::TryParse(text), std::nullopt) << text;
  }
}

TEST(Uri, ReadsAndReplacesTheQuery) {
  Uri uri("game://host/?x=1&id=42&id=43&empty=#end");
  EXPECT_EQ(uri.FindQueryValue("id"), "42");
  EXPECT_EQ(uri.FindQueryValue("empty"), "");
  EXPECT_EQ(uri.FindQueryValue("i"), std::nullopt);
  uri.SetQuery("_p=a#b");
  EXPECT_EQ(uri.ToString(), "game://host/?_p=a%23b#end");
  uri.SetQuery("");
  EXPECT_EQ(uri.ToString(), "game://host/#end");
  EXPECT_EQ(uri.FindQueryValue("x"), std::nullopt);
}

}  // namespace UriTests
}  // namespace engine
