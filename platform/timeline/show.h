#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/math.h"

namespace platform {

// The staging of a song or a drama as a page of text, content/shows/NAME.show: who does what, where they
// stand, light and camera, bar by bar. content/shows/README.md tells how it is written. It becomes a
// timeline, and so a template: "shows/NAME".
struct Show {
  struct Word {
    std::string text;
    float bars = 1;
  };
  struct Row {
    std::string kind;               // "dance"
    std::vector<std::string> whom;  // "b", "d+1"
    std::vector<Word> words;
    int line = 0;
  };
  struct Section {
    float bars = 0;
    int beats = 0;  // a bar; 0: as many as elsewhere
    std::vector<Row> rows;
  };
  double bar = 2;       // seconds
  bool stills = false;  // photos are made of it: everybody is in place at once, each word of a camera is a
                        // shot of its own
  int beats = 4;        // a bar
  std::string dancers = "Chara{}", mainCamera = "Main";  // the names of their tracks; {} is the letter
  std::map<std::string, std::vector<Vec2>>
      forms;  // where the dancers stand: to the viewer's right, and nearer
  std::map<std::string, std::vector<float>>
      aims;  // of the lamps: spread, swing, its bars, to the viewer, after
  // A kind of row that a page has for itself: each word is a clip on that track.
  struct OwnKind {
    std::string track, clip;  // clip: as a template has it, with {word} and {who}
  };
  std::map<std::string, OwnKind> own;
  std::vector<Row> always;  // what rows of a section don't say
  std::map<std::string, Section> sections;
  std::vector<std::string> song;  // the sections, in their order
  std::vector<std::string> xml;   // further tracks, as a template has them

  // Adds what a text says. Throws std::runtime_error with the line that isn't understood.
  void read(std::string_view text);
  // The timeline as XML of a template. Throws std::runtime_error.
  std::string timeline() const;
};

}  // namespace platform
