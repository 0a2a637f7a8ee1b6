/*
 * Releases stars on the beats of a text chart, flies them to the lamp and gives each a rank.
 * SetStart reads the chart and fixes the bar on which it begins; from then on update judges the
 * foremost star, spawns those whose beat has come and moves all that are in flight. Their places
 * follow from the song's time and not from frame steps, so a slow frame doesn't put them off the
 * beat. A judged star leaves the list in hit, which hands its rank and the skills' factor to the
 * callback, so SetHitResult has to come before the first star is judged.
 */
#include "game/minigame/live/appeal/notes.h"

#include "game/api/records/player_master.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/skills/rating_effect.h"
#include "game/minigame/live/live_main.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::Notes)
KNOWN(Vexa::Scenes::MiniGame::MG00::NotesManager)
KNOWN(Vexa::Scenes::MiniGame::MG00::NotesTapArea)

namespace Vexa::Scenes::MiniGame::MG00 {

using Cue = Vexa::Sound::SE_MINIGAME;

namespace {

constexpr int kBeats = 4;  // a bar
// The last of five ranks; 0 is the best.
constexpr int kMiss = 4;
constexpr int kBetterTaps = 103;  // the boost item's effect

}  // namespace

// ---------------------------------------------------------------- a star

void Notes::SetData(platform::Vec3 end) {
  // The node has to stand in its place already, for the way starts from where it is now.
  from_ = node().position();
  mVec = end - from_;
}

// Past the lamp a star flies on but grows no more: at 0.5 its scale is 0.85, at 1.2 still 1.
void Notes::moveTo(float count) {
  constexpr float kSmall = 0.7f;
  mCount = count;
  node().setPosition(from_ + mVec * count);
  node().setLocalScale(platform::Vec3(glm::mix(kSmall, 1.f, std::min(count, 1.f))));
}

// "1...3... 2.4. 5" gives lane 1 at beat 0, 3 at 2, 2 at 4, 4 at 6 and 5 at 8. The notes come out
// in the order of their beats, which update needs as it walks through them with next_.
std::vector<NoteChart::Note> NoteChart::read(std::string_view text) {
  std::vector<Note> notes;
  std::istringstream bars{std::string(text)};
  std::string bar;
  for (float begin = 0; bars >> bar; begin += kBeats)
    for (std::size_t i = 0; i < bar.size(); ++i)
      if (bar[i] >= '1' && bar[i] <= '5')
        notes.push_back(
            {begin + kBeats * static_cast<float>(i) / static_cast<float>(bar.size()), bar[i] - '0'});
  return notes;
}

// ---------------------------------------------------------------- the chart

void NotesManager::SetStart(int teamno, int no, float speed) {
  chart_.clear();
  next_ = 0;
  speed_ = speed;
  // The chart stays empty then, and IsEnd holds as soon as no star is flying.
  if (song.empty() || speed <= 0) return;
  auto& levels = song[teamno >= 0 && teamno < static_cast<int>(song.size()) ? teamno : 0].level;
  if (levels.empty()) return;
  chart_ = NoteChart::read(levels[std::clamp(no, 0, static_cast<int>(levels.size()) - 1)]);
  // Rounds up to the next whole bar: at 2 beats a second a bar takes 2 seconds, so a start at 5.3
  // begins at 6. Until then the beats are negative and no star leaves.
  double bar = kBeats / speed;
  begins_ = std::ceil(songTime() / bar) * bar;
}

// The game's own clock where no song plays.
double NotesManager::songTime() const {
  auto game = MG00Main::sMG00GameMain;
  return game && game->mSeqenceBar ? game->mSeqenceBar->time() : platform::Clock::time();
}

void NotesManager::SetPlace(int idol, platform::Vec3 place) {
  if (idol < static_cast<int>(mNotesPoint.size())) mNotesPoint[idol]->setPosition(place);
}

void NotesManager::Spawn(int lane, float beat) {
  // The idols stand in the order 4 2 0 1 3. For a place that is empty the next one towards the middle serves.
  constexpr int kIdols[] = {4, 2, 0, 1, 3};
  // With three idols lane 1 falls from idol 4 to 2 and lane 5 from 3 to 1; steps of two stay on
  // the same side until 0, the middle, ends them.
  int idol = kIdols[std::clamp(lane, 1, 5) - 1], idols = MGContext::data().CharacterNum();
  while (idol >= std::max(idols, 1) && idol > 0) idol = std::max(idol - 2, 0);
  auto note = platform::Node::copy(mNotesPrefab, mNotesPoint.at(idol))->component<Notes>();
  note->SetData(node().position());
  note->beat = beat;
  mNotesList.push_back(note);
}

void NotesManager::update() {
  auto game = MG00Main::sMG00GameMain;
  if (!game || game->IsPause) {
    // A tap from the pause must not hit a star after it.
    IsTap = false;
    return;
  }
  // Before anything moves: the player has tapped at what she saw.
  judge();
  IsTap = false;
  auto beats = static_cast<float>((songTime() - begins_) * speed_);
  // Several can be due after a long frame. Each is then placed by its own beat, so a late one
  // starts further along.
  while (next_ < chart_.size() && chart_[next_].beat <= beats) {
    Spawn(chart_[next_].lane, chart_[next_].beat);
    ++next_;
  }
  for (auto& note : mNotesList) note->moveTo((beats - note->beat) / mTravel);
}

// ---------------------------------------------------------------- judging

int NotesManager::rankAt(float count) {
  // Early and late weigh the same: 0.95 and 1.05 are both about 0.05 away, too far for 0.04 but
  // within 0.08, so rank 1.
  float away = std::abs(1 - count);
  for (int rank = 0; rank < kMiss; ++rank)
    if (away < RankTimingTbl[rank]) return rank;
  return kMiss;
}

// Only the foremost star counts.
bool NotesManager::judge() {
  constexpr int kAutoRank = 1;
  auto game = MG00Main::sMG00GameMain;
  if (mNotesList.empty()) return false;
  Notes& note = *mNotesList.front();
  // Further out than mMinLength a tap is ignored and costs nothing. Nearer, it uses the star up,
  // even at 0.6, where it is a miss.
  if (note.mLength() < mMinLength) {
    int rank = rankAt(note.mCount);
    // After a long frame the star may be beyond the lamp already.
    bool isDue = rank <= kAutoRank || note.mCount > 1 || MiniGameDataManager::IsSpeedUp;
    if (game->IsAuto && isDue) return hit(kAutoRank), true;
    if (!game->IsAuto && IsTap) return hit(rank), true;
  }
  if (note.IsPointOver()) return hit(kMiss), true;
  return false;
}

void NotesManager::hit(int rank) {
  constexpr Cue kSounds[] = {Cue::SE_20_0067, Cue::SE_20_0068, Cue::SE_20_0069, Cue::SE_20_0070,
                             Cue::SE_20_0071};
  constexpr int kStrongerTaps = 6;  // the skills' type
  auto& play = MGContext::data();
  bool isBetter = false;
  for (auto& item : play.UseItemList)
    if (item && item->effect_type == kBetterTaps) {
      // Lower is better: a value of 1 turns a 4 into a 3, also for a star that flew past untapped.
      rank -= item->value;
      isBetter = true;
    }
  rank = std::clamp(rank, 0, kMiss);
  ++play.LiveDeepResultData.specialAppealData.tapResult[rank];
  Util::Sound::Player::Play(kSounds[rank]);

  // Off the list before the callback runs, so that IsEnd can already hold there for the last star.
  auto note = mNotesList.front();
  mNotesList.pop_front();
  if (rank < static_cast<int>(mEffectPrefab.size())) {
    auto effect = platform::Node::copy(mEffectPrefab[rank], mEffectPoint);
    effect->setPosition(note->node().position());
    if (auto skill = isBetter ? effect->componentBelow<Common::MGSkillEffect>() : nullptr)
      skill->SetEffect(Common::MGSkillEffect::EffectType::AppeChan);
  }
  note->node().remove();

  // Percentages add up: val_a 10 and val_b 2 at level 5 make 20, a factor of 1.2; a second such
  // skill makes it 1.4.
  float factor = 1;
  if (auto skills = MG00Main::sMG00GameMain->mMGSkillManager)
    for (auto& skill : skills->GetActivSkillList(kStrongerTaps))
      factor += (skill->mBaseData->val_a + static_cast<float>(skill->mLevel) * skill->mBaseData->val_b) / 100;
  mAction(rank, factor);
}

}  // namespace Vexa::Scenes::MiniGame::MG00
