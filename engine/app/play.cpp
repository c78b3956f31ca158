/*
 * Plays a script against the running game by giving the director touches, keys and text. The
 * constructor checks the lines against the verb table and runs the seed, date and limit lines at
 * the start. From then on step(), called before each logic frame, runs lines until one returns
 * Again and needs a frame to pass. A verb may thus be called many times for one line, with its
 * progress in phase and since, which step() clears when the line is done. The first failure stays
 * in message and ends the play.
 */
#include "engine/app/play.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <map>
#include <optional>

#include "engine/app/finder.h"
#include "engine/app/script.h"
#include "engine/app/values.h"
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/draw/canvas.h"
#include "engine/scene/director.h"

namespace engine {
namespace {

// Frame lengths added up can fall just short: 90 times 1/60 may stay below 1.5, and without this
// half millisecond a wait would last one frame more.
constexpr double kRounding = 0.0005;
constexpr int kFinger = 0;

std::map<std::string, std::function<void(const std::string&)>>& commands() {
  static auto* all = new std::map<std::string, std::function<void(const std::string&)>>;
  return *all;
}

template <class M>
std::vector<std::string> keysOf(const M& map) {
  std::vector<std::string> all;
  for (const auto& [key, value] : map) all.push_back(key);
  return all;
}

const std::vector<std::string>& states() {
  static const std::vector<std::string> all = {"visible", "hidden", "enabled", "disabled", "text"};
  return all;
}

const std::vector<std::string>& keys() {  // besides letters and digits
  static const std::vector<std::string> all = {
      "space", "escape", "return", "backspace", "tab", "left", "right", "up", "down", "home",
      "end",   "pageup", "delete", "pagedown",  "f1",  "f2",   "f3",    "f4", "f5",   "f12"};
  return all;
}

template <class L>
bool among(const L& list, const std::string& word) {
  return std::find(list.begin(), list.end(), word) != list.end();
}

}  // namespace

void Play::addReader(std::string name, std::function<Value(const std::string&)> read) {
  addValues(std::move(name), std::move(read));
}
void Play::addCommand(std::string name, std::function<void(const std::string&)> run) {
  commands()[std::move(name)] = std::move(run);
}

struct Play::Impl {
  // Next: the line is done and the following one runs in the same frame. Again: a logic frame
  // passes, then the same verb is called once more.
  enum Outcome { Next, Again };
  struct Verb {
    const char* usage;
    size_t least, most;  // words after it
    // Tells what is wrong with a line before the play begins; empty when nothing.
    std::function<std::string(const Line&)> check;
    Outcome (Impl::*run)(const Line&);
  };
  static const std::map<std::string, Verb>& verbs();
  std::string fault() const;

  Script script;
  Renderer& renderer;
  std::string file, pictures, message;
  size_t at = 0;
  bool failed = false;
  // Seconds of game time: most for the whole play, patience for a single step.
  double time = 0, most = 600, patience = 30;
  // Of the step that is on.
  double since = 0;
  // The stage a verb has reached. since runs from the start of the line, or from where a verb sets
  // it to zero, and patience is measured by it.
  int phase = 0;
  Vec2 from, to;

  Impl(std::string f, Renderer& r, std::string p)
      : script(readScript(f)), renderer(r), file(std::move(f)), pictures(std::move(p)) {}

  void fail(const std::string& place, const std::string& text) {
    if (failed) return;
    failed = true;
    message = place + text;
  }
  // Another frame, or the end of patience.
  Outcome wait(const Line& line, const std::string& text) {
    if (since >= patience - kRounding) fail(line.place(), text + " after " + numberText(patience) + " s");
    // Again even after a failure; step() looks at failed before it looks at the outcome.
    return Again;
  }
  bool passed(double seconds) const { return since >= seconds - kRounding; }

  Found find(const Word& word) {
    Scene* scene = director().running();
    if (!scene) return {};
    return word.quoted ? findByText(*scene, word) : findByName(*scene, word);
  }
  std::string absent(const Word& word) {
    const std::string what = word.quoted ? "\"" + word.text + "\"" : word.text;
    Scene* scene = director().running();
    if (!scene) return "there is no scene, let alone " + what;
    return what + " isn't there" + (word.quoted ? "" : didYouMean(word, names(*scene)));
  }

