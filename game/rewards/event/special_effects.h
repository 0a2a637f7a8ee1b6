#pragma once

#include "game/api/play/event.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::EventTop::UI {

// What the player's photos add during an event, and which they are.
class SpecialEffectDetailView final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  struct Content {
    FIELDS(pointEffectText, scoreEffectText, lessonEffectText, listBase)
    platform::Ref<platform::Text> pointEffectText, scoreEffectText,
        lessonEffectText;  // each in a row of its own
    platform::Ref<platform::Node> listBase;
  };
  FIELDS_AFTER(ContentViewBase, content)
  static platform::Ref<SpecialEffectDetailView> Create(const ::HttpRequest::Event::SvEventInfo& event);

 private:
  void Setup(const ::HttpRequest::Event::SvEventInfo& event);
  Content content;
};

}  // namespace Vexa::Scenes::EventTop::UI
