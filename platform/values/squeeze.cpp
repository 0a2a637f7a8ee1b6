/*
 * Packs bytes into a zstd frame and unpacks one again, holding the size in the frame's header
 * against a limit before it sets memory aside.
 */
#include "platform/values/squeeze.h"

#include <zstd.h>

#include <memory>
#include <stdexcept>

namespace platform {

std::string squeeze(std::string_view bytes) {
  constexpr int kLevel = 10, kReach = 26;  // 64 MB back
  std::unique_ptr<ZSTD_CCtx, decltype(&ZSTD_freeCCtx)> context(ZSTD_createCCtx(), ZSTD_freeCCtx);
  ZSTD_CCtx_setParameter(context.get(), ZSTD_c_compressionLevel, kLevel);
  ZSTD_CCtx_setParameter(context.get(), ZSTD_c_windowLog, kReach);
  ZSTD_CCtx_setParameter(context.get(), ZSTD_c_enableLongDistanceMatching, 1);
  // The bound is the largest size that packing can give, so the buffer can't run out; it is cut to
  // the real size afterwards.
  std::string packed(ZSTD_compressBound(bytes.size()), '\0');
  std::size_t size = ZSTD_compress2(context.get(), packed.data(), packed.size(), bytes.data(), bytes.size());
  if (ZSTD_isError(size)) throw std::runtime_error(ZSTD_getErrorName(size));
  packed.resize(size);
  return packed;
}

std::optional<std::string> unsqueeze(std::string_view bytes, std::size_t most) {
  unsigned long long size = ZSTD_getFrameContentSize(bytes.data(), bytes.size());
  // zstd reports an unknown size or a broken header as huge numbers, which exceed the limit too.
  if (size > most) return {};  // also when it doesn't say
  std::string text(size, '\0');
  if (ZSTD_decompress(text.data(), text.size(), bytes.data(), bytes.size()) != size) return {};
  return text;
}

}  // namespace platform
