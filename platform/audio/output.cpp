/*
 * Runs one OpenAL output for the voices that join, and replaces it when it no longer fits. join
 * opens it on demand; step checks it once a frame and, on the silent output, pulls out as many
 * samples as the frame's time needs. These samples feed the loudness that heard returns and the
 * recording, while a real device plays by itself.
 */
#include "platform/audio/output.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <sndfile.h>

#include "platform/audio/voice.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"

namespace platform {
namespace {

constexpr int kRate = 44100;
constexpr std::array<ALCint, 7> kFormat = {
    ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, kRate, 0};

struct Device {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  bool stepped = false, silent = false;
  double owed = 0;  // frames that the silent output still has to render
  float heard = 0;
  std::vector<Voice*> voices;
  SNDFILE* recording = nullptr;

  bool open() {
    stepped = Clock::stepped();
    if (!stepped) device = alcOpenDevice(nullptr);
    silent = !device;
    if (silent) device = alcLoopbackOpenDeviceSOFT(nullptr);
    // A loopback device has no format of its own, so its context must be told one.
    if (device) context = alcCreateContext(device, silent ? kFormat.data() : nullptr);
    if (context && alcMakeContextCurrent(context)) return true;
    close();
    return false;
  }
  void close() {
    // The context must not be current when it is destroyed, and it goes first, as a device can't
    // be closed while it has one.
    if (context) {
      alcMakeContextCurrent(nullptr);
      alcDestroyContext(context);
    }
    if (device) alcCloseDevice(device);
    context = nullptr, device = nullptr;
  }
  bool isRight() const {
    ALCint connected = ALC_TRUE;
    if (!silent) alcGetIntegerv(device, ALC_CONNECTED, 1, &connected);
    return connected && stepped == Clock::stepped();
  }
  void change() {
    // Voices let go while the old context still exists and attach once the new one is current.
    // Without voices the output stays closed until the next join.
    for (Voice* voice : voices) voice->detach();
    close();
    if (!voices.empty() && open())
      for (Voice* voice : voices) voice->attach();
  }
  void render(double seconds) {
    // The fraction of a frame is kept, so that time doesn't drift: 0.0333 seconds owe 1468.53
    // frames, of which 1468 are rendered now, in blocks of 1024 and 444.
    owed += seconds * kRate;
    auto frames = static_cast<int>(owed);
    owed -= frames;
    std::array<float, 2048> block;
    for (int count; frames > 0; frames -= count) {
      count = std::min<int>(frames, block.size() / 2);
      if (context && !voices.empty())
        alcRenderSamplesSOFT(device, block.data(), count);
      else
        block.fill(0);
      if (recording) sf_writef_float(recording, block.data(), count);
      for (int i = 0; i < count * 2; ++i) heard = std::max(heard, std::abs(block[i]));
    }
  }
};

// Never destroyed: statics may hold voices.
Device& output() {
  static Device& device = *new Device;
  return device;
}
void closeAtEnd() {
  for (Voice* voice : output().voices) voice->detach();
  output().close();
  if (output().recording) sf_close(output().recording);
}
// The static registers the handler once, though join and record both come here.
void closeAtExit() { [[maybe_unused]] static const int closing = std::atexit(closeAtEnd); }

}  // namespace

bool Output::join(Voice& voice) {
  if (!output().context && !output().open()) {
    static bool told = false;
    if (!std::exchange(told, true)) Log::error("There is no sound: OpenAL gives no output");
    return false;
  }
  closeAtExit();
  output().voices.push_back(&voice);
  return true;
}

void Output::leave(Voice& voice) { std::erase(output().voices, &voice); }

void Output::step() {
  Device& device = output();
  device.heard = 0;
  if (device.context && !device.isRight()) device.change();
  bool isStill = !device.context || device.voices.empty();
  // Without voices there is work only for a recording, which gets silence for the time that
  // passes.
  if (isStill ? device.recording != nullptr : device.silent) device.render(Clock::unscaledDelta());
}

void Output::record(const std::filesystem::path& file) {
  SF_INFO info{};
  info.samplerate = kRate, info.channels = 2, info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
  output().recording = sf_open(file.c_str(), SFM_WRITE, &info);
  if (!output().recording) Log::error("can't write " + file.string());
  closeAtExit();
}

float Output::heard() { return output().heard; }

}  // namespace platform
