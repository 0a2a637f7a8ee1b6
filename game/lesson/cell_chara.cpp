/*
 * Fills and animates the cell of one lesson candidate. SetStatus must come first: it copies the
 * candidate into charaData, which the drawing helpers, SetSelected and showPicture read from then
 * on. It writes the texts and frames, shares the height between photo and details, and leaves the
 * picture off. Entry then wakes the node, loads the picture and plays the entrance, while
 * StatusOut and Out play the later animations and pass on the caller's callback.
 */
#include "game/lesson/cell_chara.h"

#include <algorithm>

#include "framework/ui/manager.h"
#include "framework/ui/text_manager.h"
#include "game/common/loader.h"
#include "game/lesson/play_once.h"
#include "game/ui/buttons/button_view.h"
#include "platform/animation/tween.h"

KNOWN(Vexa::Scenes::Drama::Lesson::CellChara::View)

namespace Vexa::Scenes::Drama::Lesson::CellChara {

using platform::Text;

namespace {
// Selection changes only the width, from 180 to 260, so whatever is laid out by height holds in
// both states.
constexpr platform::Vec2 kSize{180, 510}, kSelectedSize{260, 510};
}

// The result is an index into card_skill. One skilled card of three gives 1 and two of three give
// 3; if every card has a skill, one of one gives 2 and two of two give 4.
int View::BadgeOf(const ChoiceCharaData& candidate) {
  auto skilled =
      std::ranges::count_if(candidate.CardAndSkillList, [](auto& card) { return !card.SkillIdList.empty(); });
  bool all = skilled == std::ssize(candidate.CardAndSkillList);
  if (all) return skilled >= 2 ? 4 : 2;
  return skilled >= 2 ? 3 : static_cast<int>(skilled);
}

void View::SetStatus(const ChoiceCharaData& candidate, int) {
  // Copied before anything else, because showCards, showGains, shareRoom and SetSelected take no
  // argument and read the member.
  charaData = candidate;
  auto& idol = *candidate.CharaData->base_data;
  chara_name->setText(idol.name);
  band->setColor(UnitColor(idol));
  // Off until Entry, so that no picture left from before shows while the new one loads.
  chara_image->setEnabled(false);
  cat_name->node().parent()->setActive(!candidate.cast_name.empty());
  cat_name->setText(candidate.cast_name);
  showCards();
  showGains();
  // A negative condition becomes a huge unsigned number, so the one comparison with size() rejects
  // values at both ends.
  auto form = static_cast<std::size_t>(candidate.condition);
  condition->node().setActive(!candidate.isExclusion() && form < condition_sprites.size());
  if (form < condition_sprites.size()) condition->setSprite(condition_sprites[form]);

  // Must follow showGains, since it asks which of the skill and pair frames are active.
  shareRoom();

  auto made = QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/ui_btn_s_white_02", {.root = info_btn_base});
  if (made) {
    info_btn = made->find("btn_anim_root")->component<platform::Button>();
    made->rect()->stretch();
    made->component<Common::UI::CommonButton::ButtonView>()->SetOneLineLabel("フォト詳細");
  }
  SetParaUpArrow(false);
  SetRecommend(false);
  SetSelected(false);
  noEntryObj->setActive(candidate.isExclusion());
}

void View::showCards() {
  // All badges go off first, so an excluded candidate, who returns early below, keeps none, and
  // others show one at most.
  for (auto& badge : card_skill) badge->setActive(false);
  auto photos = charaData.CardAndSkillList.size();
  card_num->node().setActive(!charaData.isExclusion() && photos > 0);
  if (charaData.isExclusion()) return;
  card_num->setText("×" + std::to_string(photos));
  auto badge = static_cast<std::size_t>(BadgeOf(charaData));
  if (badge < card_skill.size()) card_skill[badge]->setActive(true);
}

void View::showGains() {
  auto label = [](const NodeRef& frame) { return frame->find("txt")->component<Text>(); };
  for (std::size_t row = 0; row < param_frame.size(); ++row) {
    // Rows without a gain are hidden, and gains beyond the number of rows are not shown.
    bool shown = row < charaData.UpParam.size() && !charaData.isExclusion();
    param_frame[row]->setActive(shown);
    if (!shown) continue;
    auto [type, value] = charaData.UpParam[row];
    QRVFW::uGUI::TextManager::SetTextRaw(label(param_frame[row]).as<QRVFW::uGUI::TextWithPictures>(),
                                         ParameterText(type, " ＋" + std::to_string(value)));
    if (auto like = param_frame[row]->find("like")) like->setActive(charaData.isFavourite(type));
  }
  skill_frame->setActive(charaData.IsGetCharaSkill() && !charaData.isExclusion());
  label(skill_frame)->setText("アイドルスキル");
  auto rate = charaData.GetPairBonusRate();
  pairbonus_fram->setActive(rate && !charaData.isExclusion());
}

// The less there is to tell, the more of her photo is seen.
void View::shareRoom() {
  // kZoom ties the scale to the height: a photo 208 high is drawn at 0.62, a taller one
  // proportionally larger.
  constexpr float kMargin = 5, kBetween = 17, kGain = 35, kMost = 64, kBoth = 50, kZoom = 0.62f / 208;
  float photo = head->rect()->height();
  // Counts the rows left empty, not the gains. The inner min keeps the unsigned subtraction from
  // wrapping when there are more gains than rows.
  auto gains =
      static_cast<float>(param_frame.size() - std::min(param_frame.size(), charaData.UpParam.size()));
  // Empty rows add height only if both frames below are hidden: one row adds 35, two would add 70
  // but are held to 64. With every row filled and both frames shown the photo gives up 50 instead.
  if (!skill_frame->active() && !pairbonus_fram->active())
    photo += std::min(gains * kGain, kMost);
  else if (gains == 0 && skill_frame->active() && pairbonus_fram->active())
    photo -= kBoth;
  auto zoom = chara_image->node().parent();
  float scale = photo * kZoom;
  zoom->setLocalScale({scale, scale, 1});
  // Divided by the scale because the node is scaled too: at 208 high, about 403 by 335 units come
  // out as 250 by 208. The width is that of the selected cell, so selecting needs no new zoom.
  zoom->rect()->setSizeDelta(platform::Vec2(kSelectedSize.x - 2 * kMargin, photo) /
                             scale);  // all that may be seen
  head->rect()->setOffsets({kMargin, -kMargin - photo}, {-kMargin, -kMargin});
  // The lower left corner stays and the top moves with the photo: for 208 the photo ends at -213
  // and this block starts at -230.
  auto room = state->rect()->offsetMin();
  state->rect()->setOffsets(room, {-room.x, -kMargin - photo - kBetween});
}

void View::SetSelected(bool on) {
  select_icon->setActive(on);
  select_frame->setActive(on);
  node().rect()->setSizeDelta(on ? kSelectedSize : kSize);
  // Without a pair bonus the frame is hidden, so its height and text are left alone.
  auto rate = charaData.GetPairBonusRate();
  if (!rate) return;
  constexpr float kOneLine = 34, kTwoLines = 48;  // a narrow cell has no room for it in one
  pairbonus_fram->rect()->setHeight(on ? kOneLine : kTwoLines);
  pairbonus_fram->find("txt")->component<Text>()->setText((on ? "ペアリング" : "ペアリング\n") +
                                                          ("ボーナス×" + *rate));
}

// ---------------------------------------------------------------- how it comes and goes

void View::Entry(platform::Callback<> ended) {
  // awake switched the node off, so it has to be on before its animator plays.
  node().setActive(true);
  showPicture();
  PlayOnce(root_anim, "entry", std::move(ended));
}
// The card shrinks to her photo.
void View::StatusOut(platform::Callback<> ended) {
  constexpr float kFrame = 10;
  PlayOnce(root_anim, "status_out", std::move(ended));
  // The width is held at its present value and only the height shrinks. The callback belongs to
  // the animation above, not to this tween.
  auto size = node().rect()->sizeDelta();
  platform::Tween::value(
      &node(), size.y, head->rect()->height() + kFrame, {.ease = platform::Ease::InOutQuad},
      {this, [this, size](float height) { node().rect()->setSizeDelta({size.x, height}); }});
}
void View::Out(platform::Callback<> ended) { PlayOnce(root_anim, "out", std::move(ended)); }

// Her first photo of the chapter; the deck's first place may be empty.
void View::showPicture() {
  CardData::Ref photo;
  // Stops at the first id that yields a card; photo stays empty if none does, and the standard
  // picture below is used.
  for (int id : charaData.deckList)
    if ((photo = CardData::getByBaseId(id))) break;
  if (photo && !charaData.CardAndSkillList.empty()) {
    // An existing detector is reused, so repeated entries don't pile up components on the node.
    auto framing = chara_image->component<VexaFaceDetector>();
    if (!framing) framing = chara_image->node().add<VexaFaceDetector>();
    constexpr float kHeight = -127, kScale = 0.8f;  // the photo's frame stays just outside
    framing->m_offset = kHeight;
    framing->m_scale = kScale;
    return framing->DoIt(photo->icon_l());
  }
  // Handed to the loader as its callback, since the native size depends on the loaded texture.
  // Only y is replaced; x and z keep their layout values.
  auto place = [this](const auto&) {
    constexpr float kScale = 0.68f, kHeight = -254;
    chara_image->setNativeSize();
    chara_image->node().setLocalScale({kScale, kScale, 1});
    auto at = chara_image->node().localPosition();
    chara_image->node().setLocalPosition({at.x, kHeight, at.z});
    chara_image->setEnabled(true);
  };
  Util::Loader::Manager::LoadTexture("img_chara_" + charaData.CharaData->base_data->alias + "_l_00_0.png",
                                     "Lesson", chara_image, {this, place});
}

}  // namespace Vexa::Scenes::Drama::Lesson::CellChara
