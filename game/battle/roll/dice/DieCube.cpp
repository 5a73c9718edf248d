/*
 * Computes a rounded die as flat triangles and hands them to the draw list. Place turns the
 * animated fields into axes and a centre, Project maps points of the table to the picture, and the
 * drawing methods combine the two. The six sides share one mesh of the upper side, which DrawSide
 * turns into position. DieShadow is a graphic of its own that compares CurrentPose with the pose
 * it last saw and calls DrawShadow of its die.
 */
#include "game/battle/roll/dice/DieCube.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo {

TYPE(DieCube, Graphic) {
  Field("faces", &DieCube::_faces);
  Field("upper", &DieCube::_upper);
  Field("edge", &DieCube::_edge);
  Field("heading", &DieCube::_heading);
  Field("eye", &DieCube::_eye);
  Field("turn", &DieCube::_turn);
  Field("twist", &DieCube::_twist);
  Field("spin", &DieCube::_spin);
  Field("tip", &DieCube::_tip);
  Field("lift", &DieCube::_lift);
  Field("flash", &DieCube::_flash);
}
TYPE(DieShadow, Graphic) {
  Field("_die", &DieShadow::_die);
}

namespace {

constexpr float Rounding = 0.34f;  // the radius of corners and edges, as a share of half an edge
// The shape is a cube of this half size with a ball of radius Rounding swept over it, so the two
// add up to 1.
constexpr float Inner = 1 - Rounding;

// The viewer looks down at the table at a steep angle.
constexpr float PitchSin = 0.342f;
// The sine and cosine belong to one angle, about 20 degrees from straight above, and must change
// together.
constexpr float PitchCos = 0.940f;
constexpr float ViewDistance = 1500;
constexpr float FarSide = -0.85f;  // a side that faces away further than this shows none of its round edges

// Close to unit length, so that ShadeOf gets a dot product of about -1 to 1.
constexpr Vector3 Light{-0.41f, 0.36f, 0.84f};  // where the light comes from
constexpr Color Shade{0.50f, 0.57f, 0.86f};     // of a side that faces away from it
constexpr Color OutlineTint{0.16f, 0.22f, 0.53f};
constexpr float OutlineWidth = 6;
constexpr float OutlineDrop = 5;  // the outline is thicker below

constexpr float ShadowBlur = 14;              // on the table; grows with the height
constexpr float ShadowReach = 900;            // the height at which the shadow has faded away
constexpr Vector2 ShadowSlant{0.3f, -0.26f};  // its offset for each unit of height

struct MeshPoint {
  Vector2 Share;  // of the picture
  Vector3 Place;  // on the upper side of a cube from -1 to 1
  Vector3 Normal;
};

// One side of the cube: a grid that is finer where it is round.
struct SideMesh {
  std::vector<MeshPoint> Points;
  std::vector<std::array<std::uint32_t, 3>> Triangles;

  // The steps along an axis are -1, -0.86, -0.75, -0.66, 0 and their mirror images: nine in all,
  // which makes 81 points and 128 triangles. At 45 degrees the tangent is 1, so the grid ends at
  // the middle of the round edge, where the neighbouring side takes over.
  SideMesh() {
    std::vector<float> steps;
    for (const int degrees : {45, 30, 15, 0}) {
      steps.push_back(-Inner - Rounding * std::tan(static_cast<float>(degrees) * std::numbers::pi_v<float> / 180));
    }
    steps.push_back(0);
    for (int mirrored = 3; mirrored >= 0; --mirrored) steps.push_back(-steps[static_cast<std::size_t>(mirrored)]);

    const auto count = static_cast<std::uint32_t>(steps.size());
    for (const float y : steps) {
      for (const float x : steps) {
        // The core is the nearest point of the inner cube, and the surface lies Rounding away from
        // it. For x = -1 and y = 0 the core is (-0.66, 0, 0.66), the normal leans 45 degrees, and
        // the point lands at (-0.9, 0, 0.9).
        const Vector3 core{std::clamp(x, -Inner, Inner), std::clamp(y, -Inner, Inner), Inner};
        const Vector3 normal = (Vector3{x, y, 1} - core).Normalized();
        Points.push_back({{(x + 1) / 2, (y + 1) / 2}, core + normal * Rounding, normal});
      }
    }
    for (std::uint32_t row = 0; row + 1 < count; ++row) {
      for (std::uint32_t column = 0; column + 1 < count; ++column) {
        const std::uint32_t low = row * count + column;
        const std::uint32_t high = low + count;
        // Both triangles run counter-clockwise when seen from outside. DrawSide relies on this to
        // tell which ones face the viewer.
        Triangles.push_back({low, low + 1, high + 1});
        Triangles.push_back({low, high + 1, high});
      }
    }
  }