  // Where a tap goes: a point, or a widget once it can be pressed.
  bool aim(const Line& line, size_t index, Vec2& point) {
    // Where this function returns false it has already called wait(), so the verb just returns
    // Again and aims anew in the next frame.
    if (director().isChanging()) return wait(line, "the scene change isn't over"), false;
    const Word& word = line.words[index];
    const auto x = number(word);
    // A quoted number is a text to look for: tap "5" presses what reads 5, tap 5 300 a point. The
    // check of the line has made sure that Y is a number.
    if (x && !word.quoted) {
      point = {float(*x), float(*number(line.words[index + 1]))};
      return director().takesTouch(point) || (wait(line, "no touch is taken"), false);
    }
    const Found found = find(word);
    if (found.isThere() && found.why.empty() && !director().takesTouch(found.point))
      return wait(line, word.text + " has only just come up"), false;
    if (found.isThere() && found.why.empty()) {
      point = found.point;
      return true;
    }
    wait(line, found.isThere() ? word.text + " " + found.why : absent(word));
    return false;
  }

  // --- conditions ---
  // Empty when it is met, otherwise what was there instead.
  std::string unmet(const Line& line) {
    const Word& what = line.words[1];
    const std::string& op = line.words[2];
    const std::string said = "expected " + line.rest(1) + ", ";
    // The third word decides how the second is read: before an operator it names a value, before a
    // state a widget.
    if (among(operators(), op)) {
      Value value;
      const std::string fault = readValue(what, value);
      if (!fault.empty()) return fault;
      return holds(value, op, line.rest(3)) ? "" : said + "it was " + shown(value);
    }
    const Found found = find(what);
    const bool seen = found.isThere() && found.node->isSeen();
    // Also met when the widget or the whole scene isn't there.
    if (op == "hidden") return seen ? said + "it can be seen" : "";
    if (!found.isThere()) return absent(what);
    // Comes before the test for being seen, so the text of a hidden widget can be compared too.
    if (op == "text") {
      const std::string text = textOn(*found.node);
      return text == line.rest(3) ? "" : said + "it was \"" + text + "\"";
    }
    if (!seen) return said + "it " + found.why;
    // Covered or disabled widgets count as visible; whether they can be pressed isn't asked here.
    if (op == "visible") return "";
    if (op == "disabled") return found.why == "is disabled" ? "" : said + "it is enabled";
    return found.why == "is disabled" ? said + "it " + found.why : "";
  }

  Outcome expect(const Line& line) {
    const std::string text = unmet(line);
    if (!text.empty()) fail(line.place(), text);
    return Next;
  }
  // The same test as in expect, but repeated each frame until it is met or patience runs out.
  Outcome until(const Line& line) {
    const std::string text = unmet(line);
    return text.empty() ? Next : wait(line, text);
  }

  Outcome waitFor(const Line& line) {
    const Word& what = line.words[1];
    if (line.words.size() == 3) {  // scene NAME
      const Scene* scene = director().running();
      const std::string now = scene ? scene->name() : "none";
      // The name alone isn't enough: a change that is still going on keeps the step waiting.
      if (now == line.words[2].text && !director().isChanging()) return Next;
      return wait(line, "the scene was " + now + ", not " + line.words[2].text);
    }
    const auto seconds = number(what);
    // Doesn't go through wait(), so patience doesn't apply: wait 40 lasts 40 s, and only the limit
    // of the whole play can cut it short.
    if (seconds && !what.quoted) return passed(*seconds) ? Next : Again;
    const Found found = find(what);
    if (found.isThere() && found.why.empty() && !director().isChanging()) return Next;
    return wait(line, found.isThere() ? what.text + " " + found.why : absent(what));
  }

  // --- fingers and keys ---
  void touch(Phase p, Vec2 point) { director().touch(p, kFinger, point); }

  // A tap takes two frames: Began before the first, Ended before the second, and the next line
  // runs before the third. The frames in between let the game see each touch by itself.
  Outcome pressFor(const Line& line, double seconds) {
    if (phase == 0) {
      if (!aim(line, 1, from)) return Again;
      touch(Phase::Began, from);
      // Forgets the time spent waiting for the widget, so that hold 2 counts from the touch.
      since = 0, phase = 1;
      return Again;
    }
    if (phase == 2) return Next;
    if (!passed(seconds)) return Again;
    touch(Phase::Ended, from);
    phase = 2;
    return Again;
  }
  Outcome tap(const Line& line) { return pressFor(line, 0); }
  Outcome hold(const Line& line) { return pressFor(line, *number(line.words.back())); }
  // The second click comes whether it is taken or not.
  Outcome twice(const Line& line) {
    if (phase == 4) return Next;
    if (phase == 0 && !aim(line, 1, from)) return Again;
    // Phases 0 and 2 begin a touch, 1 and 3 end it. The gap between the clicks is 0.1 s, six
    // frames of 1/60 s.
    if (phase == 2 && !passed(0.1)) return Again;
    touch(phase % 2 ? Phase::Ended : Phase::Began, from);
    since = 0, ++phase;
    return Again;
  }

