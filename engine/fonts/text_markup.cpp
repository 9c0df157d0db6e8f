#include "engine/fonts/text_markup.h"

#include <utility>

#include "engine/text/culture.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"

namespace engine {

namespace {

class MarkupReader {
 public:
  MarkupReader(TextStyles styles, TextMarkup markup) : markup_(markup) {
    result_.stretches.push_back({0, {styles}});
  }

  MarkedText Read(std::string_view text) {
    // The text before this index has already been written.
    std::size_t start = 0;
    std::size_t open = markup_ == TextMarkup::Rich ? text.find('<') : text.npos;
    while (open != text.npos) {
      const std::size_t close = text.find('>', open);
      if (close == text.npos) {
        break;
      }
      const std::string tag = ToLower(text.substr(open + 1, close - open - 1));
      if (IsTag(tag)) {
        Write(text.substr(start, open - start));
        Apply(tag);
        start = close + 1;
        open = text.find('<', start);
      } else {
        // A tag may still start before `close`, as in "1 < 2 <b>".
        open = text.find('<', open + 1);
      }
    }
    Write(text.substr(start));
    return std::move(result_);
  }

 private:
  // A tag that has not been closed yet, and the look of the text before it.
  struct Opened {
    std::string name;
    TextLook before;
  };

  TextLook& Look() { return result_.stretches.back().look; }

  // Returns the look of the text that will be written next, so that it can be changed. Text that
  // has already been written keeps its look.
  TextLook& ChangeLook() {
    if (result_.stretches.back().start < result_.text.size()) {
      result_.stretches.push_back({result_.text.size(), Look()});
    }
    return Look();
  }

  void Write(std::string_view text) {
    if (text.empty()) {
      return;
    }
    const Culture& culture = Culture::GetCurrent();
    const TextStyles styles = Look().styles;
    std::u16string written;
    if (HasStyle(styles, TextStyles::UpperCase)) {
      written = ToUtf16(culture.ToUpper(text));
    } else if (HasStyle(styles, TextStyles::LowerCase)) {
      written = ToUtf16(culture.ToLower(text));
    } else {
      written = ToUtf16(text);
    }
    // Turn the line break "\r\n" into "\n".
    std::erase(written, u'\r');
    result_.text += written;
  }

  // Returns nullopt if the tag doesn't stand for a style.
  static std::optional<TextStyles> FindStyle(std::string_view tag) {
    if (tag == "b") {
      return TextStyles::Bold;
    }
    if (tag == "i") {
      return TextStyles::Italic;
    }
    if (tag == "u") {
      return TextStyles::Underline;
    }
    if (tag == "s") {
      return TextStyles::Strikethrough;
    }
    return std::nullopt;
  }

  // Applies an opening tag to the look. Returns false and changes nothing if it is not valid.
  // Sprites are handled by ReadSprite.
  static bool Change(std::string_view tag, TextLook& look) {
    if (const std::optional<TextStyles> style = FindStyle(tag)) {
      look.styles = look.styles | *style;
      return true;
    }
    const std::size_t equals = tag.find('=');
    if (equals == tag.npos) {
      return false;
    }
    const std::string_view name = tag.substr(0, equals);
    const std::string_view value = Trim(tag.substr(equals + 1), "\" ");
    if (name == "size") {
      return ChangeSize(value, look);
    }
    if (name == "color") {
      return ChangeColour(value, look);
    }
    if (name == "alpha") {
      return ChangeAlpha(value, look);
    }
    return false;
  }

  // Reads a size in pixels, such as "40", or a percentage of the text's own size, such as "75%".
  static bool ChangeSize(std::string_view value, TextLook& look) {
    const bool isPercentage = value.ends_with('%');
    if (isPercentage) {
      value.remove_suffix(1);
    }
    const std::optional<double> number = TryParseReal(value);
    constexpr double maxNumber = 10000;
    const bool isValid = number && *number >= 0 && *number <= maxNumber;
    if (!isValid) {
      return false;
    }
    if (isPercentage) {
      look.scale = static_cast<float>(*number / 100);
      look.size.reset();
    } else {
      look.size = static_cast<float>(*number);
    }
    return true;
  }

