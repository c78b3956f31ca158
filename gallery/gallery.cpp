/*
 * Builds the scene in which shows are browsed, and the helpers that shows are made with.
 * Gallery::init() lays out the panels, labels and stage, then fillList() asks each topic for its
 * shows and gives each a row. The first choice and every press of a row go through
 * Gallery::open(), which empties the stage and calls the show's maker, so a show is built only
 * when it is looked at. Rows, clicks and the choice all refer to Show objects by address, which
 * works because all_ keeps them in place.
 */
#include "gallery/gallery.h"

#include <algorithm>
#include <map>

#include "engine/draw/sprite.h"
#include "engine/widget/scroll.h"
#include "game/ui/colors.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace {

constexpr float kColumn = 284;

class Gallery : public Scene {
 public:
  explicit Gallery(std::string first) : first_(std::move(first)) { setName("gallery"); }

  void init() override {
    pictures().loadSheet("ui/kit.plist");
    add<ColorLayer>(Color::hex(0xefe2c4));
    Sprite& sky = add<Sprite>("map/bg-sky.png");
    sky.setPosition(kScreen.width / 2, kScreen.height / 2);
    sky.setSize(kScreen);

    Sprite& wood = add<Sprite>("#panel-dark.png");
    wood.setSize({kColumn, kScreen.height - 20});
    wood.setPosition(10 + kColumn / 2, kScreen.height / 2);
    Sprite& paper = add<Sprite>("#panel.png");
    paper.setSize({kStage.width + 40, kScreen.height - 20});
    // The dark panel ends at 10 + 284 = 294 and the paper starts at 298. With 40 more than the
    // stage in width, its centre is at 783 and the stage begins at 318, leaving 20 on each side.
    paper.setPosition(kColumn + 14 + (kStage.width + 40) / 2, kScreen.height / 2);

    title_ = &caption(*this, "", {paper.x(), 664}, 28);
    hint_ = &caption(*this, "", {paper.x(), 56}, 18);
    hint_->setColor(kGrey);
    stage_ = &add<Node>();
    stage_->setName("stage");
    stage_->setSize(kStage);
    stage_->setPosition(paper.x() - kStage.width / 2, 76);
    // Has to come last: it opens a show at once, and that writes to the title, the hint and the
    // stage.
    fillList();
  }

 private:
  void fillList() {
    ListView& list = add<ListView>();
    list.setName("shows");
    list.setPosition(26, 26);
    list.setSize({kColumn - 32, kScreen.height - 52});
    list.setMargin(4);
    const Show* wanted = nullptr;
    for (const Topic& topic : topics()) {
      auto head = Node::make<Node>();
      head->setSize({kColumn - 32, 34});
      caption(*head, topic.name, {(kColumn - 32) / 2, 16}, 20).setColor(Color::hex(0xc9973a));
      list.append(std::move(head));
      // Each table sits on the heap, so when all_ grows only the pointers move and the addresses
      // of the shows stay good.
      all_.push_back(std::make_unique<Shows>(topic.shows()));
      for (const Show& show : *all_.back()) {
        // The very first show is the fallback; a later one of the asked name replaces it. If
        // several share the name, the last one wins.
        if (!wanted || show.name == first_) wanted = &show;
        auto row = Node::make<Button>("#btn-dark.png", "#btn-dark-pressed.png");
        row->setName(show.name);
        row->setSize({kColumn - 40, 40});
        row->setText(show.name, 18);
        row->title().setColor(kGold);
        row->onClick([this, &show] { open(show); });
        rows_[&show] = &list.append(std::move(row));
      }
    }
    if (!wanted) return;
    open(*wanted);
    const float most = std::max(0.0f, list.innerSize().height - list.height());  // lays the rows out
    // Puts the wanted row in the middle, within the ends of the list. With a list 400 high and
    // rows of 1000, most is 600: a row at y 700 gives -500, one at 900 would give -700 and is held
    // at -600.
    list.setInnerPosition({0, -std::clamp(rows_[wanted]->y() - list.height() / 2, 0.0f, most)});
  }

  void open(const Show& show) {
    // The old row is repainted before the new one, so opening the same show again still leaves its
    // row red.
    if (chosen_) chosen_->setPictures("#btn-dark.png", "#btn-dark-pressed.png");
    chosen_ = rows_[&show];
    chosen_->setPictures("#btn-red.png", "#btn-red-pressed.png");
    stage_->removeChildren();
    title_->setText(show.name);
    hint_->setText(show.hint);
    // The old show is taken off the stage before this maker runs. A maker that gives null leaves
    // the stage empty.
    if (auto made = show.make()) stage_->addChild(std::move(made));
  }

  std::string first_;
  std::vector<std::unique_ptr<Shows>> all_;
  std::map<const Show*, Button*> rows_;
  Button* chosen_ = nullptr;
  Label *title_ = nullptr, *hint_ = nullptr;
  Node* stage_ = nullptr;
};

}  // namespace

New<Scene> open(const std::string& show) {
  director().setInterval(1.0 / 60);
  return Node::make<Gallery>(show);
}

New<Node> stage() {
  auto node = Node::make<Node>();
  node->setSize(kStage);
  return node;
}

Label& caption(Node& parent, const std::string& text, Vec2 at, float size) {
  Label& label = parent.add<Label>(text, size);
  label.setColor(kInk);
  label.setPosition(at);
  return label;
}

Button& button(Node& parent, const std::string& text, Vec2 at, std::function<void()> click, float width) {
  Button& made = parent.add<Button>("#btn-dark.png", "#btn-dark-pressed.png");
  made.setName(text);
  made.setText(text, 16);
  made.setSize({width, 42});
  made.setPosition(at);
  made.onClick(std::move(click));
  return made;
}

// The skeleton and two of the atlases come from the school's own folder, as in
// "hero/spear/nvzhu.json"; the yifu1 atlas is the same for every school.
Figure& hero(Node& parent, const std::string& school, Vec2 at, float scale) {
  const std::string folder = "hero/" + school + "/";
  Figure& figure = parent.add<Figure>(
      folder + "nvzhu.json",
      std::vector<std::string>{folder + "hero.atlas", "hero/yifu/yifu1.atlas", folder + "wuqi.atlas"}, scale);
  figure.setPosition(at);
  figure.setAnimation("stand", true);
  return figure;
}

}  // namespace gallery
