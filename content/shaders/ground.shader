// The field under everything. What stands on it needs no depth from it, so it neither tests nor writes any.
queue 1900
texture _MainTex white
colour _TintColor 1 1 1 1
include parts/scenery_values

pass Base
depth Always
depthwrite Off
vertex
include parts/scene_look
out vec2 vUv;
out vec4 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv * _MainTexTiling.xy + _MainTexTiling.zw;
    vColour = aColour * _TintColor;
    vColour.rgb = mix(Adjusted(vColour.rgb, _GlobalEnvAdjust, _LmpAdjustParam), _SceneFogColour.rgb, FogShare(gl_Position));
}
fragment
in vec2 vUv;
in vec4 vColour;
void main() { oColour = vec4(texture(_MainTex, vUv).rgb * vColour.rgb, 1.0); }
