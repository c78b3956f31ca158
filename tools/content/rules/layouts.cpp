// layouts/ui2/x.json -> ui2/x.csb: screens, one widget a line. A node's "style" is filled in from
// layouts/styles.json; what the node says itself wins. The style named like its type lies below every node.
// All styles together are built as a layout too, ui/styles.csb, for widgets that are made in code.
//
// A dialog's frame is said in one line, and its nodes come before all others:
//
//   "dialog": {"size": [600, 470], "title": "选择数量", "at": [640, 350], "plate": 300, "close": "btn_close"}
//
// Only the size is needed; a dialog without "title" writes its own on the plate, "close" false leaves the
// button out.
//
//   "stall": {"title": "签到", "window": 292, "high": false}
//
// is the market stall below the hub's top bar. Somebody may stand in its window to the street; a high one
// lies above the bar and is taller. "sun" says where it stands in the window, [] that there is none.
#include <map>
#include <unordered_set>

#include "tools/content/names.h"
#include "tools/content/rule.h"

namespace content {

namespace {

// Turns layout sources into flat lists of nodes with their styles worked in, one build step for
// each file, planned in planLayouts. A step makes a Layout, whose build() expands a dialog or
// stall into nodes and sends them, then the listed nodes, through node(). There the styles are
// merged, the keys checked, the path noted in paths_, and the pictures, fonts and files reported
// as used. paths_ grows in the order of the list, so a parent has to stand before its children,
// and timeline tracks are checked after the last node.
constexpr const char *styleFile = "layouts/styles.json", *builtStyles = "ui/styles.csb";

// What the game reads of a node (engine/widget/layout.h): a key that stands nowhere here is a slip of the
// pen.
constexpr const char* everyNode =
    " name type in at size anchor scale rotation z tag visible opacity color flip ";
// keys() looks for the key with a space on both sides, so every list here has to begin and end
// with one. Without the last space, the last word of a list would be refused.
const std::map<std::string_view, const char*> keysOfType = {
    {"node", ""},
    {"layer", ""},
    {"sprite", " picture "},
    {"image", " picture reach touch swallow "},
    {"text", " text font face outline spacing align alignY box line touch swallow "},
    {"bmtext", " text face spacing "},
    {"button",
     " picture pressed disabled text font face textColor outline spacing zoom reach touch swallow enabled "},
    {"panel", " fill picture clip touch swallow "},
    {"bar", " picture percent fromRight touch "},
    {"slider", " bar picture knob percent touch "},
    {"checkbox", " off on selected reach "},
    {"field", " placeholder font face placeholderColor password most picture "},
    {"list", " way inner margin bounce bar fill picture reach "},
    {"scroll", " way inner margin bounce bar fill picture "},
    {"particles", " file "},
    {"include", " file "},
};

class Layout {
 public:
  Layout(Work& work, const std::string& file) : work_(work), file_(file), styles_(work.json(styleFile)) {}

  // Nodes of the frames go in first, so that the file's own nodes can name "contentnode" and its
  // parts in their "in".
  Value build() {
    Value source = work_.json(file_);
    if (!source["nodes"].isList()) work_.fail({file_, ""}, "has no list \"nodes\"");
    Value layout = Value::map();
    // Both frames become nodes below and must not reach the game as keys. "nodes" is copied too,
    // but the finished list takes its place at the end.
    for (const auto& [key, value] : source.entries())
      if (key != "dialog" && key != "stall") layout.set(key, value);
    Value nodes = Value::list();
    if (source.has("dialog"))
      for (const Value& part : dialog(source["dialog"])) nodes.push(node(part, "dialog"));
    if (source.has("stall"))
      for (const Value& part : stall(source["stall"])) nodes.push(node(part, "stall"));
    for (size_t i = 0; i < source["nodes"].size(); i++)
      nodes.push(node(source["nodes"].at(i), "nodes/" + std::to_string(i)));
    layout.set("nodes", std::move(nodes));
    // A track is named by the full path of its node, such as "contentnode/plate", so this has to
    // wait until node() has seen all of them.
    for (const auto& [path, track] : source["timeline"]["tracks"].entries())
      if (!paths_.count(path)) missing({file_, "timeline/tracks"}, path);
    return layout;
  }