  static const SideMesh& Shared() {
    static const SideMesh mesh;
    return mesh;
  }
};

// The points of a convex outline, counter-clockwise.
std::vector<Vector2> HullOf(std::vector<Vector2> points) {
  std::ranges::sort(points, [](Vector2 a, Vector2 b) { return a.X != b.X ? a.X < b.X : a.Y < b.Y; });
  std::vector<Vector2> hull;
  const auto add = [&](Vector2 point, std::size_t start) {
    // A cross product of zero also removes the last point, so duplicates and points on a straight
    // edge drop out.
    while (hull.size() >= start + 2 && Cross(hull.back() - hull[hull.size() - 2], point - hull.back()) <= 0) {
      hull.pop_back();
    }
    hull.push_back(point);
  };
  for (const Vector2 point : points) add(point, 0);
  // The last point of the lower chain is where the upper one starts; passing its index keeps the
  // lower chain from being popped.
  const std::size_t upper = hull.size() - 1;
  for (auto point = points.rbegin() + 1; point != points.rend(); ++point) add(*point, upper);
  // The way back ends on the first point again, which would otherwise be in the hull twice.
  hull.pop_back();
  return hull;
}

// Adds the outline of a ball, whose projection is close to an ellipse.
void AddBall(std::vector<Vector2>& points, Vector2 centre, Vector2 radius) {
  constexpr int Steps = 16;
  for (int step = 0; step < Steps; ++step) {
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(step) / Steps;
    points.push_back(centre + Vector2{std::cos(angle), std::sin(angle)} * radius);
  }
}

template <class F>
void ForEachCorner(F action) {
  for (const float x : {-Inner, Inner})
    for (const float y : {-Inner, Inner})
      for (const float z : {-Inner, Inner}) action(Vector3{x, y, z});
}

void DrawFan(DrawList& list, const std::vector<Vector2>& outline, const Paint& paint) {
  std::vector<Vertex> vertices;
  std::vector<std::uint32_t> indices;
  for (const Vector2 point : outline) vertices.push_back({point, {255, 255, 255, 255}, {}});
  // A fan from the first point fills the outline only if it is convex, as the result of HullOf is.
  // Five points give the triangles 0 1 2, 0 2 3 and 0 3 4.
  for (std::uint32_t i = 2; i < outline.size(); ++i) indices.insert(indices.end(), {0, i - 1, i});
  list.DrawTriangles(nullptr, vertices, indices, paint);
}

void DrawOutline(DrawList& list, const std::vector<Vector2>& outline, const Paint& paint) {
  std::vector<LinePoint> line;
  for (const Vector2 point : outline) line.push_back({point, OutlineWidth, Colors::White});
  list.DrawLine(line, true, paint);
}

Pixel ShadeOf(Vector3 normal) {
  // A normal straight up gives 0.38 + 0.74 * 0.84, which is just over 1, so the upper side of a
  // resting die keeps its full colours. Below a dot product of about -0.51 the share is 0 and the
  // tint is Shade.
  const float share = std::clamp(0.38f + 0.74f * Dot(normal, Light), 0.f, 1.f);
  const Color tint = Lerp(Shade, Colors::White, share);
  const auto byte = [](float part) { return static_cast<std::uint8_t>(part * 255 + 0.5f); };
  return {byte(tint.R), byte(tint.G), byte(tint.B), 255};
}

}  // namespace

// With six faces, upper 2 and front 5, the lower, back, left and right sides get 0, 1, 3 and 4.
// Positions are not checked here, as DrawSide skips a side whose picture is not in the list.
void DieCube::SetFaces(int upper, std::optional<int> front) {
  const int count = std::max(static_cast<int>(_faces.size()), 1);
  _sides[Upper] = upper;
  _sides[Front] = front.value_or((upper + 1) % count);
  int next = _sides[Front];
  for (const Side side : {Lower, Back, Left, Right}) {
    do {
      // The test of the count ends the loop when there is a single face, which then has to repeat.
      next = (next + 1) % count;
    } while (next == upper && count > 1);
    _sides[side] = next;
  }
  MarkChanged();
}

std::shared_ptr<Sprite> DieCube::Picture(int face) const {
  return face >= 0 && face < std::ssize(_faces) ? _faces[static_cast<std::size_t>(face)] : nullptr;
}

void DieCube::SetPicture(int face, std::shared_ptr<Sprite> picture) {
  if (face < 0 || face >= std::ssize(_faces)) return;
  _faces[static_cast<std::size_t>(face)] = std::move(picture);
  MarkChanged();
}

DieCube::Pose DieCube::CurrentPose() const {
  return {_turn, _twist + _spin, _tip, _lift, Host().Rect().LocalPosition()};
}

