// Every widget in its states, in the looks that the layouts' styles give.
#include "engine/system/shell.h"
#include "engine/widget/field.h"
#include "engine/widget/layout.h"
#include "engine/widget/widget.h"
#include "gallery/gallery.h"

namespace gallery {
using namespace engine;
namespace {

// T can't be deduced from the arguments, so callers name it. The parent owns the new node; the
// reference is for setting it up further.
template <class T>
T& styledAt(Node& parent, const char* style, Vec2 at) {
  T& node = parent.addChild(styled<T>(style));
  node.setPosition(at);
  return node;
}

// Three rows of looks by four columns of states, then the symbols and one wide button, all with
// the same click handler.
New<Node> buttons() {
  auto show = stage();
  Label& told = caption(*show, "0", {465, 40}, 24);
  // The handler is copied into many buttons. The shared pointer lets all the copies count with one
  // number, where a plain int would give each button its own.
  const auto count = [&told, n = std::make_shared<int>(0)] { told.setText(std::to_string(++*n)); };
  struct State {
    const char* name;
    void (*set)(Button&);
  };
  const State states[] = {{"normal", [](Button&) {}},
                          {"held", [](Button& b) { b.press(); }},
                          {"disabled", [](Button& b) { b.setEnabled(false); }},
                          {"not bright", [](Button& b) { b.setBright(false); }}};
  // The rows lie at 470, 370 and 270, and the tests on y below tell them apart: above 400 is the
  // first, above 300 the second.
  float y = 470;
  for (const char* style : {"red", "dark", "paper"}) {
    float x = 120;
    for (const State& state : states) {
      Button& button = styledAt<Button>(*show, style, {x, y});
      button.setSize({190, 68});
      button.setText(y > 400 ? "出发" : y > 300 ? "强化" : "返回");
      button.onClick(count);
      state.set(button);
      // The states are named once, above the top row.
      if (y > 400) caption(*show, state.name, {x, 530}, 18);
      x += 230;
    }
    y -= 100;
  }
  float x = 120;
  for (const char* style : {"back", "close", "help", "plus", "minus"}) {
    styledAt<Button>(*show, style, {x, 160}).onClick(count);
    x += 92;
  }
  Button& wide = styledAt<Button>(*show, "red", {735, 160});
  wide.setSize({330, 84});
  wide.setText("长按钮也不变形", 32);
  wide.onClick(count);
  return show;
}

// Bars that run by themselves, sliders, check boxes, pictures and a text that can be tapped, the
// last four reporting to one caption.
New<Node> values() {
  auto show = stage();
  Label& told = caption(*show, "…", {465, 40}, 24);
  float y = 490;
  for (const char* picture : {"#bar-red.png", "#bar-jade.png", "#bar-gold.png", "#bar-blue.png"}) {
    styledAt<Image>(*show, "bar-back", {200, y});
    LoadingBar& bar = show->add<LoadingBar>(picture);
    bar.setPosition(200, y);
    // The bars lie at 490, 434, 378 and 322, so the lower two fill from the right.
    bar.setFromRight(y < 400);
    // One round takes 2.5 + 0.5 + 1 + 0.5 = 4.5 seconds and ends at 0, where the next begins, so
    // the bar doesn't jump.
    bar.run(forever(sequence(progress(2.5, 0, 100), delay(0.5), progress(1, 100, 20), progress(0.5, 20, 0))));
    y -= 56;
  }
  caption(*show, "from the left, from the right", {200, 530}, 18);

  caption(*show, "sliders", {640, 530}, 18);
  for (int i = 0; i < 3; ++i) {
    Slider& slider = styledAt<Slider>(*show, "slider", {640, 480 - 70.f * float(i)});
    if (i == 2) slider.setSize({420, 18});
    // 25, 50 and 75. It is set before the handler is attached, so the first values don't reach the
    // caption.
    slider.setPercent(25 + 25 * i);
    slider.onChange([&told](double percent) { told.setText(std::to_string(int(percent)) + " %"); });
  }

  const char* names[] = {"音乐", "音效", "震动"};
  for (int i = 0; i < 3; ++i) {
    const float x = 120 + 170 * float(i);
    CheckBox& box = styledAt<CheckBox>(*show, "checkbox", {x, 210});
    box.setSelected(i != 1);
    // The handler copies the pointer names[i], since the array itself is gone once this function
    // returns; the literal behind it stays.
    box.onChange(
        [&told, name = names[i]](bool on) { told.setText(std::string(name) + (on ? "：开" : "：关")); });
    caption(*show, names[i], {x + 66, 210}, 26);
  }
  const char* frames[] = {"#frame-3.png", "#frame-5.png", "#frame-6.png"};
  for (int i = 0; i < 3; ++i) {
    Image& image = show->add<Image>(frames[i]);
    image.setPosition(650 + 100 * float(i), 210);
    image.onClick([&image, &told, i] {
      // Dips to 0.9 and springs a little past full size before it settles. The scales are
      // absolute, so it ends at 1 wherever a tap finds it.
      image.run(sequence(scaleTo(0.06, 0.9f), ease(Ease::BackOut, scaleTo(0.2, 1))));
      told.setText("picture " + std::to_string(i + 1));
    });
  }
  Text& text = styledAt<Text>(*show, "small", {465, 110});
  text.setText("一行小字，也是控件：点我。");
  text.onClick([&told] { told.setText("text"); });
  return show;
}

// Three fields that differ in limit and password mode, with a caption that tells the last event
// and the text.
New<Node> typing() {
  auto show = stage();
  Label& told = caption(*show, "…", {465, 60}, 24);
  // Indexed by the event's number, so the order has to match TextField::Event.
  const char* words[] = {"attached", "detached", "inserted", "deleted"};
  struct Kind {
    // The id becomes the node's name, and the name is what the caption shows. A most of 0 goes
    // with the fields that have no limit.
    const char *id, *name, *placeholder;
    bool password;
    size_t most;
  };
  float y = 440;
  for (const Kind& kind : {Kind{"field_any", "any text", "输入姓名", false, 0},
                           Kind{"field_six", "at most 6 characters", "六个字", false, 6},
                           Kind{"field_secret", "password", "密码", true, 0}}) {
    caption(*show, kind.name, {230, y}, 22);
    TextField& field = styledAt<TextField>(*show, "field", {600, y});
    field.setPlaceholder(kind.placeholder, Color::hex(0x8f877b));
    field.setPassword(kind.password);
    field.setMost(kind.most);
    field.setName(kind.id);
    // Capturing words by value copies the whole array, which the handler needs after this function
    // has returned. The field is captured by reference, as the handler hangs on that same field.
    field.onEvent([&told, &field, words](TextField::Event event) {
      told.setText(std::string(words[int(event)]) + ": " + field.text());
    });
    y -= 110;
  }
  return show;
}

// Two buttons that call the shell, whose answers may come when this page has already gone.
New<Node> questions() {
  auto show = stage();
  Label& told = caption(*show, "…", {465, 120}, 24);
  // Holds the label weakly: an answer that arrives after the page has been left finds it empty and
  // is dropped.
  const auto answer = [weak = Weak<Label>(told)](int button) {
    if (weak) weak->setText("answer " + std::to_string(button));
  };
  Button& ask = styledAt<Button>(*show, "red", {250, 330});
  ask.setText("提问");
  ask.onClick([answer] {
    shell().alert("提示", "夜深了，前面的客栈还亮着灯。要进去歇一晚吗？", {"赶路", "歇脚"}, answer);
  });
  Button& pay = styledAt<Button>(*show, "dark", {680, 330});
  pay.setText("收银台");
  pay.onClick([weak = Weak<Label>(told)] {
    // Set before pay(), so that the first state isn't missed. The handler stays with the shell
    // after the page has gone, hence the weak label again.
    shell().onPayment = [weak](const std::string&, Shell::Payment state) {
      // In the order of Shell::Payment, whose number is the index.
      const char* words[] = {" begin", " success", " fail", " end"};
      // Appends to what is there, so the caption keeps the course of the payment: "… begin success
      // end".
      if (weak) weak->setText(weak->text() + words[int(state)]);
    };
    shell().pay("order", "code", 6, "元宝 60");
  });
  return show;
}

}  // namespace

Shows widgets() {
  return {{"Buttons", "Three looks in four states; symbols; any size.", buttons},
          {"Bars and boxes", "Drag the knobs, tick the boxes, tap the frames.", values},
          {"Typing", "Tap a field and type. A tap elsewhere, return or escape ends it.", typing},
          {"Questions", "They lie above everything and wait for an answer.", questions}};
}

}  // namespace gallery
