/*
 * Streams one sound through an OpenAL source in pieces that are decoded ahead. The constructor
 * fills the queue and attaches it to the output; then feed() takes out what has been played and
 * decodes more, until the stream gives nothing and the queue is empty. The pieces keep their
 * samples after they are handed to OpenAL, so that recent() can look back and attach() can queue
 * them again after detach(). A source_ of 0 means that there is no output, and the place is then
 * kept in detachedAt_.
 */
#include "platform/audio/voice.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alext.h>

#include "platform/audio/output.h"

namespace platform {
namespace {

constexpr int kPiecesASecond = 4;
// In pieces of a quarter second: a sound starts with up to one second decoded, and feed() lets
// that grow to two.
constexpr std::size_t kAtStart = 4, kAhead = 8;

}  // namespace

Voice::Voice(std::unique_ptr<WaveStream> stream, float volume, float pitch, bool paused)
    : stream_(std::move(stream)), volume_(volume), pitch_(pitch), paused_(paused) {
  while (queue_.size() < kAtStart && decode()) {
  }
  // Decoding comes first, so that an empty stream doesn't join the output at all.
  ended_ = queue_.empty() || !Output::join(*this);
  if (!ended_) attach();
}

Voice::~Voice() {
  detach();
  Output::leave(*this);
}

bool Voice::decode() {
  if (decoded_) return false;
  std::int64_t frames = stream_->rate() / kPiecesASecond;
  Piece piece{0, stream_->place(), {}};
  stream_->read(frames, piece.values);
  // Fewer values than asked for mean that the stream is at its end. At 44100 Hz in stereo a full
  // piece has 11025 frames or 22050 values.
  decoded_ = static_cast<std::int64_t>(piece.values.size()) < frames * stream_->channels();
  if (piece.values.empty()) return false;
  queue_.push_back(std::move(piece));
  return true;
}

void Voice::enqueue(Piece& piece) {
  alGenBuffers(1, &piece.buffer);
  alBufferData(piece.buffer, stream_->channels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16,
               piece.values.data(), static_cast<ALsizei>(piece.values.size() * sizeof(std::int16_t)),
               stream_->rate());
  alSourceQueueBuffers(source_, 1, &piece.buffer);
}

void Voice::feed() {
  ended_ |= source_ == 0;  // there is no output left
  if (ended_) return;
  ALint done = 0, state = 0;
  alGetSourcei(source_, AL_SOURCE_STATE, &state);
  alGetSourcei(source_, AL_BUFFERS_PROCESSED, &done);
  // With one piece played, two are decoded, so a queue of 4 grows to 5. Without any played it
  // still grows by one a frame, up to kAhead.
  int due = done + 1;  // what has been played, and one more as long as there is room
  for (; done > 0; --done) {
    ALuint buffer;
    alSourceUnqueueBuffers(source_, 1, &buffer);
    alDeleteBuffers(1, &buffer);
    // OpenAL gives buffers back in the order they were queued, so this one belongs to the front
    // piece. Its samples stay for recent().
    before_ = std::move(queue_.front().values);
    queue_.pop_front();
  }
  for (; due > 0 && queue_.size() < kAhead && decode(); --due) enqueue(queue_.back());
  if (queue_.empty())
    ended_ = true;
  else if (state == AL_STOPPED)
    play();  // a very long frame has outrun what was decoded
}

void Voice::play() {
  if (!paused_) alSourcePlay(source_);
}

// Without a source the value is only kept, and attach() sets it on the next one.
void Voice::setVolume(float volume) {
  if (volume == volume_) return;
  volume_ = volume;
  if (source_) alSourcef(source_, AL_GAIN, volume);
}

void Voice::setPitch(float pitch) {
  if (pitch == pitch_) return;
  pitch_ = pitch;
  if (source_) alSourcef(source_, AL_PITCH, pitch);
}

void Voice::setPaused(bool paused) {
  if (paused == paused_) return;
  paused_ = paused;
  if (!source_) return;
  if (paused)
    alSourcePause(source_);
  else
    alSourcePlay(source_);
}

std::int64_t Voice::place() const {
  if (!source_) return detachedAt_;
  ALint place = 0;
  // Counts from the start of all queued buffers, including those played but not yet taken out by
  // feed(), so it can lie beyond the first piece.
  alGetSourcei(source_, AL_SAMPLE_OFFSET, &place);
  return place;
}

double Voice::position() const {
  if (queue_.empty()) return 0;
  auto place = static_cast<double>(this->place());
  if (source_) {  // the output moves on in blocks, and what it has taken isn't heard yet
    std::array<ALdouble, 2> seconds{};
    alGetSourcedvSOFT(source_, AL_SEC_OFFSET_LATENCY_SOFT, seconds.data());
    // The latency is in real seconds, and pitch turns it into seconds of the wave: offset 1.5,
    // latency 0.04 and pitch 2 give 1.42.
    place = (seconds[0] - seconds[1] * pitch_) * rate();
  }
  std::size_t piece = 0;
  // With pieces of 11025 frames, place 15000 is frame 3975 of the second one.
  for (; piece + 1 < queue_.size(); ++piece) {
    auto frames = static_cast<double>(queue_[piece].values.size()) / stream_->channels();
    if (place < frames) break;
    place -= frames;
  }
  place += static_cast<double>(queue_[piece].start);
  // wrapped() takes whole frames, so the fraction is set aside and added again.
  double whole = std::floor(place);
  return std::max(0., static_cast<double>(stream_->wrapped(std::llround(whole))) + place - whole) / rate();
}

void Voice::setPosition(double seconds) {
  if (ended_) return;
  // Has to come before the queue is cleared, as it deletes the buffers named there. It also sets
  // detachedAt_, which therefore is zeroed after it.
  detach();
  detachedAt_ = 0;
  queue_.clear(), before_.clear();
  decoded_ = false;
  stream_->seek(std::llround(seconds * rate()));
  while (queue_.size() < kAtStart && decode()) {
  }
  ended_ = queue_.empty();
  if (!ended_) attach();
}

void Voice::recent(int channel, std::span<float> to) const {
  std::ranges::fill(to, 0.f);
  int channels = stream_->channels();
  if (ended_ || channel < 0 || channel >= channels) return;
  // Back from the playing position, through the queue and the piece before it.
  std::int64_t place = this->place();
  std::size_t piece = 0;
  auto framesOf = [&](const std::vector<std::int16_t>& values) {
    return static_cast<std::int64_t>(values.size()) / channels;
  };
  while (piece < queue_.size() && place > framesOf(queue_[piece].values))
    place -= framesOf(queue_[piece++].values);
  if (piece == queue_.size()) return;
  const std::vector<std::int16_t>* values = &queue_[piece].values;
  for (std::size_t i = to.size(); i-- > 0;) {
    // At the start of a piece it goes on at the end of the one before. Beyond before_ nothing is
    // kept, and the rest of `to` stays silent.
    while (place == 0) {
      if (values == &before_) return;
      values = piece == 0 ? &before_ : &queue_[--piece].values;
      place = framesOf(*values);
      if (place == 0) return;
    }
    to[i] = static_cast<float>((*values)[--place * channels + channel]) / 32768.f;
  }
}

void Voice::detach() {
  if (!source_) return;
  // Read before the stop, because a stopped source reports offset 0.
  detachedAt_ = place();
  alSourceStop(source_);
  // Takes all buffers off the source; those still queued couldn't be deleted.
  alSourcei(source_, AL_BUFFER, 0);
  alDeleteSources(1, &source_);
  source_ = 0;
  for (Piece& piece : queue_) alDeleteBuffers(1, &piece.buffer);
}

void Voice::attach() {
  // Clears an older error, which would otherwise be blamed on the new source.
  alGetError();
  alGenSources(1, &source_);
  if (alGetError() != AL_NO_ERROR) {  // more sounds at once than the output can mix
    source_ = 0;
    ended_ = true;
    return;
  }
  alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcef(source_, AL_GAIN, volume_);
  alSourcef(source_, AL_PITCH, pitch_);
  for (Piece& piece : queue_) enqueue(piece);
  if (detachedAt_ > 0) alSourcei(source_, AL_SAMPLE_OFFSET, static_cast<ALint>(detachedAt_));
  play();
}

}  // namespace platform
