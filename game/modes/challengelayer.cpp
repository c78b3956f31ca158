/*
 * Shows the arena's knockout bracket and leads the player from draw to fight to prize. The
 * constructor shows the recorded bracket through showBracket or, if there is none, has startDraw
 * and shuffle draw one. hasInitCompetition says whether a fight is ready: it decides the button's
 * text, who stands on the stage and which way challenge goes, so it must be right before
 * setChallenge and showRivals are called. Rewards wait in the player's data until tellPrizes shows
 * them or onExit hands them on.
 */
#include "game/modes/challengelayer.h"

#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "game/core/audio.h"
#include "game/modes/competitoritem.h"
#include "game/player/achieve.h"
#include "game/player/competition.h"
#include "game/player/deeds.h"
#include "game/player/session.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

using namespace GameDataMgr;

// Indexed by round - 1, as are kSizes and kSwell: eight places, then four, two and one. With four
// entries each, kRounds can't go beyond 4.
constexpr size_t kPlaces[] = {8, 4, 2, 1};
constexpr float kSizes[] = {0.9f, 1.03f, 1.17f, 1.29f}, kSwell[] = {1, 1.2f, 1.3f, 1.5f};
constexpr int kFinal = 3, kOver = 4;  // modes of the tournament
// After two seconds without waits the pauses grow from 0.1 by a factor of 1.2; nine are taken, the
// last about 0.43, and the tenth, about 0.52, exceeds kLastWait and ends the draw.
constexpr double kFastDraw = 2, kFirstWait = 0.1, kLastWait = 0.5, kSlowing = 1.2;
constexpr double kRevealed = 0.85;  // a winner's card has swollen, and shows him
constexpr float kFighter = 1.05f, kChampion = 0.9f, kBanner = 2;

std::string numbered(const char* stem, int round, size_t number) {
  return stem + std::to_string(round) + "_" + std::to_string(number);
}

}  // namespace

ChallengeLayer::ChallengeLayer(const ScreenArguments& arguments)
    : ModeLayer("ui2/ChallengeLayer_za2.csb", "root", "ui2/arenaground.csb") {
  for (int round = 1; round <= kRounds; ++round)
    for (size_t number = 1; number <= kPlaces[round - 1]; ++number) {
      Node& place = UIUtil::bindWidget(page_, numbered("c", round, number)).add<Node>();
      place.setScale(kSizes[round - 1]);  // the item itself swells and shrinks again
      slots_[round - 1].push_back(&place.add<CompetitorItem>());
    }
  UIUtil::outline(UIUtil::bindWidget<Text>(page_, "c4_1/name_bg/name").label(), -1);
  write("count_left", std::to_string(getCompetitionLeftCount()));
  press("challenge_btn", [this] { challenge(); });
  resetSlots();
  setChallenge(false);

  const int mode = getCompetitionMode();
  const bool hasBracket = !getCompetitionInfo().empty();
  // The qualifier's end is still shown in the mode that it has led to.
  showTitle(mode == 1 || (mode == 2 && getWinNum() >= 3));
  if (hasBracket)
    showBracket(arguments["anim"].truth() && mode != kOver);
  else
    startDraw();
  // showBracket has opened the button; it stays hidden until callFinal, once the champion has been
  // shown.
  if (mode == kFinal) setChallenge(false);
}

void ChallengeLayer::onEnter() {
  ModeLayer::onEnter();
  audio::goOnWithMusic(AudioUtil::bg.at("BeforeJJC"));
}

void ChallengeLayer::onExit() {
  combineRewards(session().arrived, getCompetitionReward());  // untold yet: the hub shows them
  setCompetitionReward({});
  save();
  ModeLayer::onExit();
}

void ChallengeLayer::closeByTop() {
  tellPrizes();
  audio::playMusic(AudioUtil::bg.at("MainEnterScene"));
}

Node& ChallengeLayer::winMark(int round, size_t number) {
  return UIUtil::bindWidget(page_, numbered("win", round, number));
}

void ChallengeLayer::showTitle(bool isQualifier) {
  UIUtil::bindWidget<Sprite>(page_, "tbgl")
      .setPicture(isQualifier ? "ui2/wdh/ui_wudaohui_jingjisai.png" : "ui2/wdh/ui_wudaohui_guanjunsai.png");
  write("c4_1/name_bg/name", isQualifier ? "晋级" : "冠军");
}

// Behind the qualifier it leads to the championship, behind a tournament that is over to the next one.
void ChallengeLayer::setChallenge(bool isOpen) {
  Button& button = UIUtil::bindWidget<Button>(page_, "challenge_btn");
  button.setText(hasInitCompetition ? "挑战" : getCompetitionTicket() ? "冠军赛" : "报名");
  UIUtil::setVisible_CCBUTTON(&button, isOpen);
}

