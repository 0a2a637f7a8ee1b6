/*
 * Runs the music, effect and voice players on small sheets written to a temporary folder, and
 * moves time on frame by frame. The base fixture writes the files once for a suite and points the
 * lookup for downloads at them; each test that uses it then starts with a fresh parent node. The
 * music tests read two sources as one string, so that a single comparison covers sheets and
 * volumes. The last two tests need no files and feed numbers straight in.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "framework/sound/bgm_player.h"
#include "framework/sound/lip_sync.h"
#include "framework/sound/se_player.h"
#include "framework/sound/sheets.h"
#include "platform/audio/score/sheet_writer.h"
#include "platform/audio/sound_category.h"
#include "platform/files/folders.h"

namespace QRVFW::CRI::Sound {
namespace {

using namespace platform;
namespace fs = std::filesystem;

// Eight frames make a second, so frames(4) is half of a fade of 1.
constexpr float kFrame = 0.125f;  // exact, so that fades can be compared

constexpr std::string_view kTone = R"(
bank
instrument tone
  osc sine 1
  envelope 0.002 0 1 0.02
sound tone
  room 0.05
  tone: a4/0.8
cue 0 tone tone
cue 7 again tone
)";

class SoundTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    folder = fs::temp_directory_path() / ("framework_sound_" + std::to_string(::getpid())) / "sound";
    fs::create_directories(folder);
    Folders::setContent(fs::relative(folder.parent_path()));
    for (std::string name : {"morning", "evening"})
      writeSheet("category BGM\n" + std::string(kTone), name, folder);
    writeSheet("category VOICE\n" + std::string(kTone), "hello", folder);
    writeSheet("category SE\n" + std::string(kTone), "SE", folder);
    fs::copy(folder / "hello.acb", folder / "half.acb");  // its bank is missing
  }
  // Both fixtures use this folder in turn, and fs::copy throws when half.acb is there already, so
  // one suite has to clear up before the next sets up.
  static void TearDownTestSuite() { fs::remove_all(folder.parent_path()); }

  SoundTest() {
    Loop::reset();
    Clock::stepReal(true);
    // A file counts as downloaded when it lies in the test folder; otherwise the empty path makes
    // load fail.
    Sheets::downloaded = [](const std::string& name, bool) {
      return fs::exists(folder / name) ? folder / name : fs::path();
    };
    parent = Node::create("context");
  }
  ~SoundTest() override { Loop::reset(); }

  static void frames(int count) {
    while (count-- > 0) Loop::frame(kFrame);
  }

  static inline fs::path folder;
  Ref<Node> parent;
};

class MusicTest : public SoundTest {
 protected:
  MusicTest() {
    // Has to come before the search below, because it makes bgm_source under the fresh parent.
    BGM::Player::Initialize(parent);
    auto both = parent->descendant("bgm_source")->components<SoundSource>();
    first = both[0], second = both[1];
  }
  // The sheets and volumes of the two nodes: "morning 0.5, - 1".
  std::string now() const {
    auto one = [](auto& source) {
      // A source that is off or has no sheet shows as a dash, still with its volume. Five
      // characters of 0.500000 leave 0.500.
      bool on = source->enabled() && !source->cueSheet().empty();
      return (on ? source->cueSheet() : "-") + " " + std::to_string(source->volume()).substr(0, 5);
    };
    return one(first) + ", " + one(second);
  }
  Ref<SoundSource> first, second;
};

TEST_F(MusicTest, OnePieceGivesWayToAnother) {
  using BGM::Player;
  EXPECT_TRUE(Player::Ready());
  EXPECT_FALSE(Player::Playing());
  Player::Play("morning");
  EXPECT_EQ(now(), "morning 1.000, - 1.000");
  frames(20);  // longer than the piece
  EXPECT_EQ(first->status(), SoundStatus::Playing);

  Player::CrossFade("evening", 1);
  frames(4);
  EXPECT_EQ(now(), "morning 0.500, evening 0.500");
  Player::CrossFade("evening", 1);  // is on its way already
  frames(1);
  EXPECT_EQ(now(), "morning 0.375, evening 0.625");
  // Fades run on scaled time: scale 0 holds them, and at scale 2 one frame adds 0.25, from 0.625
  // to 0.875. The next frame would go past 1, so the fade ends there and the sheet of the piece
  // that left is unloaded.
  Clock::setScale(0);
  frames(4);
  EXPECT_EQ(now(), "morning 0.375, evening 0.625");
  Clock::setScale(2);
  frames(1);
  EXPECT_EQ(now(), "morning 0.125, evening 0.875");
  frames(1);
  EXPECT_EQ(now(), "- 1.000, evening 1.000");
  EXPECT_FALSE(Sheets::loaded("morning"));
  Clock::setScale(1);

  // A fade of no length is done before the next frame, and an empty name fades to silence.
  Player::CrossFade("morning", 0);
  EXPECT_EQ(now(), "morning 1.000, - 1.000");
  Player::CrossFade("", 1);
  frames(9);
  EXPECT_EQ(now(), "- 1.000, - 1.000");
  EXPECT_FALSE(Player::Playing());
}

// The piece that was coming goes down from where it is; the one that was leaving is cut.
TEST_F(MusicTest, ANewFadeTakesOver) {
  using BGM::Player;
  Player::Play("morning");
  Player::CrossFade("evening", 1);
  frames(4);
  Player::CrossFade("morning", 1);
  EXPECT_EQ(now(), "morning 0.000, evening 0.500");
  frames(4);
  // Half a second on, morning is half way up, and evening is half way down from 0.5, which is
  // 0.25.
  EXPECT_EQ(now(), "morning 0.500, evening 0.250");

  Player::Stop(true, 1);
  frames(4);
  // The fade-out starts from the 0.5 that morning had reached; evening is cut and its volume goes
  // back to 1.
  EXPECT_EQ(now(), "morning 0.250, - 1.000");
  Player::Stop(true, 1);  // doesn't begin anew
  frames(4);
  EXPECT_EQ(now(), "- 1.000, - 1.000");
  EXPECT_FALSE(Player::Playing());

  Player::Play("evening");
  Player::Fade(0.5f, 1);
  frames(4);
  EXPECT_EQ(now(), "- 1.000, evening 0.750");
  Player::Stop();
  EXPECT_EQ(now(), "- 1.000, - 1.000");
}

// With the last argument set, a piece fades into itself, so for a while both nodes hold one sheet.
// The node that finishes first must not unload it under the other.
TEST_F(MusicTest, ASheetStaysWhileTheOtherNodePlaysIt) {
  using BGM::Player;
  Player::Play("morning");
  Player::CrossFade("morning", 0.5f, true);
  frames(5);
  EXPECT_TRUE(Sheets::loaded("morning"));
  EXPECT_EQ(now(), "- 1.000, morning 1.000");
  EXPECT_EQ(second->status(), SoundStatus::Playing);

  Player::Play("half");  // what can't be loaded is silence
  EXPECT_EQ(now(), "- 1.000, - 1.000");
  EXPECT_FALSE(Sheets::loaded("morning"));
}

// The refusals come first: no channels, no sheet, no cue. Then the three channels fill in the
// order 0, 1, 2, and a fourth sound finds none free.
TEST_F(SoundTest, EffectsTakeTheFirstFreeChannel) {
  using SE::Player;
  EXPECT_EQ(Player::Play("SE", 0), -1);
  EXPECT_EQ(Player::GetStatus(0), SoundStatus::Error);
  Player::Initialize(parent, 3);
  EXPECT_EQ(Player::Play("SE", 0), -1);
  Player::AddCueSheet("SE", true, true);
  EXPECT_EQ(Player::Play("SE", -1), -1);
  EXPECT_EQ(Player::Play("SE", ""), -1);

  EXPECT_EQ(Player::Play("SE", 0), 0);
  frames(4);
  EXPECT_EQ(Player::Play("SE", "again"), 1);
  EXPECT_EQ(Player::Play("SE", 7), 2);
  EXPECT_EQ(Player::Play("SE", 7), -1);
  EXPECT_EQ(Player::Play("SE", 7, 1), 1);  // cuts what plays there
  frames(5);                               // the first one has ended
  // The first sound has had nine frames, 1.125 seconds; the one on channel 1 began anew five
  // frames ago and is at 0.625.
  EXPECT_EQ(Player::GetStatus(0), SoundStatus::PlayEnd);
  EXPECT_EQ(Player::GetStatus(1), SoundStatus::Playing);
  EXPECT_EQ(Player::Play("SE", 7), 0);
  Player::Stop(1);
  EXPECT_EQ(Player::Play("SE", 7), 1);
  Player::Stop(99);

  Player::RemoveCueSheet("SE");
  // A channel that was ended by the removal reports Stop, not PlayEnd.
  EXPECT_EQ(Player::GetStatus(0), SoundStatus::Stop);
  EXPECT_EQ(Player::Play("SE", 7), -1);
}

TEST_F(SoundTest, VoicesMoveLipsAndEnd) {
  using Voice::Player;
  Player::Initialize(parent, 2, true);
  Player::AddCueSheet("hello");
  auto lips = parent->add<Voice::LipSync>();
  int slot = Player::Play("hello", 0);
  ASSERT_EQ(slot, 0);
  EXPECT_TRUE(Player::IsPlaying(slot));
  // Slot 5 doesn't exist, and a slot that was named isn't exchanged for a free one.
  EXPECT_EQ(Player::Play("hello", 0, 5), -1);
  lips->Play(slot);
  SoundCategory::setMuted("VOICE", true);  // lips move all the same
  frames(3);
  EXPECT_GT(Player::GetRms(slot), 0.02f);
  EXPECT_GT(lips->Value(), 0.05f);
  EXPECT_TRUE(lips->IsPlaying());

  frames(8);
  EXPECT_FALSE(Player::IsPlaying(slot));
  EXPECT_FALSE(lips->IsPlaying());
  frames(8);
  EXPECT_LT(lips->Value(), 0.01f);

  // Fills both slots, so that the removal has two voices to end.
  Player::Play("hello", 0);
  Player::Play("hello", 0);
  Player::RemoveCueSheet("hello");
  EXPECT_FALSE(Player::IsPlaying(0) || Player::IsPlaying(1));
  Player::Dispose();
  EXPECT_FALSE(Player::Ready());
  SoundCategory::setMuted("VOICE", false);
}

TEST_F(SoundTest, LooseVoiceFiles) {
  using Voice::HcaPlayer;
  std::ofstream(folder / "line.hca", std::ios::binary)
      << encode(render(Score::read("instrument t\n osc sine 1\nsound s\n t: a4/0.5\n").sounds.at("s")));
  // The last number makes a single slot, so once it plays, a request that names no slot is
  // refused.
  HcaPlayer::Initialize(parent, 2, 44100, 2, 1);
  EXPECT_EQ(HcaPlayer::Play("none"), -1);
  EXPECT_EQ(HcaPlayer::Play("line"), 0);
  EXPECT_FALSE(HcaPlayer::IsPlaying(0));  // not before the next frame
  frames(1);
  EXPECT_TRUE(HcaPlayer::IsPlaying(0));
  EXPECT_EQ(HcaPlayer::Play("line", folder), -1);
  EXPECT_EQ(HcaPlayer::Play("line", folder, 0), 0);
}

TEST(MouthTest, OpensAtOnceAndClosesSoftly) {
  Voice::Mouth mouth;
  mouth.step(0.5f, 0.02f, 1);
  EXPECT_FLOAT_EQ(mouth.value, 0.6f);
  mouth.step(0, 0.02f, 1);  // 0.6 of the last level echoes; then 0.02 / (0.48 * 0.07 + 0.02) of the way
  // That is about 0.373 of the way from 0.6 to 0.3, which leaves the mouth near 0.488.
  EXPECT_FLOAT_EQ(mouth.value, std::lerp(0.6f, 0.3f, 0.02f / 0.0536f));

  Voice::Mouth slow;
  slow.step(0.5f, 0.2f, 1);
  slow.step(0, 0.2f, 1);  // the echo halves, and a long frame closes all the way
  EXPECT_FLOAT_EQ(slow.value, 0.15f);
}

TEST(VowelTest, ComesFromTheFirstTwoPeaks) {
  struct Case {
    int first, second;  // bands of 43 Hz
    char16_t vowel;
  };
  for (auto [first, second, vowel] : {Case{20, 25, u'a'}, Case{20, 18, u'o'}, Case{7, 55, u'i'},
                                      Case{8, 30, u'u'}, Case{12, 50, u'e'}, Case{20, 0, u' '}}) {
    std::vector<float> levels(512);
    levels[first] = 1;
    // A second band of 0 leaves just one peak, for which a blank is expected instead of a vowel.
    if (second) levels[second] = 0.5f;
    EXPECT_EQ(CriVowelAnalizer::vowelOf(levels), vowel) << first << " " << second;
  }
}

}  // namespace
}  // namespace QRVFW::CRI::Sound
