#include "game/data/adv_text_util.h"

#include <string_view>

std::string AdvTextUtil::ReplaceLineBreak(std::string text) {
  for (std::string_view mark : {"\\n", "<CR>", "<cr>", "<LF>", "<lf>", "<BR>", "<br>"})
    for (std::size_t at = 0; (at = text.find(mark, at)) != text.npos; ++at)
      text.replace(at, mark.size(), 1, '\n');
  return text;
}
