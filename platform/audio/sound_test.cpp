/*
 * Plays real sheets through the whole chain, from a score's text over CueSheets, SoundSource and
 * Voice to the output, and checks what comes out. The sheets are written once for the suite into a
 * temporary folder, and each test adds the ones it needs. Time moves on only where a test runs
 * frames, mostly of a thirtieth of a second. A test hears in two ways: Output::heard() measures
 * the mix, while a SoundAnalyser looks at one player before the volume of its category. Log lines
 * are collected too, since several tests count them.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "platform/audio/output.h"
#include "platform/audio/score/sheet_writer.h"
#include "platform/audio/sound_analyser.h"
#include "platform/audio/sound_category.h"
#include "platform/audio/sound_source.h"

namespace platform {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;

constexpr float kFrame = 1 / 30.f;

// A sheet with a short tone, one that repeats, and a long one that is decoded while it plays.
constexpr std::string_view kScore = R"(
instrument tone
  osc sine 1
  envelope 0.002 0 1 0.02
sound short
  room 0.05
  tone: a4/0.3
sound round
  room 0.05
  loop
  tone: a4/0.5
sound long
  room 0.5
  loop
  tone: a4/4.5 a5/4.5
cue 0 long long
cue 45 Short short volume=0.5
cue 46 round round
)";

void write(const fs::path& file, std::string_view bytes) { std::ofstream(file, std::ios::binary) << bytes; }
std::string read(const fs::path& file) { return Bytes::ofFile(file)->readAll(); }

class SoundTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    ::setenv("ALSOFT_DRIVERS", "null", 1);  // a device that keeps time and needs no hardware
    // The process id keeps test runs that go on at the same time out of each other's files.
    folder = fs::temp_directory_path() / ("sound_test_" + std::to_string(::getpid()));
    writeSheet(kScore, "SE", folder);
    writeSheet("bank\n" + std::string(kScore), "banked", folder);
  }
  static void TearDownTestSuite() { fs::remove_all(folder); }

  SoundTest() {
    // Each test begins and ends with a reset loop, so that nothing that sounds is carried over
    // into the next one.
    Loop::reset();
    Clock::stepReal(true);
    log_ = Log::subscribe([this](const Log::Line& line) { logged.push_back(line.message); });
    source = Node::create("speaker")->add<SoundSource>();
    source->setCueSheet("SE");
  }
  ~SoundTest() override {
    // The subscriber captures this, so it has to go before the fixture does.
    Log::unsubscribe(log_);
    Loop::reset();
  }
  static void frames(int count) {
    while (count-- > 0) Loop::frame(kFrame);
  }
  // The highest level of several frames, so that a single quiet one at the start doesn't matter.
  static float heardIn(int count) {
    float heard = 0;
    while (count-- > 0) Loop::frame(kFrame), heard = std::max(heard, Output::heard());
    return heard;
  }

  static inline fs::path folder;
  Ref<SoundSource> source;
  std::vector<std::string> logged;

 private:
  int log_;
};

TEST_F(SoundTest, SoundMovesTheMeterAndEndsWithTheFrames) {
  ASSERT_TRUE(CueSheets::add("SE", folder / "SE.acb"));
  SoundAnalyser meter;
  EXPECT_TRUE(meter.attach(source->player()));
  EXPECT_EQ(source->status(), SoundStatus::Stop);
  EXPECT_TRUE(source->play(45));
  // The status stays Prep until SoundPlayer::step() has run for the first time.
  EXPECT_EQ(source->status(), SoundStatus::Prep);
  // With meter attached, the player is expected to turn a second analyser down.
  EXPECT_FALSE(SoundAnalyser().attach(source->player()));
  frames(3);
  EXPECT_EQ(source->status(), SoundStatus::Playing);
  float level = meter.level();
  EXPECT_GT(level, 0.02f);
  auto bands = meter.spectrum(50);  // of 441 Hz each
  // The tone a4 has 440 Hz, which is closest to once 441 Hz, so band 1 is the loudest. In the same
  // way a5 with 880 Hz belongs to band 2 and a6 with 1760 Hz to band 4.
  EXPECT_EQ(std::ranges::max_element(bands) - bands.begin(), 1);

  int more = 0;
  // The limit of 100 frames lets the test fail instead of hang when the sound doesn't end.
  for (; source->status() == SoundStatus::Playing && more < 100; ++more) frames(1);
  // The 3 frames from above count as well. In the score the tone takes 0.3 s, the room 0.05 and
  // the last value of the envelope 0.02, together 0.37.
  EXPECT_NEAR((3 + more) * kFrame, 0.37f, 0.1f);
  EXPECT_EQ(source->status(), SoundStatus::PlayEnd);
  // Without a voice SoundPlayer::recent() gives nothing but silence.
  EXPECT_EQ(meter.level(), 0);
  source->stop();
  EXPECT_EQ(source->status(), SoundStatus::Stop);
  EXPECT_THAT(logged, ElementsAre());
}

TEST_F(SoundTest, VolumesMutesAndPauseAreHeard) {
  ASSERT_TRUE(CueSheets::add("SE", folder / "SE.acb"));
  SoundAnalyser meter;
  meter.attach(source->player());
  // The cue is called round in the score: case doesn't matter when a cue is looked up.
  source->play("ROUND");
  frames(3);
  float full = heardIn(5), level = meter.level();
  ASSERT_GT(full, 0.05f);

  SoundCategory::setVolume("SE", 0.5f);
  // A new volume reaches the voice in the next step, so two frames pass before measuring.
  frames(2);
  EXPECT_NEAR(heardIn(5), full / 2, full * 0.05f);
  source->setVolume(0.5f);
  frames(2);
  // Half from the category times half from the source leaves a quarter.
  EXPECT_NEAR(heardIn(5), full / 4, full * 0.05f);
  // Only halved, because recent() applies the player's volume but not that of the category.
  EXPECT_NEAR(meter.level(), level / 2, level * 0.05f);
  SoundCategory::setMuted("SE", true);
  frames(2);
  EXPECT_LT(heardIn(5), 0.0001f);
  EXPECT_GT(meter.level(), 0.01f);  // lips move on
  SoundCategory::setMuted("SE", false);
  SoundCategory::setMuted("VOICE", true);
  frames(2);
  // Both halves still hold, so a quarter of the full level is expected, which is just above a
  // fifth. Muting VOICE must not touch SE.
  EXPECT_GT(heardIn(5), full / 5);

  source->setPaused(true);
  frames(2);
  EXPECT_LT(heardIn(30), 0.0001f);
  // A paused voice uses up none of its pieces, so it can't end, however long the pause is.
  EXPECT_EQ(source->status(), SoundStatus::Playing);
  source->setPaused(false);
  EXPECT_GT(heardIn(5), full / 5);
  source->setEnabled(false);
  EXPECT_EQ(source->status(), SoundStatus::Stop);
  // An inactive source refuses before it asks its player.
  EXPECT_FALSE(source->play(46));
}

// A sine that goes round without a jump keeps its level in every frame.
TEST_F(SoundTest, LoopsPassTheirEndWithoutAGap) {
  ASSERT_TRUE(CueSheets::add("SE", folder / "SE.acb"));
  ASSERT_TRUE(CueSheets::add("music", folder / "banked.acb", folder / "banked.awb"));
  SoundAnalyser meter;
  meter.attach(source->player());
  struct Case {
    const char *sheet, *cue;
    int frames;
  };
  // The two cues take different ways through Wave::stream(): round is short enough to be kept
  // decoded, while long with its 9 s is decoded as it plays. 100 frames are 3.3 s, more than six
  // rounds of 0.5 s; 1000 frames are 33 s, more than three rounds of 9 s.
  for (auto [sheet, cue, count] : {Case{"SE", "round", 100}, Case{"music", "long", 1000}}) {
    source->setCueSheet(sheet);
    ASSERT_TRUE(source->play(cue));
    // Lets the silence from before the start leave what the meter looks at, or it would count as
    // the lowest level.
    frames(10);
    float lowest = 1, highest = 0;
    for (int i = 0; i < count; ++i) {
      frames(1);
      lowest = std::min(lowest, meter.level());
      highest = std::max(highest, meter.level());
    }
    EXPECT_EQ(source->status(), SoundStatus::Playing) << cue;
    EXPECT_GT(lowest, highest * 0.8f) << cue;
    // The player shares ownership of the sheet, so its cue stays valid after the removal.
    CueSheets::remove(sheet);  // what sounds goes on
    EXPECT_GT(heardIn(5), 0.05f) << cue;
  }
}

// Frames that each last longer than what one of them used to decode.
TEST_F(SoundTest, SlowFramesLeaveNoGap) {
  ASSERT_TRUE(CueSheets::add("music", folder / "banked.acb", folder / "banked.awb"));
  source->setCueSheet("music");
  ASSERT_TRUE(source->play("long"));
  frames(2);
  double before = source->player().position();
  // A frame of 0.4 s uses up more than one piece of a quarter second. If Voice::feed() decoded
  // just one piece a frame, the queue would run dry, and the position would fall behind the 4.8 s
  // that pass here.
  for (int i = 0; i < 12; ++i) Loop::frame(0.4f);
  EXPECT_NEAR(source->player().position() - before, 12 * 0.4, 0.05);
}

// In the long sound the tone changes after 4.5 s, so what is heard tells where it is.
TEST_F(SoundTest, PositionFollowsWhatIsHeard) {
  ASSERT_TRUE(CueSheets::add("music", folder / "banked.acb", folder / "banked.awb"));
  source->setCueSheet("music");
  SoundPlayer& player = source->player();
  SoundAnalyser meter;
  meter.attach(player);
  EXPECT_EQ(player.position(), 0);
  source->play(0);
  frames(61);
  // 61 frames are 2.03 s, which the tolerance covers.
  EXPECT_NEAR(player.position(), 2, 0.05);
  source->setPaused(true);
  double paused = player.position();
  frames(30);
  EXPECT_NEAR(player.position(), paused, 0.001);
  source->setPaused(false);
  frames(30);
  EXPECT_NEAR(player.position(), paused + 1, 0.005);

  auto loudestBand = [&] {
    auto bands = meter.spectrum(50);
    return std::ranges::max_element(bands) - bands.begin();
  };
  // Forward into the second tone, back into the first, and then to just before the change.
  for (double jump : {7.0, 0.5, 4.3}) {
    player.setPosition(jump);
    // The new position holds at once, before a frame has run.
    EXPECT_NEAR(player.position(), jump, 0.001);
    frames(3);
    EXPECT_NEAR(player.position(), jump + 0.1, 0.005);
    EXPECT_EQ(loudestBand(), jump < 4.5 ? 1 : 2) << jump;
  }
  // The last jump went to 4.3 s. With the 3 frames after it and these 6 it is at 4.6 s, past the
  // change to a5.
  frames(6);
  EXPECT_EQ(loudestBand(), 2);
  frames(300);  // 10 s later the loop of 9 s has begun anew
  // 4.3 + 0.3 + 10 makes 14.6 s, and less one round of 9 s that is 5.6 s.
  EXPECT_NEAR(player.position(), 4.3 + 0.3 + 10 - 9, 0.01);
}

// The tone after a change of the output goes on in the octave that it has reached.
TEST_F(SoundTest, SoundsMoveToAnotherOutput) {
  ASSERT_TRUE(CueSheets::add("SE", folder / "SE.acb"));
  SoundAnalyser meter;
  meter.attach(source->player());
  source->play(0);
  // After 6 s the second tone sounds. A voice that began anew on the other output would be back at
  // a4, in band 1.
  frames(30 * 6);
  Clock::stepReal(false);  // from here on the device's own output
  frames(2);
  Clock::stepReal(true);
  frames(5);
  auto bands = meter.spectrum(50);
  EXPECT_EQ(std::ranges::max_element(bands) - bands.begin(), 2);
  EXPECT_EQ(source->status(), SoundStatus::Playing);
  EXPECT_GT(heardIn(2), 0.05f);
}

TEST_F(SoundTest, FilesControlsAndChoices) {
  // Renders half a second of one note and encodes it, so that the band tells which file is
  // playing.
  auto wave = [](const char* note) {
    std::string text =
        "instrument tone\n osc sine 1\nsound s\n room 0.05\n tone: " + std::string(note) + "/0.5\n";
    return encode(render(Score::read(text).sounds.at("s")));
  };
  write(folder / "low.ogg", wave("a4"));
  write(folder / "high.ogg", wave("a6"));
  write(folder / "steps.acb",
        "cue 3 step SE low\ncontrol Speed pitch 1 4\ncontrol Force volume 0 1\n"
        "choice Ground stone high\n");
  ASSERT_TRUE(CueSheets::add("steps", folder / "steps.acb"));
  source->setCueSheet("steps");
  SoundAnalyser meter;
  meter.attach(source->player());
  auto loudestBand = [&] {
    frames(6);
    auto bands = meter.spectrum(50);
    return std::ranges::max_element(bands) - bands.begin();
  };
  source->play(3);
  EXPECT_EQ(loudestBand(), 1);
  // Changes nothing that sounds already; the play after it picks the wave high, an a6.
  source->setSelector("Ground", "stone");
  source->play("step");
  EXPECT_EQ(loudestBand(), 4);
  // The cue itself is named step. It is also found by the name of its wave, again without regard
  // to case.
  EXPECT_EQ(CueSheets::find("steps")->find("Low")->id, 3);
  float loud = heardIn(2);
  source->setControl("Force", 0.25f);
  frames(2);
  // Force goes from 0 to 1, so 0.25 leaves a quarter. Only 12 frames or 0.4 s have passed since
  // the play, so the tone of 0.5 s still sounds.
  EXPECT_NEAR(heardIn(2), loud / 4, loud * 0.05f);

  int slow = 0, fast = 0;
  for (source->play(3); source->status() != SoundStatus::PlayEnd; ++slow) frames(1);
  source->setControl("Speed", 1);
  for (source->play(3); source->status() != SoundStatus::PlayEnd; ++fast) frames(1);
  // Speed at 1 means pitch 4, so the sound is over in a quarter of the frames. One frame more or
  // less in fast counts as four here, hence the wide margin.
  EXPECT_NEAR(fast * 4, slow, 8);

  SoundPlayer player;
  EXPECT_TRUE(player.playFile(folder / "low.ogg", "VOICE"));
  frames(2);
  EXPECT_EQ(player.status(), SoundStatus::Playing);
  EXPECT_FALSE(player.playFile(folder / "none.ogg", "VOICE"));
  // A file that can't be read still stops what was playing before.
  EXPECT_EQ(player.status(), SoundStatus::Stop);
}

TEST_F(SoundTest, SheetsComeInTheBackground) {
  // Copies, because the bank is overwritten below and other tests need the original.
  fs::copy(folder / "banked.acb", folder / "later.acb");
  fs::copy(folder / "banked.awb", folder / "later.awb");
  auto loading = CueSheets::addLater("later", folder / "later.acb", folder / "later.awb");
  auto failing = CueSheets::addLater("none", folder / "none.acb");
  auto removed = CueSheets::addLater("removed", folder / "later.acb", folder / "later.awb");
  // Removed while it is still loading: it has to end as Failed and must not turn up afterwards.
  CueSheets::remove("removed");
  EXPECT_EQ(*loading, CueSheets::Loading::Underway);
  EXPECT_FALSE(CueSheets::find("later"));
  while (Outside::workUnderWay() > 0) Outside::waitForWork(1), frames(1);
  frames(1);
  EXPECT_EQ(*loading, CueSheets::Loading::Ready);
  EXPECT_EQ(*failing, CueSheets::Loading::Failed);
  EXPECT_EQ(*removed, CueSheets::Loading::Failed);
  EXPECT_FALSE(CueSheets::find("removed"));
  // Once the sheet is ready, playing must not depend on the file of its bank any more.
  write(folder / "later.awb", "replaced");
  source->setCueSheet("later");
  EXPECT_TRUE(source->play(0));
  frames(3);
  EXPECT_EQ(source->status(), SoundStatus::Playing);
}

TEST_F(SoundTest, DamagedSheetsFailWithOneLine) {
  std::string table = read(folder / "banked.acb"), bank = read(folder / "banked.awb"),
              whole = read(folder / "SE.acb");
  struct Case {
    std::string table, bank;
  };
  // The strings inside the braces are built from the outer table and bank; the loop's variables of
  // the same names hide those only in the body.
  for (auto& [table, bank] : {
           Case{"", bank},
           Case{"\x01\x02\x03 garbage", bank},
           Case{"cue 1 a SE missing\n", bank},
           Case{"cue 1 a SE ../../secret\n", bank},
           Case{"cue one a SE short\n", bank},
           Case{"cue 1 a SE short loop=9-3\n", bank},
           Case{table, "no bank"},
           Case{table, bank.substr(0, bank.size() / 2)},
           Case{whole.substr(0, whole.size() / 2), bank},
       }) {
    write(folder / "bad.acb", table);
    write(folder / "bad.awb", bank);
    // Each case has to log exactly one line of its own.
    logged.clear();
    EXPECT_FALSE(CueSheets::add("bad", folder / "bad.acb", folder / "bad.awb"));
    EXPECT_EQ(logged.size(), 1u) << table.substr(0, 80);
    EXPECT_FALSE(CueSheets::find("bad"));
  }
  // Only the sound itself is damaged: the channel is free again at once.
  write(folder / "bad.acb", "cue 1 a SE broken\n");
  write(folder / "broken.ogg", "OggS and nothing more");
  logged.clear();
  // Adding succeeds, since the sound is decoded only when it is first played.
  EXPECT_TRUE(CueSheets::add("bad", folder / "bad.acb"));
  source->setCueSheet("bad");
  EXPECT_FALSE(source->play(1));
  // The wave remembers that it is damaged, so the second try fails without another log line.
  EXPECT_FALSE(source->play(1));
  EXPECT_EQ(source->status(), SoundStatus::Stop);
  EXPECT_EQ(logged.size(), 1u);
}

TEST_F(SoundTest, NothingToPlayIsHarmless) {
  source->setCueSheet("");
  // An empty sheet name counts as nothing to play and isn't logged, unlike a name that no sheet
  // has.
  EXPECT_FALSE(source->play(0));
  CueSheets::remove("unknown");
  EXPECT_THAT(logged, ElementsAre());
  source->setCueSheet("unknown");
  EXPECT_FALSE(source->play(0));
  EXPECT_EQ(logged.size(), 1u);
  EXPECT_EQ(source->status(), SoundStatus::Stop);
}

}  // namespace
}  // namespace platform
