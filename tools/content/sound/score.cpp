/*
 * Turns a score into sound in two passes. The first reads the sections of the form only to count
 * their bars, which gives their starts and, where the score names its seconds, the length of a
 * beat. The second reads the text of each voice with true times and pitches, repeats it until the
 * section is full, sorts the notes and has the instrument play them. The voices are then mixed,
 * given a common echo, brightened, and closed as a loop or cut. Both passes draw on one random
 * sequence, so their order is part of the result.
 */
#include "tools/content/sound/score.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "tools/content/fault.h"
#include "tools/content/sound/filters.h"
#include "tools/content/sound/voices.h"

namespace content {
namespace {

using engine::Random;
using engine::Value;

std::vector<std::string> words(const std::string& text) {
  std::istringstream in(text);
  std::vector<std::string> all;
  for (std::string word; in >> word;) all.push_back(word);
  return all;
}

// Semitones of the seven steps above the first.
constexpr int kSteps[8] = {0, 0, 2, 4, 5, 7, 9, 11};
constexpr int kFive[5] = {1, 2, 3, 5, 6};

// One voice in one section, as both passes read it: the counting pass sets beat to 1 and drops the
// notes.
struct Part {
  Place place;
  double beat;   // seconds
  double beats;  // a bar
  double first;  // pitch of step 1
  bool drums;
  Random& random;

  [[noreturn]] void fail(const std::string& what) const { throw Fault(place, what); }

  // Step 5 an octave up from a first of 293.66 is 293.66 * 2^(1 + 7/12), about 880. Drums get the
  // bare step back, so octave marks do nothing for them.
  double pitch(int step, int octave) const {
    return drums ? step : first * std::exp2(octave + kSteps[step] / 12.0);
  }

  // "5'" and what may follow in a token; moves on in it.
  double readPitch(const std::string& word, size_t& i) const {
    if (i >= word.size() || word[i] < '1' || word[i] > (drums ? '9' : '7'))
      fail("\"" + word + "\" is no note");
    const int step = word[i++] - '0';
    int octave = 0;
    for (; i < word.size() && (word[i] == '\'' || word[i] == ','); ++i) octave += word[i] == '\'' ? 1 : -1;
    return pitch(step, octave);
  }

  // Adds the notes of a section that begins at a time; gives its length in bars.
  int read(const std::string& text, double start, std::vector<Note>& notes) const {
    double at = 0, force = 0.55;
    int bars = 0;
    // With 4 beats the second bar must end at 8, give or take 1e-6; with 0 beats bars are counted
    // but not checked.
    const auto endBar = [&] {
      if (beats > 0 && std::abs(at - beats * (bars + 1)) > 1e-6) {
        std::ostringstream what;
        what << "bar " << bars + 1 << " has " << at - beats * bars << " beats";
        fail(what.str());
      }
      ++bars;
    };
    for (const std::string& word : words(text)) {
      constexpr std::pair<const char*, double> kForces[] = {{"pp", 0.28}, {"p", 0.4},  {"mp", 0.5},
                                                            {"mf", 0.62}, {"f", 0.78}, {"ff", 0.95}};
      const auto* loud = std::find_if(std::begin(kForces), std::end(kForces),
                                      [&](const auto& f) { return f.first == word; });
      if (loud != std::end(kForces)) {
        force = loud->second;
        continue;
      }
      if (word == "|") {
        endBar();
        continue;
      }
      Note note;
      bool runs = false;
      size_t i = 0;
      for (; i < word.size(); ++i) {
        if (word[i] == '^')
          note.slide = -2;
        else if (word[i] == 'v')
          note.slide = 2;
        else if (word[i] == '~')
          note.trembles = true;
        else if (word[i] == '%')
          runs = true;
        else
          break;
      }
      std::vector<double> pitches;
      // 0 is a rest: no pitch, so no note, but its length still counts.
      if (i < word.size() && word[i] == '0') {
        ++i;
      } else {
        pitches.push_back(readPitch(word, i));
        while (i < word.size() && word[i] == '+') pitches.push_back(readPitch(word, ++i));
      }
      // The signs work from left to right: 5/. is 0.75, 5-. is 3, 5-/ is 1 again.
      double length = 1;
      for (; i < word.size(); ++i) {
        if (word[i] == '-')
          length += 1;
        else if (word[i] == '/')
          length /= 2;
        else if (word[i] == '.')
          length *= 1.5;
        else
          fail("\"" + word + "\" is no note");
      }
      // The first of a bar a little louder, and no two quite alike.
      const double inBar = at - beats * bars;
      const double weight = inBar < 1e-6 ? 1.08 : std::abs(inBar - std::round(inBar)) < 1e-6 ? 1 : 0.9;
      // Phrases of four bars swell and die down.
      const double arch =
          beats > 0 ? 0.92 + 0.16 * std::sin(std::fmod(at, 4 * beats) / (4 * beats) * 3.14159) : 1;
      note.at = start + at * beat;
      note.length = length * beat;
      if (runs) run(note, pitches.front(), force, notes);
      for (const double& p : pitches) {
        Note n = note;
        n.pitch = p;
        // p must stay a reference into pitches: its distance from the start is its place in the
        // chord, each tone about 22 ms after the one before.
        n.at += 0.012 * random.real() + (pitches.size() > 1 ? 0.022 * double(&p - pitches.data()) : 0);
        n.force = std::min(1.0, force * weight * arch * (0.92 + 0.16 * random.real()));
        notes.push_back(n);
      }
      at += length;
    }
    // The last bar needs no | after it. Where beats are set and there is one, at equals beats *
    // bars and the bar isn't counted again.
    if (at > beats * bars + 1e-6) endBar();
    return bars;
  }

