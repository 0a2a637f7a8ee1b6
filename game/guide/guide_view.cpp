/*
 * Arranges what a guide lays over the screen: the talk bubble, the picture, the pointer and the
 * hole in the dim mask. CreateChild has to run first, as it builds the pieces from prefabs and
 * fills the refs that the other methods use. A step's data then comes in through SetTalkText,
 * SetImage and SetArrow, and taps go out through onNextTalk once the text is complete. SetArrow
 * leaves the target and the light in arrow_target and lights, from which follow() places the
 * pointer anew in each late update.
 */
#include "game/guide/guide_view.h"

#include "game/data/adv_text_util.h"
#include "game/guide/guide_images.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::Tutorial::GuideSystem::UI::View)

namespace Vexa::Scenes::Tutorial::GuideSystem::UI {

using platform::Box;
using platform::Vec3;

void View::CreateChild(const std::string& group, QRVFW::uGUI::Layer layer) {
  auto make = [&](const char* path, const NodeRef& root) {
    return QRVFW::uGUI::Manager::Create(path, {.root = root, .group = group, .layer = layer});
  };
  auto talk = make("Prefabs/UI/Common/ui_talk_frame", talk_frame_base);
  talk_txt_icon = talk->find("null_txt_icon");
  bubble = talk;
  talk_name_txt = talk->find("txt_part_name/txt_name")->component<platform::Text>();
  textAreaAnim->target = talk->find("txt_part_talk/txt_talk")->component<platform::Text>();
  textAreaAnim->Clear();
  textAreaAnim->speed = Drama::TextAreaAnim::TEXT_SPEED_DEFAULT;

  auto next = make("Prefabs/UI/Common/ui_txt_icon", talk_txt_icon);
  for (const char* mode : {"auto", "skip"}) next->find(mode)->setActive(false);
  talk_txt_icon->setActive(false);

  auto pointer = make("Prefabs/UI/Common/ui_attention_arrow", arrow_base);
  arrow_anim = pointer->find("anim_root")->component<platform::Animator>();
  arrow = pointerIn(pointer->find("anim_root/null_center"));
  finger = pointerIn(pointer->find("anim_root/null_center_finger"));
  image_texture = image_frame_base->find("raw")->component<platform::RawImage>();
  spotlight = mask->component<Spotlight>();

  // After the spotlight has been found, so that ActiveArrow(false) can empty its hole, too.
  ActiveChara(false);
  ActiveTalk(false);
  ActiveImage(false);
  ActiveArrow(false);
}

// The corners must keep this order, upper left, upper right, lower left, lower right, because
// SetArrow picks one by its index.
View::Pointer View::pointerIn(const NodeRef& root) {
  return {root,
          root->find("circle"),
          {root->find("null_arrow_top_l"), root->find("null_arrow_top_r"), root->find("null_arrow_low_l"),
           root->find("null_arrow_low_r")}};
}

// ---------------------------------------------------------------- talk and picture

void View::OnPointerClickTapSacreen(const platform::PointerEvent& tap) {
  if (textAreaAnim->IsFinished())
    onNextTalk(tap);
  else
    textAreaAnim->Skip();
}

void View::SetTalkText(const std::string& name, const std::string& text, bool upper) {
  constexpr float kUpper = 245, kLower = -285;
  // How far the frame can move from the middle before it leaves its parent. In a parent 640 high,
  // a frame of 200 has (640 - 200) / 2 = 220, so 245 becomes 220 and -285 becomes -220. The frame
  // must not be taller than its parent, since std::clamp needs its lower bound below the upper.
  float room = (talk_frame_base->parent()->rect()->height() - talk_frame_base->rect()->height()) / 2;
  float height = std::clamp(upper ? kUpper : kLower, -room, room);
  talk_frame_base->setLocalPosition({0, height, 0});
  Vec3 beside = chara_frame_base->localPosition();
  chara_frame_base->setLocalPosition({beside.x, height, beside.z});

  constexpr const char* kHead = "<color=black><size=24>";
  AdvTextUtil::SetPlayerName();
  std::string words = AdvTextUtil::ReplacePlayerNames(AdvTextUtil::ReplaceLineBreak(text));
  // Measured with the head, because its size tag changes the width, and after names and line
  // breaks were put in.
  fitBubble(kHead + words);
  textAreaAnim->SetText(words, kHead);
  talk_name_txt->setText(name);
}

// As wide as its words, so that it covers no more than it must.
void View::fitBubble(const std::string& words) {
  constexpr float kLeast = 420;
  float whole = talk_frame_base->rect()->width(), room = textAreaAnim->target->node().rect()->width();
  float around = bubble->rect()->width() - room;  // what isn't for words
  float needed = std::ceil(textAreaAnim->target->widthOf(words)) + around;
  // The left edge stays and the right one is drawn in. With a whole width of 900 and 80 around the
  // words, words of 500.2 need 501 + 80 = 581, an offset of -319; very short ones get 420, an
  // offset of -480.
  bubble->rect()->setOffsets({0, 0}, {std::clamp(needed, kLeast, whole) - whole, 0});
}

void View::SetImage(const std::string& name) {
  // The old picture goes first, so an empty name leaves nothing behind.
  image_texture->setEnabled(false);
  image_texture->setTexture(nullptr);
  if (!name.empty()) GuideImages::Show(name, image_texture);
}

// ---------------------------------------------------------------- the pointer

void View::ActiveArrow(bool active) {
  arrow_base->setActive(active);
  if (active) return;
  arrow_target = nullptr;
  lights = false;
  if (spotlight) spotlight->SetHole({});
}

void View::SetArrow(const NodeRef& target, int type, float spotScale) {
  constexpr int kShapes = 8;
  // Types outside 1 to 8 become the arrow at the upper left. Type 7 gives shape 6: a finger, as it
  // is at least 4, at corner 6 % 4 = 2, the lower left.
  int shape = type >= 1 && type <= kShapes ? type - 1 : 0;
  bool isFinger = shape >= 4;
  arrow_target = target;
  lights = spotScale > 0;
  for (Pointer* pointer : {&arrow, &finger}) {
    pointer->root->setActive((pointer == &finger) == isFinger);
    pointer->spot->setActive(lights);
    for (int corner = 0; corner < 4; ++corner) pointer->corners[corner]->setActive(corner == shape % 4);
  }
  // Places the pointer and switches its node on before the animation is triggered.
  follow();
  arrow_anim->setTrigger("entry");
}

bool View::IsPointedAt(const platform::PointerEvent& tap) const {
  platform::Vec2 place;
  // Tests the pointer's own box as follow() sized it, so the margin around the target and the
  // least size count as hits, too. `place` is read only after localPoint has succeeded.
  return arrow_base->activeInTree() &&
         platform::EventSystem::localPoint(*arrow_base, tap.position, tap.camera.get(), place) &&
         arrow_base->rect()->box().contains(place);
}

void View::lateUpdate() {
  // Both refs are null until CreateChild has run.
  if (arrow_base->active() && arrow.root) follow();
  if (talk_txt_icon) talk_txt_icon->setActive(textAreaAnim->IsFinished());
}

// The pointer is as large as the target, so that its pieces stand at the corners. What is hidden for a while
// has no pointer meanwhile.
void View::follow() {
  constexpr float kAround = 10, kLeast = 112;  // an icon shines with its name
  bool seen = arrow_target && arrow_target->activeInTree();
  // Hides the node below arrow_base and not arrow_base itself: lateUpdate calls follow() only
  // while arrow_base is active, so the pointer could otherwise never come back with its target.
  arrow_anim->node().setActive(seen);
  if (!seen) {
    if (spotlight) spotlight->SetHole({});
    return;
  }
  // A target without a rect counts as a point and gets the least size.
  Box box = arrow_target->rect() ? arrow_target->rect()->box() : Box{};
  Vec3 middle = arrow_target->toWorld({box.x + box.width / 2, box.y + box.height / 2, 0});
  Vec3 scale = arrow_target->scale() / mask->node().scale();
  // A box of 200 by 40 at half the mask's scale gives 100 + 20 = 120 by 20 + 20 = 40, and the
  // least size makes that 120 by 112.
  platform::Vec2 size = glm::max(box.size() * platform::Vec2(scale) + 2 * kAround, platform::Vec2(kLeast));
  arrow_base->setPosition(middle);
  arrow_base->rect()->setSizeDelta(size);
  if (!spotlight || !lights) return;
  // The hole is given in the mask's own coordinates, from its lower corner: a middle of (50, 0)
  // and a size of 120 by 112 start at (-10, -56).
  Vec3 at = mask->node().toLocal(middle);
  spotlight->SetHole({at.x - size.x / 2, at.y - size.y / 2, size.x, size.y});
}

}  // namespace Vexa::Scenes::Tutorial::GuideSystem::UI
