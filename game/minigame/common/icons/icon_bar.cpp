/*
 * Builds the row of icons and keeps at most one of them chosen. Initializ() centres the places,
 * puts a copy of the icon on each and points its tap at CharaSelect(), which moves the mark and
 * then tells the game's callback. mSelectChara holds the choice between calls, and taps count only
 * while mIsEnable is set.
 */
#include "game/minigame/common/icons/icon_bar.h"

#include "game/common/sound.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGCharaIconManager)

namespace Vexa::Scenes::MiniGame::Common {

void MGCharaIconManager::Initializ(const platform::Ref<MGCharaManager>& charamanager, int gameno,
                                   platform::Callback<int> act, float pssionmax) {
  mCharaManager = charamanager;
  mSelectAction = std::move(act);
  centre(charamanager->Count());
  // Idols beyond the number of places get no icon.
  for (int i = 0; i < std::min<int>(charamanager->Count(), static_cast<int>(mPoint.size())); ++i) {
    auto icon = platform::Node::copy(mIconPrefab, mPoint[i])->component<MGCharaIcon>();
    icon->SetData(charamanager->Item(i), gameno, {this, [this](int no) { CharaSelect(no); }}, pssionmax);
    charamanager->Item(i)->SetIconData(icon);
    icon->node().setActive(false);
    mMGCharaIconList.push_back(icon);
  }
}

// A smaller unit stands in the row's middle, too.
void MGCharaIconManager::centre(int idols) {
  auto middle = [this](std::size_t count) {
    float first = 0, last = 0;
    for (std::size_t i = 0; i < count; ++i) {
      float x = mPoint[i]->localPosition().x;
      first = i == 0 ? x : std::min(first, x);
      last = i == 0 ? x : std::max(last, x);
    }
    return (first + last) / 2;
  };
  // With places at -200, -100, 0, 100 and 200, three idols have their middle at -100, so every
  // place moves by 100 and they stand at -100, 0 and 100. The places themselves move, so a second
  // call would add to the first.
  float aside = middle(std::min<std::size_t>(idols, mPoint.size())) - middle(mPoint.size());
  for (auto& place : mPoint) place->setLocalPosition(place->localPosition() - platform::Vec3(aside, 0, 0));
}

void MGCharaIconManager::start() {
  for (auto& icon : mMGCharaIconList) icon->node().setActive(false);
}

void MGCharaIconManager::CharaSelect(int no) {
  // The tap reports mStandNo, which serves as index here, so idols must be listed by their place.
  auto icon = Item(no);
  if (!mIsEnable || !icon) return;
  Util::Sound::Player::PlayOk();
  // Resetting comes before Select(), so choosing the same idol again still leaves her marked.
  if (auto before = Item(mSelectChara)) before->BtnReset();
  mSelectChara = no;
  icon->Select();
  mSelectAction(no);
}

void MGCharaIconManager::CharIconOut() {
  for (auto& icon : mMGCharaIconList) icon->OutAnim();
}

void MGCharaIconManager::AllReset() {
  for (auto& icon : mMGCharaIconList) icon->AllReset();
  mSelectChara = -1;
}

void MGCharaIconManager::UnselectReset() {
  AllReset();
  for (auto& icon : mMGCharaIconList) icon->BtnDisable(false);
}

void MGCharaIconManager::AllCautionReset() {
  for (auto& icon : mMGCharaIconList) icon->HideCaution();
  mSelectChara = -1;
}

platform::Ref<platform::Node> MGCharaIconManager::GetEffectPoint(int) const {
  auto icon = Item(mSelectChara);
  return icon ? platform::Ref<platform::Node>(&icon->node()) : nullptr;
}

std::vector<float> MGCharaIconManager::GetPassionAmountList() const {
  std::vector<float> amounts;
  for (auto& icon : mMGCharaIconList) amounts.push_back(icon->mPattionPar());
  return amounts;
}

}  // namespace Vexa::Scenes::MiniGame::Common
