/*
 * Builds one mesh of strips that run the length of a lane segment, at the moment the component is
 * enabled. The segment above it gives the width and length, and the list of faces gives the
 * cross-section, which is swept along the lane piece by piece. The finished mesh goes to the
 * MeshGraphic on the same object, so a later change of the segment is not followed until the next
 * enabling.
 */
#include "minigames/arithmetic_run/view/scene/LaneProfile.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/space/MeshGraphic.h"
#include "minigames/arithmetic_run/controller/LevelProceduralGrid.h"

namespace Zemlo::ArithmeticRun {

TYPE_AS(LaneProfileFaceType, LaneProfile::Face, void) {
  Field("from", &LaneProfile::Face::From);
  Field("to", &LaneProfile::Face::To);
}
TYPE(LaneProfile, Component) {
  Field("_faces", &LaneProfile::_faces);
  Field("_blockLength", &LaneProfile::_blockLength);
  Requires<MeshGraphic>();
}

void LaneProfile::OnEnable() {
  const auto* segment = Host().GetComponentInParent<LevelProceduralGrid>();
  if (segment == nullptr || _faces.empty()) return;
  auto mesh = std::make_shared<Mesh>();
  const float stretch = static_cast<float>(segment->Width()) / 6;
  const auto add = [&](Vector2 place, float distance, Vector2 uv) {
    mesh->Vertices.push_back({place.X * stretch, place.Y, distance});
    mesh->Uvs.push_back(uv);
  };
  // The colours of a cell reach to its middle, because neighbouring pixels are mixed.
  constexpr float Margin = 0.1f;
  const float columnWidth = 1 / static_cast<float>(_faces.size());
  // Long blocks are halved, because a piece that reaches behind the camera is not drawn.
  const std::int32_t parts = _blockLength > 1 ? 2 : 1;
  const float partLength = static_cast<float>(std::max(_blockLength, 1)) / static_cast<float>(parts);
  const auto length = static_cast<float>(segment->Length());
  // The last piece is cut at the segment's end: pieces of 2 units on a length of 5 run from 0 to
  // 2, 2 to 4 and 4 to 5.
  for (std::int32_t part = 0; static_cast<float>(part) * partLength < length; ++part) {
    const float start = static_cast<float>(part) * partLength;
    const float end = std::min(start + partLength, length);
    // Both halves of a block take the same row: with a block length of 4, parts 0 and 1 get 0.25
    // and parts 2 and 3 get 0.75.
    const float v = part / parts % 2 == 1 ? 0.75f : 0.25f;
    for (std::size_t face = 0; face < _faces.size(); ++face) {
      // Taken before the four vertices are added, since the triangles count from it.
      const auto first = static_cast<std::uint32_t>(mesh->Vertices.size());
      const float left = (static_cast<float>(face) + Margin) * columnWidth;
      const float right = (static_cast<float>(face + 1) - Margin) * columnWidth;
      add(_faces[face].From, start, {left, v});
      add(_faces[face].To, start, {right, v});
      add(_faces[face].From, end, {left, v});
      add(_faces[face].To, end, {right, v});
      mesh->Triangles.insert(mesh->Triangles.end(), {first, first + 2, first + 1, first + 1, first + 2, first + 3});
    }
  }
  Host().GetComponent<MeshGraphic>()->SetMesh(std::move(mesh));
}

}  // namespace Zemlo::ArithmeticRun