  Outcome press(const Line& line) {
    const double seconds = line.words.size() > 2 ? *number(line.words[2]) : 0.1;
    if (phase == 0) director().key(line.words[1], true), since = 0;
    if (phase == 2) return Next;
    // The first call lets a frame pass with the key down, even for press d 0.
    if (phase == 0 || !passed(seconds)) return phase = 1, Again;
    director().key(line.words[1], false);
    phase = 2;
    return Again;
  }
  Outcome down(const Line& line) { return key(line, true); }
  Outcome up(const Line& line) { return key(line, false); }
  Outcome key(const Line& line, bool down) {
    // The first call sends the key and gives it a frame, the second goes on. After down the key is
    // still pressed when the line is over.
    if (phase++) return Next;
    director().key(line.words[1], down);
    return Again;
  }

  // drag X Y to X Y [SECONDS], drag NAME by X Y [SECONDS]
  Outcome drag(const Line& line) {
    // In drag list_items by 0 -200 the link is word 2, in drag 800 300 to 200 300 0.3 it is word
    // 3. Two numbers follow it, and one word more is the duration: 7 words are more than 3 + 3.
    const size_t link = line.words[2].text == "by" ? 2 : 3;
    const double seconds = line.words.size() > link + 3 ? *number(line.words.back()) : 0.3;
    if (phase == 0) {
      if (!aim(line, 1, from)) return Again;
      const Vec2 told{float(*number(line.words[link + 1])), float(*number(line.words[link + 2]))};
      to = line.words[link].text == "by" ? from + told : told;
      touch(Phase::Began, from);
      since = 0, phase = 1;
      return Again;
    }
    if (phase == 2) return Next;
    // After 0.15 of 0.3 s t is 0.5, so a finger going from 800 to 200 is at 500. Zero seconds must
    // not divide and go straight to the end.
    const float t = seconds > 0 ? float(std::min(1.0, since / seconds)) : 1;
    touch(Phase::Moved, from + (to - from) * t);
    if (!passed(seconds)) return Again;
    touch(Phase::Ended, to);
    phase = 2;
    return Again;
  }

  Outcome type(const Line& line) {
    if (phase) return Next;
    if (!director().typing()) return wait(line, "no field has the keyboard");
    director().type(line.words[1].text);
    phase = 1;
    return Again;
  }

  // --- the rest ---
  bool picture(const std::string& name) {
    std::error_code error;
    // The name may hold folders, as in steps/forge, so the parent of the file is made, not just
    // pictures. A failure there shows up when the picture is saved.
    const std::filesystem::path path = std::filesystem::path(pictures) / (name + ".png");
    std::filesystem::create_directories(path.parent_path(), error);
    Canvas& canvas = renderer.begin();
    director().draw(canvas);
    renderer.end();
    return renderer.savePicture(path.string());
  }
  Outcome shot(const Line& line) {
    if (renderer.mode() != RenderMode::Blind && !picture(line.words[1]))
      fail(line.place(), "can't write the picture " + line.words[1].text);
    return Next;
  }
  Outcome print(const Line& line) {
    Value value;
    const std::string fault = readValue(line.words[1], value);
    if (!fault.empty())
      fail(line.place(), fault);
    else
      std::printf("%s = %s\n", line.words[1].text.c_str(), value.write(true).c_str());
    return Next;
  }
  Outcome command(const Line& line) {
    if (phase) return Next;
    if (director().isChanging()) return wait(line, "the scene change isn't over");
    // Looked up only now, so the game can still add commands while the play is on; a wrong name
    // fails here and not in fault().
    const auto known = commands().find(line.words[1]);
    if (known == commands().end()) {
      fail(line.place(),
           "the game offers no " + line.words[1].text + didYouMean(line.words[1], keysOf(commands())));
      return Next;
    }
    director().guarded([&] { known->second(line.rest(2)); });
    phase = 1;
    return Again;
  }
  Outcome seed(const Line& line) {
    dice().reseed(uint64_t(*number(line.words[1])));
    return Next;
  }
  Outcome date(const Line& line) {
    clock().setByHand(*readDate(line));
    return Next;
  }
  Outcome limit(const Line& line) {
    most = *number(line.words[1]);
    if (line.words.size() > 2) patience = *number(line.words[2]);
    return Next;
  }

