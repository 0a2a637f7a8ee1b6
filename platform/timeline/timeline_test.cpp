/*
 * Tests how a director plays timelines: when clips begin and end and what they weigh, what the
 * kinds of tracks do to their objects, and how the text of a show becomes tracks. Test clips write
 * their calls into a shared log; at() sets a time by hand, evaluates once and gives back what that
 * step told. The show tests load the XML of a show as a template and compare the names and times
 * of its clips. Within a test the steps build on each other, so their order counts.
 */
#include <gmock/gmock.h>

#include "platform/assets/bundle.h"
#include "platform/assets/file/bundle_file.h"
#include "platform/models/light.h"
#include "platform/render/camera.h"
#include "platform/templates/templates.h"
#include "platform/timeline/director.h"
#include "platform/timeline/shots.h"
#include "platform/timeline/show.h"
#include "platform/timeline/tracks.h"
#include "platform/ui/canvas.h"

namespace platform {

static std::string told;
static std::function<void()> atBegin;

// Writes down what it is told.
struct TestClip final : TimelineClip {
  void built(Director&) override { told += node().name() + "* "; }
  void begin() override {
    told += node().name() + "( ";
    // Emptied before the call, so that clips begun through it don't run it again and a throw
    // doesn't leave it set.
    if (atBegin) std::exchange(atBegin, nullptr)();
  }
  void ended() override { told += node().name() + ") "; }
  // Kept for process(), which writes it into the object's name; so the name shows that both ran,
  // in this order.
  void prepare() override { prepared = time(); }
  void process(const Ref<Tracked>& bound) override {
    if (auto object = bound.as<Node>())
      object->setName(node().name() + " " + std::to_string(prepared).substr(0, 4));
  }
  double prepared = 0;
};
struct TestLine final : TimelineClip {
  FIELDS_AFTER(TimelineClip, text, who)
  std::string text, who;
};
struct TestTrack final : TimelineTrack {
  void mix(const Ref<Tracked>&) override {
    weights.clear();
    for (auto* clip : clips()) weights.push_back(clip->weight());
  }
  // Static, because the tests read it without having the track; it holds the last mix.
  static inline std::vector<float> weights;
};

}  // namespace platform
KNOWN(platform::TestClip)
KNOWN(platform::TestLine)
KNOWN(platform::TestTrack)

namespace platform {
namespace {

class TimelineTest : public testing::Test {
 protected:
  TimelineTest() {
    Loop::reset();
    told.clear();
    stage = Node::create("stage");
    director = stage->add<Director>();
    director->setManual(true);
  }
  ~TimelineTest() override {
    kept.clear();
    Loop::reset();
  }
  void play(const std::string& tracks) {
    Templates::read("test", "<node position='0 0 0'>" + tracks + "</node>",
                    [this](std::shared_ptr<Node> root) { kept.push_back(std::move(root)); });
    // The director gets a bare pointer, so kept owns the roots. Former ones stay there too: a clip
    // may replace the timeline from within its own call, and its object has to outlive that.
    director->setTimeline(kept.back().get());
  }
  std::string at(double time) {
    told.clear();
    director->setTime(time);
    director->evaluate();
    return told;
  }
  Ref<Node> put(const std::string& name) { return Node::create(name, stage); }

