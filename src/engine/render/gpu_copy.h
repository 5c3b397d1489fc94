#pragma once

#include <memory>

namespace Tavro::Engine {

/// What a back-end keeps of a texture, mesh or shader on its side. It goes with the thing it was made of, and is made
/// anew when another back-end takes over.
struct GpuCopy {
    virtual ~GpuCopy() = default;
};

/// The place for it in the thing itself. A copy of the thing starts without.
class GpuSlot {
public:
    GpuSlot() = default;
    GpuSlot(const GpuSlot&) {}
    GpuSlot& operator=(const GpuSlot&) {
        Copy.reset();
        return *this;
    }

    std::unique_ptr<GpuCopy> Copy;
};

}  // namespace Tavro::Engine