  // Gives the raw parts, still with "style"; build() sends them through node(). Places are counted
  // inside contentnode from its lower left corner: for a size of [600, 470] the plate lies at
  // (300, 458), the title at (300, 460) and the close button at (580, 452).
  std::vector<Value> dialog(const Value& frame) {
    const double width = frame["size"].at(0).number(), height = frame["size"].at(1).number();
    if (!(width > 0 && height > 0)) work_.fail({file_, "dialog"}, "has no \"size\"");
    const auto point = [](double x, double y) { return Value(Value::List{x, y}); };
    const auto part = [](const char* name, const char* type, const char* style, Value at) {
      return Value(
          Value::Map{{"in", "contentnode"}, {"name", name}, {"type", type}, {"style", style}, {"at", at}});
    };
    std::vector<Value> parts;
    parts.push_back(
        Value::Map{{"name", "swallowlayer"}, {"type", "panel"}, {"size", point(1280, 720)}, {"touch", true}});
    // Has to come before the parts made with part(), which all name it in "in". With the anchor in
    // its middle, "at" is the centre of the dialog.
    parts.push_back(Value::Map{{"name", "contentnode"},
                               {"type", "panel"},
                               {"style", "sheet"},
                               {"at", frame.has("at") ? frame["at"] : point(640, 350)},
                               {"size", frame["size"]},
                               {"anchor", point(0.5, 0.5)}});
    parts.push_back(part("plate", "image", "title-plate", point(width / 2, height - 12)));
    parts.back().set("size", point(frame.has("plate") ? frame["plate"].number() : 300, 78));
    if (frame.has("title")) {
      parts.push_back(part("title", "text", "title", point(width / 2, height - 10)));
      parts.back().set("text", frame["title"]);
    }
    // Three cases: no "close" gives a button named "btn_close", a text gives a button of that
    // name, and anything else, such as false, gives none.
    if (!frame.has("close") || frame["close"].isText()) {
      const std::string close = frame.has("close") ? frame["close"].text() : "btn_close";
      parts.push_back(part(close.c_str(), "button", "close", point(width - 20, height - 18)));
    }
    return parts;
  }