  // Over the strings from above, quick and light.
  void run(const Note& note, double to, double force, std::vector<Note>& notes) const {
    // Collects the next six tones of the five steps above the note, nearest first; from the first
    // step they are 2, 4, 7, 9, 12 and 14 semitones up.
    const int from = int(std::lround(12 * std::log2(to / first)));
    std::vector<double> way;
    for (int above = 1; way.size() < 6; ++above) {
      const int step = ((from + above) % 12 + 12) % 12;
      if (std::any_of(std::begin(kFive), std::end(kFive), [&](int s) { return kSteps[s] == step; })) {
        way.push_back(first * std::exp2((from + above) / 12.0));
      }
    }
    for (size_t i = 0; i < way.size(); ++i) {
      // The nearest comes 52 ms before the note and the sixth 312 ms, so it sounds downwards. What
      // would start before the piece is left out.
      const double before = 0.052 * double(i + 1);
      if (note.at - before < 0) break;
      notes.push_back({note.at - before, 0.05, way[i], force * (0.6 - 0.06 * double(i)), 0, false});
    }
  }

  // One root a bar, the same figure above each.
  int readFigure(const std::string& text, const std::string& figure, double start,
                 std::vector<Note>& notes) const {
    // A | in the figure starts another one; they take turns bar by bar.
    std::vector<std::vector<std::string>> figures(1);
    for (const std::string& step : words(figure)) {
      if (step == "|")
        figures.emplace_back();
      else
        figures.back().push_back(step);
    }
    int bars = 0;
    for (const std::string& word : words(text)) {
      if (word == "|") continue;
      const std::vector<std::string>& steps = figures[size_t(bars) % figures.size()];
      // Counts the bar before the rest is skipped, so a 0 is a silent bar.
      const double from = start + bars++ * beats * beat;
      if (word == "0") continue;
      size_t i = 0;
      readPitch(word, i);
      const int* root = std::find(std::begin(kFive), std::end(kFive), word[0] - '0');
      if (i != word.size() || root == std::end(kFive)) fail("\"" + word + "\" is none of the five steps");
      const int octave =
          int(std::count(word.begin(), word.end(), '\'') - std::count(word.begin(), word.end(), ','));
      for (size_t s = 0; s < steps.size(); ++s) {
        if (steps[s] == "-") continue;
        // Counts in the five steps; 50 keeps it positive for / and %, and the 10 octaves in it
        // come off below. Root 1 with -1 gives 49: step 6, octave 9 - 10 = -1, the step just under
        // the root.
        const int step = int(root - kFive) + std::stoi(steps[s]) + 50;
        Note n;
        n.length = beats * beat / double(steps.size());
        n.at = from + n.length * double(s) + 0.016 * random.real();
        n.pitch = pitch(kFive[step % 5], octave + step / 5 - 10);
        n.force = (s == 0 ? 0.56 : 0.42) * (0.9 + 0.2 * random.real());
        notes.push_back(n);
      }
    }
    return bars;
  }
};

// "D4" as a pitch.
double keyPitch(const std::string& key, const Place& place) {
  // The place of a letter is its semitone above C; the spaces stand for the black keys. D4 is 440
  // * 2^((2 - 9) / 12), about 293.66.
  const std::string letters = "C D EF G A B";
  const size_t step = key.empty() ? std::string::npos : letters.find(key[0]);
  if (key.size() < 2 || step == std::string::npos || key[0] == ' ')
    throw Fault(place, "\"" + key + "\" is no key");
  const int half = key[1] == '#' ? 1 : key[1] == 'b' ? -1 : 0;
  return 440 * std::exp2((double(step) + half - 9) / 12 + (key.back() - '4'));
}

}  // namespace

Wave playScore(const Value& score, const std::string& file) {
  const std::vector<std::string> form = words(score["form"].text("A"));
  const double beats = score["beats"].number(4);  // 0: a tune without bars
  const double first = keyPitch(score["key"].text("D4"), {file, "key"});
  Random random(std::hash<std::string>()(score["form"].text()) | 1);

  const auto isDrums = [](const Value& voice, const std::string& name) {
    return voice["play"].text(name) == "drums";
  };
  // All voices of a section are as long as its longest.
  const auto bars = [&](const std::string& section) {
    if (!score[section].isMap()) throw Fault({file, "form"}, "there is no section \"" + section + "\"");
    int most = 0;
    for (const auto& [name, text] : score[section].entries()) {
      if (!score["voices"].has(name)) throw Fault({file, section + "/" + name}, "there is no such voice");
      std::vector<Note> none;
      const Value& voice = score["voices"][name];
      const Part part{{file, section + "/" + name}, 1, beats, first, isDrums(voice, name), random};
      most = std::max(most, voice.has("figure") ? part.readFigure(text.text(), "0", 0, none)
                                                : part.read(text.text(), 0, none));
    }
    return most;
  };
  // In beats, since with "seconds" the length of a beat follows only from their sum.
  double all = 0;
  std::vector<double> starts;
  std::vector<int> lengths;
  for (const std::string& section : form) {
    starts.push_back(all);
    lengths.push_back(bars(section));
    all += lengths.back() * beats;
  }
  const double beat = score.has("seconds") ? score["seconds"].number() / all : 60 / score["tempo"].number(60);

  Wave wave;
  Line echoes;
  for (const auto& [name, voice] : score["voices"].entries()) {
    const Place place{file, "voices/" + name};
    const std::string instrument = voice["play"].text(name);
    const Voice* played = findVoice(instrument);
    if (!played) throw Fault(place, "no instrument \"" + instrument + "\"; there are " + voiceNames());
    const double at = first * std::exp2(voice["octave"].number());
    std::vector<Note> notes;
    for (size_t i = 0; i < form.size(); ++i) {
      // "roots" lets a voice read the text of another, to set its own figure above it.
      const std::string text = score[form[i]][voice["roots"].text(name)].text();
      const Part part{{file, form[i] + "/" + name}, beat, beats, at, isDrums(voice, name), random};
      for (int bar = 0; bar < lengths[i];) {
        const double start = (starts[i] + bar * beats) * beat;
        const int more = voice.has("figure") ? part.readFigure(text, voice["figure"].text(), start, notes)
                                             : part.read(text, start, notes);
        // No bars read, so the voice is silent in this section; without the break bar would never
        // move.
        if (more == 0) break;
        // A text of 2 bars is read four times to fill 8, each time with new small differences; 3
        // bars would be refused.
        if (lengths[i] % more) part.fail("its bars don't fill the section");
        bar += more;
      }
    }
    // Runs start before the note they lead to and each start is shifted a little, so the notes
    // needn't come in order.
    std::stable_sort(notes.begin(), notes.end(), [](const Note& a, const Note& b) { return a.at < b.at; });
    Line line;
    played->play(line, notes, random);
    const auto volume = float(voice["volume"].number(1));
    wave.add(line, volume, float(voice["pan"].number()));
    const float room = volume * float(voice["room"].number(0.3));
    if (echoes.size() < line.size()) echoes.resize(line.size());
    for (size_t i = 0; i < line.size(); ++i) echoes[i] += line[i] * room;
  }
  wave.add(reverberate(echoes, score["room"].number(2.4)), 0.28f);
  // Air above the notes, which strings and echoes made by sums lack.
  for (Line* line : {&wave.left, &wave.right}) {
    LowPass dull(2600);
    // Adds 1.7 times what lies above about 2600, echoes included; low tones stay nearly as they
    // are.
    for (float& x : *line) x += 1.7f * (x - float(dull(x)));
  }
  if (score["loop"].truth(true)) {
    // The length of the form itself, not of the line, as the last notes may ring on past it.
    wave.closeLoop(size_t(all * beat * kRate));
  } else {
    wave.cutSilence();
  }
  wave.finish(score["loudness"].number(-20) - wave.loudness(), -4);
  return wave;
}

}  // namespace content
