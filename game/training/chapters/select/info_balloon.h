#pragma once

#include "game/api/records/util.h"
#include "game/ui/animation/sprites.h"
#include "platform/ui/canvas.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Training::ChapterSelect {

// A few words, with or without a picture, that hang on a ticket or a month.
class ChapterInfoBalloon final : public platform::Component {
 public:
  FIELDS(text, icon, photoObj, photoImage, sprManager)
  // `enableCanvas` lifts it above what is drawn later.
  static platform::Ref<ChapterInfoBalloon> Create(const platform::Ref<platform::Node>& root,
                                                  const std::string& group, bool enableCanvas);
  void Set(const ::HttpRequest::Util::SvDecoBaloon& balloon);
  void destroy() override;

 private:
  platform::Ref<platform::Text> text;
  platform::Ref<platform::Image> icon;
  platform::Ref<platform::Node> photoObj;
  platform::Ref<platform::RawImage> photoImage;
  platform::Ref<Vexa::Common::UI::SpriteManager> sprManager;
  std::string groupName, loadFileName;  // the picture that is on its way
};

}  // namespace Vexa::Scenes::Training::ChapterSelect
