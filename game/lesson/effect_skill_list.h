/*
 * Declares the window of worked skills and the two kinds of parts it is put together from. View
 * makes an EffectSkillPhoto for each photo below contentRoot, then hangs EffectSkillItems below
 * the node that the photo gives out through getSkillRoot.
 */
#pragma once

#include "game/api/play/event_start.h"
#include "game/data/card_data.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Drama::Result::EffectSkillList {

// A skill that has worked: its picture and what it does.
class EffectSkillItem final : public platform::Component {
 public:
  FIELDS(iconRoot, Txt_01, root)
  void setUp(const ::HttpRequest::Card::SvCardSkillBase& skillBase);
  void DummySet() { root->setActive(false); }  // leaves its place empty

 private:
  platform::Ref<platform::RawImage> iconRoot;
  platform::Ref<platform::Text> Txt_01;
  platform::Ref<platform::Node> root;
};

// A photo above its skills.
class EffectSkillPhoto final : public platform::Component {
 public:
  FIELDS(photoRoot, skillRoot, titleTxt)
  void setUp(const CardData::Ref& cardData);
  // The photo doesn't fill this node itself; View::addPhoto does so after setUp.
  const platform::Ref<platform::Node>& getSkillRoot() const { return skillRoot; }

 private:
  platform::Ref<platform::Node> photoRoot, skillRoot;
  platform::Ref<platform::Text> titleTxt;
};

// The photos whose skills have worked in a lesson.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, photoTemplate, skillTemplate, contentRoot)
  using Candidates = ::HttpRequest::Records<::HttpRequest::Adv::SvAdvLessonCharaSelect>;
  // Empty when the window can't be made. `charaId` picks the one candidate whose photos are
  // listed.
  static platform::Ref<View> Create(const Candidates& candidates, platform::Callback<> closed, int charaId);

 private:
  void Setup(const Candidates& candidates, int charaId);
  void addPhoto(const ::HttpRequest::Adv::SvAdvCardEffect& effect);
  // `parent` is the skill node of a photo's row, so each skill stays with its photo.
  platform::Ref<EffectSkillItem> addSkill(const platform::Ref<platform::Node>& parent);

  platform::Ref<platform::Node> photoTemplate, skillTemplate, contentRoot;
};

}  // namespace Vexa::Scenes::Drama::Result::EffectSkillList
