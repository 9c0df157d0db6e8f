#include "engine/audio/audio_samples.h"

// Leaves out the tables of callbacks in vorbisfile.h, because we don't use them.
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>
#include <optional>
#include <string_view>

#include "engine/base/errors.h"

namespace engine {

namespace {

struct ByteReader {
  std::span<const std::uint8_t> bytes;
  std::size_t place = 0;
};

std::size_t ReadBytes(void* target, std::size_t size, std::size_t count, void* source) {
  auto& reader = *static_cast<ByteReader*>(source);
  const std::size_t length = std::min(size * count, reader.bytes.size() - reader.place);
  std::memcpy(target, reader.bytes.data() + reader.place, length);
  reader.place += length;
  return size > 0 ? length / size : 0;
}

void ThrowIfUnsupported(int channels, std::int64_t frequency) {
  if (channels < 1 || channels > 2 || frequency < 1000 || frequency > 400000) {
    throw FormatError("The sound must be mono or stereo, at 1,000 to 400,000 Hz.");
  }
}

std::uint32_t ReadNumber(std::span<const std::uint8_t> bytes, std::size_t place, int length) {
  std::uint32_t number = 0;
  for (int index = length - 1; index >= 0; --index) {
    number = number << 8 | bytes[place + static_cast<std::size_t>(index)];
  }
  return number;
}

constexpr std::uint32_t integerSamples = 1;
constexpr std::uint32_t floatSamples = 3;
// This value means that the actual format is in a later field.
constexpr std::uint32_t extensibleFormat = 0xfffe;

struct WavFormat {
  std::uint32_t numbers = 0;
  int channels = 0;
  int frequency = 0;
  int sampleBytes = 0;
};

WavFormat ReadWavFormat(std::span<const std::uint8_t> chunk) {
  if (chunk.size() < 16) {
    throw FormatError("The format chunk of the WAV file is too short.");
  }
  WavFormat wavFormat{ReadNumber(chunk, 0, 2), static_cast<int>(ReadNumber(chunk, 2, 2)),
                      static_cast<int>(std::min(ReadNumber(chunk, 4, 4), 1000000u)),
                      static_cast<int>(ReadNumber(chunk, 14, 2) / 8)};
  if (wavFormat.numbers == extensibleFormat && chunk.size() >= 26) {
    wavFormat.numbers = ReadNumber(chunk, 24, 2);
  }
  ThrowIfUnsupported(wavFormat.channels, wavFormat.frequency);
  const bool isKnown = wavFormat.numbers == integerSamples
                           ? wavFormat.sampleBytes >= 1 && wavFormat.sampleBytes <= 4
                           : wavFormat.numbers == floatSamples && wavFormat.sampleBytes == 4;
  if (!isKnown) {
    throw FormatError("The WAV file has an unsupported sample format.");
  }
  return wavFormat;
}

float ReadSample(std::span<const std::uint8_t> bytes, std::size_t place,
                 const WavFormat& wavFormat) {
  const std::uint32_t number = ReadNumber(bytes, place, wavFormat.sampleBytes);
  if (wavFormat.numbers == floatSamples) {
    float sample = 0;
    std::memcpy(&sample, &number, sizeof(sample));
    return sample;
  }
  if (wavFormat.sampleBytes == 1) {
    return (static_cast<float>(number) - 128) / 128;
  }
  // Move the sign bit to the top, so that samples of all sizes can be treated alike.
  const auto high = static_cast<std::int32_t>(number << (32 - 8 * wavFormat.sampleBytes));
  return static_cast<float>(high) / 2147483648.0f;
}

}  // namespace

AudioSamples DecodeOgg(std::span<const std::uint8_t> bytes) {
  ByteReader reader{bytes};
  OggVorbis_File file;
  // The callbacks for seeking are nullptr, so the library reads the file from start to end.
  if (ov_open_callbacks(&reader, &file, nullptr, 0, {ReadBytes, nullptr, nullptr, nullptr}) != 0) {
    throw FormatError("This is not an Ogg Vorbis file.");
  }
  struct Closer {
    OggVorbis_File* file;
    ~Closer() { ov_clear(file); }
  } const closer{&file};

  const vorbis_info& info = *ov_info(&file, -1);
  ThrowIfUnsupported(info.channels, info.rate);
  AudioSamples sound{info.channels, static_cast<int>(info.rate), {}};
  for (;;) {
    float** channels = nullptr;
    int section = 0;
    const long count = ov_read_float(&file, &channels, 4096, &section);
    if (count == OV_HOLE) {
      continue;
    }
    if (count < 0 || ov_info(&file, -1)->channels != sound.channels) {
      throw FormatError("The Ogg Vorbis sound is damaged.");
    }
    if (count == 0) {
      return sound;
    }
    for (long frame = 0; frame < count; ++frame) {
      for (int channel = 0; channel < sound.channels; ++channel) {
        sound.samples.push_back(channels[channel][frame]);
      }
    }
  }
}

AudioSamples DecodeWav(std::span<const std::uint8_t> bytes) {
  const auto hasWord = [bytes](std::size_t place, std::string_view word) {
    return std::equal(word.begin(), word.end(), bytes.begin() + static_cast<std::ptrdiff_t>(place));
  };
  if (bytes.size() < 12 || !hasWord(0, "RIFF") || !hasWord(8, "WAVE")) {
    throw FormatError("This is not a WAV file.");
  }
  std::optional<WavFormat> wavFormat;
  for (std::size_t place = 12; place + 8 <= bytes.size();) {
    const std::size_t begin = place + 8;
    // Don't read beyond the end of the file, because some programs write a wrong length for the
    // last chunk.
    const std::size_t length =
        std::min<std::size_t>(ReadNumber(bytes, place + 4, 4), bytes.size() - begin);
    const std::span<const std::uint8_t> chunk = bytes.subspan(begin, length);
    if (hasWord(place, "fmt ")) {
      wavFormat = ReadWavFormat(chunk);
    } else if (hasWord(place, "data") && wavFormat) {
      AudioSamples sound{wavFormat->channels, wavFormat->frequency, {}};
      const auto frameBytes =
          static_cast<std::size_t>(wavFormat->sampleBytes * wavFormat->channels);
      const std::size_t count = length / frameBytes * static_cast<std::size_t>(wavFormat->channels);
      sound.samples.reserve(count);
      for (std::size_t sample = 0; sample < count; ++sample) {
        sound.samples.push_back(ReadSample(
            chunk, sample * static_cast<std::size_t>(wavFormat->sampleBytes), *wavFormat));
      }
      return sound;
    }
    place = begin + length + length % 2;
  }
  throw FormatError("The WAV file contains no samples.");
}

}  // namespace engine
