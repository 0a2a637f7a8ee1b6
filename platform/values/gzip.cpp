/*
 * Packs bytes into a gzip stream in one call, and unpacks one piece by piece, because the unpacked
 * size isn't known beforehand and must stay within a limit.
 */
#include "platform/values/gzip.h"

#include <zlib.h>

namespace platform {
namespace {
// The added 16 asks zlib for a gzip header and trailer instead of its own.
constexpr int kGzip = 16 + MAX_WBITS;
constexpr std::size_t kChunk = 128 << 10;
}  // namespace

std::string gzip(std::string_view bytes) {
  z_stream stream{};
  deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzip, 8, Z_DEFAULT_STRATEGY);
  // Room for the worst case, so that a single deflate() can finish the stream.
  std::string packed(deflateBound(&stream, bytes.size()), '\0');
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = static_cast<uInt>(bytes.size());
  stream.next_out = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

std::optional<std::string> gunzip(std::string_view bytes, std::size_t most) {
  z_stream stream{};
  if (inflateInit2(&stream, kGzip) != Z_OK) return {};
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = static_cast<uInt>(bytes.size());
  std::string unpacked;
  int result = Z_OK;
  // Ends at the stream's end, at an error, which includes input that stops short, or once the
  // limit is passed, by one chunk at most.
  while (result == Z_OK && unpacked.size() <= most) {
    std::size_t before = unpacked.size();
    unpacked.resize(before + kChunk);
    stream.next_out = reinterpret_cast<Bytef*>(unpacked.data() + before);
    stream.avail_out = kChunk;
    result = inflate(&stream, Z_NO_FLUSH);
    unpacked.resize(before + kChunk - stream.avail_out);
  }
  inflateEnd(&stream);
  if (result != Z_STREAM_END || unpacked.size() > most) return {};
  return unpacked;
}

}  // namespace platform
