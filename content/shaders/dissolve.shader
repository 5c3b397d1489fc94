// A figure that comes or goes: the light of the unit shader, with holes that open as the cut-off rises.
queue Opaque
texture _MainTex white
colour _Color 1 1 1 1
// The player's colour; the alpha of a vertex tells how little of it there is.
colour _SkinColor 1 1 1 1
colour _EdgeColor 1 1 1 1
float _Cutoff 0
global vector _LightDirection
global colour _LightColour
global colour _AmbientColour

pass Base
vertex
out vec2 vUv;
out vec3 vPlace;
out vec3 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    vPlace = aPosition * 14.0;
    vUv = aUv * _MainTexTiling.xy + _MainTexTiling.zw;
    vec3 normal = normalize(mat3(_Object) * aNormal);
    float facing = dot(normal, -_LightDirection.xyz) * 0.5 + 0.5;
    vec3 light = _AmbientColour.rgb + _LightColour.rgb * facing * facing;
    vColour = light * aColour.rgb * mix(_SkinColor.rgb, vec3(1.0), aColour.a) * _Color.rgb;
}
fragment
in vec2 vUv;
in vec3 vPlace;
in vec3 vColour;
void main() {
    float left = dot(sin(vPlace + sin(vPlace.yzx)), vec3(0.15)) + 0.54 - _Cutoff;
    if (left < 0.0) discard;
    oColour = vec4(left < 0.08 ? _EdgeColor.rgb : texture(_MainTex, vUv).rgb * vColour, 1.0);
}
