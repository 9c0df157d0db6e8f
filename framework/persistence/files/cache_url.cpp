/*
 * Maps a URL to one file in the persistent data folder and tells from the files on disk how far
 * its download has got. The constructors store the URL with a category and an ID, and GetPathText
 * turns these into the path from which the other path and file functions start. The object itself
 * holds no download state, so two objects with the same URL, category and ID see the same files.
 * The JSON functions at the end rebuild a value through the same constructors.
 */
#include "framework/persistence/files/cache_url.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/cryptography.h"
#include "engine/platform/files.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/files/file.h"

namespace Brumbold::Cache {

using Io::Path::SystemPath;
namespace File = Io::File;

namespace {

constexpr const char* defaultCategory = "Internal";

// std::all_of is true for an empty range, so empty text needs its own check.
bool IsAlphaNumeric(std::string_view text) {
  return !text.empty() && std::all_of(text.begin(), text.end(), [](char character) {
    return (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z') ||
           (character >= '0' && character <= '9');
  });
}

// Returns false if the operation throws a FileError.
template <typename Change>
bool TryFileOperation(const Change& change) {
  try {
    change();
    return true;
  } catch (const engine::FileError&) {
    return false;
  }
}

}  // namespace

CacheUrl::CacheUrl(std::string_view url) : CacheUrl(url, defaultCategory, GetId(url)) {
}

// An empty URL returns before the checks, so category_ and id_ stay empty too, whatever was passed
// in.
CacheUrl::CacheUrl(std::string_view url, std::string category, std::string id) {
  if (url.empty()) {
    return;
  }
  // Both become parts of the file path in GetPathText, so separators and dots are ruled out.
  if (!IsAlphaNumeric(category) || !IsAlphaNumeric(id)) {
    throw engine::ArgumentError("Parameters 'category' and 'id' must be alpha-numeric strings");
  }
  url_.emplace(url);
  category_ = std::move(category);
  id_ = std::move(id);
}

// The 16 bytes of the digest give 32 hex digits, which pass IsAlphaNumeric. The ID names the
// cached file, so after a change to this calculation, files stored under the old default IDs are
// no longer found.
std::string CacheUrl::GetId(std::string_view url) {
  return engine::EncodeHex(engine::ComputeMd5(engine::AsBytes(engine::ToAscii(url))),
                           engine::HexCase::Upper);
}

bool CacheUrl::Valid(const CacheUrl* cacheUrl) {
  return cacheUrl != nullptr && !cacheUrl->IsEmpty();
}

std::string CacheUrl::GetUrl() const {
  return url_ ? url_->ToString() : std::string();
}

std::string CacheUrl::GetExtension() const {
  if (!url_) {
    return {};
  }
  const std::string& path = url_->GetPath();
  // Without a slash, rfind returns npos, and npos + 1 wraps to 0, so the whole path is taken.
  // "/a/b.tar.gz" gives "b.tar.gz" here and ".gz" as the result.
  const std::string filename = path.substr(path.rfind('/') + 1);
  const std::size_t dot = filename.rfind('.');
  if (dot == std::string::npos || filename.ends_with('.')) {
    return {};
  }
  return filename.substr(dot);
}

SystemPath CacheUrl::GetPath() const {
  return SystemPath(GetPathText());
}

SystemPath CacheUrl::GetDownloadPath() const {
  return SystemPath(GetPathText() + ".dl");
}

std::string CacheUrl::GetFileUrl() const {
  // Escape the characters that have a special meaning in URLs. "%" comes first, because the other
  // escape sequences contain it.
  std::string path = engine::Replace(GetPathText(), "%", "%25");
  path = engine::Replace(path, "?", "%3F");
  path = engine::Replace(path, "#", "%23");
  return engine::Uri("file://" + path).ToString();
}

bool CacheUrl::IsComplete() const {
  return File::Exists(GetPath());
}

bool CacheUrl::IsIncomplete() const {
  return File::Exists(GetDownloadPath());
}

// Throws for an empty cache URL, because IsIncomplete runs outside TryFileOperation. File::Move
// doesn't overwrite, so a finished copy must be gone before a new download can take its place.
bool CacheUrl::MarkComplete() const {
  if (!IsIncomplete()) {
    return true;
  }
  return TryFileOperation([this] { File::Move(GetDownloadPath(), GetPath()); });
}

bool CacheUrl::ClearIncomplete() const {
  if (!IsIncomplete()) {
    return true;
  }
  return TryFileOperation([this] { File::Delete(GetDownloadPath()); });
}

// Only builds the text and creates no folders. The extension is kept, so a URL ending in "a.png"
// is stored as its ID plus ".png".
std::string CacheUrl::GetPathText() const {
  if (!url_) {
    throw engine::InvalidOperationError("An empty cache URL has no files.");
  }
  const std::filesystem::path& folder =
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder;
  return (folder / "Brumbold" / "CacheUrl" / category_ / (id_ + GetExtension())).string();
}

}  // namespace Brumbold::Cache

namespace engine {

using Brumbold::Cache::CacheUrl;

Json ValueTraits<CacheUrl>::Write(const CacheUrl& value, JsonContext& /*context*/) {
  const std::string url = value.GetUrl();
  // If the stored URL's text differs from the text that the ID was made from, the IDs differ here,
  // and the object form preserves the original one.
  const CacheUrl withDefaults(url);
  if (value.GetCategory() == withDefaults.GetCategory() && value.GetId() == withDefaults.GetId()) {
    return url;
  }
  return {{"url", url}, {"category", value.GetCategory()}, {"id", value.GetId()}};
}

void ValueTraits<CacheUrl>::Read(CacheUrl& value, const Json& json, JsonContext& context) {
  if (!json.is_object()) {
    value = CacheUrl(ReadValue<std::string>(json, context));
    return;
  }
  const auto readText = [&json](const char* name) {
    const auto member = json.find(name);
    if (member == json.end() || !member->is_string()) {
      throw FormatError("a cache URL needs the texts \"url\", \"category\" and \"id\"");
    }
    return member->get<std::string>();
  };
  value = CacheUrl(readText("url"), readText("category"), readText("id"));
}

}  // namespace engine
