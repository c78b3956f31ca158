// Fighters as the field has them: how they stand, run, jump and strike, and what a blow or an ailment does to
// them.
#include "gallery/pit.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace {

using Deed = std::function<void(CharacterBase& me, CharacterBase& other)>;
// Pairs a button's text with the act behind it. When run, the first argument is pit.me() and the
// second pit.other(), so a deed is written from the view of the fighter it happens to or who does
// it.
struct Deeds {
  const char* name;
  Deed run;
};

// Builds one Pit under a fresh root, a row of model buttons above and the deeds in rows of nine
// below. The clicks hold the Pit by reference; that holds because the Pit and the buttons are
// children of the same root.
New<Node> withButtons(const std::vector<Deeds>& deeds) {
  auto root = Node::make<Node>();
  Pit& pit = root->add<Pit>();
  int i = 0;
  for (const char* model : {"12001", "12006", "12016", "12036", "13004", "14001"})
    button(
        *root, model, {60.f + 90 * float(i++), 530}, [&pit, model] { pit.change(model); }, 84);
  i = 0;
  for (const Deeds& deed : deeds) {
    // Deed 10 has i = 9, so it starts the second row at x 60, y 84. Three rows end at y 38 with 27
    // deeds, which is what hurts() gives; a 28th would be centred at y -8, below the stage. The
    // function is copied into the click because the table is a temporary that ends with the call.
    button(
        *root, deed.name, {60.f + 101 * float(i % 9), 130.f - 46 * float(i / 9)},
        [&pit, run = deed.run] {
          // Asked at every press, before me() and other() are touched, and not once when the
          // button is made.
          if (pit.stands()) run(pit.me(), pit.other());
        },
        96);
    ++i;
  }
  return root;
}

New<Node> states() {
  // The side goes in twice, as moveLRTag and as the bool for doRun(), so both are derived from the
  // one argument and cannot disagree.
  const auto walk = [](Way way) {
    return [way](CharacterBase& c, CharacterBase&) {
      c.motion.moveLRTag = way;
      c.doRun(way == Way::right);
    };
  };
  const auto strike = [](size_t which) {
    return [which](CharacterBase& c, CharacterBase& other) {
      // A fighter may have fewer skills than there are buttons: with a single one, "special" asks
      // for index 1 and does nothing.
      if (c.mSkillList.size() > which) c.states.doAttack(c.mSkillList[which], &other);
    };
  };
  return withButtons({
      {"left", walk(Way::left)},
      {"right", walk(Way::right)},
      {"stay", [](CharacterBase& c, CharacterBase&) { c.motion.doStay(); }},
      {"jump", [](CharacterBase& c, CharacterBase&) { c.doJump(false); }},
      {"glide", [](CharacterBase& c, CharacterBase&) { c.doJump(true); }},
      {"blow", strike(0)},
      {"special", strike(1)},
      {"push",
       [](CharacterBase& c, CharacterBase&) {
         // The push is multiplied by facing(), so its sign follows the fighter and one button
         // serves both sides.
         c.motion.setKeepMove(0, {c.facing() * 900, 0});
       }},
      {"trace", [](CharacterBase& c, CharacterBase& o) { c.motion.startTrace(&o, 1, 400); }},
      {"talk", [](CharacterBase& c, CharacterBase&) { c.look.talk("此路是我开！"); }},
      {"skill name", [](CharacterBase& c, CharacterBase&) { c.look.showSkillName("横扫千军"); }},
      {"friend", [](CharacterBase& c, CharacterBase&) { c.look.showFriendMark(); }},
      {"stand-up", [](CharacterBase& c, CharacterBase&) { c.look.standupAttackAni(); }},
      {"appear", [](CharacterBase& c, CharacterBase&) { c.onEnterStage(); }},
      {"off", [](CharacterBase& c, CharacterBase&) { c.setActive(!c.isActive(), "gallery"); }},
      {"die", [](CharacterBase& c, CharacterBase&) { c.death.doDie(); }},
  });
}

