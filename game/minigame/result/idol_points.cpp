/*
 * Fills and drives a row of point displays, one for each idol, and switches numbered frames on and
 * off. IdolPointBase hands its calls on to its IdolPoint entries by position, so element i of a
 * list belongs to entry i. Where list and row differ in length, the surplus on either side is left
 * alone.
 */
#include "game/minigame/result/idol_points.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::ResultCharaFrame)
KNOWN(Vexa::Scenes::MiniGame::MGResult::ResultCharaFrameList)
KNOWN(Vexa::Scenes::MiniGame::MGResult::IdolPoint)
KNOWN(Vexa::Scenes::MiniGame::MGResult::IdolPointBase)

namespace Vexa::Scenes::MiniGame::MGResult {

namespace {

constexpr std::size_t kDigits = 8;

}  // namespace

void ResultCharaFrameList::OnUnActive_All() {
  for (auto& frame : charFrameList) frame->node().setActive(false);
}

// Gives an empty reference for an index outside the list, which SetActive() tests before it
// touches anything.
ResultCharaFrameList::Node ResultCharaFrameList::GetCharFrame(int index) const {
  return index >= 0 && index < static_cast<int>(charFrameList.size()) ? Node(&charFrameList[index]->node())
                                                                      : Node();
}

void ResultCharaFrameList::SetActive(int index, bool active) {
  if (auto frame = GetCharFrame(index)) frame->setActive(active);
}

void IdolPoint::Init(const std::string& idol, int chara) {
  name->setText(idol);
  charId = chara;
  score->setText("");
  newTag->setActive(false);
  mvpTag->setActive(false);
}

void IdolPoint::StartRoll() { scoreRoll->StartRoll(kDigits); }

void IdolPoint::SetScore(int value) {
  std::string number = std::to_string(value);
  // Pads with zeros to eight digits: 1234 becomes 00001234. The min keeps the unsigned subtraction
  // from wrapping when the number is longer; nine digits are shown in full.
  score->setText(std::string(kDigits - std::min(kDigits, number.size()), '0') + number);
}

void IdolPointBase::InitScores(const std::vector<int>& idols) {
  for (std::size_t i = 0; i < charScoreList.size() && i < idols.size(); ++i) {
    // Ids count from 1, so id 2 takes the second name. Other ids get an empty name but are still
    // stored.
    bool isKnown = idols[i] > 0 && idols[i] <= static_cast<int>(debugCharNama.size());
    charScoreList[i]->Init(isKnown ? debugCharNama[idols[i] - 1] : "", idols[i]);
  }
}

void IdolPointBase::StartRoll() {
  for (auto& idol : charScoreList) idol->StartRoll();
}

bool IdolPointBase::IsEnd() const {
  // An empty row counts as ended, since all_of is true for no elements.
  return std::ranges::all_of(charScoreList, [](auto& idol) { return idol->IsEnd(); });
}

void IdolPointBase::OnEndRoll() {
  for (auto& idol : charScoreList) idol->OnEnd();
}

void IdolPointBase::SetScore(const std::vector<int>& values) {
  for (std::size_t i = 0; i < charScoreList.size() && i < values.size(); ++i)
    charScoreList[i]->SetScore(values[i]);
}

void IdolPointBase::SetNew(const std::vector<bool>& isNew) {
  for (std::size_t i = 0; i < charScoreList.size() && i < isNew.size(); ++i)
    charScoreList[i]->SetNew(isNew[i]);
}

void IdolPointBase::SetMvp(const std::vector<bool>& best) {
  constexpr std::size_t kMost = 3;
  // A false flag leaves its tag as it was; hiding it is up to Init().
  for (std::size_t i = 0; i < std::min({charScoreList.size(), best.size(), kMost}); ++i)
    if (best[i]) charScoreList[i]->SetMvp();
}

}  // namespace Vexa::Scenes::MiniGame::MGResult
