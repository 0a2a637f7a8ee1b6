/*
 * Turns the photos with skills into a row of cards, plays them one by one over the lesson and then
 * counts the lesson's gains up. SetStatus fills view_card_list and gains_ from the given order;
 * CardEntry walks the list by calling itself from each card's end callback. Faces and skill icons
 * come from one pool, made in awake and refilled by RefreshSkillEffectIdol for the card on show.
 * SetStatus has to come before the entries, and before SetIdol, which looks at whether the list is
 * empty.
 */
#include "game/lesson/skill_cutin.h"

#include <algorithm>
#include <cmath>

#include "framework/ui/manager.h"
#include "framework/ui/text_manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/idol_parameters.h"
#include "game/lesson/play_once.h"
#include "game/ui/training/parameter_row.h"
#include "platform/animation/tween.h"
#include "platform/ui/layout.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::Drama::Lesson::SkillCutin::View)

namespace Vexa::Scenes::Drama::Lesson::SkillCutin {

using platform::Callback;
using platform::Ref;
using QRVFW::uGUI::Manager;

void View::awake() {
  for (std::size_t i = 0; i < IDOL_EFFECT_MAX; ++i) {
    auto idol = Manager::Create<SkillCell::View>("Prefabs/UI/Lesson/ui_cell_character_eff",
                                                 {.root = nullIdolEffectObj});
    // A cell that can't be made is left out, so the list may be shorter than IDOL_EFFECT_MAX;
    // later loops go by its size.
    if (idol) idolEffectList.push_back(idol);
  }
  for (std::size_t i = 0; i < SKILL_EFFECT_MAX; ++i)
    if (auto icon = Manager::Create("Prefabs/UI/Lesson/ui_lesson_photo_skill", {.root = nullIdolEffectObj}))
      skillIconList.push_back(icon);
  // No card has the place -1, so this hides the whole pool and fills nothing.
  RefreshSkillEffectIdol(-1);
  node().setActive(false);
}

std::vector<int> View::GetPhotoRarityOrder(const Photos& photos) {
  constexpr int kHigh = 4;
  std::vector<int> high, low;
  for (int i = 0; auto& photo : photos) {
    // The index counts photos without skills too, because the result has to point into the whole
    // list. With kHigh at 4, rarity 5 goes to `high` and 4 to `low`.
    if (!photo.SkillIdList.empty()) (photo.CardData->base_data->rarity > kHigh ? high : low).push_back(i);
    ++i;
  }
  platform::Random::shuffle(high);
  // Stable, so equals keep the order of the photos: rarities 3, 4, 3 at places 0, 1, 2 come out as
  // 1, 0, 2.
  std::ranges::stable_sort(low, std::greater{}, [&](int i) {
    return photos[static_cast<std::size_t>(i)].CardData->base_data->rarity;
  });
  high.insert(high.end(), low.begin(), low.end());
  return high;
}

// What comes first lies on top.
void View::SetStatus(const Photos& photos, const std::vector<int>& order,
                     const std::vector<CharaParam>& upParamList, int idolId, int pairId,
                     const std::string& pairRate) {
  if (idolId != NO_IDOL)
    if (auto pair = CardCell::PairView::Create(skill_move_base)) {
      pair->SetStatus(idolId, pairId, pairRate);
      view_card_list.push_back(pair);
    }
  // Built from back to front and turned round below: the order {2, 0} with a pair gives pair, 0, 2
  // here, and then 2, 0, pair, which is the order of play.
  for (auto i = order.rbegin(); i != order.rend(); ++i)
    if (auto card = CardCell::View::Create(skill_move_base)) {
      card->SetStatus(photos.at(static_cast<std::size_t>(*i)));
      view_card_list.push_back(card);
    }
  std::ranges::reverse(view_card_list);
  // One photo needs no squeezing, and squeeze would divide by photos - 1, which is zero then.
  if (order.size() > 1) squeeze(order.size(), idolId != NO_IDOL);

  SetActiveParamText(false);
  gains_.clear();
  std::ranges::copy_if(upParamList, std::back_inserter(gains_), [](auto& gain) { return gain.value >= 1; });
  // showGains uses a gain's place as the place of its label, so there may be no more gains than
  // labels.
  gains_.resize(std::min(gains_.size(), textIcon.size()));
  for (std::size_t i = 0; i < gains_.size(); ++i) {
    auto row = textIcon[i]->node().parent();
    row->setActive(true);
    if (auto name = row->find("name"))
      name->component<platform::Text>()->setText(IdolParameters::name(gains_[i].type));
  }
  // The full values stand in the labels from the start, until ScoreEntry counts them up again.
  showGains(1);
}

// Many photos lie over one another. The pair, which is the last in the list, stays in sight.
void View::squeeze(std::size_t photos, bool hasPair) {
  auto line = skill_move_base->component<platform::HorizontalLayout>();
  if (!line) return;
  float card = view_card_list.front()->node().rect()->width();
  float room = skill_move_base->rect()->width() - (hasPair ? card : 0);
  // A base of 1000 with a pair and cards of 200 leaves 800 for the photos. Six of them get (800 -
  // 200) / 5 - 200 = -80, so they end at 200 + 5 * 120 = 800. Where there is room enough, the
  // layout's own spacing is smaller and stays.
  line->setSpacing(std::min(line->spacing(), (room - card) / static_cast<float>(photos - 1) - card));
  // The negative spacing also pulls the pair over the last photo. At -80 it becomes 280 wide, so
  // 200 remain beside the photos and the row still ends at 1000.
  if (hasPair) view_card_list.back()->node().rect()->setWidth(card - line->spacing());
}

void View::SetIdol(const ::HttpRequest::Chara::SvCharaBase& idol) {
  tinted->setColor(UnitColor(idol));
  // The pair's card counts as well, so she appears only where the list holds nothing at all.
  alone->setActive(view_card_list.empty());
  if (alone->active()) ShowFace(idol.id, alone->componentBelow<platform::RawImage>(true));
}

void View::SetActiveParamText(bool flag) {
  for (auto& label : textIcon) label->node().parent()->setActive(flag);
}

void View::showGains(float share) {
  for (std::size_t i = 0; i < gains_.size(); ++i) {
    // Halves round away from zero: a gain of 5 at half the way shows 3.
    int value = static_cast<int>(std::lround(static_cast<float>(gains_[i].value) * share));
    QRVFW::uGUI::TextManager::SetTextRaw(textIcon[i],
                                         ParameterText(gains_[i].type, " ＋" + std::to_string(value)));
  }
}

// ---------------------------------------------------------------- its course

void View::Entry(Callback<> ended) {
  node().setActive(true);
  auto cards = [this, ended] { CardEntry(0, ended); };
  PlayOnce(root_anim, "entry",
           {this, [this, cards] { PlayOnce(root_anim, "character_cut_in_entry", {this, cards}); }});
}

void View::EntryPairBonusOnly(Callback<> ended) {
  node().setActive(true);
  // Goes on to the cards without the clip for the characters. For a pair CardEntry stops before it
  // touches the faces.
  PlayOnce(root_anim, "entry", {this, [this, ended] { CardEntry(0, ended); }});
}

void View::CardEntry(std::size_t _idx, Callback<> ended) {
  Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0045);
  // Also the way out for an empty list: the caller hears of the end at once.
  if (_idx >= view_card_list.size()) return ended();
  auto card = view_card_list[_idx];
  card->Entry({this, [this, _idx, ended] { CardEntry(_idx + 1, ended); }});
  auto photo = card.as<CardCell::View>();
  // The pair has no voice, faces or skills. Its end callback is already set above, so the chain
  // still goes on.
  if (!photo) return;
  if (_idx == 0) photo->PlayPhotoVoice();
  // Between leaving and coming the faces change.
  auto receiver = Common::Animation::EventReceiver::Of(root_anim);
  root_anim->setTrigger("character_cut_in_character_out_entry");
  // The swap waits for the animation's event, when this call is long over, so the place of the
  // card is captured.
  receiver->onEvent = {this, [this, receiver, _idx](int) {
                         receiver->onEvent = nullptr;
                         RefreshSkillEffectIdol(static_cast<int>(_idx));
                       }};
}

