#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/math/Quaternion.h"
#include "engine/ui/graphic/Graphic.h"

namespace Zemlo {

// Draws a die as a rounded cube on a table that is seen from above, with perspective, shading and an outline. Clips
// animate its fields; the origin is the centre of the die at rest.
//
// On the table, X points right, Y away from the viewer and Z up. A die with all turns at a multiple of 360 shows its
// upper face.
class DieCube : public Graphic {
 public:
  DieCube() { SetRaycastTarget(false); }

  // Faces are positions in the template's list of pictures. `front` is the face that comes up a quarter turn before the
  // upper one. The other sides show the remaining pictures.
  void SetFaces(int upper, std::optional<int> front = {});

  // Null if there is no such face.
  std::shared_ptr<Sprite> Picture(int face) const;
  void SetPicture(int face, std::shared_ptr<Sprite> picture);

  // The shadow that falls on the table, relative to the die's place there.
  void DrawShadow(DrawList& list, const Paint& paint) const;

  // Everything that the shape depends on.
  struct Pose {
    Vector2 Turn;      // degrees: the roll along the heading, and the rock across it
    float Twist = 0;   // degrees, on the table
    float Tip = 0;     // degrees that are left until it has tipped over its edge
    float Lift = 0;    // the distance from the table to the lowest point
    Vector2 Position;  // of the object

    bool operator==(const Pose&) const = default;
  };
  Pose CurrentPose() const;

 protected:
  void Awake() override { SetFaces(_upper); }
  void Draw(DrawList& list, const Paint& paint) override;
  Rect DrawnArea() const override;

 private:
  friend struct DieCubeType;

  enum Side : std::uint8_t { Upper, Front, Lower, Back, Left, Right, SideCount };

  // The die's orientation and centre.
  struct Placing {
    std::array<Vector3, 3> Axes;
    Vector3 Centre;

    Vector3 Turned(Vector3 point) const { return Axes[0] * point.X + Axes[1] * point.Y + Axes[2] * point.Z; }
  };
  Placing Place() const;
  Vector2 Project(Vector3 point) const;
  std::vector<Vector2> Outline(const Placing& placing) const;
  void DrawSide(DrawList& list, const Paint& paint, const Placing& placing, int side) const;

  std::vector<std::shared_ptr<Sprite>> _faces;
  int _upper = 0;  // the face that it shows at first
  float _edge = 190;
  float _heading = 0;  // degrees: where it rolls to, counter-clockwise from towards the viewer
  Vector2 _eye;        // the point of the table below the viewer, relative to the die

  Vector2 _turn;
  float _twist = 0;
  float _spin = 0;  // added to the twist
  float _tip = 0;
  float _lift = 0;
  Color _flash = Colors::Clear;  // added to the whole die

  std::array<int, SideCount> _sides{0, 1, 2, 3, 4, 5};
};

// The shadow of a die, drawn below all dice.
class DieShadow : public Graphic {
 public:
  DieShadow() { SetRaycastTarget(false); }

 protected:
  void Draw(DrawList& list, const Paint& paint) override;
  Rect DrawnArea() const override;
  void LateUpdate() override;

 private:
  friend struct DieShadowType;

  Ref<DieCube> _die;
  DieCube::Pose _drawn;
};

}  // namespace Zemlo
