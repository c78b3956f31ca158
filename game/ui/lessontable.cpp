/*
 * Keeps a table from a guide's number to its steps and answers two questions about it: which steps
 * a guide has, and what a stage's first lesson still has to give. Small builders make one kind of
 * step, a talk or a hole of some shape, and wrappers change one setting of a step. The order
 * within a guide matters twice: the lesson follows it, and the gift is found by its place. Nothing
 * changes the table once it is built.
 */
#include "game/ui/lessontable.h"

#include <map>

#include "game/player/lessonmarks.h"

namespace game::GuideData {
namespace {

Step talk(const char* id) { return {.dlg = id}; }

// The radius comes in and the width across goes out, as Hole::size wants it: 42 makes a hole of 84
// by 84.
Step circle(float r, float x, float y, const char* click, const char* button, const char* say,
            const char* remark = "") {
  return {.holes = {{Hole::Circle, {x, y}, {2 * r, 2 * r}, click, button}}, .say = say, .remark = remark};
}

Step rect(float w, float h, float x, float y, const char* click, const char* button, const char* say,
          const char* remark = "") {
  return {.holes = {{Hole::Rect, {x, y}, {w, h}, click, button}}, .say = say, .remark = remark};
}

// Works on a copy, as high and last do too, so wrapping a step in one place changes it nowhere
// else.
Step with(Step step, Rewards gifts) {
  step.additem = std::move(gifts);
  return step;
}

Step high(Step step) {
  step.high = true;
  return step;
}

Step last(Step step) {
  step.save = true;
  return step;
}

using Steps = std::vector<Step>;

const std::map<int, Steps>& all() {
  const Step back = circle(36, 64, 670, "fanhui", "btn_back", "先回城里，点这里。");
  const auto chapter = [](const char* remark) {
    return circle(132, 194, 365, "guanqiaclick", "list_jq_select/card_1", "去黑风寨，点这里！", remark);
  };
  const auto go = [](const char* remark) {
    return last(circle(80, 1134, 36, "qianwang", "btn_go", "前行！", remark));
  };
  const Step add = high(circle(62, 705, 165, "tianjia", "btn_add", "点“添加”，一次一块。"));
  // Built at the first call and kept until the program ends, so references into it stay good. A
  // number is the stage times 1000 plus the part, and the guides that end in 001 must keep their
  // gift in the second step.
  static const std::map<int, Steps> guides = {
      {1001,
       {talk("60011"),
        with(circle(42, 68, 55, "renwu", "btn_juese", "换剑，点“角色”。", "新剑在包袱里闷坏啦。"),
             {{"211070211-2", 1}})}},
      {1002,
       {circle(45, 115, 306, "zhuangbei", "DetailInfoLayer/tab_equip", "这里是你的行头。"),
        rect(108, 108, 823, 430, "wuqiclick", "DetailInfoLayer/slot_2", "点一下旧剑。", "它卷口了，别心疼。"),
        high(circle(46, 664, 47, "genghuan", "DetailEquipInfo/btn_genghuan", "点“更换”。")),
        rect(108, 108, 992, 536, "itemclick", "PackageItemLayer/211070211-2", "就是它，秋水剑！"),
        high(circle(46, 649, 49, "genghuan", "DetailEquipInfo/btn_genghuan", "再点“更换”，剑就归你了。")),
        talk("60012"), back}},
      {1003, {chapter("他们还欠我一间草棚子。"), go("我在城里等你，糖给你留一半。")}},
      {2001,
       {talk("60001"), with(circle(42, 177, 53, "duanzao", "btn_duanzao", "老秦的铺子，点“锻造”。"),
                            {{"91000", 40000}, {"33005", 4}})}},
      {2002,
       {talk("60002"),
        rect(108, 108, 877, 471, "itemclick", "StrengthAllLayer/211070211-2", "把秋水剑放上炉子。"),
        talk("60003"), add, add, add, add, talk("60004"),
        high(rect(110, 62, 457, 45, "qianghua", "area_qianghua/btn_qh", "点“强化”，抡锤！"))}},
      {2003, {talk("60005"), back}},
      {2004, {chapter("草棚子有两扇窗，别忘了算。"), go("糖还剩一半的一半。")}},
      {3001,
       {talk("60006"),
        with(circle(42, 177, 53, "duanzao", "btn_duanzao", "再去老秦那儿，点“锻造”。"),
             {{"91000", 20000}, {"35002", 1}, {"32001", 15}, {"32002", 15}, {"32003", 15}, {"31101", 1}})}},
      {3002,
       {circle(42, 113, 308, "xiangqian", "StrengthAllLayer/tab_3", "先学镶嵌。"),
        rect(108, 108, 877, 471, "itemclick", "StrengthAllLayer/211070211-2", "把秋水剑放上去。"),
        rect(76, 40, 499, 232, "dianjidakong", "xiangqian_frame_1/btn_1", "剑上还没有孔，点这里开一个。"),
        talk("60007"), rect(108, 108, 721, 416, "cailiaoclick", "stone_2", "选高级打孔器。"),
        rect(114, 60, 635, 223, "dakong", "btn_dk", "开孔！", "捂耳朵。"),
        rect(72, 43, 625, 234, "xqxuanzhe", "xiangqian_frame_1/btn_1", "孔有了，点它选宝石。"),
        rect(108, 108, 877, 471, "baoshiclick", "StrengthAllLayer/31101", "这颗红的好看。"),
        rect(83, 46, 494, 239, "doxiangqian", "DetailMatInfo/btn_do", "嵌进去。"), talk("60008"),
        circle(42, 78, 426, "jinjie", "StrengthAllLayer/tab_2", "再学进阶。"),
        rect(108, 108, 877, 471, "itemclick", "StrengthAllLayer/211070211-2", "还是它，秋水剑。"),
        talk("60009"),
        high(rect(112, 60, 470, 80, "dojinjie", "area_jinjie/btn_qh", "材料齐了，点“进阶”！"))}},
      {3003,
       {{.delay = 0.5, .bgcolor = 0},
        talk("60010"),
        back,
        chapter("算上门，是三扇。"),
        go("糖没有了。这回我去山门口等你。")}},
  };
  return guides;
}

}  // namespace

// An unknown number gets a lasting empty list, so the caller may hold on to the reference either
// way.
const Steps& steps(int guide) {
  static const Steps none;
  const auto found = all().find(guide);
  return found == all().end() ? none : found->second;
}

// Stage 2 looks at guide 2001 and takes the gift of its second step: 40000 of 91000 and 4 of
// 33005. The range is checked first, since stage 4 would lead to an empty list, where [1] reads
// past the end. A guide marked as done gives nothing more.
const Rewards& gifts(int stage) {
  static const Rewards none;
  const int lesson = stage * 1000 + 1;
  return stage >= 1 && stage <= 3 && !GameDataMgr::getGuide(lesson) ? steps(lesson)[1].additem : none;
}

}  // namespace game::GuideData
