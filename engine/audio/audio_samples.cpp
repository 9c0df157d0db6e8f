#include "engine/audio/audio_samples.h"

// Leaves out the tables of callbacks in vorbisfile.h, because we don't use them.
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <optional>
#include <string_view>

#include "engine/base/errors.h"

namespace engine {

namespace {

struct ByteReader {
  std::span<const std::uint8_t> bytes;
  std::size_t place = 0;
};

// Works like std::fread, as the Vorbis library expects. `source` is a ByteReader.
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

// Reads a little-endian number. `length` is its size in bytes.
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
  std::uint32_t sampleType = 0;
  int channels = 0;
  int frequency = 0;
  int sampleBytes = 0;
};

WavFormat ReadWavFormat(std::span<const std::uint8_t> chunk) {
  if (chunk.size() < 16) {
    throw FormatError("The format chunk of the WAV file is too short.");
  }
  // The limit lets any frequency fit into an int, and is high enough to be rejected below.
  constexpr std::uint32_t frequencyLimit = 1000000;
  // ReadNumber takes the place of the number in the chunk and its size, both in bytes.
  const std::uint32_t bitsPerSample = ReadNumber(chunk, 14, 2);
  WavFormat wavFormat{
      .sampleType = ReadNumber(chunk, 0, 2),
      .channels = static_cast<int>(ReadNumber(chunk, 2, 2)),
      .frequency = static_cast<int>(std::min(ReadNumber(chunk, 4, 4), frequencyLimit)),
      // Each sample takes whole bytes: 12 bits are stored in 2 bytes.
      .sampleBytes = static_cast<int>((bitsPerSample + 7) / 8)};
  constexpr std::size_t actualTypePlace = 24;
  if (wavFormat.sampleType == extensibleFormat && chunk.size() >= actualTypePlace + 2) {
    wavFormat.sampleType = ReadNumber(chunk, actualTypePlace, 2);
  }
  ThrowIfUnsupported(wavFormat.channels, wavFormat.frequency);
  const bool hasIntegers = wavFormat.sampleType == integerSamples && wavFormat.sampleBytes >= 1 &&
                           wavFormat.sampleBytes <= 4;
  const bool hasFloats = wavFormat.sampleType == floatSamples && wavFormat.sampleBytes == 4;
  if (!hasIntegers && !hasFloats) {
    throw FormatError("The WAV file has an unsupported sample format.");
  }
  return wavFormat;
}

float ReadSample(std::span<const std::uint8_t> bytes, std::size_t place,
                 const WavFormat& wavFormat) {
  const std::uint32_t number = ReadNumber(bytes, place, wavFormat.sampleBytes);
  if (wavFormat.sampleType == floatSamples) {
    float sample = 0;
    std::memcpy(&sample, &number, sizeof(sample));
    return sample;
  }
  if (wavFormat.sampleBytes == 1) {
    // Only samples of this size are unsigned: 128 is silence.
    return (static_cast<float>(number) - 128) / 128;
  }
  // Move the sign bit to the top, so that samples of all sizes can be treated alike.
  const auto high = static_cast<std::int32_t>(number << (32 - 8 * wavFormat.sampleBytes));
  constexpr float fullScale = 2147483648.0f;  // 2 to the power of 31.
  return static_cast<float>(high) / fullScale;
}

AudioSamples ReadWavSamples(std::span<const std::uint8_t> chunk, const WavFormat& wavFormat) {
  const auto channels = static_cast<std::size_t>(wavFormat.channels);
  const auto sampleBytes = static_cast<std::size_t>(wavFormat.sampleBytes);
  // The division leaves out an incomplete frame at the end.
  const std::size_t frameCount = chunk.size() / (sampleBytes * channels);
  const std::size_t sampleCount = frameCount * channels;
  AudioSamples sound{wavFormat.channels, wavFormat.frequency, {}};
  sound.samples.reserve(sampleCount);
  for (std::size_t index = 0; index < sampleCount; ++index) {
    sound.samples.push_back(ReadSample(chunk, index * sampleBytes, wavFormat));
  }
  return sound;
}

}  // namespace

AudioSamples DecodeOgg(std::span<const std::uint8_t> bytes) {
  ByteReader reader{bytes};
  OggVorbis_File file;
  // The callbacks for seeking are nullptr, so the library reads the file from start to end.
  if (ov_open_callbacks(&reader, &file, nullptr, 0, {ReadBytes, nullptr, nullptr, nullptr}) != 0) {
    throw FormatError("This is not an Ogg Vorbis file.");
  }
  // Calls ov_clear at the end of this function.
  const std::unique_ptr<OggVorbis_File, decltype(&ov_clear)> closer(&file, &ov_clear);

  constexpr int currentSection = -1;
  const vorbis_info& info = *ov_info(&file, currentSection);
  ThrowIfUnsupported(info.channels, info.rate);
  AudioSamples sound{info.channels, static_cast<int>(info.rate), {}};
  for (;;) {
    float** channels = nullptr;
    int section = 0;
    constexpr int maxFrames = 4096;
    const long count = ov_read_float(&file, &channels, maxFrames, &section);
    if (count == OV_HOLE) {
      continue;  // Some data is missing here, but the sound goes on after it.
    }
    if (count < 0 || ov_info(&file, currentSection)->channels != sound.channels) {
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
  constexpr std::size_t fileHeaderSize = 12;
  if (bytes.size() < fileHeaderSize || !hasWord(0, "RIFF") || !hasWord(8, "WAVE")) {
    throw FormatError("This is not a WAV file.");
  }
  // The rest of the file consists of chunks. Each starts with its name and its length, of 4 bytes
  // each.
  std::optional<WavFormat> wavFormat;
  constexpr std::size_t chunkHeaderSize = 4 + 4;
  std::size_t place = fileHeaderSize;
  while (place + chunkHeaderSize <= bytes.size()) {
    const std::size_t begin = place + chunkHeaderSize;
    // Don't read beyond the end of the file, because some programs write a wrong length for the
    // last chunk.
    const std::size_t length =
        std::min<std::size_t>(ReadNumber(bytes, place + 4, 4), bytes.size() - begin);
    const std::span<const std::uint8_t> chunk = bytes.subspan(begin, length);
    if (hasWord(place, "fmt ")) {
      wavFormat = ReadWavFormat(chunk);
    } else if (hasWord(place, "data") && wavFormat) {
      return ReadWavSamples(chunk, *wavFormat);
    }
    const std::size_t padding = length % 2;
    place = begin + length + padding;
  }
  throw FormatError("The WAV file contains no samples.");
}

}  // namespace engine
