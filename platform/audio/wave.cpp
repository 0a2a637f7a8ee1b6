/*
 * Opens encoded sound with libsndfile and hands it out as streams of 16-bit samples.
 * Wave::stream() decodes a short sound once and shares the samples among all its KeptStreams,
 * while a longer one gets a DecodedStream with decoders of its own. Both streams go round their
 * loop inside read(), so a caller sees one continuous sound and gets fewer frames than it asked
 * for only when there is no more to come.
 */
#include "platform/audio/wave.h"

#include <sndfile.h>

#include "platform/core/log.h"

namespace platform {
namespace {

constexpr int kLongestKept = 8;  // seconds

// Decodes Ogg, FLAC or plain waves.
class Decoder {
 public:
  explicit Decoder(Bytes bytes) : bytes_(std::move(bytes)) {
    SF_VIRTUAL_IO calls{};
    calls.get_filelen = [](void* self) -> sf_count_t { return of(self).bytes_.size(); };
    calls.seek = [](sf_count_t offset, int whence, void* self) -> sf_count_t {
      Decoder& decoder = of(self);
      // The new place is kept between 0 and the size, whatever offset is asked for.
      std::int64_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? decoder.at_ : decoder.bytes_.size();
      return decoder.at_ = std::clamp<std::int64_t>(base + offset, 0, decoder.bytes_.size());
    };
    calls.read = [](void* to, sf_count_t count, void* self) -> sf_count_t {
      std::int64_t got = of(self).bytes_.read(of(self).at_, to, count);
      of(self).at_ += got;
      return got;
    };
    calls.write = [](const void*, sf_count_t, void*) -> sf_count_t { return 0; };
    calls.tell = [](void* self) -> sf_count_t { return of(self).at_; };
    file_.reset(sf_open_virtual(&calls, SFM_READ, &info_, this));
    // Voice has buffer formats only for mono and stereo, so other sounds count as undecodable.
    if (file_ && (info_.channels < 1 || info_.channels > 2 || info_.samplerate < 1000)) file_.reset();
  }
  // libsndfile holds this as the argument of the callbacks, so a decoder must stay where it was
  // built.
  Decoder(const Decoder&) = delete;

  bool good() const { return file_ != nullptr; }
  static std::string error() { return sf_error(nullptr) ? sf_strerror(nullptr) : "neither mono nor stereo"; }
  int channels() const { return info_.channels; }
  int rate() const { return info_.samplerate; }
  std::int64_t frames() const { return info_.frames; }
  std::int64_t place() const { return place_; }

  // Adds what comes next; returns how many frames there were.
  std::int64_t read(std::int64_t frames, std::vector<std::int16_t>& to) {
    std::size_t before = to.size();
    // Makes room for all that is asked for and cuts it back to what came, so a short or failed
    // read leaves no stray zeros.
    to.resize(before + frames * channels());
    std::int64_t got = std::max<sf_count_t>(0, sf_readf_short(file_.get(), to.data() + before, frames));
    to.resize(before + got * channels());
    place_ += got;
    return got;
  }
  void skip(std::int64_t frames) {
    std::vector<std::int16_t> dropped;
    read(frames, dropped);
  }
  // A failed seek returns -1, which becomes place 0.
  void seek(std::int64_t frame) { place_ = std::max<sf_count_t>(0, sf_seek(file_.get(), frame, SEEK_SET)); }

 private:
  static Decoder& of(void* self) { return *static_cast<Decoder*>(self); }
  struct Close {
    void operator()(SNDFILE* file) const { sf_close(file); }
  };
  Bytes bytes_;
  std::int64_t at_ = 0, place_ = 0;
  SF_INFO info_{};
  // Declared last and so closed first, while bytes_ and at_ still exist for the callbacks.
  std::unique_ptr<SNDFILE, Close> file_;
};

class KeptStream : public WaveStream {
 public:
  KeptStream(std::shared_ptr<const Samples> samples, std::optional<LoopPoints> loop)
      : samples_(std::move(samples)) {
    channels_ = samples_->channels, rate_ = samples_->rate;
    setLoop(loop, samples_->frames());
  }
  std::int64_t place() const override { return place_; }
  void seek(std::int64_t frame) override { place_ = std::clamp<std::int64_t>(wrapped(frame), 0, end_); }
  // With a loop from 200 to 1000, place 900 and 300 frames asked for, it copies 100, jumps to 200
  // and copies another 200, which leaves it at 400.
  void read(std::int64_t frames, std::vector<std::int16_t>& to) override {
    while (frames > 0) {
      if (place_ >= end_) {
        // A loop that begins at the end or after it has nothing to repeat and would never fill the
        // request.
        if (!loop_ || loop_->begin >= end_) return;
        place_ = loop_->begin;
      }
      std::int64_t count = std::min(frames, end_ - place_);
      auto from = samples_->values.begin() + place_ * channels_;
      to.insert(to.end(), from, from + count * channels_);
      place_ += count, frames -= count;
    }
  }

