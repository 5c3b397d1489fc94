// What shines by itself. It swells with the scene's SceneGlowTime, and PostEffectObjBloom gives it a halo.
queue Opaque
tag ObjectBloom On
colour _Color 1 1 1 1
global float _GlobalGlowWt 1
global colour _GlobalEffectAdjust 0.5 0.5 0.5 0.5
global vector _EffectAdjustParam 1 0 0 0
include parts/scene_look_values

pass Base
vertex
include parts/scene_look
flat out vec3 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    vColour = Adjusted(_Color.rgb * mix(0.7, 1.0, _GlobalGlowWt), _GlobalEffectAdjust, _EffectAdjustParam);
}
fragment
flat in vec3 vColour;
void main() { oColour = vec4(vColour, 1.0); }