// The heading is undone first and applied again last, so it sets the direction of the roll without
// turning a die at rest.
DieCube::Placing DieCube::Place() const {
  constexpr Vector3 X{1, 0, 0}, Y{0, 1, 0}, Z{0, 0, 1};
  const float twist = _heading + _twist + _spin;
  const Quaternion turn = Quaternion::About(Z, twist) * Quaternion::About(X, _turn.X - _tip) *
                          Quaternion::About(Y, _turn.Y) * Quaternion::About(Z, -_heading);
  Placing placing{{turn * X, turn * Y, turn * Z}, {}};
  const float half = _edge / 2;
  // The lowest point touches the table when the die is not lifted.
  const float reach = std::abs(placing.Axes[0].Z) + std::abs(placing.Axes[1].Z) + std::abs(placing.Axes[2].Z);
  // The sum of the Z parts tells how far the inner cube reaches down. Flat on the table it is 1,
  // which puts the centre of a 190 die at 95; balanced on an edge it is 1.41, which gives about
  // 121.
  placing.Centre.Z = (Inner * reach + Rounding) * half + _lift;
  // It tips over the edge on which it stands.
  const float rest = _tip * std::numbers::pi_v<float> / 180;
  // At a tip of 90 degrees the centre is a whole edge away, at 45 half an edge, and at 0 it is
  // back in place.
  const float distance = half * (1 + std::sin(rest) - std::cos(rest));
  placing.Centre += Quaternion::About(Z, twist) * Vector3{0, distance, 0};
  return placing;
}

Vector2 DieCube::Project(Vector3 point) const {
  const auto flat = [this](Vector3 at) {
    // Points nearer to the viewer spread away from _eye. The limit of 1125 caps the scale at 1500
    // / 375 = 4 and keeps the divisor above zero for a die that is lifted very high.
    const float towards = std::min(at.Z * PitchCos - at.Y * PitchSin, ViewDistance * 0.75f);
    const Vector2 upright{at.X, at.Y * PitchCos + at.Z * PitchSin};
    return _eye + (upright - _eye) * (ViewDistance / (ViewDistance - towards));
  };
  // Subtracting the centre of a resting die puts it at the origin of the graphic.
  return flat(point) - flat({0, 0, _edge / 2});
}

std::vector<Vector2> DieCube::Outline(const Placing& placing) const {
  const float half = _edge / 2;
  std::vector<Vector2> points;
  ForEachCorner([&](Vector3 corner) {
    const Vector3 centre = placing.Turned(corner) * half + placing.Centre;
    const Vector2 shown = Project(centre);
    // Measured by projecting a point on the ball's rim, so that the radius grows with perspective
    // like the rest.
    const float radius = Project(centre + Vector3{Rounding * half, 0, 0}).X - shown.X;
    AddBall(points, shown, {radius, radius});
  });
  return HullOf(std::move(points));
}

// The order matters: the dark shapes lie under the sides, the line then covers the sides' borders,
// and the flash brightens the finished die. The sides need no sorting, since a convex shape does
// not cover itself once triangles facing away are dropped.
void DieCube::Draw(DrawList& list, const Paint& paint) {
  const Placing placing = Place();
  std::vector<Vector2> outline = Outline(placing);
  Paint dark = paint;
  dark.Tint = OutlineTint.WithAlpha(paint.Tint.A);

  std::vector<Vector2> below = outline;
  for (Vector2& point : below) point.Y -= OutlineDrop;
  DrawFan(list, below, dark);
  DrawOutline(list, below, dark);
  DrawFan(list, outline, dark);
  for (int side = 0; side < SideCount; ++side) DrawSide(list, paint, placing, side);
  DrawOutline(list, outline, dark);

  if (_flash.A > 0) {
    DrawFan(list, outline, {.Tint = _flash.WithAlpha(_flash.A * paint.Tint.A), .Blend = BlendMode::Additive});
  }
}