 private:
  std::shared_ptr<const Samples> samples_;
  std::int64_t place_ = 0;
};

// Seeking inside compressed sound isn't exact, so two decoders take turns: while one plays, the other goes to
// the loop's start bit by bit.
class DecodedStream : public WaveStream {
 public:
  DecodedStream(std::unique_ptr<Decoder> decoder, const Bytes& bytes, std::optional<LoopPoints> loop)
      : playing_(std::move(decoder)) {
    channels_ = playing_->channels(), rate_ = playing_->rate();
    setLoop(loop, playing_->frames());
    if (loop_) next_ = std::make_unique<Decoder>(bytes);
    // Without a second decoder the sound plays once instead of looping.
    if (next_ && !next_->good()) loop_.reset();
  }
  std::int64_t place() const override { return playing_->place(); }
  void seek(std::int64_t frame) override {
    playing_->seek(std::clamp<std::int64_t>(wrapped(frame), 0, end_));
  }
  void read(std::int64_t frames, std::vector<std::int16_t>& to) override {
    // The waiting decoder moves on by as much as is read, which spreads the work of reaching the
    // loop's start over many calls.
    if (loop_) approach(frames);
    while (frames > 0) {
      std::int64_t count = frames;
      // With the loop's end at 400000 and 11025 frames asked for at 395000, 5000 come from this
      // decoder and 6025 from the other after the swap.
      if (loop_ && loop_->end > 0) count = std::min(count, loop_->end - playing_->place());
      std::int64_t got = count > 0 ? playing_->read(count, to) : 0;
      frames -= got;
      if (got > 0) continue;
      // Ends the sound when there is no loop, or when nothing lies between the loop's start and
      // here; otherwise this would go round forever.
      if (!loop_ || playing_->place() <= loop_->begin) return;
      // Makes up what is still missing to the loop's start, as after a short loop or a seek
      // towards the end.
      approach(loop_->begin);
      std::swap(playing_, next_);
      // The decoder that has finished goes back to the very beginning and sets out for the loop's
      // start again.
      next_->seek(0);
    }
  }

 private:
  void approach(std::int64_t frames) {
    // Never goes past the loop's start, where next_ waits for the swap.
    frames = std::min(frames, loop_->begin - next_->place());
    if (frames > 0) next_->skip(frames);
  }
  std::unique_ptr<Decoder> playing_, next_;
};

}  // namespace

std::unique_ptr<WaveStream> Wave::stream(std::optional<LoopPoints> loop) {
  if (damaged_) return nullptr;
  if (!samples_) {
    auto decoder = std::make_unique<Decoder>(bytes_);
    if (!decoder->good()) {
      // Remembered, so that later calls return at once and the error is logged a single time.
      damaged_ = true;
      Log::error("The sound " + name_ + " can't be decoded: " + decoder->error());
      return nullptr;
    }
    // At 44100 Hz in stereo, the longest sound that is kept has 352800 frames and takes about 1.4
    // MB.
    if (decoder->frames() > std::int64_t{kLongestKept} * decoder->rate())
      return std::make_unique<DecodedStream>(std::move(decoder), bytes_, loop);
    Samples samples{decoder->channels(), decoder->rate(), {}};
    decoder->read(decoder->frames(), samples.values);
    // Shared with the streams, which may outlive this wave.
    samples_ = std::make_shared<const Samples>(std::move(samples));
  }
  return std::make_unique<KeptStream>(samples_, loop);
}

}  // namespace platform