void ChallengeLayer::resetSlots() {
  for (int round = 1; round <= kRounds; ++round)
    for (size_t number = 1; number <= kPlaces[round - 1]; ++number) {
      CompetitorItem& item = slot(round, number);
      item.stopActions();
      item.setScale(1);
      item.reset();
      if (round < kRounds) winMark(round, number).setVisible(false);
      if (round == 1) write(numbered("name", 1, number), "");
    }
  Node& halo = UIUtil::bindWidget(page_, "c4_1/light");
  halo.stopActions();
  halo.setVisible(false);
  UIUtil::bindWidget(page_, "place_champion").removeChildren();
  showRivals();
}

// --- a new bracket: the eight change places, faster than the eye can follow, then slower and slower

void ChallengeLayer::startDraw() {
  hasInitCompetition = false;
  field_ = getCompetitionAllBoss();
  resetSlots();
  setChallenge(false);
  showTitle(getCompetitionMode() == 1);
  Node& spinner = UIUtil::bindWidget(page_, "spinner");
  spinner.setVisible(true);
  spinner.run(forever(rotateBy(2, 360)));
  // Zero stays zero under the factor in shuffle, so the fast part lasts until the timer sets the
  // first real wait.
  wait_ = 0;
  after(kFastDraw, [this] { wait_ = kFirstWait; });
  shuffle();
}

void ChallengeLayer::shuffle() {
  if (wait_ > kLastWait) {
    // Only now does the order become the bracket and get saved; until then it lives in field_
    // alone.
    initCompetitionInfo(field_);
    save();
    hasInitCompetition = true;
    UIUtil::bindWidget(page_, "spinner").stopActions();
    UIUtil::bindWidget(page_, "spinner").setVisible(false);
    showRivals();
    return setChallenge(true);
  }
  after(wait_, [this] {
    // Both bounds are included, hence the - 1; an empty field makes no pass, so no number between
    // 0 and -1 is asked for.
    for (std::string& fighter : field_)
      std::swap(fighter, field_[size_t(dice().whole(0, int64_t(field_.size()) - 1))]);
    showField();
    shuffle();
  });
  wait_ *= kSlowing;
}

void ChallengeLayer::showField() {
  for (size_t number = 1; number <= std::min(field_.size(), kPlaces[0]); ++number) {
    slot(1, number).setId(field_[number - 1]);
    write(numbered("name", 1, number), nameOfCompetitor(field_[number - 1]));
  }
}

// --- the bracket as it stands

void ChallengeLayer::showBracket(bool anim) {
  const std::vector<Texts>& rounds = getCompetitionInfo();
  field_ = rounds[0];
  showField();
  const int last = std::min(int(rounds.size()), kRounds), fought = int(getCompetitionResult().size());
  // Rounds already fought stand at once, the others follow a second apart: with one fight behind
  // her and four rounds recorded, rounds 2, 3 and 4 wait 1, 2 and 3 seconds.
  for (int round = 2; round <= last; ++round)
    showRound(round, anim && round > fought ? std::max(1, round - fought) : 0);
  hasInitCompetition = last < kRounds;
  setChallenge(true);
  showRivals();
  if (!anim || !hasInitCompetition || last <= fought) return;
  for (const char* part : {"place_rival", "name_rival"}) {  // his card is turned first
    Node& rival = UIUtil::bindWidget(page_, part);
    rival.setOpacity(0);
    // The newest card turns after one second and shows its face 0.85 later; an earlier figure
    // would give it away.
    rival.run(sequence(delay(1 + kRevealed), fadeIn(0.2)));
  }
}

// Whoever won moves up, and his rival of the round before is out. `wait`: seconds; 0 shows it at once.
void ChallengeLayer::showRound(int round, double wait) {
  const Texts &winners = getCompetitionInfo()[size_t(round - 1)],
              &fighters = getCompetitionInfo()[size_t(round - 2)];
  const size_t pairs = std::min({winners.size(), fighters.size() / 2, kPlaces[round - 1]});
  for (size_t pair = 1; pair <= pairs; ++pair) {
    const std::string& id = winners[pair - 1];
    // Pair 2 holds places 3 and 4: if the winner's id is that of place 3, the mark goes to 3 and 4
    // is out, else the other way round.
    const bool isFirst = fighters[2 * pair - 2] == id;
    Node& mark = winMark(round - 1, isFirst ? 2 * pair - 1 : 2 * pair);
    CompetitorItem& loser = slot(round - 1, isFirst ? 2 * pair : 2 * pair - 1);
    mark.setVisible(true);
    // The mark's fade ends just at `wait`, which showBracket keeps at 1 or more so that the delay
    // isn't negative. With a wait of 2 the loser falls at 1.9, after his own card was revealed at
    // 1.85.
    if (wait > 0) {
      mark.setOpacity(0);
      mark.run(sequence(delay(wait - 1), fadeIn(1)));
      // Whoever has only just moved up is seen before he falls.
      loser.after(wait > 1 ? wait - 0.1 : 0.01, [&loser] { loser.loseEffect(true, true); });
    } else {
      loser.loseEffect(false, true);
    }
    if (round == kRounds) {
      showChampion(id, wait);
    } else if (wait > 0) {
      CompetitorItem& item = slot(round, pair);
      item.after(wait, [&item, id, swell = kSwell[round - 1]] { item.winEffect(id, swell); });
    } else {
      slot(round, pair).setId(id);
    }
  }
}

