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
    std::size_t start = 0;
    for (std::size_t open = text.find('<'); markup_ == TextMarkup::Rich && open != text.npos;
         open = text.find('<', open + 1)) {
      const std::size_t close = text.find('>', open);
      if (close == text.npos) {
        break;
      }
      const std::string tag = ToLower(text.substr(open + 1, close - open - 1));
      if (!IsTag(tag)) {
        continue;
      }
      Write(text.substr(start, open - start));
      Apply(tag);
      start = close + 1;
      open = close;
    }
    Write(text.substr(start));
    return std::move(result_);
  }

 private:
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
    std::u16string written =
        HasStyle(styles, TextStyles::UpperCase)   ? ToUtf16(culture.ToUpper(text))
        : HasStyle(styles, TextStyles::LowerCase) ? ToUtf16(culture.ToLower(text))
                                                  : ToUtf16(text);
    std::erase(written, u'\r');
    result_.text += written;
  }

  // Applies the tag to the look. Returns false and changes nothing if it is not a valid tag.
  static bool Change(std::string_view tag, TextLook& look) {
    const auto addStyle = [&look](TextStyles style) {
      look.styles = look.styles | style;
      return true;
    };
    if (tag == "b") {
      return addStyle(TextStyles::Bold);
    }
    if (tag == "i") {
      return addStyle(TextStyles::Italic);
    }
    if (tag == "u") {
      return addStyle(TextStyles::Underline);
    }
    if (tag == "s") {
      return addStyle(TextStyles::Strikethrough);
    }
    const std::size_t equals = tag.find('=');
    if (equals == tag.npos) {
      return false;
    }
    const std::string_view name = tag.substr(0, equals);
    std::string_view value = Trim(tag.substr(equals + 1), "\" ");
    if (name == "size") {
      const bool isPercentage = value.ends_with('%');
      if (isPercentage) {
        value.remove_suffix(1);
      }
      const std::optional<double> number = TryParseReal(value);
      if (!number || !(*number >= 0) || *number > 10000) {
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
    if (name == "color") {
      const std::optional<ByteColour> colour = TryParseColour(value);
      look.colour = colour ? colour : look.colour;
      return colour.has_value();
    }
    if (name == "alpha" && value.starts_with('#')) {
      const std::optional<ByteColour> colour =
          TryParseColour("#ffffff" + std::string(value.substr(1)));
      if (colour && value.size() == 3) {
        look.alpha = colour->alpha;
        return true;
      }
      return false;
    }
    return false;
  }

  static bool ReadSprite(std::string_view tag, TextLook& look) {
    if (!tag.starts_with("sprite")) {
      return false;
    }
    look.colour.reset();
    look.sprite.reset();
    for (const std::string_view part : Split(tag.substr(6), ' ')) {
      if (part.starts_with("index=") || part.starts_with("=")) {
        look.sprite = TryParseInteger<int>(part.substr(part.find('=') + 1));
      } else if (part.starts_with("color=")) {
        look.colour = TryParseColour(part.substr(6));
      }
    }
    return look.sprite.has_value();
  }

  bool IsTag(std::string_view tag) const {
    if (tag == "br") {
      return true;
    }
    if (tag.starts_with('/')) {
      return FindOpened(tag.substr(1)) != opened_.size();
    }
    TextLook look;
    return Change(tag, look) || ReadSprite(tag, look);
  }

  std::size_t FindOpened(std::string_view name) const {
    for (std::size_t index = opened_.size(); index > 0; --index) {
      if (opened_[index - 1].name == name) {
        return index - 1;
      }
    }
    return opened_.size();
  }

  void Apply(std::string_view tag) {
    if (tag == "br") {
      result_.text += u'\n';
      return;
    }
    if (tag.starts_with('/')) {
      Close(FindOpened(tag.substr(1)));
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
      const TextStyles style = closed.name == "b"   ? TextStyles::Bold
                               : closed.name == "i" ? TextStyles::Italic
                               : closed.name == "u" ? TextStyles::Underline
                                                    : TextStyles::Strikethrough;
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
