#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// The application's small settings: one whole number, real number or text per key. A service; main
// thread only.
//
// The store reads its file, "preferences.json" in the persistent data folder, when it is first
// used, and writes it only when it is flushed; what was not flushed is lost with the process. An
// entry that makes no sense is reported and costs no other; the file is kept aside, so that it can
// still be rescued.
//
// A file that cannot be read at that moment may be whole. Then every use raises the same FileError,
// and nothing is ever written: others have gone on without their values.
class PreferenceStore {
 public:
  using Value = std::variant<std::int32_t, float, std::string>;
  using Entries = std::map<std::string, Value, std::less<>>;

  // Reads the file if nobody has done so.
  void Load();

  // A key that is absent or holds another kind of value gives the default.
  std::int32_t GetInt(std::string_view key, std::int32_t defaultValue = 0);
  float GetFloat(std::string_view key, float defaultValue = 0);
  std::string GetString(std::string_view key, std::string_view defaultValue = {});

  // Keys must be well-formed UTF-8; a text value may hold any bytes.
  void SetInt(std::string_view key, std::int32_t value);
  void SetFloat(std::string_view key, float value);
  void SetString(std::string_view key, std::string value);

  bool HasKey(std::string_view key);
  void DeleteKey(std::string_view key);
  void DeleteAll();

  // Puts all changes on the disk at one stroke. Raises a FileError when that fails; the changes
  // then stay due for the next flush.
  void Flush();
  // The same without holding up the frame: on the disk a moment later. What fails is reported, and
  // stays due for the next flush.
  void FlushInBackground();
  // Whether the disk has everything.
  bool IsFlushed() const { return !changed_ && writes_->done == writes_->latest; }
  // Whether the disk has refused the last write that has ended, or the copy of a damaged file that
  // comes before the first one.
  bool HasFailed() const { return damagedText_ || writes_->failed > writes_->done; }

  // Whether the file, or an entry of it, made no sense when it was read.
  bool WasDamaged() const { return wasDamaged_; }

  // Everything that is stored, by key.
  const Entries& GetEntries();

 private:
  // In a file of its own, whose path it returns.
  std::filesystem::path KeepDamagedText();
  void Set(std::string_view key, Value value);
  // The text of the file, which is being written from now on.
  std::string BeginWrite();

  std::filesystem::path path_;
  Entries entries_;
  bool loaded_ = false;
  // Why the file could not be read.
  std::string failure_;
  bool changed_ = false;
  // The highest numbers of writes, shared with the thread that does them: an older one must not
  // replace a newer.
  struct Writes {
    std::atomic<int> latest = 0;
    std::atomic<int> done = 0;
    std::atomic<int> failed = 0;

    void Write(const std::filesystem::path& path, int number, const std::string& text);
  };
  std::shared_ptr<Writes> writes_ = std::make_shared<Writes>();
  bool wasDamaged_ = false;
  // What the damaged file held, until that is kept: no flush replaces it before.
  std::optional<std::string> damagedText_;
};

}  // namespace engine