// The other one strikes from where he stands.
New<Node> hurts() {
  using Change = std::function<void(SkillRecord&)>;
  // Makes a deed from a small change to a standard blow. A new record is built at every press, so
  // what one button alters never reaches the next blow.
  const auto hit = [](Change change) {
    return [change](CharacterBase& c, CharacterBase& other) {
      auto skill = std::make_shared<SkillRecord>();
      skill->per = 1;
      skill->interrupt = true;
      skill->hmvt = 0.12, skill->hmvx = 220;
      // Runs after the defaults so that it can overrule them: "touch" takes interrupt back to
      // false, "kill" raises per from 1 to 99.
      change(*skill);
      // Turns the striker towards the one he hits: at x 200 against 500 he faces right. This comes
      // before doHurtEx(), which is given isRight() as the side of the blow.
      other.setRight(other.getPositionX() < c.getPositionX());
      other.ShowSkillHitEffect = false;
      c.doHurtEx(other, skill, true, other.isRight());
    };
  };
  // Sets an attribute on the striker and one on the struck, and lends them to a plain hit. The
  // lambda copies hit, since it runs long after hurts() has returned.
  const auto element = [hit](int attr, int dttr) {
    return [=](CharacterBase& c, CharacterBase& other) {
      other.stats.mAttr = attr, c.stats.mDttr = dttr;
      hit([](SkillRecord&) {})(c, other);
      // Both go back to 0, whatever they were before, so that the other buttons strike without an
      // element.
      other.stats.mAttr = c.stats.mDttr = 0;
    };
  };
  const auto look = [](Status::Look which) {
    return [which](CharacterBase& c, CharacterBase&) { c.status.show(which, 3); };
  };
  const auto carry = [](const char* buff) {
    return [buff](CharacterBase& c, CharacterBase&) { c.buffs.addBuff(buff); };
  };
  return withButtons({
      {"touch", hit([](SkillRecord& s) { s.interrupt = false; })},
      {"hit", hit([](SkillRecord&) {})},
      {"stop", hit([](SkillRecord& s) { s.stoptime = 0.3; })},
      {"throw", hit([](SkillRecord& s) { s.flyrate = 1, s.flyx = 260, s.flyy = 1100; })},
      {"critical",
       [hit](CharacterBase& c, CharacterBase& other) {
         other.stats.mCritPer = 1, other.stats.mCrit = 2;
         hit([](SkillRecord& s) { s.crit = true; })(c, other);
       }},
      {"ice wins", element(1, 2)},
      {"ice yields", element(1, 3)},
      {"trap", [](CharacterBase& c, CharacterBase&) { c.hurtedByTrap(), c.subtractLifeByPercent(0.05); }},
      {"heal", [](CharacterBase& c, CharacterBase&) { c.damage.addLife(120, true); }},

      {"slow", hit([](SkillRecord& s) { s.slowdownrate = 1; })},
      {"stun", hit([](SkillRecord& s) { s.dizzyrate = 1, s.dizzy = 2; })},
      {"bleed", hit([](SkillRecord& s) { s.bleedrate = 1, s.bleedtime = 3, s.bleed = 0.3; })},
      {"burn", look(Status::Burn)},
      {"ice", look(Status::Ice)},
      {"current", look(Status::Electric)},
      {"frozen", look(Status::Frozen)},
      {"safe", [](CharacterBase& c, CharacterBase&) { c.status.openInvincible(2, true); }},
      {"stealth",
       [](CharacterBase& c, CharacterBase&) {
         // The state is asked of the status itself and not remembered by the button, so the toggle
         // stays right if stealth ends in some other way.
         c.status.isQianxing() ? c.status.removeQianxing() : c.status.setQianxing();
       }},

      {"guard",
       [](CharacterBase& c, CharacterBase&) {
         // Guard and ward share mDun, so whichever is made first keeps the other from being added
         // until mDun is null again. The fighter owns the shield as a child; mDun only points to
         // it.
         if (!c.mDun) c.mDun = &c.add<Shield>(c, Shield::Settings{.width = 60, .height = 120, .offsetx = 70});
       }},
      {"ward",
       [](CharacterBase& c, CharacterBase&) {
         if (!c.mDun)
           c.mDun = &c.addChild(
               Node::make<Shield>(c, Shield::Settings{.isHP = true, .width = 50, .height = 110}), 20);
       }},
      {"freeze", carry("2010")},
      {"stone", carry("2017")},
      {"confuse", carry("2006")},
      {"kill", hit([](SkillRecord& s) { s.per = 99; })},
      {"burst",
       [](CharacterBase& c, CharacterBase&) {
         // The flag has to stand before doDie() is called, as it does for "rise" below.
         c.damage.mCanBlast = true;
         c.death.doDie();
       }},
      {"rise",
       [](CharacterBase& c, CharacterBase&) {
         c.damage.mCanRelive = true;
         c.death.doDie();
       }},
      {"fall off", [](CharacterBase& c, CharacterBase&) { c.death.fellOff(); }},
  });
}

}  // namespace

Shows fighters() {
  return {{"States", "Arrows walk, space jumps and glides, J strikes, B shows the bodies.", states},
          {"Hurts", "Each button does it to the left one.", hurts}};
}

}  // namespace gallery
