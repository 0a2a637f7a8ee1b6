/*
 * Turns progress numbers into labels, fill bars and a row of lit speed marks. The longer SetStatus
 * lets the shorter one draw the total, then adds the current part.
 */
#include "game/ui/loading/progress_view.h"

#include "platform/values/format.h"

KNOWN(Vexa::Common::UI::Download::View)

namespace Vexa::Common::UI::Download {

static void show(const platform::Ref<platform::Text>& text, const platform::Ref<platform::Image>& bar,
                 float part) {
  // A layout may lack the text or the bar; a part of 0.5 reads 50.00%.
  if (text) text->setText(platform::formatNumber(part * 100, "F2") + "%");
  if (bar) bar->setFillAmount(part);
}

void View::SetStatus(float per, float part_per, int part_num, int part_num_max, float speed,
                     const std::string& name) {
  SetStatus(per, speed, name);
  show(download_part_per_text, download_part_per_image, part_per);
  if (download_part_count_text)
    download_part_count_text->setText(std::to_string(part_num) + "/" + std::to_string(part_num_max));
}

void View::SetStatus(float per, float speed, const std::string& name) {
  download_type_text->setText((name.empty() ? "システムデータ" : name) + "DL中...");
  show(download_per_text, download_per_image, per);
  // With 5 marks and a speed of 0.5, lit is 2.5: marks 1 and 2 light up, the third doesn't. At 0
  // none is lit, at 1 all are.
  auto lit = static_cast<float>(download_speed.size()) * speed;
  for (std::size_t i = 0; i < download_speed.size(); ++i)
    download_speed[i]->setActive(static_cast<float>(i + 1) <= lit);
}

}  // namespace Vexa::Common::UI::Download
