/*
 * Checks how a URI is split into its parts, written back as text and given a new query. Parsing
 * normalises the text, and the written form must parse to an equal URI, so the two directions are
 * tested together. The constructor throws on invalid text where TryParse returns an empty
 * optional.
 */
#include "engine/text/uri.h"

#include <gtest/gtest.h>

#include "engine/base/errors.h"

namespace engine {
namespace UriTests {

TEST(Uri, ParsesAllPartsOfAUri) {
  // The defaults let a row name only the parts that its URI has. Designated initializers must
  // follow the order of these members.
  struct Case {
    const char* text;
    const char* scheme;
    const char* host = "";
    std::optional<std::uint16_t> port = {};
    const char* path = "";
    const char* query = "";
    const char* fragment = "";
    // The result of ToString.
    const char* written;
  };
  // Scheme and host become lower case, while the user name and the path keep theirs. The query and
  // the fragment include their "?" and "#". A port that was given is kept even if it is the usual
  // one, 80, but a colon without a number is dropped.
  const Case cases[] = {
      {.text = " HTTPS://User@Example.COM:8080/A/b.MP4?x=1&y=/?#top ",
       .scheme = "https",
       .host = "example.com",
       .port = 8080,
       .path = "/A/b.MP4",
       .query = "?x=1&y=/?",
       .fragment = "#top",
       .written = "https://User@example.com:8080/A/b.MP4?x=1&y=/?#top"},
      {.text = "game://slink?a=1",
       .scheme = "game",
       .host = "slink",
       .query = "?a=1",
       .written = "game://slink?a=1"},
      {.text = "game:///42/x", .scheme = "game", .path = "/42/x", .written = "game:///42/x"},
      {.text = "mailto:a@b.c", .scheme = "mailto", .path = "a@b.c", .written = "mailto:a@b.c"},
      {.text = "http://[::1]:80/",
       .scheme = "http",
       .host = "[::1]",
       .port = 80,
       .path = "/",
       .written = "http://[::1]:80/"},
      // Characters that a URI can't contain are escaped, and so is "%" unless it starts an escape.
      {.text = "http://a:/b c\r\n\u00e9%20%x",
       .scheme = "http",
       .host = "a",
       .path = "/b%20c%0D%0A%C3%A9%20%25x",
       .written = "http://a/b%20c%0D%0A%C3%A9%20%25x"}};
  for (const Case& expected : cases) {
    SCOPED_TRACE(expected.text);
    const Uri uri(expected.text);
    EXPECT_EQ(uri.GetScheme(), expected.scheme);
    EXPECT_EQ(uri.GetHost(), expected.host);
    EXPECT_EQ(uri.GetPort(), expected.port);
    EXPECT_EQ(uri.GetPath(), expected.path);
    EXPECT_EQ(uri.GetQuery(), expected.query);
    EXPECT_EQ(uri.GetFragment(), expected.fragment);
    EXPECT_EQ(uri.ToString(), expected.written);
    // Parsing the result again must not escape it twice: "%25" already is an escape and stays.
    EXPECT_EQ(Uri(uri.ToString()), uri);
  }
}

TEST(Uri, RefusesInvalidOrRelativeUris) {
  // A scheme must be present and can't begin with a digit. "http" needs a host, unlike "game" in
  // the test above, and 65536 is one more than a port's 16 bits can hold.
  for (const char* text : {"", "a/b", "/a", "//host/a", "://host", "1a://host", "a b://host",
                           "http:", "http:///a", "http://a b/", "http://a\\b/", "http://a:65536/",
                           "http://a:x/", "http://a:-1/", "http://[::1/"}) {
    EXPECT_THROW(Uri{text}, FormatError) << text;
    EXPECT_EQ(Uri::TryParse(text), std::nullopt) << text;
  }
}

TEST(Uri, FindsValuesInTheQuery) {
  const Uri uri("game://host/?x=1&id=42&id=43&empty=#end");
  EXPECT_EQ(uri.FindQueryValue("id"), "42") << "The first of several values counts.";
  // A name without a value gives empty text, while a missing name gives no value at all.
  EXPECT_EQ(uri.FindQueryValue("empty"), "");
  // Names are compared as a whole, so "i" doesn't match "id".
  EXPECT_EQ(uri.FindQueryValue("i"), std::nullopt);
}

TEST(Uri, ReplacesTheQuery) {
  Uri uri("game://host/?x=1#end");
  // The query is given without its "?". The "#" in it must be escaped, or it would start the
  // fragment too early.
  uri.SetQuery("_p=a#b");
  EXPECT_EQ(uri.ToString(), "game://host/?_p=a%23b#end");
  // An empty query also removes the "?", and the fragment stays.
  uri.SetQuery("");
  EXPECT_EQ(uri.ToString(), "game://host/#end");
  EXPECT_EQ(uri.FindQueryValue("x"), std::nullopt);
}

}  // namespace UriTests
}  // namespace engine
