/*
 * Declares a view that shows a download's total and, if wanted, its current part. The view keeps
 * no progress of its own: a SetStatus call redraws from its arguments.
 */
#pragma once

#include "game/ui/animation/simple_anim_view.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Common::UI::Download {

// How far a download is.
class View final : public SimpleAnimView {
 public:
  FIELDS_AFTER(SimpleAnimView, download_type_text, download_per_text, download_per_image,
               download_part_count_text, download_part_per_text, download_part_per_image, download_speed)
  // Parts from 0 to 1; `name` says what is being fetched.
  void SetStatus(float per, float part_per, int part_num, int part_num_max, float speed,
                 const std::string& name);
  void SetStatus(float per, float speed, const std::string& name);

 private:
  // The label must be set, as SetStatus uses it directly; the other texts and both images may be
  // empty and are then skipped.
  platform::Ref<platform::Text> download_type_text, download_per_text, download_part_count_text,
      download_part_per_text;
  platform::Ref<platform::Image> download_per_image, download_part_per_image;
  std::vector<platform::Ref<platform::Node>> download_speed;
};

}  // namespace Vexa::Common::UI::Download
