/*
 * Runs all figures through a frame in two halves. step moves the running ones on and gathers the
 * notices of their tracks in one list by time; deliver then calls the handlers. As handlers run
 * after the pass over the figures, they may make or remove figures freely.
 */
#include "engine/figure/stage.h"

#include <algorithm>

#include "engine/figure/pose.h"
#include "engine/scene/director.h"

namespace engine {

struct FigureStage::Told {
  Weak<Figure> figure;
  Notice notice;
};

FigureStage::FigureStage() {
  director().addStage([this](double seconds) { step(seconds); }, [this] { deliver(); });
}
FigureStage::~FigureStage() = default;

FigureStage& figureStage() {
  static FigureStage stage;
  return stage;
}

void FigureStage::join(Figure* figure) { figures_.push_back(figure); }

// Only blanks the place, so the others keep theirs until the next step closes the gaps.
void FigureStage::leave(Figure* figure) {
  const auto it = std::find(figures_.rbegin(), figures_.rend(), figure);
  if (it != figures_.rend()) *it = nullptr, gaps_ = true;
}

void FigureStage::step(double seconds) {
  // Must come before the loop, which uses each pointer unchecked.
  if (gaps_) std::erase(figures_, nullptr), gaps_ = false;
  for (Figure* figure : figures_) {
    if (!figure->isRunningScene() || figure->isPaused()) continue;
    Figure::Pose& pose = *figure->pose_;
    pose.advance(seconds);
    // An unseen figure keeps its time but leaves its bones stale, unless nodes hang on them and
    // need their place.
    if (figure->isVisible() || !pose.hanging.empty()) pose.settle();
    auto& notices = pose.track.notices();
    for (const Notice& n : notices) told_.push_back({Weak<Figure>(figure), n});
    notices.clear();
  }
  std::stable_sort(told_.begin(), told_.end(),
                   [](const Told& a, const Told& b) { return a.notice.at < b.notice.at; });
}

void FigureStage::deliver() {
  const auto told = std::move(told_);
  told_.clear();
  for (const Told& t : told) {
    Figure* figure = t.figure.get();
    // Asked again here, because a handler called earlier in this loop may have set another
    // animation.
    if (!figure || figure->pose_->track.isStale(t.notice)) continue;
    Figure::Pose& pose = *figure->pose_;
    if (!figure->isRunningScene() || figure->isPaused()) {
      pose.track.notices().push_back(t.notice);  // heard when it goes on
      continue;
    }
    // Handlers may take the figure away or set another handler: what they need is held here.
    const SkeletonRef data = pose.data;
    const std::string& name = t.notice.animation->name;
    if (t.notice.kind == Notice::Kind::Event) {
      if (const auto f = pose.onEvent) director().guarded([&] { (*f)(t.notice.beat->name, name); });
      continue;
    }
    const auto f = t.notice.kind == Notice::Kind::Start      ? pose.onStart
                   : t.notice.kind == Notice::Kind::Complete ? pose.onComplete
                                                             : pose.onEnd;
    if (f) director().guarded([&] { (*f)(name); });
  }
}

}  // namespace engine
