// The game's only way to play music and sounds. It remembers which track is wanted and plays it whenever it
// may: while the player has music on and the game before him. Tracks cross-fade; only so many sounds start at
// once. Names are paths without their ending.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/owner.h"
#include "engine/sound/audio.h"

namespace game {

namespace audio {

using Id = engine::Audio::Id;

// The player's switches live in the save record; whoever owns it binds them. Both are on until then.
void bindSwitches(std::function<bool()> music, std::function<bool()> sound);
bool isMusicOn();
bool isSoundOn();

// From now on this track is wanted, and no pause holds it. Step: cross-fade over 2 s and 2 s.
void playMusic(std::string_view filename, bool isLoop = true, bool step = true);
void goOnWithMusic(std::string_view filename);  // as playMusic, but what plays already doesn't begin anew
void stopMusic();                               // none is wanted
void pauseMusic();
void resumeMusic();
void setMusicVolume(double volume);  // of the wanted track
double musicVolume();
const std::string& currentMusic();  // the wanted one, heard or not
std::string heardMusic();           // also one that fades out; none in silence

// The callback comes when the sound has ended, at once when it was dropped for the crowd, never when sound is
// off. What would begin while the player is away is heard when he is back, if somebody waits for its end or
// it has none.
Id playSound(std::string_view filename, bool isLoop = false, engine::Owner owner = engine::kForever,
             std::function<void()> callback = nullptr, bool forceplay = false);
void stopSound(Id id);
void pauseSound(Id id);
void resumeSound(Id id);
double getDuration(Id id);  // below 0: unknown
double getCurrentTime(Id id);
void setCurrentTime(Id id, double seconds);
void pauseAllSounds();  // music goes its own way
void resumeAllSounds();
void stopAllSounds();  // and music

}  // namespace audio

namespace AudioUtil {

extern const std::map<std::string_view, std::string_view> bg;        // music by scene
extern const std::map<std::string_view, std::string_view> UIEffect;  // sounds of buttons and the forge
extern const std::map<int, std::string_view> sound;
std::string soundEffect(int key);  // 2 to 20
std::string ChimeSound(int step);  // 1 to 7, falling

// Does what a button is for. One that asks for no sound of its own is heard as a click.
void press(const std::function<void()>& act);

// Sounds of a fight, heard over and over: each time a little higher or lower, louder or softer.
void playSoundList(const std::vector<std::string>& names);
void playSoundListWidthGap(const std::vector<std::string>& names, double gap = 1);
void playSoundWidthGap(std::string_view name, double gap = 1);  // not again within the gap

}  // namespace AudioUtil

}  // namespace game
