#include "game/core/audio.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/scene/director.h"
#include "engine/scene/timer.h"
#include "engine/system/files.h"
#include "game/core/switches.h"

namespace game {
namespace {

constexpr double kFadeSeconds = 2;
constexpr double kWindowSeconds = 0.5;
constexpr size_t kMostInWindow = 5;  // besides the one that opened it

struct State {
  std::function<bool()> music, sound;

  std::string wanted;  // none: silence
  bool isLoop = true, isPaused = false;
  bool isWaiting = false;  // the wanted track has yet to begin

  audio::Id id = 0;  // what plays or stands still
  std::string playing;
  double fade = 0, volume = 1;
  engine::Timer frames;

  bool hasWindow = false;
  double windowStart = 0;
  size_t inWindow = 0;
  size_t asked = 0;  // for sounds, ever
  std::map<std::string, double, std::less<>> lastPlayed;
};

State& state() {
  static State state;
  return state;
}

// The music steps back for them, and no crowd drowns them: the wave's drum, the ultimate, a champion's gong,
// thunder, a new level.
constexpr std::string_view kGreat[] = {"sound/2/11", "sound/s/21",  "sound/s/22",
                                       "sound/s/17", "sound/s/lei", "sound/s/levelup"};

std::string fileOf(std::string_view name) { return std::string(name) + switches().AUDIO_SUFFIX; }

void beginWanted() {
  State& s = state();
  engine::audio().stop(s.id);
  s.id = engine::audio().playMusic(fileOf(s.wanted), s.isLoop, 0);
  s.playing = s.wanted;
  s.fade = 0;
  s.isWaiting = false;
}

// Brings what is heard one step nearer to what is wanted, and allowed at this moment.
void follow(double seconds) {
  State& s = state();
  engine::Audio& engine = engine::audio();
  if (!audio::isMusicOn() || s.isPaused || engine::director().isAway()) {
    if (s.isWaiting) engine.stop(s.id);  // its time is over
    return engine.pause(s.id);
  }
  engine.resume(s.id);
  const double step = seconds / kFadeSeconds;
  s.fade = std::clamp(s.fade + (s.isWaiting ? -step : step), 0.0, 1.0);
  engine.setVolume(s.id, s.fade * s.volume);
  if (s.isWaiting && (s.fade <= 0 || !engine.isPlaying(s.id))) beginWanted();
}

}  // namespace

void audio::bindSwitches(std::function<bool()> music, std::function<bool()> sound) {
  state().music = std::move(music);
  state().sound = std::move(sound);
}

bool audio::isMusicOn() { return !state().music || state().music(); }
bool audio::isSoundOn() { return !state().sound || state().sound(); }
const std::string& audio::currentMusic() { return state().wanted; }
std::string audio::heardMusic() {
  return engine::audio().isPlaying(state().id) ? state().playing : std::string();
}

void audio::playMusic(std::string_view filename, bool isLoop, bool step) {
  if (filename.empty()) return engine::logWarning("music without a name");
  State& s = state();
  s.wanted = filename;
  s.isLoop = isLoop;
  s.isPaused = false;
  s.isWaiting = true;
  s.fade *= s.volume;  // the old one goes from where it is
  s.volume = 1;
  if (!s.frames.isRunning()) s.frames = engine::schedule(engine::kForever, 0, follow);
  if (!step) engine::audio().stop(s.id);
  follow(0);
  if (!step) s.fade = 1, follow(0);
}

void audio::goOnWithMusic(std::string_view filename) {
  filename == currentMusic() ? resumeMusic() : playMusic(filename);
}

void audio::stopMusic() {
  State& s = state();
  engine::audio().stop(s.id);
  s.id = 0;
  s.wanted.clear();
  s.isWaiting = false;
  s.frames.stop();
}

void audio::pauseMusic() {
  state().isPaused = true;
  follow(0);
}

void audio::resumeMusic() {
  state().isPaused = false;
  follow(0);
}

void audio::setMusicVolume(double volume) {
  state().volume = volume;
  follow(0);
}

double audio::musicVolume() { return state().volume; }

audio::Id audio::playSound(std::string_view filename, bool isLoop, engine::Owner owner,
                           std::function<void()> callback, bool forceplay) {
  const std::string file = fileOf(filename);
  if (!engine::files().exists(file)) {
    engine::logOnce("no sound " + file);
    return 0;
  }
  State& s = state();
  ++s.asked;
  const double now = engine::clock().now();
  if (!s.hasWindow || now - s.windowStart > kWindowSeconds || now < s.windowStart) {
    s.hasWindow = true;
    s.windowStart = now;
    s.inWindow = 0;
  } else {
    ++s.inWindow;
  }
  const bool isGreat = std::ranges::find(kGreat, filename) != std::end(kGreat);
  if (s.inWindow > kMostInWindow && !isGreat) {
    if (callback && owner.alive()) callback();
    return 0;
  }
  if (!isSoundOn() && !forceplay) return 0;
  const bool isAway = engine::director().isAway();
  if (isAway && !isLoop && !callback) return 0;
  const Id id = engine::audio().play(file, isLoop);
  if (isGreat) engine::audio().duckMusic();
  if (callback) engine::audio().onEnd(id, std::move(owner), std::move(callback));
  if (isAway) engine::audio().pauseAll();
  return id;
}

void audio::stopSound(Id id) { engine::audio().stop(id); }
void audio::pauseSound(Id id) { engine::audio().pause(id); }
void audio::resumeSound(Id id) { engine::audio().resume(id); }
double audio::getDuration(Id id) { return engine::audio().length(id); }
double audio::getCurrentTime(Id id) { return engine::audio().position(id); }
void audio::setCurrentTime(Id id, double seconds) { engine::audio().setPosition(id, seconds); }
void audio::pauseAllSounds() { engine::audio().pauseAll(); }
void audio::resumeAllSounds() { engine::audio().resumeAll(); }
void audio::stopAllSounds() {
  stopMusic();
  engine::audio().stopAll();
}

namespace AudioUtil {

const std::map<std::string_view, std::string_view> bg = {
    {"logo", "sound/bg/logo"},
    {"UpdateScene", "sound/bg/UpdateScene"},
    {"PubScene", "sound/bg/PubScene"},
    {"MainEnterScene", "sound/bg/MainEnterScene"},
    {"GameAllComplete", "sound/bg/GameAllComplete"},
    {"BaseSceneDefault", "sound/bg/ShanCun_Day"},
    {"JJC", "sound/bg/JJC"},
    {"QHT", "sound/bg/QHT_tower"},
    {"JQ_DADIAN", "sound/bg/juqing_yundian"},
    {"JQ_XINGKONG", "sound/bg/juqing_xingkong"},
    {"BeforeJJC", "sound/bg/4001"},
    {"BaoZhang", "sound/bg/shenmi"},
};

const std::map<std::string_view, std::string_view> UIEffect = {
    {"btn_click", "sound/s/8"},         {"openLayer", "sound/s/8"},
    {"closeLayer", "sound/s/8"},        {"denglong", "sound/s/denglong"},
    {"kaijiang", "sound/s/kaijiang"},   {"jinengshengji", "sound/s/jinengshengji"},
    {"jinjie", "sound/s/jinjie"},       {"shenmi", "sound/s/shenmi"},
    {"xiangqian", "sound/s/xiangqian"}, {"qihun", "sound/s/qihun"},
    {"qainghua", "sound/s/Y001"},       {"tianjiacailiao", "sound/s/Y002"},
    {"damo", "sound/s/Y008"},           {"shenji", "sound/s/shenji"},
};

const std::map<int, std::string_view> sound = {
    {14, "sound/s/14"},    {20, "sound/1/20"},    {25, "sound/s/8"},  {26, "sound/s/9"},  {27, "sound/s/10"},
    {30, "sound/s/10101"}, {31, "sound/s/10005"}, {33, "sound/s/11"}, {34, "sound/s/12"}, {35, "sound/s/13"},
};

std::string soundEffect(int key) { return "sound/2/" + std::to_string(key); }
std::string ChimeSound(int step) { return "sound/s/b" + std::to_string(8 - std::clamp(step, 1, 7)); }

void press(const std::function<void()>& act) {
  const size_t before = state().asked;
  act();
  if (state().asked == before) audio::playSound(UIEffect.at("btn_click"));
}

static void playVaried(std::string_view name) {
  static engine::Random random;  // of its own: what is heard changes no fight
  const audio::Id id = audio::playSound(name);
  engine::audio().setVolume(id, 0.8 + 0.2 * random.real());
  engine::audio().setPitch(id, 0.96 + 0.08 * random.real());
}

void playSoundList(const std::vector<std::string>& names) {
  for (const auto& name : names) playVaried(name);
}

void playSoundListWidthGap(const std::vector<std::string>& names, double gap) {
  for (const auto& name : names) playSoundWidthGap(name, gap);
}

void playSoundWidthGap(std::string_view name, double gap) {
  const double now = engine::clock().now();
  auto& played = state().lastPlayed;
  const auto it = played.find(name);
  if (it != played.end() && now - it->second < gap && now >= it->second) return;
  playVaried(name);
  played[std::string(name)] = now;
}

}  // namespace AudioUtil
}  // namespace game
