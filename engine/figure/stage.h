// Moves all running figures on in one pass and delivers afterwards what they have to tell.
#pragma once
#include <memory>
#include <vector>

namespace engine {

class Figure;

class FigureStage {
 public:
  FigureStage();
  ~FigureStage();
  // Called by the loop, in this order, once a frame. What handlers cause is told in the next frame.
  void step(double seconds);
  void deliver();

 private:
  friend class Figure;
  struct Told;
  void join(Figure* figure);
  void leave(Figure* figure);
  std::vector<Figure*> figures_;  // in the order of their making; none where one has left
  std::vector<Told> told_;
  bool gaps_ = false;
};
FigureStage& figureStage();

}  // namespace engine