  Ref<Node> stage;
  Ref<Director> director;
  std::vector<std::shared_ptr<Node>> kept;
};

// Chosen for the edges: a and b overlap from 1 to 2, short fits between two steps, and nothing
// plays from 4 to 5.
constexpr const char* kClips = R"(
  <node name="Talk"><ScriptTrack/>
    <node name="a"><TestClip start="0" end="2"/></node>
    <node name="b"><TestClip start="1" end="4" speed="2" offset="0.5"/></node>
    <node name="short"><TestClip start="2.3" end="2.4"/></node>
    <node name="c"><TestClip start="5" end="6"/></node></node>)";

TEST_F(TimelineTest, ClipsAreToldWhenTheTimeEntersAndLeavesThem) {
  play(kClips);
  EXPECT_EQ(director->duration(), 6);
  // Setting a timeline tells the clips nothing yet; they are built with the first evaluation.
  EXPECT_EQ(told, "");
  // From 2.1 to 2.5 short is told, though neither time lies in it, whereas the jump from 0.5 to
  // 3.5 leaves it out. At 6 c isn't begun, as a clip's end no longer belongs to it.
  struct {
    double time;
    const char* tells;
  } const steps[] = {
      {0, "a* b* short* c* a( "},
      {0.5, ""},
      {1.2, "b( "},
      {2.1, "a) "},
      {2.5, "short( short) "},  // within one step
      {4.5, "b) "},             // a jump
      {5.9, "c( "},
      {5.2, ""},  // back within the clip
      {0.5, "c) a( "},
      {3.5, "a) b( "},  // over the short one
      {0.5, "b) a( "},
      {6, "a) "},
      {1.5, "a( b( "},
  };
  for (auto& step : steps) EXPECT_EQ(at(step.time), step.tells) << step.time;

  // A track that is switched off ends its clips with the next evaluation; the director, further
  // down, does so at once.
  director->track("Talk")->setEnabled(false);
  EXPECT_EQ(at(1.6), "a) b) ");
  EXPECT_EQ(at(2.5), "");
  director->track("Talk")->setEnabled(true);
  EXPECT_EQ(at(2.6), "b( ");

  told.clear();
  director->setEnabled(false);
  EXPECT_EQ(told, "b) ");
  EXPECT_EQ(at(0.5), "");
  director->setEnabled(true);
  EXPECT_EQ(at(3), "b( ");
  // The log still holds b's beginning from the step before. The rebuild itself only ends what
  // plays; building follows with the next evaluation.
  director->rebuild();
  EXPECT_EQ(told, "b( b) ");
  EXPECT_EQ(at(3), "a* b* short* c* b( ");
  director->stop();
  // Only a begins, so stopping has set the time back before 1, and nothing is built again.
  EXPECT_EQ(at(director->time()), "a( ");
}

TEST_F(TimelineTest, ClipsMoveWhatIsBoundByTheNameOfTheTrack) {
  play(kClips);
  EXPECT_FALSE(director->bind("talk", stage));
  Ref<Node> object = put("object");
  EXPECT_TRUE(director->bind("Talk", object));
  // b began at 1 and plays at double speed with 0.5 ahead: (3 - 1) * 2 + 0.5 is 4.5.
  at(3);
  EXPECT_EQ(object->name(), "b 4.50");
  director->bind("Talk", {});
  at(5.5);
  EXPECT_EQ(object->name(), "b 4.50");
  object->remove();
  director->bind("Talk", object);
  at(3);
  EXPECT_EQ(object->name(), "b 4.50");
}

TEST_F(TimelineTest, PlaysByItself) {
  play(kClips);
  director->setManual(false);
  director->setLoops(true);
  director->setTime(5.8);
  Loop::frame(0.1f);
  EXPECT_EQ(told, "a* b* short* c* c( ");
  told.clear();
  // 5.9 and 0.4 make 6.3, which is 0.3 in the next round. Without loops the same step below stops
  // at 6.
  Loop::frame(0.4f);
  EXPECT_EQ(told, "c) a( ");
  EXPECT_NEAR(director->time(), 0.3, 1e-6);
  director->setLoops(false);
  director->setTime(5.9);
  Loop::frame(0.4f);
  EXPECT_EQ(director->time(), 6);
  EXPECT_FALSE(director->playing());
}

// The clip's call ends what plays: nothing more may be told then.
TEST_F(TimelineTest, AClipMayStopOrReplaceTheTimeline) {
  play(kClips);
  // b is due at 1.5 as well, but after the stop it isn't begun.
  atBegin = [&] { director->stop(); };
  EXPECT_EQ(at(1.5), "a* b* short* c* a( a) ");
  // The new clip d is told nothing within this evaluation, only in the next.
  atBegin = [&] { play("<node name='Other'><ScriptTrack/><node name='d'><TestClip/></node></node>"); };
  EXPECT_EQ(at(1.5), "a( a) ");
  EXPECT_EQ(at(0.5), "d* d( ");
  // d still plays from the step before, so going to 2 just ends it, and the fault waits for its
  // beginning at 0. It doesn't come out of evaluate(), and d is ended as usual afterwards.
  atBegin = [] { throw std::runtime_error("a fault in one clip"); };
  EXPECT_EQ(at(2), "d) ");
  EXPECT_EQ(at(0), "d( ");
  EXPECT_EQ(at(2), "d) ");
}

TEST_F(TimelineTest, ATrackMixesAllItsClips) {
  play(R"(<node name="Mix"><TestTrack/>
    <node name="a"><TimelineClip start="0" end="2" easeIn="0.5"/></node>
    <node name="b"><TimelineClip start="1" end="3"/></node>
    <node name="c"><TimelineClip start="4" end="5"/></node></node>)");
  // Easing in over 0.5 seconds, a has half its weight at 0.25. At 1.25 a quarter of the overlap
  // from 1 to 2 is over: 0.75 against 0.25. The zeros at 3.5 show that a track is mixed in a gap,
  // too.
  for (auto& [time, weights] : std::vector<std::pair<double, std::vector<float>>>{{0.25, {0.5f, 0, 0}},
                                                                                  {1.25, {0.75f, 0.25f, 0}},
                                                                                  {2.5, {0, 1, 0}},
                                                                                  {3.5, {0, 0, 0}},
                                                                                  {4, {0, 0, 1}}}) {
    at(time);
    EXPECT_EQ(TestTrack::weights, weights) << time;
  }
}

TEST_F(TimelineTest, TheKindsOfTracksShowEachMomentAlikeHoweverItIsReached) {
  play(R"(
    <node name="Prop"><AnimationTrack/>
      <node name="go"><AnimationClip start="1" end="2"><track property="x" keys="0 0  1 10"/></AnimationClip></node>
      <node name="rise"><AnimationClip start="3" end="4"><track property="y" keys="0 5  1 6"/></AnimationClip></node></node>
    <node name="Turn"><AnimationTrack target="Prop"/>
      <node name="turn"><AnimationClip start="0" end="4" loop="true"><track property="rotation_y" keys="0 0  1 90"/></AnimationClip></node></node>
    <node name="Lamp"><ActivationTrack target="lamp"/><node name="on"><TimelineClip start="1" end="2"/></node></node>
    <node name="Light"><LightTrack target="sun"/>
      <node name="red"><LightClip start="0" end="2" color="#FF0000"/></node>
      <node name="blue"><LightClip start="1" end="4" color="#0000FF"/></node></node>
    <node name="Main"><ShotTrack target="camera"/>
      <node name="near"><ShotClip start="0" end="2"/></node>
      <node name="far"><ShotClip start="1" end="3" camera="key 1"/></node>
      <node name="near"><ShotClip start="3" end="5" subject="Prop"/></node></node>)");
  Ref<Node> prop = put("prop"), lamp = put("lamp"), sun = put("sun"), camera = put("camera");
  sun->add<Light>(), camera->add<Camera>();
  put("near")->add<VirtualCamera>()->setFieldOfView(20);
  // Its name differs from the shot's on purpose: this camera is found through the reference "key
  // 1", the near one by its name.
  Ref<Node> far = put("elsewhere");
  far->add<VirtualCamera>()->setFieldOfView(40);
  far->setPosition({0, 0, 8});
  // The only track bound by hand: the others have a target, and that of Turn is the track Prop,
  // whose object it shares.
  director->bind("Prop", prop);
  director->setReference("key 1", far);

  // Place and turn of the prop, lamp, red and blue light, the camera's angle and distance.
  auto picture = [&](double time) {
    at(time);
    // No frame runs here, so the rig is moved by hand.
    camera->component<CameraRig>()->lateUpdate();
    Color color = sun->component<Light>()->color();
    Vec3 place = prop->localPosition();
    std::vector<float> all{place.x,
                           place.y,
                           prop->localEuler().y,
                           lamp->active() ? 1.f : 0,
                           color.r,
                           color.b,
                           camera->component<Camera>()->fieldOfView(),
                           camera->position().z};
    // Two decimals, so that whole vectors can be compared exactly.
    for (float& value : all) value = std::round(value * 100) / 100;
    return all;
  };
  // At 1.5 the prop is halfway to 10, the turn's second round halfway to 90 degrees, and lights
  // and shots are halfway through their overlap: 30 between 20 and 40, 4 between 0 and 8. At 2.5 x
  // is still 10 though its clip is over.
  const std::map<double, std::vector<float>> moments{
      {0.5, {0, 0, 45, 0, 1, 0, 20, 0}},
      {1.5, {5, 0, 45, 1, 0.5f, 0.5f, 30, 4}},
      {2.5, {10, 0, 45, 0, 0, 1, 40, 8}},
      {3.5, {10, 5.5f, 45, 0, 0, 1, 20, 0}},
  };
  for (auto& [time, shown] : moments) EXPECT_EQ(picture(time), shown) << time;
  EXPECT_EQ(picture(1.5)[0], 5);  // back again
  director->rebuild();
  EXPECT_EQ(picture(1.5)[0], 5);

  director->track("Main")->setEnabled(false);
  camera->component<CameraRig>()->setEnabled(false);
  EXPECT_EQ(picture(2.5)[4], 0);
}

// ---------------------------------------------------------------- shows

std::shared_ptr<const Motion> testMotion(std::string_view name) {
  // The only motions that a show finds in these tests; any other name makes timeline() throw.
  static const std::set<std::string, std::less<>> kNames = {"dance_wave", "dance_star", "dance_sway", "idle"};
  if (!kNames.contains(name)) return {};
  auto motion = std::make_shared<Motion>();
  motion->name = name, motion->length = 2;
  return motion;
}

struct ShowTest : TimelineTest {
  // Motion::read is shared by the whole program, so the destructor puts the former one back.
  ShowTest() : before(std::exchange(Motion::read, testMotion)) {}
  ~ShowTest() override { Motion::read = before; }
  // "wave 0-4.2" for each clip of a track.
  std::string clips(std::string_view track) const {
    // A missing track gives the same empty text as one without clips.
    std::ostringstream text;
    if (auto* found = director->track(track))
      for (auto* clip : found->clips())
        text << clip->node().name() << ' ' << clip->start << '-' << clip->end << ' ';
    return text.str();
  }
  std::shared_ptr<const Motion> (*before)(std::string_view);
};

TEST_F(ShowTest, APageOfTextIsATimeline) {
  Show show;
  // A show may be read in parts: the second text uses the forms and the aim of this one.
  show.read(
      "form line 0 0 1 0\nform turned 1 0 0 0\naim fan 20 4 2 10 0\ncamera Lose: front\n");  // what all share
  show.read(R"(show test
tempo 240/2
# 4 beats a bar: 2 seconds
section verse 4
  dance: wave*2 sway
  dance b: - star -*2
  dance c+2: star
  light: #FFF0D0@0.5 #A0C0FF!
  back: #0000FF
  lamps tower: fan
  spot b: on -
  unit a+2: on*4
  flash bell: 09 =x
  camera: wide close:b ~wide*2
  form: line*2 turned*2
section end 1
  dance: idle
song verse end
<node name="Tune"><ScriptTrack/><node name="tune"><TimelineClip start="{end}" end="{finish}"/></node></node>)");
  Templates::read("show", show.timeline(),
                  [this](std::shared_ptr<Node> root) { kept.push_back(std::move(root)); });
  director->setTimeline(kept.back().get());
  EXPECT_EQ(clips("Sections"), "verse 0-8 end 8-10 ");
  // wave*2 and sway fill 6 of the verse's 8 seconds, so wave comes again at 6. Each clip runs 0.2
  // on to blend, and the last one also stays 2 seconds after the end at 10.
  EXPECT_EQ(clips("CharaA"), "dance_wave 0-4.2 dance_sway 4-6.2 dance_wave 6-8.2 idle 8-12.2 ");
  EXPECT_EQ(clips("CharaB"),
            "dance_wave 0-2.2 dance_star 2-4.2 dance_sway 4-6.2 dance_wave 6-8.2 idle 8-12.2 ");
  // Two beats are 1 second here; until then the row for everybody shows.
  EXPECT_EQ(clips("CharaC"), "dance_wave 0-1.2 dance_star 1-8.2 idle 8-12.2 ");
  // The ride to the second wide takes a bar, so close runs on from 4 to 6.
  EXPECT_EQ(clips("Main"), "wide 0-2 close 2-6 wide 4-12 ");
  EXPECT_EQ(clips("Lose"), "front 0-12 ");
  EXPECT_EQ(clips("Light"), "#FFF0D0 0-2 #A0C0FF 2-4.5 #FFF0D0 4-6 #A0C0FF 6-12 ");
  EXPECT_EQ(clips("Back"), "#0000FF 0-12 ");
  EXPECT_EQ(clips("Lamps tower"), "fan 0-12 ");
  EXPECT_EQ(clips("SpotB"), "on 0-2 on 4-6 ");
  EXPECT_EQ(clips("UnitA"), "on 1-8 ");
  EXPECT_EQ(clips("Tune"), "tune 8-10 ");

  Ref<Node> dancer = put("dancer");
  director->bind("CharaB", dancer);
  at(1);
  EXPECT_EQ(dancer->localPosition().x, -1);  // the viewer's right
  // The walk began at 4 and took a bar, so it is over by now.
  at(7);
  EXPECT_EQ(dancer->localPosition().x, 0);

  Ref<Node> bell = put("bell");
  director->bind("Flash bell", bell);
  // In steps of 1 second the 0 swells to 9, 9 and = stay lit, and x fades; at 4.5 the pattern has
  // begun again.
  for (auto [second, lit] :
       std::map<double, float>{{0.5, 0.5f}, {1.5, 1}, {2.5, 1}, {3.5, 0.5f}, {4.5, 0.5f}}) {
    at(second);
    EXPECT_NEAR(bell->component<CanvasGroup>()->alpha(), lit, 0.01f) << second;
  }
}

TEST_F(ShowTest, AFilmHasSetsThingsAndLines) {
  Show show;
  show.read(R"(tracks {}_OK Camera
row say Lines <TestLine text="{word}" who="{who}"/>
film test: a letter
tempo 120
section gate 2
  act a: wave@0.4
  face a: star
  turn a: 40 -40
  set: quay+boat
  prop a: lamp -
  say b: Who's there?
  camera: close:a wide
section inside 1
  act a: idle
  set: room
song gate inside gate)");
  Templates::read("film", show.timeline(),
                  [this](std::shared_ptr<Node> root) { kept.push_back(std::move(root)); });
  director->setTimeline(kept.back().get());
  EXPECT_EQ(clips("A_OK"), "dance_wave 0-4.2 idle 4-6.2 dance_wave 6-12.2 ");
  // The section inside has no row for the face, and across that gap the same motion isn't joined.
  EXPECT_EQ(clips("FaceA"), "dance_star 0-4.2 dance_star 6-12.2 ");
  EXPECT_EQ(clips("Stage quay"), "quay 0-4 quay 6-10 ");
  EXPECT_EQ(clips("Stage boat"), "boat 0-4 boat 6-10 ");
  EXPECT_EQ(clips("Stage room"), "room 4-6 ");
  EXPECT_EQ(clips("Prop A lamp"), "lamp 0-2 lamp 6-8 ");
  EXPECT_EQ(clips("Lines"), "clip 0-4 clip 6-10 ");
  EXPECT_EQ(clips("Camera"), "close 0-2 wide 2-4 close 6-8 wide 8-12 ");
  auto line = dynamic_cast<TestLine*>(director->track("Lines")->clips()[0]);
  ASSERT_TRUE(line);
  EXPECT_EQ(line->who + line->text, "BWho's there?");

  Ref<Node> actor = put("actor");
  director->bind("A_OK", actor);
  at(1);
  EXPECT_NEAR(actor->localEuler().y, -40, 0.01f);  // to the viewer's right
  at(3);
  EXPECT_NEAR(actor->localEuler().y, 40, 0.01f);
}

TEST_F(ShowTest, ABundleMayHoldOne) {
  auto bundle =
      Bundle::read(BundleFile::pack({{"song_p.playable", "show test\nsection a 4\n dance: wave\nsong a"},
                                     {"bad_p.playable", "show test"}}),
                   "songs");
  director->setTimeline(bundle->load<Node>("song_p.playable"));
  // Without a tempo a bar has 2 seconds: 4 bars end at 8, and rest and blend add 2.2.
  EXPECT_EQ(clips("CharaE"), "dance_wave 0-10.2 ");
  // A page without a song makes timeline() throw, but the bundle answers with nothing.
  EXPECT_FALSE(bundle->load<Node>("bad_p.playable"));
}

TEST_F(ShowTest, TellsWhatItDoesNotUnderstand) {
  for (auto [text, fault] : std::vector<std::pair<std::string, std::string>>{
           {"section a 4\n dance: moonwalk\nsong a", "line 2: there is no motion moonwalk"},
           {"section a 4\n dance f: wave\nsong a", "line 2: nobody is f"},
           {"section a 4\n form: heap\nsong a", "line 2: there is no form heap"},
           {"section a 4\n sing: la\nsong a", "line 2: a row can't be sing"},
           {"section a 0", "line 1: \"0\" has to be more than 0"},
           {"section a 4\n dance: wave*0\nsong a", "line 2: \"0\" has to be more than 0"},
           {"song b", "there is no section b"},
           {"hello", "line 1: \"hello\" isn't known"},
           {"", "it has no song"}}) {
    // Some faults come from read(), such as an unknown first word, others only from timeline(),
    // which looks up motions and forms; so both calls stand in here. A missing section is told
    // without a line, as the song keeps only names.
    try {
      Show show;
      show.read(text);
      ADD_FAILURE() << show.timeline();
    } catch (const std::runtime_error& found) {
      EXPECT_EQ(found.what(), fault);
    }
  }
}

}  // namespace
}  // namespace platform
