#pragma once

#include "engine/render/triangle_batch.h"

namespace Tavro::Engine {

/// The same picture in fewer draws. Those with the same material and texture become one, wherever they stand in the
/// batch, unless what comes between covers something of them: forty health bars cost what one costs. `toView` says how
/// the batch is looked at.
void JoinDraws(TriangleBatch& batch, const Mat4& toView = Mat4(1));

}  // namespace Tavro::Engine
