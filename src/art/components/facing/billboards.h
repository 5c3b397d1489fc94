#pragma once

#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

TAVRO_ENUM(RefAxis, int32_t, LocalX, LocalY, LocalZ)

/// Turns its object with the camera that was the main one when it was enabled.
class Billboard : public Engine::Component {
public:
    // What the author chose; only the three fields below, which follow from it, are read.
    bool OnlyHorizontalRotate = false;
    RefAxis ForwardDir = RefAxis::LocalZ;
    bool InverseForward = false;
    RefAxis UpDir = RefAxis::LocalY;
    bool InverseUp = false;

    /// The axis that follows the camera and the one that points up: XY, XZ, YX, YZ, ZX, ZY. Read when it is enabled.
    int32_t IdType = 0;
    float InvForwardVal = 1, InvUpVal = 1;

    static void Describe(Engine::Type<Billboard>& type);

protected:
    /// The camera's axes and the world's, each with the signs that it takes in every mode.
    struct Axes {
        Engine::Vec3 Forward, Up, Right, WorldUp, WorldRight;
    };
    using SwitchFn = Engine::Quat (*)(const Axes& axes);
    using Modes = std::array<SwitchFn, 6>;

private:
    virtual const Modes& AllModes() const = 0;
    void OnEnable() override;
    void OnUpdate() override;

    Engine::Ref<Engine::SceneObject> _tfmTarget;
    SwitchFn RunBillboard = nullptr;
};

/// All three axes follow the camera's.
class BillboardSimple final : public Billboard {
public:
    static void Describe(Engine::Type<BillboardSimple>& type) { type.Inherit<Billboard>(); }

private:
    const Modes& AllModes() const override;
};

/// One axis stays upright, and the object turns about it.
class BillboardHorizontal final : public Billboard {
public:
    static void Describe(Engine::Type<BillboardHorizontal>& type) { type.Inherit<Billboard>(); }

private:
    const Modes& AllModes() const override;
};

}  // namespace Tavro::TechArt