void DieCube::DrawSide(DrawList& list, const Paint& paint, const Placing& placing, int side) const {
  const auto picture = static_cast<std::size_t>(_sides[static_cast<std::size_t>(side)]);
  if (picture >= _faces.size() || !_faces[picture]) return;
  const Sprite& face = *_faces[picture];
  // Each case is a rotation, not a mirroring. A mirrored side would reverse the triangles'
  // winding, and the test below would keep the hidden ones.
  const auto onSide = [side](Vector3 point) -> Vector3 {
    const auto [x, y, z] = point;
    switch (side) {
      case Front:
        return {x, -z, y};
      case Back:
        return {x, z, -y};
      case Lower:
        return {x, -y, -z};
      case Right:
        return {z, y, -x};
      case Left:
        return {-z, y, x};
      default:
        return point;
    }
  };

  const Vector3 facing = placing.Turned(onSide({0, 0, 1}));
  // At rest the lower side gives -0.94 and is skipped. The back gives -0.34 and goes on, because
  // part of its round edge can still be seen.
  if (facing.Z * PitchCos - facing.Y * PitchSin < FarSide) return;

  const SideMesh& mesh = SideMesh::Shared();
  std::vector<Vertex> vertices;
  vertices.reserve(mesh.Points.size());
  for (const MeshPoint& point : mesh.Points) {
    const Vector3 place = placing.Turned(onSide(point.Place)) * (_edge / 2) + placing.Centre;
    vertices.push_back({Project(place), ShadeOf(placing.Turned(onSide(point.Normal))), face.Map(point.Share)});
  }
  std::vector<std::uint32_t> indices;
  for (const auto& [a, b, c] : mesh.Triangles) {
    const Vector2 corner = vertices[a].Position;
    // Decided for each triangle after projection, since a round side can be partly visible.
    const bool facesViewer = Cross(vertices[b].Position - corner, vertices[c].Position - corner) > 0;
    if (facesViewer) indices.insert(indices.end(), {a, b, c});
  }
  list.DrawTriangles(face.Page(), vertices, indices, paint);
}

Rect DieCube::DrawnArea() const {
  const Placing placing = Place();
  const Vector2 centre = Project(placing.Centre);
  // A corner reaches (0.66 * 1.73 + 0.34) / 2, about 0.74 of an edge, from the centre; a whole
  // edge leaves a margin for the outline.
  const float reach = Project(placing.Centre + Vector3{_edge, 0, 0}).X - centre.X;
  return Rect::FromCorners(centre - Vector2{reach, reach}, centre + Vector2{reach, reach});
}

void DieCube::DrawShadow(DrawList& list, const Paint& paint) const {
  const Placing placing = Place();
  const float half = _edge / 2;
  std::vector<Vector2> points;
  ForEachCorner([&](Vector3 corner) {
    const Vector3 centre = placing.Turned(corner) * half + placing.Centre;
    // Higher corners land further to the side: at a height of 95 the offset is 28.5 to the right
    // and 24.7 towards the viewer.
    const Vector2 ground = centre.Flat() + ShadowSlant * centre.Z;
    const Vector2 shown = Project({ground.X, ground.Y});
    AddBall(points, shown, Vector2{1, PitchCos} * (Rounding * half));
  });
  const std::vector<Vector2> outline = HullOf(std::move(points));

  // At a lift of 450 the shadow has half its strength and a blur of 14 + 54 = 68.
  const float fading = std::clamp(1 - _lift / ShadowReach, 0.f, 1.f);
  const float blur = ShadowBlur + _lift * 0.12f;
  Vector2 middle;
  for (const Vector2 point : outline) middle += point / static_cast<float>(outline.size());
  std::vector<Vertex> vertices;
  std::vector<std::uint32_t> indices;
  const auto count = static_cast<std::uint32_t>(outline.size());
  for (const Vector2 point : outline) {
    const Vector2 outwards = (point - middle).Normalized() * blur;
    // Even indices form the opaque inner ring and odd ones the transparent outer ring; the colour
    // fades between them.
    vertices.push_back({point - outwards * 0.5f, {255, 255, 255, 255}, {}});
    vertices.push_back({point + outwards, {255, 255, 255, 0}, {}});
  }
  for (std::uint32_t i = 0; i < count; ++i) {
    const std::uint32_t near = 2 * i;
    const std::uint32_t next = 2 * ((i + 1) % count);
    // The fan fills the inner ring, and the two triangles after it join each step to the next. The
    // remainder in next closes the ring.
    if (i > 1) indices.insert(indices.end(), {0, near - 2, near});
    indices.insert(indices.end(), {near, near + 1, next + 1, near, next + 1, next});
  }
  Paint faded = paint;
  faded.Tint.A *= fading;
  list.DrawTriangles(nullptr, vertices, indices, faded);
}

void DieShadow::LateUpdate() {
  // An unchanged pose causes no redraw, so a die at rest costs just this comparison.
  if (!_die || _die->CurrentPose() == _drawn) return;
  _drawn = _die->CurrentPose();
  MarkChanged();
}

void DieShadow::Draw(DrawList& list, const Paint& paint) {
  if (!_die || !_die->IsRunning()) return;
  const Matrix transform = list.Transform();
  // DrawShadow works relative to the die, so its position is added here and the old transform is
  // put back afterwards.
  list.SetTransform(transform * Matrix::Move(_die->CurrentPose().Position));
  _die->DrawShadow(list, paint);
  list.SetTransform(transform);
}

Rect DieShadow::DrawnArea() const {
  // A generous fixed margin, as the shadow follows the die and leaves this object's own area.
  return Area().Grown(600);
}

}  // namespace Zemlo
