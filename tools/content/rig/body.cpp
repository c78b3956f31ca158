/*
 * Builds the skeleton that poses are applied to and works out where its bones stand. readBody
 * turns the shared plan and one fighter's proportions into a Body whose parents come before their
 * children. place relies on that order to carry positions and angles from parent to child in a
 * single pass. turned and hanging use the same clockwise degrees, so an angle read by one can be
 * fed to the other.
 */
#include "tools/content/rig/body.h"

#include <cmath>
#include <stdexcept>

namespace content::rig {

namespace {
constexpr double kDegree = M_PI / 180;
}

// As y runs down, a positive angle turns clockwise on the screen: {0, 10} turned by 90 becomes
// {-10, 0}, which is forward.
Point turned(Point p, double degrees) {
  const double c = std::cos(degrees * kDegree), s = std::sin(degrees * kDegree);
  return {p.x * c - p.y * s, p.x * s + p.y * c};
}

double length(Point p) { return std::hypot(p.x, p.y); }

// Undoes turned for a part that hangs: 0 when b is straight below a, 90 when b is level with a and
// in front of it.
double hanging(Point a, Point b) { return std::atan2(a.x - b.x, b.y - a.y) / kDegree; }

int Body::find(std::string_view name) const {
  for (size_t i = 0; i < bones.size(); i++)
    if (bones[i].name == name) return int(i);
  return -1;
}

Body readBody(const Value& plan, const Value& build) {
  Body body;
  body.scale = plan["scale"].number(1) * build["scale"].number(1);
  for (const Value& row : plan["bones"].items()) {
    Bone bone{row.at(0).text(),
              body.find(row.at(1).text()),
              {row.at(2).number(), row.at(3).number()},
              row.at(4).number()};
    // An empty parent name makes a root. Any other name must already be in body.bones, since find
    // sees only the lines read so far.
    if (bone.parent < 0 && !row.at(1).text().empty())
      throw std::runtime_error("bone " + bone.name + " hangs from " + row.at(1).text() +
                               ", which no earlier line names");
    // The last column says which proportion moves this joint.
    const std::string part = row.at(5).text();
    // Shoulders grow in width by their own proportion and in height with the trunk; every other
    // part changes only the joint's y.
    if (part == "shoulders")
      bone.at = {bone.at.x * build["shoulders"].number(1), bone.at.y * build["trunk"].number(1)};
    else if (!part.empty())
      bone.at.y *= build[part].number(1);
    body.bones.push_back(bone);
  }
  // At rest the figure stands on its legs.
  if (const int hip = body.find("hip"), shin = body.find("shin-near"), foot = body.find("foot-near");
      hip >= 0 && shin >= 0 && foot >= 0)
    body.bones[hip].at.y = -(length(body.bones[shin].at) + length(body.bones[foot].at) + kSole - 2);
  for (const auto& [name, row] : plan["chains"].entries()) {
    Chain chain;
    chain.name = name;
    for (const Value& piece : row["bones"].items()) {
      chain.bones.push_back(body.find(piece.at(0).text()));
      chain.lengths.push_back(piece.at(1).number());
      if (chain.bones.back() < 0)
        throw std::runtime_error("chain " + name + " names no bone: " + piece.at(0).text());
    }
    chain.drag = row["drag"].number(chain.drag);
    chain.weight = row["weight"].number(chain.weight);
    chain.stiff = row["stiff"].number(chain.stiff);
    chain.rest = row["rest"].number(chain.rest);
    chain.wide = row["wide"].number(chain.wide);
    chain.bend = row["bend"].number(chain.bend);
    if (row.has("limits"))
      chain.least = row["limits"].at(0).number(), chain.most = row["limits"].at(1).number();
    chain.follows = row["follows"].text();
    body.chains.push_back(chain);
  }
  return body;
}

Placed place(const Body& body, const Frame& frame) {
  Placed out{std::vector<Point>(body.bones.size()), std::vector<double>(body.bones.size())};
  for (size_t i = 0; i < body.bones.size(); i++) {
    const Bone& bone = body.bones[i];
    // The shift is added before turning, so it is measured along the parent's axes and swings with
    // the parent.
    const Point joint = bone.at + frame.shift[i];
    const double turn = bone.rest + frame.angle[i];
    if (bone.parent < 0) {
      out.at[i] = joint;
      out.angle[i] = turn;
    } else {
      out.at[i] = out.at[bone.parent] + turned(joint, out.angle[bone.parent]);
      out.angle[i] = out.angle[bone.parent] + turn;
    }
  }
  return out;
}

}  // namespace content::rig