  // What stands before the goods has a depth of its own, so that it covers whatever is added between.
  std::vector<Value> stall(const Value& frame) {
    // A high stall grows by 60 at the top while its foot stays: heights get all of "up", middles
    // half of it. The wall is 580 high around 320, or 640 around 350, and begins at 30 both times.
    const double window = frame["window"].number(), up = frame["high"].truth() ? 60 : 0;
    std::vector<Value> parts;
    // The reference points into parts and holds only until the next add() or picture(), which may
    // move the vector's contents. Finish setting a part before adding another. An empty "in" puts
    // the node at the top level, and a width of 0 writes no size.
    const auto add = [&parts](const char* in, const char* name, const char* type, double x, double y,
                              double width, double height) -> Value& {
      parts.push_back(Value::Map{{"name", name}, {"type", type}, {"at", Value::List{x, y}}});
      if (*in) parts.back().set("in", in);
      if (width > 0) parts.back().set("size", Value::List{width, height});
      return parts.back();
    };
    const auto picture = [&](const char* in, const char* name, const char* file, double x, double y,
                             double width = 0, double height = 0) -> Value& {
      Value& part = add(in, name, "image", x, y, width, height);
      part.set("picture", file);
      return part;
    };
    add("", "swallowlayer", "panel", 0, 0, 1280, 720).set("touch", true);
    add("", "contentnode", "panel", 0, 0, 1280, 720);
    picture("contentnode", "wall", "ui/stall/wall.png", 640, 320 + up / 2, 1180, 580 + up);
    // A window of 0 leaves out the street and its bay, and the wall stays whole. With 292 the
    // street runs from 68 to 360, and the bay, 306 wide around 214, covers its edges by 7 on both
    // sides.
    if (window > 0) {
      // The sky and hills are far wider than the window, so the panel has to clip them. What lies
      // in the street is placed from the panel's corner, not from the stall's.
      add("contentnode", "street", "panel", 68, 40, window, 540 + up).set("clip", true);
      picture("contentnode/street", "sky", "map/bg-sky.png", window / 2, 300, 1100, 620);
      const Value sun = frame.has("sun") ? frame["sun"] : Value::List{window * 0.7, 330};
      if (sun.size() == 2)
        picture("contentnode/street", "sun", "map/bg-sun.png", sun.at(0).number(), sun.at(1).number())
            .set("scale", 0.4);
      picture("contentnode/street", "hills", "map/bg-mountains.png", 260, 200, 1280, 720);
      Value& house = picture("contentnode/street", "house", "map/town/inn.png", window * 0.55, 40);
      house.set("anchor", Value::List{0.5, 0.0});
      house.set("scale", 0.5);
      house.set("opacity", 130);
      picture("contentnode", "bay", "ui/stall/bay.png", 68 + window / 2, 310 + up / 2, window + 14, 556 + up);
    }
    // Parts added after this line get z 5 in the loop at the end; those before it keep the usual
    // depth. New parts have to be put on the right side of it.
    const size_t front = parts.size();
    picture("contentnode", "plank", "#plank.png", 640, 20, 1320, 66);
    picture("contentnode", "lantern_1", "ui2/mainenter/lantern.png", 19, 588 + up).set("scale", 0.44);
    picture("contentnode", "lantern_2", "ui2/mainenter/lantern.png", 1261, 588 + up).set("scale", 0.44);
    picture("contentnode", "post_1", "ui/stall/post.png", 50, 310 + up / 2, 36, 560 + up);
    picture("contentnode", "post_2", "ui/stall/post.png", 1230, 310 + up / 2, 36, 560 + up);
    picture("contentnode", "eaves", "ui/stall/eaves.png", 640, 607 + up);
    picture("contentnode", "plate", "#title.png", 162, 608 + up, 224, 64);
    Value& title = add("contentnode", "title", "text", 162, 610 + up, 0, 0);
    title.set("style", "title");
    title.set("text", frame["title"]);
    add("contentnode", "btn_close", "button", 1212, 608 + up, 0, 0).set("style", "close");
    for (size_t i = front; i < parts.size(); i++) parts[i].set("z", 5);
    return parts;
  }

  // Makes one node of each style, named after it, by the same node() as the screens, so a wrong
  // key or a lost picture in a style is found here even if no screen uses it.
  Value buildStyles() {
    Value nodes = Value::list();
    for (const auto& [name, look] : styles_.entries()) {
      Value source = look;
      source.set("name", name);
      // The type is looked for along the whole chain of styles first. A style "button" without any
      // becomes a node of type "button"; one whose name is no type must get its type from itself
      // or from what it builds on, or keys() fails.
      if (!styled(source, name).has("type")) source.set("type", name);  // the look of all of a type
      nodes.push(node(source, name));
    }
    Value layout = Value::map();
    layout.set("nodes", std::move(nodes));
    return layout;
  }

 private:
  // May be declared as never returning because work_.fail() throws.
  [[noreturn]] void missing(Place at, const std::string& path) {
    std::string what = "there is no node \"" + path + "\" before this";
    for (const std::string& near : closest(path, paths_)) what += "; close to it: \"" + near + "\"";
    work_.fail(std::move(at), what);
  }

  // Merges from the strongest to the weakest: the node's own fields, its named style with all that
  // builds on, then the style of its type. The checks come after that, so they see fields from
  // styles as well.
  Value node(const Value& source, const std::string& at) {
    Value node = styled(source, at);
    // The type's style is taken as it stands, not through styled(): a "style" inside it would
    // arrive as a key of the node, and keys() would refuse it.
    for (const auto& [key, value] : styles_[node["type"].text()].entries())
      if (!node.has(key)) node.set(key, value);
    std::string name = node["name"].text(), in = node["in"].text();
    if (name.empty()) work_.fail({file_, at}, "a node without a name");
    keys(node, at);
    // Checked before the node's own path goes in, so a node can't be its own parent. "sky" in
    // "contentnode/street" is then known as "contentnode/street/sky".
    if (!in.empty() && !paths_.count(in)) missing({file_, at + "/in"}, in);
    paths_.insert(in.empty() ? name : in + "/" + name);
    pictures(node, at);
    if (node.has("face")) work_.use("font", node["face"].text(), {file_, at + "/face"});
    // Since keys() has passed, only "particles" and "include" can have a "file". An include names
    // the built layout, with .csb, as planLayouts defines it.
    if (node.has("file"))
      work_.use(node["type"].text() == "include" ? "layout" : "particles", node["file"].text(),
                {file_, at + "/file"});
    return node;
  }

