/*
 * Runs the page that shows how the chapter's idols have grown. Init makes the idol icons and the
 * tabs; SetParameter and SetSkill then file the gains by idol and make rows, which are refilled
 * for whichever idol is looked at. Choosing an idol or a tab changes activeIdolIdx or activeTab
 * and lets CallActiveTabInit fill the page from them. The same filed gains feed the arrows on the
 * icons and the windows that announce highest levels and new ranks. IdolView shows the chosen idol
 * in a mood that fits the clear rank.
 */
#include "game/training/result/idol_panel.h"

#include <numeric>

#include "framework/sound/voice_player.h"
#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/chara_data.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "game/training/result/ratio.h"
#include "game/training/result/result_dialog.h"
#include "game/training/result/result_scene.h"

KNOWN(Vexa::Scenes::Training::ChapterResult::IdolView)
KNOWN(Vexa::Scenes::Training::ChapterResult::ParameterSkillView)

namespace Vexa::Scenes::Training::ChapterResult {

using platform::Callback;
using platform::Ref;
using Icon = Vexa::Common::UI::IdolIconItem;
using QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;
using Voices = QRVFW::CRI::Sound::Voice::Player;

namespace {

constexpr const char* cueSheet = "VOICEMG_a2";

}  // namespace

void IdolView::SetIdol(int idol) {
  auto chara = CharaData::getByCharaId(idol);
  // An unknown idol changes nothing, so the one shown before stays.
  if (!chara || !chara->base_data) return;
  herself->show(chara->base_data->alias);
  auto& living = herself->living();
  // The mood is set after show, as it belongs to the figure just put there. Ranks between the two
  // limits keep the figure's own expression.
  if (clearRank_ <= kFailed) living->setExpression("sadness");
  if (clearRank_ == kBest) living->setExpression("wink"), living->move("wave");
  if (commentObj) commentObj->setActive(false);
}

// Added here and removed in destroy under the same name, so the two must stay a pair.
void ParameterSkillView::start() { Voices::AddCueSheet(cueSheet, true); }
void ParameterSkillView::destroy() { Voices::RemoveCueSheet(cueSheet); }

void ParameterSkillView::update() {
  // The callback is emptied before it runs, so it runs once although update comes every frame.
  if (paramEndActProc && isAllParamUpEnd()) std::exchange(paramEndActProc, nullptr)();
}

// ---------------------------------------------------------------- filling it

void ParameterSkillView::Init(const std::vector<int>& idols, int mvp) {
  chapterCharaList = idols;
  // Must be known before SetIdolScroll, which puts the frame on this idol's icon.
  mvpIdolId = mvp;
  activeTab = PARAMETER;
  SetIdolScroll();
  // The order counts: tabParamObject is filled by addTab and read below with SKILL as its index.
  addTab(PARAMETER, "能力値");
  addTab(SKILL, "スキル");
  auto place = tabParamObject[SKILL]->find("anim_root/null_ui_icon_mark");
  place->setActive(true);
  exclamationObj = Manager::Create(newSkillMark, {.root = place});
  exclamationObj->setActive(false);
}

void ParameterSkillView::SetIdolScroll() {
  for (int id : chapterCharaList) {
    auto base = Context::data().basedata()->GetCharaBase(id);
    auto icon = base ? Manager::Create<Icon>("Prefabs/Scenes/Training/ChapterResult/UI/ui_result_idol_item",
                                             {.root = idolScrollRect->content()})
                     : nullptr;
    if (!icon) continue;
    icon->SetIdolData(base);
    icon->SetActiveDeck(false);
    // The place among the icons made, not among the idols given, as idols without data are passed
    // over. If the second of three is unknown, the third gets index 1, and OnClickChara finds the
    // right icon with it.
    int index = static_cast<int>(charaIconObj.size());
    auto button = icon->component<platform::Button>();
    button->setInteractable(true);
    button->onClick().add({this, [this, index, id] {
                             Sound::Play(Vexa::Sound::SE::SE_00_0001);
                             OnClickChara(index, id);
                           }});
    charaIconObj.push_back(&icon->node());
    idolItemList[id] = icon;
    if (id == mvpIdolId) select(charaIconObj.back());
  }
}

// None takes the frame away.
void ParameterSkillView::select(const NodeRef& icon) {
  for (auto& other : charaIconObj) other->find("frame/chosen")->setActive(other == icon);
}

void ParameterSkillView::addTab(TabType tab, const char* label) {
  auto made = Manager::Create("Prefabs/Scenes/Training/ChapterResult/UI/ui_btn_tab_horizontal_chares",
                              {.root = nullTabHorizonObj});
  auto toggle = made->component<platform::Toggle>();
  toggle->setGroup(nullTabHorizonObj->component<platform::ToggleGroup>());
  // Set silently and before the listener is added, so building the tabs neither fills the page nor
  // plays a sound.
  toggle->setOnSilently(tab == PARAMETER);
  toggle->onValueChanged().add({this, [this, tab](bool on) {
                                  // Within the group a choice also switches the other tab off;
                                  // only the tab that goes on is acted upon.
                                  if (on) OnClickTab(tab);
                                }});
  made->find("anim_root/btn_tab_off/txt_desc")->component<platform::Text>()->setText(label);
  tabParamObject.push_back(made);
  tabToggles.push_back(toggle);
}

void ParameterSkillView::SetParameter(const ::HttpRequest::Records<::HttpRequest::Chara::SvCharaUp>& ups) {
  for (auto& up : ups) {
    if (!up) continue;
    // Adds up the idol's gains over all parameters, leaving out null records: 30, null and 12 give
    // 42.
    int gain = std::accumulate(up->param.begin(), up->param.end(), 0,
                               [](int sum, auto& param) { return param ? sum + param->add_exp : sum; });
    // Idols who gained nothing are not filed at all. SetCharaParam shows them from their current
    // data, and the announcements about parameters and ranks leave them out.
    if (gain <= 0) continue;
    charaParamMap[up->id] = up;
    charaTotalParamVal[up->id] = gain;
    paramUpAnimeList.insert(up->id);
  }
  // The row at position i is for the parameter of type i + 1; SetCharaParam relies on it.
  for (int i = 0; i < IdolParameters::kCount; ++i)
    if (auto row = Manager::Create<CellParamInfoItem>(
            "Prefabs/Scenes/Training/ChapterResult/UI/ui_cell_parameter_info_item",
            {.root = parameterScrollRect->content()}))
      paramUpPool.push_back(row);
  activeIdolIdx = mvpIdolId;
  SetCharaParam(activeIdolIdx);
  // The rows hold the final values by now. They go back to the old ones, so that the result isn't
  // given away before the count.
  if (paramUpAnimeList.contains(activeIdolIdx))
    for (auto& row : paramUpPool) row->ShowBeforeGain();
  SetTitle();
}

void ParameterSkillView::SetSkill(const ::HttpRequest::Records<::HttpRequest::Chara::SvCharaSkillGet>& gets) {
  std::size_t most = 0;
  for (auto& get : gets) {
    // Records without a skill are dropped here, so the users of charaUpSkillMap can read the skill
    // without a test.
    if (!get || !get->skill) continue;
    auto& list = charaUpSkillMap[get->skill->chara_id];
    list.push_back(get);
    most = std::max(most, list.size());
    exclamation.insert(get->skill->chara_id);
  }
  exclamationDisp();
  // As many rows as the luckiest idol needs: with 2, 5 and 1 skills there are five, shared by all
  // idols.
  while (skillInfoPool.size() < most) {
    auto row =
        Manager::Create<CellSkillInfoItem>("Prefabs/Scenes/Training/ChapterResult/UI/ui_cell_skill_info_item",
                                           {.root = skillScrollRect->content()});
    if (!row) return;
    skillInfoPool.push_back(row);
  }
}

void ParameterSkillView::setArrows() {
  auto best = charaTotalParamVal.find(mvpIdolId);
  // The arrows compare each idol with the MVP, so without a gain of hers there is nothing to
  // measure by and none is set.
  if (best == charaTotalParamVal.end()) return;
  for (auto& [id, gain] : charaTotalParamVal) {
    float share = Ratio(gain, best->second);
    // The limits belong to the larger arrow: a share of 0.6 gets the middle one and 0.8 the large
    // one. An idol who gained more than the MVP gets the large one too.
    const char* arrow = share < 0.6f   ? "ui_icon_chapter_result_arrow_s"
                        : share < 0.8f ? "ui_icon_chapter_result_arrow_m"
                                       : "ui_icon_chapter_result_arrow_l";
    if (auto icon = idolItemList.find(id); icon != idolItemList.end())
      icon->second->setArrowImage(sprManager->GetSprite(arrow));
  }
}

// ---------------------------------------------------------------- what it shows of an idol

void ParameterSkillView::SetCharaParam(int idol) {
  parameterScrollRect->node().setActive(true);
  skillScrollRect->node().setActive(false);
  noSkillGetObj->setActive(false);
  auto* up = charaParamMap.find(idol);
  auto chara = CharaData::getByCharaId(idol);
  for (int i = 0; i < static_cast<int>(paramUpPool.size()); ++i) {
    // A gain comes first, then the idol's current value; a row with neither is hidden.
    CellParamInfoItem::Up gained;
    if (up)
      for (auto& param : (**up).param)
        if (param && param->param && param->type == i + 1) gained = param;
    CellParamInfoItem::Param now;
    if (chara && chara->param.contains(i + 1)) now = chara->param.at(i + 1);
    auto& row = *paramUpPool[i];
    row.node().setActive(gained || now);
    if (gained)
      row.SetParam(gained);
    else if (now)
      row.SetParam(now);
  }
}

void ParameterSkillView::SetCharaSkill() {
  parameterScrollRect->node().setActive(false);
  skillScrollRect->node().setActive(true);
  noSkillGetObj->setActive(true);
  // The idol before may have filled more rows than this one will.
  for (auto& row : skillInfoPool) row->node().setActive(false);
  auto* gets = charaUpSkillMap.find(activeIdolIdx);
  // Leaves the notice that there are no new skills, which was switched on above.
  if (!gets) return;
  noSkillGetObj->setActive(false);
  // The pool can be shorter than the list if a row couldn't be made, hence the smaller size.
  for (std::size_t i = 0; i < std::min(gets->size(), skillInfoPool.size()); ++i) {
    skillInfoPool[i]->node().setActive(true);
    skillInfoPool[i]->Set((*gets)[i]);
  }
  // Once seen, this idol's skills no longer count as new, and the mark is worked out again.
  exclamation.erase(activeIdolIdx);
  exclamationDisp();
}

void ParameterSkillView::SetTitle() {
  auto chara = CharaData::getByCharaId(activeIdolIdx);
  if (!chara || !chara->base_data) return;
  DispIdolName(chara->base_data->name);
  SetIdolRankIcon(chara->data ? chara->data->rank : 0);
  platform::Color colour;
  // The first letter of the alias picks the colour; if no colour is known by that name, the title
  // keeps the one it has.
  if (titleBack && fromText(colour, "unit_" + chara->base_data->alias.substr(0, 1)))
    titleBack->setColor(colour);
}

void ParameterSkillView::DispIdolName(const std::string& name) {
  titleText->setText(name + "　育成リザルト");
}

void ParameterSkillView::SetIdolRankIcon(int rank) {
  // Rank 1 is the first picture. Rank 0, which SetTitle passes for an idol without data, leaves
  // the picture as it was.
  if (rank >= 1 && rank <= static_cast<int>(idolRankIcons.size()))
    idolRankImage->setSprite(idolRankIcons[static_cast<std::size_t>(rank - 1)]);
}

// ---------------------------------------------------------------- the count

void ParameterSkillView::StartParamUpAnime(Callback<> done) {
  StartParamUpAnime(activeIdolIdx);
  paramEndActProc = std::move(done);
}

void ParameterSkillView::StartParamUpAnime(int idol) {
  // The idol is struck off the list as her count starts, so it can't be started a second time.
  if (!charaParamMap.contains(idol) || !paramUpAnimeList.erase(idol)) return;
  for (auto& row : paramUpPool) row->StartExpAnime();
}

void ParameterSkillView::SkipParamUpAnime() {
  // Only the first call has an effect. It empties the list for all idols, and as a start needs an
  // entry there, no further count can begin.
  if (std::exchange(isSkip, true) || std::exchange(paramUpAnimeList, {}).empty()) return;
  for (auto& row : paramUpPool) row->SkipExpAnime();
}

bool ParameterSkillView::isAllParamUpEnd() const {
  return !paramUpAnimeList.contains(activeIdolIdx) ||
         std::ranges::all_of(paramUpPool, [](auto& row) { return row->ParamUpEnd(); });
}

// Puts the rows into the plain form, with the present values and no gain beside them.
void ParameterSkillView::cancelParamUpAnim(int idol) {
  auto chara = CharaData::getByCharaId(idol);
  for (int i = 0; i < static_cast<int>(paramUpPool.size()); ++i) {
    paramUpPool[i]->StopExpAnime();
    if (chara && chara->param.contains(i + 1)) paramUpPool[i]->SetParam(chara->param.at(i + 1));
  }
}

// ---------------------------------------------------------------- what the player chooses

void ParameterSkillView::OnClickChara(int index, int idol) {
  // Choosing the same idol again would only repeat her voice and refill the page.
  if (idol == activeIdolIdx) return;
  select(charaIconObj.at(static_cast<std::size_t>(index)));
  // Must come before the title and the tab are filled, as both read it.
  activeIdolIdx = idol;
  SetTitle();
  CallActiveTabInit();
  PlayIdolVoice(idol, clear_rank);
  exclamationDisp();
  // The figure is changed in a callback, which leaves the moment to the result view.
  if (chapterResultView) chapterResultView->ChangeIdol({this, [this, idol] { idolView->SetIdol(idol); }});
}

void ParameterSkillView::PlayIdolVoice(int idol, int rank) { Scene::PlayClearVoice(idol, rank); }

void ParameterSkillView::OnClickTab(TabType tab) {
  activeTab = tab;
  CallActiveTabInit();
  Sound::Play(Vexa::Sound::SE::SE_00_0001);
}

void ParameterSkillView::CallActiveTabInit() {
  if (activeTab == SKILL) return SetCharaSkill();
  // The rows are filled first, as the skip works on the gain that each row holds.
  SetCharaParam(activeIdolIdx);
  SkipParamUpAnime();
}

// ---------------------------------------------------------------- announcements

void ParameterSkillView::announce(const char* title, Announcements left, Callback<> done) {
  // Opens one window and passes the rest of the list to its callback, which comes back here. Three
  // entries thus give three windows in turn, and the call with the empty list runs done.
  if (left.empty()) return done();
  // The entry has to be taken off before the window is made, because the list is moved into the
  // window's callback.
  auto fill = std::move(left.front());
  left.pop_front();
  auto window = RankUpDialogView::Create(
      title, {this, [this, title, left = std::move(left), done] { announce(title, left, done); }});
  if (!window) return;
  fill(*window);
  window->OpenWindow();
}

// Lists parameters that reached their highest level in this chapter: 8 to 10 of 10 is announced,
// while one that already stood at 10 is not.
void ParameterSkillView::OpenParamMaxWindow(Callback<> done) {
  Announcements list;
  for (auto& [id, up] : charaParamMap)
    for (auto& param : up->param)
      if (param && param->param && param->old_lv < param->param->lv &&
          param->param->lv == param->param->max_lv)
        list.push_back([id = id, param](RankUpDialogView& window) { window.Set(id, *param); });
  // Each entry holds its own record, so the waiting windows don't depend on this loop's variables.
  announce("能力値", std::move(list), std::move(done));
}

// Follows the same rule as the parameters, but a skill learned at its highest level counts too,
// since its old level is lower.
void ParameterSkillView::OpenSkillMaxWindow(Callback<> done) {
  Announcements list;
  for (auto& [id, gets] : charaUpSkillMap)
    for (auto& get : gets)
      if (get->old_lv < get->skill->lv && get->skill->lv == get->skill->max_lv)
        list.push_back([get](RankUpDialogView& window) { window.Set(*get); });
  announce("アイドルスキル", std::move(list), std::move(done));
}

void ParameterSkillView::OpenRankUpWindow(Callback<> done) {
  Announcements list;
  for (auto& [id, up] : charaParamMap)
    if (up->old_rank < up->rank)
      list.push_back([up](RankUpDialogView& window) {
        window.Set(*up);
        // Played when this idol's window is filled, not when the list is made; otherwise all the
        // voices would start together.
        Scene::PlayRankUp(up->id);
      });
  announce("RANK", std::move(list), std::move(done));
}

}  // namespace Vexa::Scenes::Training::ChapterResult
