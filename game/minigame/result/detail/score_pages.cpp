/*
 * Creates the idols' cells, fills them with scores, and adds up the parts of a play for the totals
 * page. A derived page supplies its parts and the path of its cells; OnOpen calls initialize once,
 * which sets up the tabs and cells and then shows the sum of everything. From then on a tap on a
 * tab leads to ChangeTab, which adds the parts up anew and passes the sums to showPart, the same
 * function that the pages of a single part use. Cells and the lists in a ScoredPart are matched by
 * the idol's index.
 */
#include "game/minigame/result/detail/score_pages.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/idol_parameters.h"
#include "game/minigame/common/mg_context.h"
#include "game/ui/parts/amount.h"
#include "platform/ui/controls/toggle.h"

namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow {

using platform::Image;
using platform::Node;
using platform::Ref;
using platform::Text;

namespace {

// Tab 0 is the sum of everything, tabs 1 to 3 are the main parameters and tab 4 is the further
// one. Tab n stands for UseParamList[n - 1].
constexpr int kAll = 0, kPlus = 4;

template <class T>
T at(const std::vector<T>& list, std::size_t index) {
  return index < list.size() ? list[index] : T();
}

}  // namespace

// The shorter of idols and places sets the number of cells. They are in the idols' order, which
// showPart relies on.
Cells makeCells(const char* path, const std::vector<Ref<Node>>& places) {
  Cells cells;
  std::size_t idols = MGContext::data().GetCharIdList().size();
  for (std::size_t i = 0; i < idols && i < places.size(); ++i)
    if (auto cell = QRVFW::uGUI::Manager::Create<ContentsCell>(
            path, {.root = places[i], .layer = QRVFW::uGUI::Layer::System}))
      cells.push_back(cell);
  return cells;
}

// The score shown includes the sub score. Lists that are too short read as 0, and ContentsCell
// hides a skill of 0 but still shows a passion of 0.
void showPart(const ScoredPart& part, const Cells& cells) {
  auto idols = MGContext::data().GetCharIdList();
  for (std::size_t i = 0; i < cells.size(); ++i)
    cells[i]->OnSetUp(idols[i], at(part.fill, i), nullptr, at(part.score, i) + at(part.sub, i),
                      at(part.passion, i), at(part.skill, i));
}

// Looks for the fourth parameter among the first three; a search that ends at the fourth has found
// nothing. 1, 2, 3, 4 has the tab, while 1, 2, 3, 2 or a list of three has not.
bool TotalsPage::hasPlusTab() {
  auto& used = MGContext::data().UseParamList;
  return static_cast<int>(used.size()) >= kPlus &&
         std::find(used.begin(), used.begin() + kPlus - 1, used[kPlus - 1]) == used.begin() + kPlus - 1;
}

void TotalsPage::initialize() {
  auto& used = MGContext::data().UseParamList;
  for (int tab = 0; tab < static_cast<int>(tabObjAry.size()); ++tab) {
    bool isUsed = tab <= static_cast<int>(used.size()) && (tab != kPlus || hasPlusTab());
    tabObjAry[tab]->setActive(isUsed);
    if (!isUsed) continue;
    auto toggle = tabObjAry[tab]->componentBelow<platform::Toggle>(true);
    // The state is set before the listener is added, so setting up the tabs plays no sound;
    // ChangeTab at the end does the first filling.
    toggle->setOnSilently(tab == kAll);
    toggle->onValueChanged().add({this, [this, tab](bool on) {
                                    // The tab that is being left reports a change too, and must
                                    // not fill the page.
                                    if (!on) return;
                                    Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0001);
                                    ChangeTab(tab);
                                  }});
    if (tab > kAll)
      tabObjAry[tab]
          ->find("anim_root/null_ui_icon_mark/role")
          ->component<Image>()
          ->setSprite(view->parameterIcon(used[tab - 1]));
  }
  std::vector<Ref<Node>> places(contentsBase->children().begin(), contentsBase->children().end());
  contentsList = makeCells(cellPath(), places);
  ChangeTab(kAll);
}

void TotalsPage::OnOpen(int, bool) {
  node().setActive(true);
  contentsBase->setActive(true);
  showBackground(true);
  if (!std::exchange(isInitialized, true)) initialize();
}

void TotalsPage::ChangeTab(int tab) {
  auto& used = MGContext::data().UseParamList;
  int parameter = tab > kAll ? at(used, tab - 1) : 0, total = 0;
  ScoredPart sum;
  std::size_t idols = contentsList.size();
  sum.score.assign(idols, 0);
  // A passion of -1 and a skill of 0 are the values that ContentsCell hides, so the tabs of single
  // parameters show neither.
  sum.passion.assign(idols, tab == kAll ? 0 : -1);
  sum.skill.assign(idols, 0);
  // Take a part of total 100 where one idol has score 60, sub 15, passion 20 and skill 5. The sum
  // of everything shows 100. Its main tab shows 60 if there is a further tab, which then shows the
  // 15; otherwise the main tab shows 75.
  for (auto& part : parts()) {
    if (tab > kAll && tab < kPlus && part.parameter != parameter) continue;
    if (tab < kPlus) total += part.total;
    for (std::size_t i = 0; i < idols; ++i) {
      int sub = at(part.sub, i);
      // The further tab gathers the sub scores of all parts, whatever their main parameter, so the
      // filter above lets each part through for it.
      if (tab == kPlus) {
        total += sub;
        sum.score[i] += sub;
        continue;
      }
      sum.score[i] += at(part.score, i);
      if (tab != kAll && hasPlusTab())
        total -= sub;
      else
        sum.score[i] += sub;
      if (tab == kAll) {
        sum.passion[i] += at(part.passion, i);
        sum.skill[i] += at(part.skill, i);
      } else {
        total -= at(part.passion, i) + at(part.skill, i);
      }
    }
  }
  auto icon = titleObj->find("role_icon");
  icon->setActive(tab > kAll);
  icon->component<Image>()->setSprite(view->parameterIcon(parameter));
  titleObj->find("text")->component<Text>()->setText(tab > kAll ? IdolParameters::name(parameter) : "ALL");
  titleObj->find("ScoreBG/Score")->component<Text>()->setText(amount(total));
  showPart(sum, contentsList);
}

}  // namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow
