/*
 * Turns a show into the XML of a timeline template in two passes. The first goes through the song
 * section by section and lays the words of the rows as timed events onto channels, one for each
 * kind of row and whom it concerns; what is laid later covers what was there. The second sorts
 * each channel, joins repeated events and writes tracks and clips. It has to come second, as last
 * clips and the times in further tracks depend on the song's end.
 */
#include <algorithm>
#include <cmath>
#include <sstream>

#include "platform/animation/motion.h"
#include "platform/timeline/show.h"
#include "platform/values/strings.h"

// Lays a show's rows out over time, then writes them as tracks.

namespace platform {
namespace {

// A letter's position here is also its index into the places of a form, so the order counts.
constexpr std::string_view kDancers = "abcde";
// Rows whose motions lie over what the whole figure does: from which bones on.
const std::map<std::string, const char*, std::less<>> kOver = {{"hold", "j_upperarm_r"},
                                                               {"hands", "j_upperarm_l j_upperarm_r"},
                                                               {"face", "c_head_c c_eye c_mouth c_eyebrows"}};
constexpr double kBlend = 0.2;  // seconds from one move to the next
constexpr double kRest = 2;     // seconds that the last picture stays
// Divided by the real length of a bar it gives the speed: bars of 1.5 seconds make 2 / 1.5, about
// 1.33.
constexpr double kMoveBar = 2;  // a bar of dance moves, in their own seconds

// One word on a channel. Start and end shrink when a later row covers a part, while origin stays,
// so that the rest can go on in the motion where it would have been by then.
struct Event {
  double start, end;
  std::string what;
  double origin;  // where it began, before others were laid over it
  double bar;     // the length of one, there
};
using Channel = std::vector<Event>;

// The later one counts. What it covers of an earlier one goes, the rest stays in time.
void lay(Channel& channel, Event event) {
  // Events of a channel never overlap, and this keeps it so: a new 2-4 leaves 0-2 and 4-8 of an
  // old 0-8. An old event wholly beneath the new one fails both tests and is gone; one that
  // doesn't touch it passes just one and stays whole.
  Channel kept;
  for (Event& old : channel) {
    if (old.start < event.start)
      kept.push_back({old.start, std::min(old.end, event.start), old.what, old.origin, old.bar});
    if (old.end > event.end)
      kept.push_back({std::max(old.start, event.end), old.end, old.what, old.origin, old.bar});
  }
  kept.push_back(std::move(event));
  channel = std::move(kept);
}

// The same again goes on as one.
void join(Channel& channel) {
  // Needs events sorted by start. Two that touch within a rounding error become one: wave 0-2 and
  // wave 2-4 are wave 0-4, with the origin of the first. A different bar keeps them apart, because
  // speed and flash steps are derived from it.
  Channel joined;
  for (Event& event : channel)
    if (!joined.empty() && joined.back().what == event.what && joined.back().bar == event.bar &&
        joined.back().end > event.start - 1e-6)
      joined.back().end = event.end;
    else
      joined.push_back(std::move(event));
  channel = std::move(joined);
}

struct Laid {
  double begin, end;
  std::string section;
};

// Serves a single call of write(): the sections, the channels and end_ only grow, so a second call
// would lay the song out again behind the first.
class Writer {
 public:
  explicit Writer(const Show& show) : show_(show) {}

  std::string write() {
    layOut();
    xml_ << R"(<node name="show" position="0 0 0">)";
    beginTrack("Sections", "ScriptTrack");
    for (auto& one : sections_) xml_ << clip(one.section, "TimelineClip", one.begin, one.end) << "/></node>";
    xml_ << "</node>";
    for (auto& [name, channel] : channels_) {
      std::size_t blank = name.find(' ');
      // "dance a" gives dance and a. In "form" there is no blank, so min(npos, 3) + 1 is 4, the
      // end of the name, and whom is empty instead of substr throwing.
      std::string kind = name.substr(0, blank), whom = name.substr(std::min(blank, name.size() - 1) + 1);
      // lay() adds new events at the back whatever their start, and join() compares neighbours
      // only, so sorting comes first.
      std::ranges::sort(channel, {}, &Event::start);
      // With stills the same camera word twice has to remain two shots.
      if (kind != "camera" || !show_.stills) join(channel);
      if (kind == "dance") writeMoves(trackOf(whom), "", channel, "");
      // "face" for a becomes the track FaceA, aimed at the track of dancer a and limited to the
      // listed bones.
      if (auto over = kOver.find(kind); over != kOver.end())
        writeMoves(letter(kind) + kind.substr(1) + letter(whom), trackOf(whom), channel, over->second);
      if (kind == "hold") writeShown("Held" + letter(whom), channel);
      if (kind == "set") writeEach("Stage ", channel);
      if (kind == "prop") writeEach("Prop " + letter(whom) + " ", channel);
      if (kind == "turn") writeTurns(whom, channel);
      if (kind == "form") writePlaces(channel);
      if (kind == "light" || kind == "back") writeLight(channel, kind == "back");
      if (kind == "lamps") writeLamps(whom, channel);
      if (kind == "spot" || kind == "unit") writeShown(letter(kind) + kind.substr(1) + letter(whom), channel);
      if (kind == "camera") writeShots(whom, channel);
      if (kind == "flash") writeFlashes(whom, channel);
      if (auto own = show_.own.find(kind); own != show_.own.end()) writeOwn(own->second, channel);
    }
    for (auto& line : show_.xml) xml_ << withTimes(line);
    xml_ << "</node>";
    return xml_.str();
  }

 private:
  // ---------------------------------------------------------------- over time

  void layOut() {
    for (auto& name : show_.song) {
      auto found = show_.sections.find(name);
      if (found == show_.sections.end()) throw std::runtime_error("there is no section " + name);
      // A beat lasts the same everywhere; a section with its own count only has longer or shorter
      // bars. Where 4 beats take 2 seconds, a bar of 3 takes 1.5.
      bar_ = found->second.beats > 0 ? show_.bar / show_.beats * found->second.beats : show_.bar;
      double length = found->second.bars * bar_;
      sections_.push_back({end_, end_ + length, name});
      // The order decides who wins: a section's rows are laid over those of always, and a later
      // row over an earlier one.
      for (auto* rows : {&show_.always, &found->second.rows})
        for (auto& row : *rows) {
          try {
            layRow(row, end_, end_ + length);
          } catch (const std::runtime_error& fault) {
            throw std::runtime_error("line " + std::to_string(row.line) + ": " + fault.what());
          }
        }
      end_ += length;
    }
    if (sections_.empty()) throw std::runtime_error("it has no song");
  }

  void layRow(const Show::Row& row, double begin, double end) {
    for (auto& [channel, delay] : channelsOf(row)) {
      double at = begin + delay;
      // With bars of 2 seconds, "wave*2 sway" over 8 seconds gives wave 0-4, sway 4-6 and wave
      // 6-8. The tolerance keeps rounding from adding a sliver at the end. Each word has to last
      // more than 0 bars, or the time would stand still here.
      for (std::size_t i = 0; at < end - 1e-6; ++i) {  // from the beginning again until the section ends
        const Show::Word& word = row.words[i % row.words.size()];
        double next = std::min(at + word.bars * bar_, end);
        // A "-" lays nothing but takes its time, so an earlier row shows through.
        if (word.text != "-") lay(channels_[channel], {at, next, checked(row, word.text), at, bar_});
        at = next;
      }
    }
  }

  // Each with the seconds by which it comes later.
  std::vector<std::pair<std::string, double>> channelsOf(const Show::Row& row) const {
    // These have one channel, whoever the row names. For own kinds checked() puts the name into
    // the event's text instead.
    bool isForAll = row.kind == "form" || row.kind == "light" || row.kind == "back" || row.kind == "set" ||
                    show_.own.contains(row.kind);
    if (isForAll) return {{row.kind, 0}};
    if (row.kind == "camera") return {{"camera " + (row.whom.empty() ? show_.mainCamera : row.whom[0]), 0}};
    if (row.kind == "flash" && !row.whom.empty()) return {{"flash " + row.whom[0], 0}};
    if (row.kind == "lamps") return {{"lamps " + (row.whom.empty() ? "lamps" : row.whom[0]), 0}};
    if (row.kind != "dance" && row.kind != "turn" && row.kind != "prop" && row.kind != "spot" &&
        row.kind != "unit" && !kOver.contains(row.kind))
      throw std::runtime_error("a row can't be " + row.kind);
    std::vector<std::pair<std::string, double>> channels;
    for (auto& one : row.whom) {
      // "d+1" is d one beat later. A tail that isn't + with a number above 0, as in "ab" or "d+0",
      // leaves beats at 0 and is refused.
      double beats = one.size() > 2 && one[1] == '+' ? std::atof(one.c_str() + 2) : 0;
      if (kDancers.find(one[0]) == std::string_view::npos || (one.size() > 1 && beats <= 0))
        throw std::runtime_error("nobody is " + one);
      channels.emplace_back(row.kind + " " + one[0], beats * show_.bar / show_.beats);
    }
    if (row.whom.empty())
      for (char one : kDancers) channels.emplace_back(row.kind + " " + one, 0);
    return channels;
  }

  // Gives the text that the event carries, and refuses unknown names while the row's line can
  // still be told. The writers rely on that when they look up forms and aims with at().
  std::string checked(const Show::Row& row, const std::string& word) const {
    if (show_.own.contains(row.kind)) return (row.whom.empty() ? "" : letter(row.whom[0])) + ":" + word;
    if (row.kind == "form" && !show_.forms.contains(word))
      throw std::runtime_error("there is no form " + word);
    if (row.kind == "lamps" && !show_.aims.contains(word)) throw std::runtime_error("lamps can't " + word);
    if (row.kind != "dance" && !kOver.contains(row.kind)) return word;
    std::size_t moment = std::min(word.find('@'), word.size());  // "wave@0.4" stands still there
    for (const char* before : {"dance_", "hold_", ""})
      if (Motion::read && Motion::read(before + word.substr(0, moment))) return before + word;
    throw std::runtime_error("there is no motion " + word);
  }

  // ---------------------------------------------------------------- as tracks

  static std::string letter(const std::string& dancer) {
    return std::string(1, static_cast<char>(std::toupper(dancer[0])));
  }
  std::string trackOf(const std::string& dancer) const {
    std::string name = show_.dancers;
    if (std::size_t at = name.find("{}"); at != std::string::npos) name.replace(at, 2, letter(dancer));
    return name;
  }
  std::string trackOf(std::size_t dancer) const { return trackOf(std::string(1, kDancers[dancer])); }

  // Drops what would break an attribute in double quotes instead of escaping it; an apostrophe
  // stays.
  static std::string safe(const std::string& text) {
    std::string safe;
    for (char c : text)
      if (c != '"' && c != '<' && c != '&') safe += c;
    return safe;
  }
  static std::string quoted(const std::string& text) { return "\"" + safe(text) + "\""; }

  // Leaves the node open for the clips, so each caller closes it. The kind goes in as it is and
  // may bring attributes along, which writeLight uses.
  void beginTrack(const std::string& name, const char* kind, const std::string& target = {}) {
    xml_ << "<node name=" << quoted(name) << "><" << kind;
    if (!target.empty()) xml_ << " target=" << quoted(target);
    xml_ << "/>";
  }

  // Stops within the clip's tag, so that the caller can add attributes before closing both tag and
  // node.
  static std::string clip(const std::string& name, const char* kind, double start, double end) {
    std::ostringstream text;
    // The usual six digits would make 1234.57 of 1234.5678 and shift late clips.
    text.precision(9);
    text << "<node name=" << quoted(name) << "><" << kind << " start=\"" << start << "\" end=\"" << end
         << '"';
    return text.str();
  }

  // The last event goes on past the song even if its row ended earlier: a shot from 4 to 8 in a
  // song of 10 seconds ends at 12.
  double endOf(const Channel& channel, std::size_t index) const {
    return index + 1 < channel.size() ? channel[index].end : end_ + kRest;
  }

  void writeMoves(const std::string& track, const std::string& target, const Channel& channel,
                  const char* from) {
    beginTrack(track, "AnimationTrack", target);
    for (std::size_t i = 0; i < channel.size(); ++i) {
      const Event& event = channel[i];
      std::size_t moment = event.what.find('@');
      std::string motion = event.what.substr(0, moment);
      // After "@" the picture stands still; dances follow the tempo, other motions keep their own
      // speed.
      double speed = moment != std::string::npos    ? 0
                     : motion.starts_with("dance_") ? kMoveBar / event.bar
                                                    : 1;
      // A part that comes out from under another goes on as if it had run all along: begun at 0
      // and seen from 3 on, in bars of 1.5 seconds, it starts at 3 * 2 / 1.5 = 4 seconds of the
      // motion.
      double offset =
          speed == 0 ? std::atof(event.what.c_str() + moment + 1) : (event.start - event.origin) * speed;
      xml_ << clip(motion, "AnimationClip", event.start, endOf(channel, i) + kBlend)
           << " motion=" << quoted(motion) << " loop=\"true\" speed=\"" << speed << "\" offset=\"" << offset
           << "\" from=\"" << from << "\"/></node>";
    }
    xml_ << "</node>";
  }

  // Something that is seen only then.
  void writeShown(const std::string& track, const Channel& channel) {
    beginTrack(track, "ActivationTrack");
    for (const Event& event : channel)
      xml_ << clip(event.what, "TimelineClip", event.start, event.end) << "/></node>";
    xml_ << "</node>";
  }

  // A track for each thing that the channel names; "market+cat" are two.
  void writeEach(const std::string& before, const Channel& channel) {
    std::map<std::string, Channel> things;
    for (const Event& event : channel)
      for (std::string_view thing : split(event.what, '+')) {
        // Each thing gets the event's full time. Joining came before this split, so "market+cat"
        // followed by "market" gives market two clips that touch.
        Channel& shown = things[std::string(thing)];
        shown.push_back(event);
        shown.back().what = thing;
      }
    for (auto& [name, shown] : things) writeShown(before + name, shown);
  }

  // Whom they look at: degrees to the viewer's right.
  void writeTurns(const std::string& dancer, const Channel& channel) {
    std::ostringstream keys;
    for (std::size_t i = 0; i < channel.size(); ++i) {
      double turn = -std::atof(channel[i].what.c_str());
      // Two keys hold an angle and the turn falls between them: "40 -40" in bars of 2 seconds
      // begins with -40 at 0 and at 2, then 40 at 2.2. The sign is turned round because the page
      // counts to the viewer's right.
      keys << channel[i].start + (i ? kBlend : 0) << ' ' << turn << ' ' << endOf(channel, i) << ' ' << turn
           << ' ';
    }
    beginTrack("Turn" + letter(dancer), "AnimationTrack", trackOf(dancer));
    xml_ << clip("turns", "AnimationClip", 0, end_ + kRest) << "><track property=\"rotation_y\" keys=\""
         << keys.str() << "\"/></AnimationClip></node></node>";
  }

  void writeOwn(const Show::OwnKind& kind, const Channel& channel) {
    beginTrack(kind.track, "ScriptTrack");
    for (const Event& event : channel) {
      std::size_t colon = event.what.find(':');
      std::string text = kind.clip;
      auto put = [&](std::string_view name, const std::string& value) {
        for (std::size_t at; (at = text.find(name)) != std::string::npos;)
          text.replace(at, name.size(), value);
      };
      put("{who}", event.what.substr(0, colon));
      put("{word}", safe(event.what.substr(colon + 1)));
      std::ostringstream times;
      times << " start=\"" << event.start << "\" end=\"" << event.end << "\"/>";
      // The clip's text has to end in "/>": these two characters give way to the times, so
      // who="B"/> becomes who="B" start="0" end="4"/>.
      text.replace(text.size() - 2, 2, times.str());
      xml_ << "<node name=\"clip\">" << text << "</node>";
    }
    xml_ << "</node>";
  }

  // They take their places within a bar.
  void writePlaces(const Channel& channel) {
    for (std::size_t dancer = 0; dancer < kDancers.size(); ++dancer) {
      std::ostringstream x, z;
      Vec2 before{0};
      for (std::size_t i = 0; i < channel.size(); ++i) {
        auto& places = show_.forms.at(channel[i].what);
        Vec2 place = dancer < places.size() ? places[dancer] : Vec2(0);
        if (i == 0) before = place;
        // No keys are needed while the dancer stays, as the next walk starts with a key at the old
        // place.
        if (i > 0 && place == before) continue;
        // A walk lasts a bar, or less if the form is over sooner. With stills it is a jump, kept
        // just above 0 so that its two keys differ in time.
        double way = show_.stills ? 0.001 : std::min(channel[i].bar, channel[i].end - channel[i].start);
        double arrives = channel[i].start + way;
        // The viewer's right is -x, and nearer is +z. A walk from 1 to 0 that starts at 4 with a
        // bar of 2 seconds goes from x = -1 at 4 to 0 at 6.
        x << channel[i].start << ' ' << -before.x << ' ' << arrives << ' ' << -place.x << ' ';
        z << channel[i].start << ' ' << before.y << ' ' << arrives << ' ' << place.y << ' ';
        before = place;
      }
      beginTrack("Place" + letter(std::string(1, kDancers[dancer])), "AnimationTrack", trackOf(dancer));
      xml_ << clip("places", "AnimationClip", 0, end_ + kRest)
           << "><track property=\"x\" ease=\"InOutSine\" keys=\"" << x.str()
           << "\"/><track property=\"z\" ease=\"InOutSine\" keys=\"" << z.str()
           << "\"/></AnimationClip></node></node>";
    }
  }

  // One colour flows into the next within a beat; with "!" it changes at once. "sea@0.4" is less bright.
  void writeLight(const Channel& channel, bool back) {
    beginTrack(back ? "Back" : "Light", back ? "LightTrack back=\"true\"" : "LightTrack",
               "Directional light");
    for (std::size_t i = 0; i < channel.size(); ++i) {
      std::string color = channel[i].what;
      bool nextIsHard = i + 1 == channel.size() || channel[i + 1].what.ends_with("!");
      if (color.ends_with("!")) color.pop_back();
      std::size_t at = std::min(color.find('@'), color.size());
      std::string strength = at < color.size() ? color.substr(at + 1) : "1";
      color.resize(at);
      // The overlap makes the flow: with beats of half a second, a colour from 2 to 4 runs until
      // 4.5 while the next begins at 4.
      xml_ << clip(color, "LightClip", channel[i].start,
                   endOf(channel, i) + (nextIsHard ? 0 : show_.bar / show_.beats))
           << " color=" << quoted(color) << " strength=" << quoted(strength) << " white=\""
           << (back ? 0 : 0.7) << "\"/></node>";
    }
    xml_ << "</node>";
  }

  // They turn within a beat.
  void writeLamps(const std::string& object, const Channel& channel) {
    beginTrack("Lamps " + object, "BeamTrack");
    for (std::size_t i = 0; i < channel.size(); ++i) {
      const std::vector<float>& aim = show_.aims.at(channel[i].what);
      double turns = i + 1 < channel.size() ? show_.bar / show_.beats : 0;
      xml_ << clip(channel[i].what, "BeamClip", channel[i].start, endOf(channel, i) + turns) << " aim=\""
           << aim[0] << ' ' << aim[1] << ' ' << aim[2] * show_.bar << ' ' << aim[3] << "\" after=\"" << aim[4]
           << "\"/></node>";
    }
    xml_ << "</node>";
  }

