/*
 * Fills the window that announces one change after a chapter: a risen rank, a level at its
 * maximum, a raised limit, a plain text or newly opened chapters. Create loads the window and ties
 * the caller's callback to its closing. Each kind of news then has a form of its own, which is
 * filled first and made visible last. Idols, skills and chapters are looked up in the base data by
 * their ids, and each form decides what to do when one is unknown.
 */
#include "game/training/result/result_dialog.h"

#include <algorithm>

#include "framework/text/manager.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "game/training/chapters/select/chapter_items.h"
#include "platform/core/rect.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::Training::ChapterResult::RankUpDialogView)

namespace Vexa::Scenes::Training::ChapterResult {

using platform::format;
using platform::Ref;
using Sound = Util::Sound::Player;

namespace {

std::string level(int lv) { return "Lv" + std::to_string(lv); }

}  // namespace

Ref<RankUpDialogView> RankUpDialogView::Create(const std::string& title, platform::Callback<> closed) {
  auto window = CreateBase<RankUpDialogView>(
      title, "Prefabs/Scenes/Training/ChapterResult/UI/ui_chapter_result_window", {});
  // Calling `closed` here lets a caller that shows its windows one after the other go on without
  // this one.
  if (!window) return closed(), nullptr;
  if (closed) window->SetCloseWindowDelegate(std::move(closed));
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, platform::Callback<>::always([] { Sound::PlayOk(); }),
                    true);
  return window;
}

void RankUpDialogView::ResetView() {
  for (auto& part : {rankMaxParentObj, pRankView.parent, idolRankView.parent, idolParamView.parent})
    part->setActive(false);
}

void RankUpDialogView::begin(const std::string& heading) {
  ResetView();
  topTitleText->setText(heading);
}

std::optional<std::string> RankUpDialogView::showIdol(const NodeRef& place, int idol) {
  auto base = Context::data().basedata()->GetCharaBase(idol);
  // An empty result tells the caller that there is no name to put into its sentence.
  if (!base) return {};
  if (auto icon = Vexa::Common::UI::IdolIconItem::Create(place)) {
    icon->SetIdolData(base);
    icon->SetActiveDeck(false);
  }
  return base->name;
}

// ---------------------------------------------------------------- idols

void RankUpDialogView::Set(const ::HttpRequest::Chara::SvCharaUp& up) {
  begin("Rank UP!");
  auto& view = idolRankView;
  auto name = showIdol(view.nullIdolIcon, up.id);
  // Nothing can be said of an unknown idol, so the form stays hidden and only the heading has been
  // set.
  if (!name) return;
  view.rankUpInfoText->setText(format("{0}の\nアイドルランクが上がりました！", *name));
  auto star = [this](int rank) {
    return idolRankSprManager->GetSprite(format("ui_icon_chara_rank_{0:00}", rank));
  };
  view.oldRankImage->setSprite(star(up.old_rank));
  view.newRankImage->setSprite(star(up.rank));
  view.parent->setActive(true);
}

// Shared by parameters and skills. `text` is a pattern in which {0} stands for the idol's name and
// {1} for `what`.
void RankUpDialogView::showMaximum(int idol, int lv, const std::string& text, const std::string& what) {
  begin("MAX Lv");
  auto& view = idolParamView;
  auto name = showIdol(view.nullIdolIcon, idol);
  if (!name) return;
  view.newParamText->setText(level(lv));
  view.paramMaxInfoText->setText(platform::format(text, *name, what));
  view.parent->setActive(true);
}

void RankUpDialogView::Set(int idol, const ::HttpRequest::Chara::SvCharaParamUp& up) {
  showMaximum(idol, up.param->max_lv,
              "{0}の{1}が最高レベルに達しています。\nこれ以上経験値は貯められません。",
              IdolParameters::name(up.type));
}

void RankUpDialogView::Set(const ::HttpRequest::Chara::SvCharaSkillGet& get) {
  auto skill = Context::data().basedata()->GetCharaSkillBase(get.skill->id);
  showMaximum(get.skill->chara_id, get.skill->max_lv, "{0}の{1}が\n最大レベルになりました！",
              skill ? skill->name : "");
}

void RankUpDialogView::Set(const ::HttpRequest::Chara::SvCharaParamMaxLvUp& up) {
  begin("最大レベル上昇");
  auto& view = limitBreakView;
  std::string parameter = IdolParameters::name(up.type);
  view.paramName->setText(parameter);
  view.oldLimitText->setText(level(up.old_max_lv));
  view.newLimitText->setText(level(up.max_lv));
  auto name = showIdol(view.nullIdolIcon, up.id);
  // Unlike the other idol forms, this one is shown even for an unknown idol: the parameter and
  // both limits need no name, so just the sentence is left blank.
  view.infoText->setText(name ? format("{0}の{1}の最大レベルが上がりました。", *name, parameter) : "");
  view.parent->setActive(true);
}