  static bool ChangeColour(std::string_view value, TextLook& look) {
    const std::optional<ByteColour> colour = TryParseColour(value);
    if (!colour) {
      return false;
    }
    look.colour = colour;
    return true;
  }

  // Reads two hexadecimal digits, such as "#7f".
  static bool ChangeAlpha(std::string_view value, TextLook& look) {
    if (!value.starts_with('#') || value.size() != 3) {
      return false;
    }
    const std::string_view digits = value.substr(1);
    const std::optional<ByteColour> colour = TryParseColour("#ffffff" + std::string(digits));
    if (!colour) {
      return false;
    }
    look.alpha = colour->alpha;
    return true;
  }

  // Reads a tag such as "sprite index=3" or "sprite=3". Returns false if it names no sprite; `look`
  // may have changed nevertheless.
  static bool ReadSprite(std::string_view tag, TextLook& look) {
    constexpr std::string_view tagName = "sprite";
    if (!tag.starts_with(tagName)) {
      return false;
    }
    look.colour.reset();
    look.sprite.reset();
    for (const std::string_view part : Split(tag.substr(tagName.size()), ' ')) {
      const std::string_view value = part.substr(part.find('=') + 1);
      if (part.starts_with("index=") || part.starts_with("=")) {
        look.sprite = TryParseInteger<int>(value);
      } else if (part.starts_with("color=")) {
        look.colour = TryParseColour(value);
      }
    }
    return look.sprite.has_value();
  }

  bool IsTag(std::string_view tag) const {
    if (tag == "br") {
      return true;
    }
    if (tag.starts_with('/')) {
      return FindOpened(tag.substr(1)).has_value();
    }
    TextLook unused;
    return Change(tag, unused) || ReadSprite(tag, unused);
  }

  // Returns the index in `opened_` of the last open tag with this name.
  std::optional<std::size_t> FindOpened(std::string_view name) const {
    for (std::size_t index = opened_.size(); index > 0; --index) {
      if (opened_[index - 1].name == name) {
        return index - 1;
      }
    }
    return std::nullopt;
  }

  // Applies a tag for which IsTag has returned true.
  void Apply(std::string_view tag) {
    if (tag == "br") {
      result_.text += u'\n';
      return;
    }
    if (tag.starts_with('/')) {
      Close(FindOpened(tag.substr(1)).value());
      return;
    }
    TextLook look = Look();
    if (ReadSprite(tag, look)) {
      const TextLook before = Look();
      ChangeLook() = look;
      result_.text += MarkedText::spriteCharacter;
      ChangeLook() = before;
      return;
    }
    opened_.push_back({std::string(tag.substr(0, tag.find('='))), Look()});
    Change(tag, ChangeLook());
  }

  // Undoes what the tag has changed, but keeps the later changes of other tags.
  void Close(std::size_t index) {
    const Opened closed = opened_[index];
    opened_.erase(opened_.begin() + static_cast<std::ptrdiff_t>(index));
    TextLook& look = ChangeLook();
    if (closed.name == "size") {
      look.size = closed.before.size;
      look.scale = closed.before.scale;
    } else if (closed.name == "color") {
      look.colour = closed.before.colour;
    } else if (closed.name == "alpha") {
      look.alpha = closed.before.alpha;
    } else {
      const TextStyles style = FindStyle(closed.name).value();
      if (!HasStyle(closed.before.styles, style)) {
        look.styles =
            static_cast<TextStyles>(static_cast<int>(look.styles) & ~static_cast<int>(style));
      }
    }
  }

  TextMarkup markup_;
  MarkedText result_;
  std::vector<Opened> opened_;
};

}  // namespace

MarkedText ReadMarkup(std::string_view text, TextStyles styles, TextMarkup markup) {
  return MarkupReader(styles, markup).Read(text);
}

}  // namespace engine