  // "close:a" follows a; "~wide" is reached by a ride of a bar.
  void writeShots(const std::string& track, const Channel& channel) {
    beginTrack(track, "ShotTrack", "TimelineCamera");
    for (std::size_t i = 0; i < channel.size(); ++i) {
      std::string name = channel[i].what;
      if (name.starts_with("~")) name.erase(0, 1);
      std::size_t colon = name.find(':');
      // The "~" stands at the next shot, but it is this one that is drawn out: in bars of 2
      // seconds, a close from 2 to 4 lasts until 6 beside the "~wide" that begins at 4.
      bool ridesOn = i + 1 < channel.size() && channel[i + 1].what.starts_with("~");
      xml_ << clip(name.substr(0, colon), "ShotClip", channel[i].start,
                   endOf(channel, i) + (ridesOn ? channel[i + 1].bar : 0));
      if (colon != std::string::npos && colon + 1 < name.size())
        xml_ << " subject=" << quoted(trackOf(name.substr(colon + 1)));
      xml_ << "/></node>";
    }
    xml_ << "</node>";
  }

  // Each word is a bar in equal steps: x flashes and fades, o does so softly, = stays lit, / swells, . is
  // dark. A digit flows into the next one, 9 is as bright as =.
  void writeFlashes(const std::string& object, const Channel& channel) {
    beginTrack("Flash " + object, "AnimationTrack", object);
    struct Step {
      double at, length;
      char sign;
    };
    // One list for all events, so that a digit can look at the next step even in another word.
    std::vector<Step> steps;
    for (const Event& event : channel) {
      // Joined ones go through their pattern as often as they were written.
      double step = event.bar / static_cast<double>(event.what.size());
      for (std::size_t i = 0; event.start + step * static_cast<double>(i) < event.end - 1e-6; ++i)
        steps.push_back(
            {event.start + step * static_cast<double>(i), step, event.what[i % event.what.size()]});
    }
    std::ostringstream keys;
    auto isDigit = [](char sign) { return sign >= '0' && sign <= '9'; };
    for (std::size_t i = 0; i < steps.size(); ++i) {
      auto [at, length, sign] = steps[i];
      float from = sign == 'x' || sign == '=' ? 1
                   : sign == 'o'              ? 0.5f
                                              : 0,
            to = sign == '=' || sign == '/' ? 1 : 0;
      // "09" goes from 0 to 1 in its first step. The 9 then stays at 1 if no digit follows, since
      // there is nothing to flow into.
      if (isDigit(sign)) {
        char next = i + 1 < steps.size() ? steps[i + 1].sign : sign;
        from = static_cast<float>(sign - '0') / 9,
        to = isDigit(next) ? static_cast<float>(next - '0') / 9 : from;
      }
      // The end lies a thousandth before the next step, so that a jump between two steps stays a
      // jump.
      keys << at << ' ' << from << ' ' << at + length - 0.001 << ' ' << to << ' ';
    }
    xml_ << clip("flashes", "AnimationClip", 0, end_ + kRest) << "><track property=\"alpha\" keys=\""
         << keys.str() << "\"/></AnimationClip></node></node>";
  }

  // "{verse}" is the second at which the first verse begins, "{finish}" that of the song's end.
  std::string withTimes(std::string line) const {
    auto put = [&](const std::string& name, double seconds) {
      for (std::size_t at; (at = line.find("{" + name + "}")) != std::string::npos;)
        line.replace(at, name.size() + 2, std::to_string(seconds));
    };
    // A section may come more than once; its first beginning replaces the mark, and later ones
    // find none left.
    for (auto& one : sections_) put(one.section, one.begin);
    put("finish", end_);
    return line;
  }

  const Show& show_;
  // end_ is where the next section begins during the layout, and the song's length from then on.
  double end_ = 0, bar_ = 0;  // bar_: in the section that is laid out
  std::vector<Laid> sections_;
  std::map<std::string, Channel> channels_;
  std::ostringstream xml_;
};

}  // namespace

std::string Show::timeline() const { return Writer(*this).write(); }

}  // namespace platform
