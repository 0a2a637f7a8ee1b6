/*
 * Fills the pages of a live show's details from the results that MGContext keeps of the play.
 * scoredParts brings the parts of the song into the common form of score_pages, for the totals as
 * well as for the page of one part. The page of a part is refilled at each opening and also shows
 * the request made there, or hides that area if there was none. The special appeal's page is
 * filled once, at its first opening, with showTaps as the last step.
 */
#include "game/minigame/result/detail/live_pages.h"

#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/live/request_lines.h"
#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Live::Info_All)
KNOWN(Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Live::Info_A)
KNOWN(Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Live::Info_B)

namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Live {

using platform::Image;
using platform::RawImage;
using platform::Text;

namespace {

constexpr const char* kCell = "Prefabs/Scenes/MiniGame/MGResult/UI/DeepInfoWindow/contents_live";

// The parameter asked for and the part share an index, which is parts.size() before the part is
// added. If mParamList is shorter than the list of actions, the remaining parts get parameter 0.
std::vector<ScoredPart> scoredParts() {
  auto& play = MGContext::data();
  auto& asked = play.liveTimingData.mParamList;
  std::vector<ScoredPart> parts;
  for (auto& part : play.LiveDeepResultData.supportActionList)
    parts.push_back({.parameter = parts.size() < asked.size() ? asked[parts.size()] : 0,
                     .total = part.getTotalScore,
                     .score = part.getScoreList,
                     .sub = part.subParamScoreList,
                     .passion = part.passionScoreList,
                     .skill = part.skillScoreList,
                     .fill = part.passionAmountLIst});
  return parts;
}

// With at most one digit behind the point, and none that is zero.
std::string oneDigit(float value, bool showsZero) {
  // Rounding is done once, on tenths, so both halves of the text agree: 12.34 gives 123 tenths and
  // "12.3", and 11.96 gives 120 and "12". `showsZero` decides about a whole part of 0: 0.5 becomes
  // "0.5" with it and ".5" without.
  int tenths = static_cast<int>(std::lround(value * 10));
  std::string whole = tenths / 10 || showsZero ? std::to_string(tenths / 10) : "";
  return tenths % 10 ? whole + "." + std::to_string(tenths % 10) : whole;
}

}  // namespace

std::vector<ScoredPart> Info_All::parts() const { return scoredParts(); }
const char* Info_All::cellPath() const { return kCell; }

// ---------------------------------------------------------------- a part of the song

void Info_A::OnOpen(int part, bool) {
  node().setActive(true);
  contentsBase->setActive(true);
  showBackground(false);
  if (contentsList.empty()) contentsList = makeCells(kCell, contentsRootAry);
  auto parts = scoredParts();
  // Parts are numbered from 0 here, whereas the drama's page of a cut subtracts 1. A number out of
  // range leaves the former texts and cells in place.
  if (part < 0 || part >= static_cast<int>(parts.size())) return;
  showRequest(part);
  totalScoreText->setText(amount(parts[part].total));
  showPart(parts[part], contentsList);
}

void Info_A::OnClose() {
  node().setActive(false);
  contentsBase->setActive(false);
}

// `part` must be a valid index of supportActionList; OnOpen has checked it against scoredParts,
// which has one entry for each action.
void Info_A::showRequest(int part) {
  auto& request = MGContext::data().LiveDeepResultData.supportActionList[part];
  // A charId of 0 means that the part has no request to show. The objects have to be hidden then,
  // because the page may still hold the request of a part opened before.
  bool isAnswered = request.charId > 0;
  for (int reaction = 0; reaction < static_cast<int>(supportResult.size()); ++reaction)
    supportResult[reaction]->setActive(isAnswered && reaction == request.reactionType);
  for (auto& object : {charIconBase, charChatBase, supportIconBase}) object->setActive(isAnswered);
  if (!isAnswered) return;
  showIdol(charIconBase->find("CharIcon_MG/CharIcon/Btn/Char")->component<RawImage>(), request.charId);
  // Idols are numbered from 1 but their lines are looked up from 0, so idol 1 asks for the lines
  // of index 0.
  charChatBase->find("txt")->component<Text>()->setText(
      MG00::Requests::line(request.charId - 1, request.msgId));
  // An item without a picture in the list clears the icon, so that the one of an earlier part
  // doesn't stay.
  bool isKnown = request.actionId >= 0 && request.actionId < static_cast<int>(supportIconSprite.size());
  supportIconBase->find("icon")->component<Image>()->setSprite(isKnown ? supportIconSprite[request.actionId]
                                                                       : nullptr);
}

// ---------------------------------------------------------------- the special appeal

void Info_B::OnOpen(int, bool) {
  node().setActive(true);
  showBackground(false);
  if (!std::exchange(isInitialized, true)) initialize();
}

void Info_B::initialize() {
  constexpr int kFailed = 3, kBestRarity = 2;
  auto& play = MGContext::data();
  auto& appeal = play.LiveDeepResultData.specialAppealData;
  auto& used = play.GetUseSpAppeal();
  auto skill = used ? Context::data().basedata()->GetLinkSkillBase(used->id) : nullptr;
  // The titles run from the best rarity down, the reverse of the drama's climax: rarity 2 shows
  // title 0, rarity 0 shows title 2, and a failure shows title 3. A success without a known skill
  // counts as rarity 0.
  int rarity = skill ? skill->rarity : 0, title = appeal.isSuccess ? kBestRarity - rarity : kFailed;
  for (int i = 0; i < static_cast<int>(pageTitleAry.size()); ++i) pageTitleAry[i]->setActive(i == title);
  spAppealName->setActive(appeal.isSuccess && rarity > 0);
  if (skill)
    spAppealName->find("txt_appeal")
        ->component<Text>()
        ->setText(skill->name + " Lv" + std::to_string(used->lv));

  auto idols = play.GetCharIdList();
  for (int i = 0; i < static_cast<int>(charIconAry.size()); ++i) {
    int idol = i < static_cast<int>(idols.size()) ? idols[i] : 0;
    // Only idols who take part in the skill are shown, and only after a success. The test for
    // `idol > 0` keeps a place without an idol, which reads as 0, from matching a chara field that
    // is 0.
    bool isIn = appeal.isSuccess && skill && idol > 0 &&
                (idol == skill->chara1 || idol == skill->chara2 || idol == skill->chara3 ||
                 idol == skill->chara4 || idol == skill->chara5);
    charIconAry[i]->setActive(isIn);
    if (isIn) showIdol(charIconAry[i]->find("Char")->component<RawImage>(), idol);
  }
  scoreText->setText(amount(appeal.score));
  passionGauge->setActive(true);
  passionGauge->find("hart_gauge")->component<Image>()->setFillAmount(appeal.passionGaugeAmount);
  // The amount is a fraction for the gauge and a percentage for the text: 0.456 fills the gauge to
  // that point and is written as 45.6%.
  passionValue->setText(oneDigit(appeal.passionGaugeAmount * 100, false) + "%");
  showTaps();
}

void Info_B::showTaps() {
  auto& appeal = MGContext::data().LiveDeepResultData.specialAppealData;
  // The shorter of the two lists sets the end. addPassionList is read by the same index, so it
  // needs an entry for each row filled here.
  for (std::size_t i = 0; i < resultDataObj.size() && i < appeal.tapResult.size(); ++i) {
    auto& row = *resultDataObj[i];
    row.find("txt_count")->component<Text>()->setText(std::to_string(appeal.tapResult[i]) + "回");
    row.find("txt_add")->component<Text>()->setText(oneDigit(appeal.addPassionList[i], true));
    // The plus, the percent sign and the number go together: a rating that added nothing shows its
    // count alone.
    for (const char* part : {"txt_plus", "txt_per", "txt_add"})
      row.find(part)->setActive(appeal.addPassionList[i] != 0);
  }
}

}  // namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow::Live