void ChallengeLayer::showChampion(const std::string& id, double wait) {
  CompetitorItem& item = slot(kRounds, 1);
  if (wait == 0) item.setId(id);
  // Runs with a wait of 0 as well, so halo, rewards and final also follow a bracket shown at once.
  // With a wait of 3 the card turns at 3, the figure appears from 3.85 and the rewards come at
  // 4.5.
  after(wait, [this, &item, id, wait] {
    if (wait > 0) item.winEffect(id, kSwell[kRounds - 1]);
    Node* champion = showCompetitor(UIUtil::bindWidget(page_, "place_champion"), id, true, kChampion);
    if (champion && wait > 0) {
      champion->setOpacity(0);
      champion->run(sequence(delay(kRevealed), fadeIn(0.2)));
    }
    Node& halo = UIUtil::bindWidget(page_, "c4_1/light");
    halo.setVisible(true);
    halo.run(forever(rotateBy(10, 360)));
    after(1.5, [this] {
      showRewards();
      if (getCompetitionMode() == kFinal) callFinal();
    });
  });
}

// The champion is asked for one more fight, against whom no bracket holds. It costs no ticket, and whoever
// goes away has declined.
void ChallengeLayer::callFinal() {
  UIUtil::bindWidget(page_, "place_champion").removeChildren();
  // Makes showRivals ask for the rival, and challenge go to the fight instead of a new draw.
  hasInitCompetition = true;
  showRivals();
  setChallenge(true);
}

// Who stands on the stage: the player, and whom she has to fight next.
void ChallengeLayer::showRivals() {
  const std::string rival = hasInitCompetition ? getCompetitor() : "";
  // An empty id and the player's own "-1" are too short to count as a rival; then both places stay
  // empty.
  const bool isFight = rival.size() > 2;
  const auto stand = [this](const char* place, const char* name, const std::string& id, bool facesRight) {
    Node& spot = UIUtil::bindWidget(page_, place);
    spot.removeChildren();
    if (!id.empty()) showCompetitor(spot, id, facesRight, kFighter);
    write(name, nameOfCompetitor(id));
  };
  stand("place_she", "name_she", isFight ? "-1" : "", true);
  stand("place_rival", "name_rival", isFight ? rival : "", false);
}

void ChallengeLayer::showRewards() {
  // The banner takes the place of the prizes, which stay untold until the next press, the way back
  // or onExit.
  if (isShowJinJi()) {
    setShowJinJi(false);
    return showBanner();
  }
  tellPrizes();
}

// Everything was granted when the fight ended. It is told once, also to who doesn't wait for the champion.
void ChallengeLayer::tellPrizes() {
  // A copy, taken before the record is cleared; a second call finds nothing and shows nothing.
  const Rewards rewards = getCompetitionReward();
  const int rank = getCompetitionRank();
  setCompetitionReward({});
  if (!rewards.empty()) UIUtil::showRank(rewards, rank);
}

// The qualifier is won.
void ChallengeLayer::showBanner() {
  ColorLayer& veil = add<ColorLayer>(Color{0, 0, 0, 255}, 0);
  veil.run(fadeTo(0.1, 128));
  Sprite& words = add<Sprite>("ui2/wdh/ui_wudaohui_jingji.png");
  const Vec2 middle{kScreen.width / 2, kScreen.height / 2};
  words.setPosition(middle + Vec2{0, 20});
  words.setScale(2 * kBanner);
  words.run(sequence(together(engine::moveTo(0.1, middle), scaleTo(0.1, kBanner)),
                     call([this] { run(shake(0.1, 4, 4)); }), delay(2), removeSelf()));
  // 0.1 seconds to arrive and 2 to stay make 2.1, so veil and words go together.
  veil.run(sequence(delay(2.1), removeSelf()));
}

void ChallengeLayer::challenge() {
  audio::playSound(AudioUtil::sound.at(26));
  tellPrizes();
  const int mode = getCompetitionMode();
  // The final keeps its mode without a ticket; otherwise a missing ticket, or a tournament that is
  // over, leads back to the qualifier. startDraw reads the mode for its title, so this comes
  // first.
  if (mode == kOver || (mode != kFinal && !getCompetitionTicket())) setCompetitionMode(1);
  if (!hasInitCompetition) {
    if (!getCompetitionTicket()) {
      Screens::openAbove(0, "app.layer.ChallengeRegisterLayer");
      return close();
    }
    clearCompetitionInfo();
    return startDraw();
  }
  if (isGoing()) return;
  did(Deed::ArenaEntered);
  setGamePlace(2);
  fight(Util::BattleType::Arena);
}

}  // namespace game
