/*
 * Fills the pages of a drama's details from the results that MGContext keeps of the play.
 * scoredParts turns the stored cuts into the common form of score_pages, and both the totals and
 * the page of a single cut read from it. The totals page just hands over that list and the path of
 * its cells, and TotalsPage does the adding. The cut page and the waiting room create their cells
 * or rows at the first opening and refill them at later ones, while the climax is filled once and
 * then only shown again.
 */
#include "game/minigame/result/detail/drama_pages.h"

#include "game/common/common_load.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "game/minigame/common/mg_context.h"
#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Drama::Info_All)
KNOWN(Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Drama::Info_A)
KNOWN(Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Drama::Info_B)
KNOWN(Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Drama::Info_C)
KNOWN(Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Drama::ContentsWaitingroom)

namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Drama {

using platform::Image;
using platform::RawImage;
using platform::Ref;
using platform::Text;

namespace {

constexpr const char* kCell = "Prefabs/Scenes/MiniGame/MGResult/UI/DeepInfoWindow/contents_drama";

// One part for each cut, in the order of photoList, so an index into one list fits the other.
// parts.size() is the index of the cut at hand, since it is read before the part is added: with
// two parts done, the third cut takes program_param_list[2]. Without the game's record, or past
// the end of its list, the parameter stored with the cut is used.
std::vector<ScoredPart> scoredParts() {
  auto& play = MGContext::data();
  auto game = Context::data().basedata()->GetMinigameBase(play.GetGameId());
  std::vector<ScoredPart> parts;
  for (auto& cut : play.DramaDeepResultData.photoList) {
    bool isKnown = game && parts.size() < game->program_param_list.size();
    parts.push_back({.parameter = isKnown ? game->program_param_list[parts.size()] : cut.param,
                     .total = cut.totalScore,
                     .score = cut.score,
                     .sub = cut.subScore,
                     .passion = cut.passionScore,
                     .skill = cut.skillScore,
                     .fill = cut.passionAmount});
  }
  return parts;
}

// The image is switched on only after its picture is set, so one that starts switched off doesn't
// appear empty while the picture loads.
void loadIcon(const Ref<RawImage>& image, const std::string& name) {
  auto show = [image](const std::shared_ptr<platform::Texture>& picture) {
    image->setTexture(picture);
    image->setEnabled(true);
  };
  MGCommonLoad<platform::Texture>(name, {}, {image.get(), show});
}

// An index outside the list gives the type's default, 0 for numbers, so a short list reads as
// "nothing" for the idols it lacks.
template <class T>
T at(const std::vector<T>& list, int index) {
  return index >= 0 && index < static_cast<int>(list.size()) ? list[index] : T();
}

}  // namespace

std::vector<ScoredPart> Info_All::parts() const { return scoredParts(); }
const char* Info_All::cellPath() const { return kCell; }

// ---------------------------------------------------------------- a cut

void Info_A::OnOpen(int button, bool) {
  node().setActive(true);
  contentsBase->setActive(true);
  showBackground(false);
  // An empty list is the sign that no cells exist yet. Later openings reuse the cells; if none
  // could be made, the next opening tries again.
  if (contentsList.empty()) contentsList = makeCells(kCell, contentsRootAry);
  auto& cuts = MGContext::data().DramaDeepResultData.photoList;
  // Cuts are numbered from 1 by the caller: button 1 shows cut 0. A number that fits no cut leaves
  // the page open with its texts and cells unchanged.
  int cut = button - 1;
  if (cut < 0 || cut >= static_cast<int>(cuts.size())) return;
  titleBasObj->find("text_title")->component<Text>()->setText(IdolParameters::name(cuts[cut].param));
  totalScoreText->setText(amount(cuts[cut].totalScore));
  showPart(scoredParts()[cut], contentsList);
}

void Info_A::OnClose() {
  node().setActive(false);
  contentsBase->setActive(false);
}

// ---------------------------------------------------------------- the waiting room

void Info_B::OnOpen(int, bool) {
  node().setActive(true);
  if (list) list->setActive(true);
  contentRoot->setActive(true);
  showBackground(false);
  auto& history = MGContext::data().DramaDeepResultData.supportActList;
  // The flag in the loop's condition lets rows be created at the first opening only, so their
  // number stays that of the history at that time.
  for (std::size_t i = 0; !isInitialized && i < history.size(); ++i)
    if (auto row = QRVFW::uGUI::Manager::Create<ContentsWaitingroom>(
            "Prefabs/Scenes/MiniGame/MGResult/UI/DeepInfoWindow/contents_waitingroom",
            {.root = contentRoot, .layer = QRVFW::uGUI::Layer::System}))
      contentsList.push_back(row);
  isInitialized = true;
  // Rows are refilled at each opening, row i from moment i. OnSetUp reads the history with at(),
  // which throws when out of range, so the history must not become shorter than the list of rows.
  for (int i = 0; i < static_cast<int>(contentsList.size()); ++i) contentsList[i]->OnSetUp(i);
}

void Info_B::OnClose() {
  node().setActive(false);
  contentRoot->setActive(false);
}

void ContentsWaitingroom::OnSetUp(int index) {
  constexpr int kPresent = 8;
  auto& action = MGContext::data().DramaDeepResultData.supportActList.at(index);
  // Moment 0 is the state before the first support, so it has neither icon nor text; moment 2 is
  // titled as the second support.
  titleText->setText(index == 0 ? "初期状態" : "サポート" + std::to_string(index) + "回目");
  supportActionText->node().setActive(index > 0);
  supportActionIcon->node().setActive(index > 0);
  if (index > 0) {
    // An action without an id takes the icon of kPresent, so 0 leads to the name ending in 08. The
    // 0 before the number is fixed, which suits ids of one digit.
    loadIcon(supportActionIcon, "img_mg_icon_item_act_0" +
                                    std::to_string(action.actionId ? action.actionId : kPresent) + ".png");
    supportActionText->setText(action.actionText);
  }
  int idols = static_cast<int>(MGContext::data().GetCharIdList().size());
  // Places beyond the number of idols are hidden and not filled, so showIdolState can read the
  // idol list by slot without a check of its own.
  for (int slot = 0; slot < static_cast<int>(charIconAry.size()); ++slot) {
    charIconAry[slot]->setActive(slot < idols);
    if (slot < idols) showIdolState(slot, index);
  }
}

void ContentsWaitingroom::showIdolState(int slot, int index) {
  constexpr int kFever = 8;
  auto& play = MGContext::data();
  auto& action = play.DramaDeepResultData.supportActList.at(index);
  auto& place = *charIconAry[slot];
  int ailment = at(action.status, slot);
  auto icon = place.find("icon");
  icon->setActive(ailment > 0);
  // The pictures' numbers skip 08: condition 7 loads 07, but 8 loads 09. With 0, or no entry for
  // this slot, the icon stays hidden and nothing is loaded.
  if (ailment > 0)
    loadIcon(
        icon->component<RawImage>(),
        "img_mg_icon_act_condition_0" + std::to_string(ailment >= kFever ? ailment + 1 : ailment) + ".png");
  showIdol(place.find("CharIcon_MG/CharIcon/Btn/Char")->component<RawImage>(), play.GetCharIdList()[slot]);
  place.find("CharIcon_MG/CharIcon/Btn/gauge")
      ->component<Image>()
      ->setFillAmount(at(action.passionAry, slot));
  // The value picks one of the three marks: 2 shows just "up2", and 0 or anything above 3 shows
  // none. The first moment has no support before it, so its marks stay off.
  int up = index > 0 ? at(action.upValue, slot) : 0;
  for (int mark = 1; mark <= 3; ++mark) place.find("up" + std::to_string(mark))->setActive(up == mark);
}

// ---------------------------------------------------------------- the climax

void Info_C::OnOpen(int, bool) {
  node().setActive(true);
  showBackground(false);
  // exchange returns the old flag and sets it in one step, so initialize runs at the first opening
  // only. Results that change later wouldn't appear here.
  if (!std::exchange(isInitialized, true)) initialize();
}

void Info_C::initialize() {
  auto& play = MGContext::data();
  auto& climax = play.DramaDeepResultData.specialAp;
  auto& used = play.GetUseSpAppeal();
  // A skill can be found only if an appeal was used, so a skill that isn't null also means that
  // `used` can be read for the level below.
  auto skill = used ? Context::data().basedata()->GetLinkSkillBase(used->id) : nullptr;
  // Title 0 is for failure, and a success of rarity 2 shows title 3. A success without a known
  // skill counts as rarity 0 and shows title 1.
  int rarity = skill ? skill->rarity : 0, title = climax.isSuccess ? rarity + 1 : 0;
  for (int i = 0; i < static_cast<int>(titleObjAry.size()); ++i) titleObjAry[i]->setActive(i == title);
  spAppealName->setActive(climax.isSuccess && rarity > 0);
  if (skill)
    spAppealName->find("txt_appeal")
        ->component<Text>()
        ->setText(skill->name + " Lv" + std::to_string(used->lv));
  totalScore->setText(amount(climax.score));
  auto idols = play.GetCharIdList();
  for (int i = 0; i < static_cast<int>(passionGaugeAry.size()); ++i) {
    auto& gauge = *passionGaugeAry[i];
    // Gauges beyond the idols are hidden and skipped, which keeps idols[i] below within its list.
    gauge.setActive(i < static_cast<int>(idols.size()));
    if (!gauge.active()) continue;
    float passion = at(climax.passion, i);
    // The cast cuts the fraction off, so 0.457 is written as 45%, while the gauge itself is filled
    // with the exact value.
    gauge.find("txt")->component<Text>()->setText(std::to_string(static_cast<int>(passion * 100)) + "%");
    // Each place holds two gauges, one for either outcome. Just the one that fits is shown, so
    // only that one needs its heart filled.
    auto good = gauge.find("PassionGauge"), failed = gauge.find("PassionGauge_faild");
    good->setActive(climax.isSuccess);
    failed->setActive(!climax.isSuccess);
    (climax.isSuccess ? good : failed)->find("hart_gauge")->component<Image>()->setFillAmount(passion);
    showIdol(gauge.find("CharIcon/CharIcon_MG/CharIcon/Btn/Char")->component<RawImage>(), idols[i]);
  }
  yellCntText->setText("投げたエール：" + std::to_string(climax.yellCnt) + "個");
}

}  // namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Drama