// The numbers climb while they come in.
void View::ScoreEntry(Callback<> ended) {
  constexpr float kClimb = 0.8f;
  // Runs beside the animation. `ended` hangs on the clip "parameter_entry" and doesn't wait for
  // the numbers.
  platform::Tween::value(&node(), 0, 1, {.seconds = kClimb, .ease = platform::Ease::OutQuad},
                         {this, [this](float share) { showGains(share); }});
  root_anim->setTrigger("character_cut_in_parameter_entry");
  PlayOnce(root_anim, "parameter_entry", std::move(ended));
}

void View::Out(Callback<> ended) {
  PlayOnce(root_anim, "parameter_out", std::move(ended));
  // The cards leave while the clip plays, and nobody waits for them: `ended` follows the clip
  // alone.
  CardOut();
}

void View::CardOut() {
  for (auto& card : view_card_list)
    if (card) card->Out({});
}

void View::RefreshSkillEffectIdol(int i) {
  for (auto& idol : idolEffectList) idol->node().setActive(false);
  for (auto& icon : skillIconList) icon->setActive(false);
  // A negative place becomes a huge unsigned number, so the one comparison below guards both ends.
  auto place = static_cast<std::size_t>(i);
  auto card =
      place < view_card_list.size() ? view_card_list[place].as<CardCell::View>() : Ref<CardCell::View>();
  // All is hidden by now, so a pair or a place outside the list leaves no faces or icons behind.
  if (!card) return;
  auto& photo = card->photo();
  // The shorter list sets the end: of seven idols, five cells show the first five.
  for (std::size_t k = 0; k < std::min(photo.tgtIdolList.size(), idolEffectList.size()); ++k) {
    idolEffectList[k]->node().setActive(true);
    idolEffectList[k]->SetIdolIcon(photo.tgtIdolList[k]);
  }
  for (std::size_t k = 0; k < std::min(photo.SkillIdList.size(), skillIconList.size()); ++k) {
    skillIconList[k]->setActive(true);
    auto image = skillIconList[k]->componentBelow<platform::RawImage>(true);
    if (auto skill = photo.skill(photo.SkillIdList[k]); skill && image)
      Util::Loader::Manager::LoadTexture(skill->icon + ".png", "Lesson", image);
  }
}

}  // namespace Vexa::Scenes::Drama::Lesson::SkillCutin
