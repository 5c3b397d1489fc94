#pragma once

#include "engine/render/particle_system.h"
#include "engine/render/renderer.h"

namespace Tavro::Engine {

/// A field of coloured cells in one mesh, made at run time: teal on this side, coral on the other, neutral between.
class CellField : public MeshRenderer {
public:
    int Columns = 5, Rows = 8;
    static void Describe(Type<CellField>& type);

protected:
    void OnCreate() override;
};

/// Always turned to the camera.
class FacesCamera : public Component {
public:
    static void Describe(Type<FacesCamera>&) {}

private:
    void OnLateUpdate() override;
};

/// An arc of dashes that leaps from one place to another and runs along.
class AimLine : public LineRenderer {
public:
    Vec3 From{0}, To{0};
    float Height = 2;
    static void Describe(Type<AimLine>& type);

private:
    void OnUpdate() override;
};

/// Gives the unit that it hangs on the colour of its player.
class TeamPaint : public Component {
public:
    Colour Tint{1};
    static void Describe(Type<TeamPaint>& type);

protected:
    void OnCreate() override;
};

/// Has a unit walk on the spot, or strike now and then.
class StageActor : public Component {
public:
    bool Walks = false;
    float StrikesEvery = 0;  // seconds; 0 is never
    static void Describe(Type<StageActor>& type);

private:
    void OnUpdate() override;
    float _sinceStrike = 0;
};

void RegisterStageProps(TypeRegistry& types);

}  // namespace Tavro::Engine
