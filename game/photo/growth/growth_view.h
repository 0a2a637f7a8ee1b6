#pragma once

#include "game/common/sound.h"
#include "game/photo/growth/parameter_rows.h"
#include "game/photo/list/own_photos.h"
#include "game/ui/buttons/button_view.h"
#include "platform/animation/animator.h"

namespace Vexa::Scenes::PhotoGrowth {

// What the views of the growth screens share. A screen's class derives from it, adds its own fields by
// FIELDS_AFTER(GrowthView, ...), and fills its panels with these pieces:
//
//   void View::SetResultView() {
//     showPanel(2);
//     endEffect();
//     putPhoto(photoPlace, result);
//     showBanner("開花結果", *result);
//     rows->Show(result->getParamByEvo(oldEvo), result->param);
//     rows->CountUp();
//   }
class GrowthView : public platform::Component {
 public:
  FIELDS(panels, photos, bannerPlace, bannerItem, effectTemplate)
  using Node = platform::Ref<platform::Node>;
  using Picture = platform::Ref<Common::UI::CardImage::View>;

  const platform::Ref<PhotoStrengthen::UI::OwnPhotos>& list() const { return photos; }
  // A picture of the photo in place of what stood there: as it is, or as it looks at a stage of its bloom.
  static Picture putPhoto(const Node& place, const CardData::Ref& photo, int evo = -1);

 protected:
  struct Cue {
    float after;  // seconds
    Vexa::Sound::SE sound;
  };

  // Of the panels only this one; -1: none, the effect has the screen. The second of two quick taps, of which
  // the first has led here, does nothing.
  void showPanel(int index);

  using Button = platform::Ref<Common::UI::CommonButton::ButtonView>;
  // Lets the photo grow; in place of the last button there. Without an action it can't be pressed.
  static Button putButton(const Node& place, const std::string& label, platform::Callback<> act);
  // Leads on from a result, as the back key does there.
  static void putOK(const Node& place, platform::Callback<> act);
  // What has been reached by which photo, across the upper edge.
  void showBanner(const std::string& what, const CardData& photo);

  // Plays what the template shows when a photo grows, with its sounds. After `seconds` the first tap anywhere
  // calls `tapped`. Returns the effect, for the photos that belong in it.
  Node playEffect(const std::vector<Cue>& cues, float seconds, platform::Callback<> tapped);
  // It leaves, over what comes next.
  void endEffect();

 private:
  platform::Routine soundAfter(Cue cue);
  platform::Routine takeTap(float seconds, platform::Callback<> tapped);
  static platform::Routine removeAfter(float seconds, Node effect);

  std::vector<Node> panels;
  platform::Ref<PhotoStrengthen::UI::OwnPhotos> photos;
  Node bannerPlace, bannerItem, effectTemplate, effect_, banner_;
};

}  // namespace Vexa::Scenes::PhotoGrowth
