#pragma once

#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Training::ChapterResult {

// The idol who stands beside the results. She says nothing.
class IdolView final : public platform::Component {
 public:
  FIELDS(commentObj, commentText, idolRawImage)
  // One who isn't the player's changes nothing.
  void SetIdol(int idol);

 private:
  platform::Ref<platform::Node> commentObj;
  platform::Ref<platform::Text> commentText;
  platform::Ref<platform::RawImage> idolRawImage;
};

}  // namespace Vexa::Scenes::Training::ChapterResult