  static std::optional<double> readDate(const Line& line) {
    Date d;
    int length = 0;
    // %n stores how many characters were read. If something is left after the day, that differs
    // from the size of the word and the date is refused.
    if (std::sscanf(line.words[1].text.c_str(), "%d-%d-%d%n", &d.year, &d.month, &d.day, &length) != 3 ||
        size_t(length) != line.words[1].text.size() || d.month < 1 || d.month > 12 || d.day < 1 || d.day > 31)
      return std::nullopt;
    if (line.words.size() > 2 &&
        std::sscanf(line.words[2].text.c_str(), "%d:%d:%d", &d.hour, &d.minute, &d.second) < 2)
      return std::nullopt;
    return localTime(d);
  }
};

// The one table behind both fault() and step(). The checks guard what the verbs take for granted,
// such as number() having a value or a word being there, so a new verb needs its check here.
const std::map<std::string, Play::Impl::Verb>& Play::Impl::verbs() {
  const auto fine = [](const Line&) { return std::string(); };
  // From there on, every word is a number.
  const auto numbers = [](size_t from) {
    return [from](const Line& line) {
      for (size_t i = from; i < line.words.size(); ++i)
        if (!number(line.words[i])) return "\"" + line.words[i].text + "\" is no number";
      return std::string();
    };
  };
  const auto target = [numbers](const Line& line) -> std::string {  // NAME, or X Y
    // tap 640 is refused for want of Y, while tap "640" is a text and passes.
    if (!line.words[1].quoted && number(line.words[1]))
      return line.words.size() < 3 ? "a point needs X and Y" : numbers(1)(line);
    return numbers(2)(line);
  };
  const auto keyName = [numbers](const Line& line) -> std::string {
    const std::string& key = line.words[1];
    if (key.size() != 1 && !among(keys(), key)) return "\"" + key + "\" is no key" + didYouMean(key, keys());
    return numbers(2)(line);
  };
  const auto condition = [](const Line& line) -> std::string {
    const std::string& op = line.words[2];
    std::vector<std::string> all = operators();
    all.insert(all.end(), states().begin(), states().end());
    if (!among(all, op)) return "\"" + op + "\" compares nothing" + didYouMean(op, all);
    const bool needs = among(operators(), op) || op == "text";
    // One comparison covers both mistakes: = without a right side, and visible with one.
    if (needs != (line.words.size() > 3))
      return needs ? "\"" + op + "\" needs something to compare with" : "too many words";
    return "";
  };
  static const auto* all = new std::map<std::string, Verb>{
      {"seed", {"seed NUMBER", 1, 1, numbers(1), &Impl::seed}},
      {"date",
       {"date YEAR-MONTH-DAY [HOUR:MINUTE]", 1, 2,
        [](const Line& l) { return readDate(l) ? std::string() : "\"" + l.rest(1) + "\" is no date"; },
        &Impl::date}},
      {"limit", {"limit SECONDS [SECONDS A STEP]", 1, 2, numbers(1), &Impl::limit}},
      {"wait",
       {"wait SECONDS, wait NAME or wait scene NAME", 1, 2,
        [](const Line& l) {
          return l.words.size() == 3 && l.words[1].text != "scene"
                     ? "\"" + l.words[2].text + "\" is one word too many"
                     : std::string();
        },
        &Impl::waitFor}},
      {"tap", {"tap NAME, tap \"TEXT\" or tap X Y", 1, 2, target, &Impl::tap}},
      {"double", {"double NAME, double \"TEXT\" or double X Y", 1, 2, target, &Impl::twice}},
      {"hold", {"hold NAME SECONDS or hold X Y SECONDS", 2, 3, target, &Impl::hold}},
      {"press", {"press KEY [SECONDS]", 1, 2, keyName, &Impl::press}},
      {"down", {"down KEY", 1, 1, keyName, &Impl::down}},
      {"up", {"up KEY", 1, 1, keyName, &Impl::up}},
      {"drag",
       {"drag X Y to X Y [SECONDS] or drag NAME by X Y [SECONDS]", 4, 6,
        [numbers](const Line& l) -> std::string {
          if (l.words[2].text == "by") return numbers(3)(l);
          if (l.words.size() < 6 || (l.words[3].text != "to" && l.words[3].text != "by"))
            return "\"to\" or \"by\" is missing";
          if (!number(l.words[1]) || !number(l.words[2])) return "a point needs X and Y";
          return numbers(4)(l);
        },
        &Impl::drag}},
      {"type", {"type \"TEXT\"", 1, 1, fine, &Impl::type}},
      {"expect", {"expect VALUE = WHAT or expect NAME visible", 2, 99, condition, &Impl::expect}},
      {"until", {"until VALUE = WHAT or until NAME visible", 2, 99, condition, &Impl::until}},
      {"shot", {"shot NAME", 1, 1, fine, &Impl::shot}},
      {"print", {"print VALUE", 1, 1, fine, &Impl::print}},
      {"do", {"do COMMAND [ARGUMENTS]", 1, 99, fine, &Impl::command}},
  };
  return *all;
}

// What is wrong with the script, told before anything is played.
std::string Play::Impl::fault() const {
  if (!script.fault.empty()) return script.fault;
  for (const Line& line : script.lines) {
    const std::string& word = line.words[0];
    const auto verb = verbs().find(word);
    if (verb == verbs().end())
      return line.place() + "\"" + word + "\" is no step" + didYouMean(word, keysOf(verbs()));
    const auto& [usage, least, most, check, run] = verb->second;
    const size_t given = line.words.size() - 1;
    // Must come before check(), which reads words by index without asking whether they are there.
    if (given < least || given > most) return line.place() + usage;
    const std::string wrong = check(line);
    if (!wrong.empty()) return line.place() + wrong + ": " + usage;
  }
  return "";
}

Play::Play(std::string file, Renderer& renderer, std::string pictures)
    : impl_(std::make_unique<Impl>(std::move(file), renderer, std::move(pictures))) {
  Impl& p = *impl_;
  if (const std::string fault = p.fault(); !fault.empty()) {
    p.fail("", fault);
    return;
  }
  // What sets the stage holds before the first scene is made.
  for (; p.at < p.script.lines.size(); ++p.at) {
    const Line& line = p.script.lines[p.at];
    // Stops at the first other verb; a later seed or date runs in its turn through step(). These
    // three return Next at once, so the outcome is not looked at.
    if (!among(std::vector<std::string>{"seed", "date", "limit"}, line.words[0])) break;
    (p.*Impl::verbs().at(line.words[0]).run)(line);
  }
}

Play::~Play() = default;

bool Play::step(double seconds) {
  Impl& p = *impl_;
  const auto& lines = p.script.lines;
  // Lines that need no frame follow each other here, so several expects in a row judge the same
  // moment.
  while (!p.failed && p.at < lines.size()) {
    const Line& line = lines[p.at];
    const auto outcome = (p.*Impl::verbs().at(line.words[0]).run)(line);
    // Leaves at on the failing line, which is why isOver() stays false after a failure.
    if (p.failed) break;
    if (outcome == Impl::Next) {
      ++p.at;
      p.since = 0, p.phase = 0;
      continue;
    }
    // Adds the frame that is about to run, so a verb called again finds it in since.
    p.since += seconds;
    p.time += seconds;
    if (p.time > p.most) p.fail(line.place(), "the play took longer than " + numberText(p.most) + " s");
    if (!p.failed) return true;
  }
  if (p.failed && p.renderer.mode() != RenderMode::Blind && !lines.empty()) {
    const std::string name = std::filesystem::path(p.file).stem().string() + ".failed";
    if (p.picture(name))
      p.message += "\n  the screen then: " + (std::filesystem::path(p.pictures) / (name + ".png")).string();
  }
  if (!p.failed && p.message.empty())
    p.message = p.file + ": " + std::to_string(lines.size()) + " steps in " +
                numberText(std::round(p.time * 10) / 10) + " s of game time";
  return false;
}

bool Play::failed() const { return impl_->failed; }
bool Play::isOver() const { return impl_->at == impl_->script.lines.size(); }
// Needs a line that is still open: with at past the end the index would lie outside of lines, so
// App::run() asks isOver() first.
void Play::stopped() {
  impl_->fail(impl_->script.lines[impl_->at].place(), "the game ended before the play");
}
const std::string& Play::message() const { return impl_->message; }

}  // namespace engine