  // Must run on the merged node, as it needs the final type, and "style" is no known key: styled()
  // has to have taken it out.
  void keys(const Value& node, const std::string& at) {
    std::string type = node["type"].text(), name = "\"" + node["name"].text() + "\"";
    auto known = keysOfType.find(type);
    if (known == keysOfType.end())
      work_.fail({file_, at},
                 name + (type.empty() ? " has no type" : " has the unknown type \"" + type + "\""));
    for (const auto& [key, value] : node.entries()) {
      std::string word = " " + key + " ";
      if (std::string_view(everyNode).find(word) == std::string_view::npos &&
          std::string_view(known->second).find(word) == std::string_view::npos)
        work_.fail({file_, at + "/" + key}, "a " + type + " knows no \"" + key + "\"");
    }
  }

  // Works from the bottom up: the style beneath is resolved first, then the source's fields are
  // set over it. If style "a" has a size and a color and the node gives a color, the size of "a"
  // stays. A chain of styles has to end in one without "style".
  Value styled(const Value& source, const std::string& at) {
    if (!source.has("style")) return source;
    std::string name = source["style"].text();
    if (!styles_.has(name)) {
      std::unordered_set<std::string> known;
      for (const auto& [style, fields] : styles_.entries()) known.insert(style);
      std::string what = "there is no style \"" + name + "\"";
      for (const std::string& near : closest(name, known)) what += "; close to it: \"" + near + "\"";
      work_.fail({file_, at + "/style"}, what);
    }
    Value node = styled(styles_[name], at);  // a style may build on another
    for (const auto& [key, value] : source.entries())
      if (key != "style") node.set(key, value);
    return node;
  }

  // Whatever ends in .png names a picture; with # before it, a frame of a sheet.
  void pictures(const Value& value, const std::string& at) {
    if (value.isText()) {
      std::string name = value.text();
      // An empty text stops here too, so the look at name[0] below always finds a character.
      if (!name.ends_with(".png")) return;
      if (name[0] == '#')
        work_.use("frame", name.substr(1), {file_, at});
      else
        work_.use("picture", name, {file_, at});
    }
    // Goes down into maps and lists of any depth, and the path grows along the way, so a lost
    // picture is reported at its very key.
    for (const auto& [key, inner] : value.entries()) pictures(inner, at + "/" + key);
    for (size_t i = 0; i < value.size() && value.isList(); i++)
      pictures(value.at(i), at + "/" + std::to_string(i));
  }

  Work& work_;
  // Only a reference: for the styles, planLayouts passes a temporary string that lasts to the end
  // of the full expression. The Layout has to be made and used up within that expression, as both
  // steps do.
  const std::string& file_;
  Value styles_;
  std::unordered_set<std::string> paths_;
};

}  // namespace

void planLayouts(Plan& plan) {
  plan.add({.name = builtStyles, .sources = {styleFile}, .make = [](Work& work) {
              work.define("layout", builtStyles);
              work.write(builtStyles, Layout(work, styleFile).buildStyles().write());
            }});
  for (const std::string& file : plan.list("layouts", ".json")) {
    // Has its own step above, and holds no list "nodes" for build() to read.
    if (file == styleFile) continue;
    std::string name = withoutEnding(file).substr(std::string_view("layouts/").size());
    // The styles are a source of every screen, because any of them may take fields from there.
    plan.add({.name = file, .sources = {file, styleFile}, .make = [=](Work& work) {
                work.define("layout", name + ".csb");
                work.write(name + ".csb", Layout(work, file).build().write());
              }});
  }
}

}  // namespace content
