/*
 * Turns layout files into trees of nodes in two steps. parse() reads a file into a flat list of
 * Specs, which fileOf() keeps by name; loadLayout() then builds fresh nodes from that list at each
 * call. For each Spec, make() creates the node with what is special to its kind, and build() adds
 * what the kinds have in common. Included layouts come back through loadLayout(), and loadStyle()
 * builds a single node from a list of the same sort.
 */
#include "engine/widget/layout.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <unordered_map>

#include "engine/base/log.h"
#include "engine/base/value.h"
#include "engine/draw/particles.h"
#include "engine/system/files.h"
#include "engine/widget/field.h"
#include "engine/widget/read.h"
#include "engine/widget/scroll.h"
#include "engine/widget/timeline.h"
#include "engine/widget/widget.h"

namespace engine {
namespace {

// Must keep the order of kKinds, as parse() turns a word's place there into a Kind: "slider" is at
// 9, and so is Slider.
enum class Kind {
  Node,
  Layer,
  Sprite,
  Image,
  Text,
  BitmapText,
  Button,
  Panel,
  Bar,
  Slider,
  CheckBox,
  Field,
  List,
  Scroll,
  Particles,
  Include
};

constexpr std::string_view kKinds[] = {"node",   "layer",  "sprite",    "image",  "text",     "bmtext",
                                       "button", "panel",  "bar",       "slider", "checkbox", "field",
                                       "list",   "scroll", "particles", "include"};

constexpr std::string_view kStyles = "ui/styles.csb";

// One node as its file tells it, ready to be made without reading any text again. What the file doesn't
// mention is left as the node is born.
struct Spec {
  Kind kind = Kind::Node;
  int parent = -1;  // number in the file; below 0: the layout itself
  // What second and third hold depends on the kind: the pressed and disabled pictures of a button,
  // the knob and the bar of a slider, the "on" picture of a check box. For lists and scroll views,
  // third is the scroll bar.
  std::string name, text, face, picture, second, third;
  // Empty means that the file is silent, and then the setter isn't called at all. A plain 0
  // couldn't tell that from a position of 0, 0.
  std::optional<Vec2> at, anchor, scale, size, box, inner, reach;
  std::optional<Color> color, fill, textColor;
  float rotation = 0, font = 0, spacing = 0, line = 0, margin = 0, outline = 0;
  std::optional<float> zoom, percent;
  Color outlineColor{0, 0, 0, 255};
  int z = 0, tag = -1, most = 0;
  uint8_t opacity = 255;
  bool visible = true, flipX = false, flipY = false;
  std::optional<bool> touch, swallow, enabled, clip, bounce;
  bool selected = false, password = false, fromRight = false;
  ScrollView::Way way = ScrollView::Way::Vertical;
  Align align = Align::Left;
  AlignY alignY = AlignY::Top;
};

template <class T>
T oneOf(const Value& v, std::initializer_list<std::pair<std::string_view, T>> words, T fallback) {
  // A word that isn't in the list gives the fallback without a message.
  const std::string text = v.text();
  for (const auto& [word, meaning] : words)
    if (word == text) return meaning;
  return fallback;
}

// How each key of a node gets into its Spec. Keys for different kinds may share a field:
// "pressed", "knob" and "on" all fill second, and "text" and "placeholder" both fill text. If a
// node has two such keys, the one read later stays. A new key needs its entry here and a use in
// make() or build().
constexpr struct {
  std::string_view name;
  void (*read)(Spec&, const Value&);
} kKeys[] = {
    {"name", [](Spec& s, const Value& v) { s.name = v.text(); }},
    {"at", [](Spec& s, const Value& v) { s.at = read::pair(v); }},
    {"size", [](Spec& s, const Value& v) { s.size = read::pair(v); }},
    {"anchor", [](Spec& s, const Value& v) { s.anchor = read::pair(v); }},
    {"scale",
     [](Spec& s, const Value& v) {
       s.scale = read::pair(v, {1, 1});
     }},
    {"rotation", [](Spec& s, const Value& v) { s.rotation = read::number(v); }},
    {"z", [](Spec& s, const Value& v) { s.z = int(std::clamp<int64_t>(v.integer(), INT32_MIN, INT32_MAX)); }},
    {"tag",
     [](Spec& s, const Value& v) { s.tag = int(std::clamp<int64_t>(v.integer(-1), INT32_MIN, INT32_MAX)); }},
    {"visible", [](Spec& s, const Value& v) { s.visible = v.truth(true); }},
    {"opacity",
     [](Spec& s, const Value& v) { s.opacity = uint8_t(std::clamp(read::number(v, 255), 0.f, 255.f)); }},
    {"color", [](Spec& s, const Value& v) { s.color = read::color(v); }},
    {"flip", [](Spec& s, const Value& v) { s.flipX = v.at(0).truth(), s.flipY = v.at(1).truth(); }},
    {"picture", [](Spec& s, const Value& v) { s.picture = v.text(); }},
    {"pressed", [](Spec& s, const Value& v) { s.second = v.text(); }},
    {"disabled", [](Spec& s, const Value& v) { s.third = v.text(); }},
    {"knob", [](Spec& s, const Value& v) { s.second = v.text(); }},
    {"bar", [](Spec& s, const Value& v) { s.third = v.text(); }},
    {"off", [](Spec& s, const Value& v) { s.picture = v.text(); }},
    {"on", [](Spec& s, const Value& v) { s.second = v.text(); }},
    {"file", [](Spec& s, const Value& v) { s.picture = v.text(); }},
    {"text", [](Spec& s, const Value& v) { s.text = v.text(); }},
    {"placeholder", [](Spec& s, const Value& v) { s.text = v.text(); }},
    {"font", [](Spec& s, const Value& v) { s.font = std::clamp(read::number(v), 0.f, 500.f); }},
    {"face", [](Spec& s, const Value& v) { s.face = v.text(); }},
    {"textColor", [](Spec& s, const Value& v) { s.textColor = read::color(v); }},
    {"placeholderColor", [](Spec& s, const Value& v) { s.textColor = read::color(v); }},
    {"outline",
     [](Spec& s, const Value& v) {
       // Either a width alone, or a list of width and colour.
       s.outline = v.isList() ? read::number(v.at(0), 2) : read::number(v, 2);
       s.outlineColor = read::color(v.at(1), s.outlineColor);
     }},
    {"spacing", [](Spec& s, const Value& v) { s.spacing = read::number(v); }},
    {"line", [](Spec& s, const Value& v) { s.line = read::number(v); }},
    {"box",
     [](Spec& s, const Value& v) {
       // A single number is the width, with 0 for the height.
       s.box = v.isList() ? read::pair(v) : Vec2{read::number(v), 0};
     }},
    {"align",
     [](Spec& s, const Value& v) {
       s.align = oneOf<Align>(v, {{"center", Align::Center}, {"right", Align::Right}}, Align::Left);
     }},
    {"alignY",
     [](Spec& s, const Value& v) {
       s.alignY = oneOf<AlignY>(v, {{"center", AlignY::Center}, {"bottom", AlignY::Bottom}}, AlignY::Top);
     }},
    {"zoom", [](Spec& s, const Value& v) { s.zoom = read::number(v); }},
    {"reach", [](Spec& s, const Value& v) { s.reach = read::pair(v); }},
    {"touch", [](Spec& s, const Value& v) { s.touch = v.truth(); }},
    {"swallow", [](Spec& s, const Value& v) { s.swallow = v.truth(); }},
    {"enabled", [](Spec& s, const Value& v) { s.enabled = v.truth(true); }},
    {"fill", [](Spec& s, const Value& v) { s.fill = read::color(v); }},
    {"clip", [](Spec& s, const Value& v) { s.clip = v.truth(); }},
    {"percent", [](Spec& s, const Value& v) { s.percent = read::number(v); }},
    {"fromRight", [](Spec& s, const Value& v) { s.fromRight = v.truth(); }},
    {"selected", [](Spec& s, const Value& v) { s.selected = v.truth(); }},
    {"password", [](Spec& s, const Value& v) { s.password = v.truth(); }},
    {"most", [](Spec& s, const Value& v) { s.most = int(std::clamp<int64_t>(v.integer(), 0, 100000)); }},
    {"way",
     [](Spec& s, const Value& v) {
       using Way = ScrollView::Way;
       s.way = oneOf<Way>(v, {{"horizontal", Way::Horizontal}, {"both", Way::Both}}, Way::Vertical);
     }},
    {"inner", [](Spec& s, const Value& v) { s.inner = read::pair(v); }},
    {"margin", [](Spec& s, const Value& v) { s.margin = read::number(v); }},
    {"bounce", [](Spec& s, const Value& v) { s.bounce = v.truth(true); }},
};

Size sizeOf(Vec2 v) { return {v.x, v.y}; }

// One that is small under a finger, or has its name below it.
template <class W>
class FarReaching : public W {
 public:
  using W::W;
  Vec2 reach;  // beyond its picture, on each side
  // Measured from the middle: at a width of 40 and a reach of 10, x counts from -10 to 50.
  bool hits(Vec2 local) const override {
    const Size s = this->size();
    return std::abs(local.x - s.width / 2) <= s.width / 2 + reach.x &&
           std::abs(local.y - s.height / 2) <= s.height / 2 + reach.y;
  }
};

template <class W, class... A>
New<W> makeReaching(const std::optional<Vec2>& reach, const A&... arguments) {
  // Without a reach, the plain class does. Callers get a New<W> either way and needn't know which
  // it is.
  if (!reach) return Node::make<W>(arguments...);
  auto made = Node::make<FarReaching<W>>(arguments...);
  made->reach = *reach;
  return made;
}

// Not changed once parse() has returned it, so the cache and the layouts built from it can share
// it, the timeline included.
struct File {
  Vec2 size;
  std::vector<Spec> nodes;
  std::shared_ptr<const Timeline> timeline;
};

// Null if the file is missing or has no list of nodes. Smaller mistakes are logged and passed
// over, so that the rest of the layout still appears.
std::shared_ptr<const File> parse(const std::string& name) {
  const auto text = files().tryRead(name);
  if (!text) return logOnce("no layout " + name), nullptr;
  const auto source = Value::parse(*text);
  if (!source || !(*source)["nodes"].isList()) return logOnce("broken layout " + name), nullptr;

  auto file = std::make_shared<File>();
  file->size = read::pair((*source)["size"]);
  // The number of each node read so far, by its path. A node can therefore lie only in one that
  // stands before it in the file, and loadLayout() relies on that order.
  std::unordered_map<std::string, int> paths;
  for (const Value& node : (*source)["nodes"].items()) {
    Spec spec;
    const std::string in = node["in"].text(), type = node["type"].text("node");
    // An unknown type is logged and stays a plain node, so that those lying in it still find their
    // parent.
    const auto kind = std::find(std::begin(kKinds), std::end(kKinds), type);
    if (kind == std::end(kKinds))
      logOnce(name + ": unknown type \"" + type + "\"");
    else
      spec.kind = Kind(kind - std::begin(kKinds));
    for (const auto& [key, value] : node.entries()) {
      if (key == "in" || key == "type") continue;
      const auto known = std::find_if(std::begin(kKeys), std::end(kKeys),
                                      [&key = key](const auto& k) { return k.name == key; });
      if (known == std::end(kKeys))
        logOnce(name + ": " + node["name"].text() + " has an unknown key \"" + key + "\"");
      else
        known->read(spec, value);
    }
    // If the parent isn't found, the number stays -1 and the node goes into the layout itself.
    if (!in.empty()) {
      const auto parent = paths.find(in);
      if (parent == paths.end())
        logOnce(name + ": " + spec.name + " lies in \"" + in + "\", which isn't there");
      else
        spec.parent = parent->second;
    }
    // Done before the push, while size() is still this node's number and the name hasn't been
    // moved away. "ok" in "box/row" is kept as "box/row/ok"; where a path comes twice, nodes
    // further down go into the later one.
    paths[in.empty() ? spec.name : in + "/" + spec.name] = int(file->nodes.size());
    file->nodes.push_back(std::move(spec));
  }
  if (source->has("timeline"))
    file->timeline = std::make_shared<Timeline>(Timeline::read((*source)["timeline"], name));
  return file;
}

std::unordered_map<std::string, std::shared_ptr<const File>>& cache() {
  static std::unordered_map<std::string, std::shared_ptr<const File>> files;
  return files;
}

// --- making ---

void dress(Label& label, const Spec& s) {
  // An outline, spacing or line height of 0 counts as not mentioned and leaves the label as it was
  // born.
  if (s.outline > 0) label.setOutline(s.outline, s.outlineColor);
  if (s.spacing != 0) label.setSpacing(s.spacing);
  if (s.line > 0) label.setLineHeight(s.line);
  if (s.align != Align::Left || s.alignY != AlignY::Top) label.setAlign(s.align, s.alignY);
}

// Only a view: it points into the Spec and is good as long as that lives.
std::string_view faceOf(const Spec& s) { return s.face.empty() ? std::string_view(Label::kFont) : s.face; }

New<Node> makeScroll(const Spec& s, New<ScrollView> view) {
  if (s.bounce) view->setBounce(*s.bounce);
  if (!s.third.empty()) view->setBar(s.third);
  return view;
}

New<Node> make(const Spec& s) {
  switch (s.kind) {
    case Kind::Node:
      return Node::make<Node>();
    case Kind::Layer:
      return Node::make<Layer>();
    case Kind::Sprite: {
      auto sprite = Node::make<Sprite>(s.picture);
      if (s.flipX || s.flipY) sprite->setFlip(s.flipX, s.flipY);
      return sprite;
    }
    case Kind::Image: {
      auto image = makeReaching<Image>(s.reach, s.picture);
      if (s.flipX || s.flipY) image->sprite().setFlip(s.flipX, s.flipY);
      return image;
    }
    case Kind::Text: {
      // A size of 0 means that the file gave none.
      auto text = Node::make<Text>(s.text, s.font > 0 ? s.font : 24, faceOf(s));
      dress(text->label(), s);
      if (s.box) text->setSize(sizeOf(*s.box));
      return text;
    }
    case Kind::BitmapText: {
      auto text = Node::make<BitmapLabel>(s.text, s.face);
      if (s.spacing != 0) text->setSpacing(s.spacing);
      return text;
    }
    case Kind::Button: {
      auto button = makeReaching<Button>(s.reach, s.picture, s.second, s.third);
      if (s.flipX || s.flipY) button->background().setFlip(s.flipX, s.flipY);
      // title() creates the label on its first call, so it is asked for only when the file says
      // something about it.
      if (!s.text.empty() || s.textColor || s.font > 0) {
        Label& title = button->title();
        title.setText(s.text);
        // A face without a size keeps the size the title has already.
        if (s.font > 0 || !s.face.empty()) title.setFont(faceOf(s), s.font > 0 ? s.font : title.fontSize());
        if (s.textColor) title.setColor(*s.textColor);
        dress(title, s);
      }
      if (s.zoom) button->setPressedZoom(*s.zoom);
      return button;
    }
    case Kind::Panel:
      return Node::make<Panel>();
    case Kind::Bar: {
      auto bar = Node::make<LoadingBar>(s.picture);
      if (s.percent) bar->setPercent(*s.percent);
      bar->setFromRight(s.fromRight);
      return bar;
    }
    case Kind::Slider: {
      // The constructor wants bar, fill and knob in this order; the fill is what the file calls
      // "picture".
      auto slider = Node::make<Slider>(s.third, s.picture, s.second);
      if (s.percent) slider->setPercent(*s.percent);
      return slider;
    }
    case Kind::CheckBox: {
      auto box = makeReaching<CheckBox>(s.reach, s.picture, s.second);
      if (s.selected) box->setSelected(true);
      return box;
    }
    case Kind::Field: {
      auto field = Node::make<TextField>(s.text, s.font > 0 ? s.font : 24);
      if (!s.face.empty()) field->setFont(s.face, s.font > 0 ? s.font : 24);
      // In a field, text and textColor belong to the placeholder, and color to what is typed. That
      // is why build() leaves the colour of a field alone.
      if (s.textColor) field->setPlaceholder(s.text, *s.textColor);
      if (s.color) field->setTextColor(*s.color);
      if (!s.picture.empty()) field->setBackground(s.picture);
      field->setPassword(s.password);
      field->setMost(size_t(s.most));
      return field;
    }
    case Kind::List: {
      auto list = makeReaching<ListView>(s.reach, s.way);
      if (s.margin != 0) list->setMargin(s.margin);
      return makeScroll(s, std::move(list));
    }
    case Kind::Scroll:
      return makeScroll(s, Node::make<ScrollView>(s.way));
    case Kind::Particles:
      return Node::make<Particles>(s.picture);
    case Kind::Include: {
      static int depth = 0;  // a layout that includes itself would never end
      // depth counts the includes that are open at this moment, so many side by side do no harm.
      // Eight may lie within each other; the ninth is logged and becomes an empty node.
      if (depth >= 8) return logOnce("layouts include each other: " + s.picture), Node::make<Node>();
      ++depth;
      New<Node> inner = loadLayout(s.picture);
      --depth;
      // An include that fails gives an empty node and not null, since build() uses the result
      // unasked and later nodes may lie in it.
      return inner ? std::move(inner) : Node::make<Node>();
    }
  }
  // Each Kind has returned by now; this is for a value outside the enum.
  return Node::make<Node>();
}

New<Node> build(const Spec& s) {
  New<Node> made = make(s);
  Node& node = *made;
  // For an include, this and what follows is set on the root of the inner layout, so it goes by
  // the name given here.
  node.setName(s.name);
  node.setTag(s.tag);
  node.setZ(s.z);
  if (s.at) node.setPosition(*s.at);
  if (s.anchor) node.setAnchor(s.anchor->x, s.anchor->y);
  if (s.scale) node.setScale(s.scale->x, s.scale->y);
  if (s.rotation != 0) node.setRotation(s.rotation);
  // After make(), so that a size in the file comes after the one a picture brought along.
  if (s.size) node.setSize(sizeOf(*s.size));
  if (!s.visible) node.setVisible(false);
  if (s.opacity != 255) node.setOpacity(s.opacity);
  if (s.color && s.kind != Kind::Field) node.setColor(*s.color);
  // The casts below are unchecked, so only kinds whose class is a Panel may stand here, and
  // ScrollViews alone may reach the inner size.
  if (s.kind == Kind::Panel || s.kind == Kind::List || s.kind == Kind::Scroll) {
    auto& panel = static_cast<Panel&>(node);
    if (s.fill) panel.setBackground(*s.fill);
    if (!s.picture.empty()) panel.setBackground(s.picture);
    if (s.clip) panel.setClips(*s.clip);
    if (s.inner && s.kind != Kind::Panel) static_cast<ScrollView&>(node).setInnerSize(sizeOf(*s.inner));
  }
  if (s.touch || s.swallow || s.enabled) {
    // Kinds that aren't widgets may carry these keys too; there they do nothing.
    if (auto* widget = dynamic_cast<Widget*>(&node)) {
      if (s.touch) widget->setTouchable(*s.touch);
      if (s.swallow) widget->setSwallows(*s.swallow);
      if (s.enabled) widget->setEnabled(*s.enabled);
    }
  }
  return made;
}

// A failed file is kept as null, so it is read and logged just once. The pointer is returned by
// value, so a file still in use outlives dropLayouts().
std::shared_ptr<const File> fileOf(std::string_view name) {
  const std::string key(name);
  const auto known = cache().find(key);
  return known != cache().end() ? known->second : cache().emplace(key, parse(key)).first->second;
}
}  // namespace

New<LayoutNode> loadLayout(std::string_view name) {
  const auto file = fileOf(name);
  if (!file) return nullptr;

  auto root = Node::make<LayoutNode>();
  root->setSize(sizeOf(file->size));
  root->timeline_ = file->timeline;
  std::vector<Node*> made;
  made.reserve(file->nodes.size());
  for (const Spec& spec : file->nodes) {
    // A parent's number is smaller than its child's, so made holds it already.
    Node* parent = spec.parent < 0 ? root.get() : made[size_t(spec.parent)];
    // Children of a scroll view go into its inner node, those of a list through append(). The list
    // is asked for second because it is a ScrollView as well.
    if (auto* scroll = spec.parent < 0 ? nullptr : dynamic_cast<ScrollView*>(parent)) {
      if (auto* list = dynamic_cast<ListView*>(scroll)) {
        // Also entered in made: a gap would shift the numbers of all later nodes, and children
        // would land in the wrong parent.
        made.push_back(&list->append(build(spec)));
        continue;
      }
      parent = &scroll->inner();
    }
    made.push_back(&parent->addChild(build(spec)));
  }
  return root;
}

// Builds the first node of that name and nothing that lies in it. Null if there is none, so
// callers have to check.
New<Node> loadStyle(std::string_view style) {
  if (const auto styles = fileOf(kStyles))
    for (const Spec& spec : styles->nodes)
      if (spec.name == style) return build(spec);
  logOnce("no style " + std::string(style));
  return nullptr;
}

// Nodes already built stay as they are. The next load reads its file again, even one that failed
// before.
void dropLayouts() { cache().clear(); }

// Several widgets of one name all get the handler; a name that no widget has is passed over in
// silence.
void bindButtons(Node& root, const std::map<std::string, std::function<void()>>& handlers) {
  root.walk([&](Node& node) {
    const auto handler = handlers.find(node.name());
    if (handler == handlers.end()) return;
    if (auto* widget = dynamic_cast<Widget*>(&node)) widget->onClick(handler->second);
  });
}

LayoutNode* playLayout(std::string_view file, Node& parent, Vec2 at, float scale, int z, bool loop) {
  auto layout = loadLayout(file);
  if (!layout) return nullptr;
  layout->setPosition(at);
  layout->setScale(scale);
  // The parent owns the layout from here on, so the pointer returned is good only as long as the
  // node stays there.
  LayoutNode& node = parent.addChild(std::move(layout), z);
  node.play(loop);
  return &node;
}

}  // namespace engine