// ---------------------------------------------------------------- the producer

void RankUpDialogView::Set(const ::HttpRequest::User::SvUserUp& up,
                           const platform::Shared<::HttpRequest::User::SvUserApUp>& ap) {
  constexpr float kNoteAlone = -56;
  begin("Rank UP!");
  auto& view = pRankView;
  view.oldRankText->setText(std::to_string(up.old_lv));
  view.newRankText->setText(std::to_string(up.user->lv));
  view.textTransform->component<platform::Text>()->setText(
      "APが全回復しました\nSP回復アイテムが贈られました");
  // The AP block appears only if the maximum has changed: 50 to 52 shows both numbers, while 50 to
  // 50 or a reply without AP data hides it.
  bool hasGrown = ap && ap->ap && ap->old_max != ap->ap->max;
  view.root02Base->setActive(hasGrown);
  if (hasGrown) {
    view.oldAPText->setText(std::to_string(ap->old_max));
    view.newAPText->setText(std::to_string(ap->ap->max));
  } else {
    // With the AP block hidden, the note is moved to a position of its own.
    view.textTransform->component<platform::Rect>()->setAnchoredPosition({0, kNoteAlone});
  }
  view.parent->setActive(true);
}

void RankUpDialogView::SetProducerRankMax() {
  // There are no old and new ranks to compare here, so the plain text form will do.
  SetCommonText("Rank UP!", "プロデューサーランクは最高値に達しています。\nこれ以上経験値は貯められません。");
}

void RankUpDialogView::SetCommonText(const std::string& heading, const std::string& text) {
  begin(heading);
  rankMaxText->setText(text);
  rankMaxParentObj->setActive(true);
}

// ---------------------------------------------------------------- chapters

void RankUpDialogView::SetOpenChapterList(const Chapters& chapters, platform::Callback<int> chosen) {
  constexpr std::size_t kInView = 2;
  ResetView();
  std::vector<int> ids;
  for (auto& chapter : chapters)
    if (chapter) ids.push_back(chapter->open_id);
  // Tickets are ordered by chapter id, whatever order the server sent: 12, 7, 9 becomes 7, 9, 12.
  std::ranges::sort(ids);
  // Two tickets fit into the view, so scrolling is switched on from the third id.
  openChapterView.scrollRect->setScrolls(ids.size() > kInView, false);
  // An id without chapter data gets no ticket.
  for (int id : ids)
    if (auto chapter = Context::data().basedata()->GetChapterData(id)) addTicket(*chapter, chosen);
  openChapterView.parent->setActive(true);
}

void RankUpDialogView::addTicket(const ::HttpRequest::Adv::SvAdvChapterBase& chapter,
                                 const platform::Callback<int>& chosen) {
  // The row is a template. Each ticket is a copy of it, filled through the paths of its nodes, so
  // renaming a node in the prefab means changing the path here.
  auto row = platform::Node::copy(openChapterView.row, openChapterView.contentRoot);
  auto write = [&](const char* place, const std::string& words) {
    row->find(place)->component<platform::Text>()->setText(words);
  };
  write("ticket/flag/txt_title", chapter.name);
  write("ticket/txt_content", chapter.sub);
  write("ticket/price/value", std::to_string(chapter.ap));
  // The flags are named by tab number, so tab 2 switches on "ticket/flag/2". A tab without such a
  // node simply has no flag.
  if (auto flag = row->find("ticket/flag/" + std::to_string(chapter.tab)))  // story, event or extra training
    flag->setActive(true);
  // Whoever can fill a place first stands for it.
  auto cast = row->find("ticket/cast/row");
  for (auto& column : chapter.chara_column) {
    // An empty column gets no icon, so the row may hold fewer icons than the chapter has columns.
    if (column.empty()) continue;
    auto icon = platform::Node::copy(cast->find("one"), cast)->component<ChapterSelect::ChapterMemberIcon>();
    icon->node().setActive(true);
    icon->SetIdolIcon(column.front());
  }
  auto go = row->find("go");
  // Without a listener the ticket is for information only, and its button is hidden.
  go->setActive(static_cast<bool>(chosen));
  // The id and the callback are copied into the handler, because both parameters are references
  // and the click comes long after this call.
  go->component<platform::Button>()->onClick().add({this, [this, chosen, id = chapter.id] {
                                                      Sound::PlayOk();
                                                      // Told before the window closes, so that whatever
                                                      // runs on closing already knows the choice.
                                                      chosen(id);
                                                      CloseWindow();
                                                    }});
  // Shown last, once everything in it is filled.
  row->setActive(true);
}

}  // namespace Vexa::Scenes::Training::ChapterResult
