// Figures and scenery: paper in one soft light. The light is worked out at the corners, so flat faces stay flat.
queue Opaque
texture _MainTex white
colour _Color 1 1 1 1
// The player's colour; the alpha of a vertex tells how little of it there is.
colour _SkinColor 1 1 1 1
// A flash or a tint, laid over the light.
colour _EffectColor 0 0 0 0
float _EffectColorScale 0
global vector _LightDirection
global colour _LightColour
global colour _AmbientColour

pass Base
vertex
out vec2 vUv;
out vec3 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv * _MainTexTiling.xy + _MainTexTiling.zw;
    vec3 normal = normalize(mat3(_Object) * aNormal);
    float facing = dot(normal, -_LightDirection.xyz) * 0.5 + 0.5;
    vec3 light = _AmbientColour.rgb + _LightColour.rgb * facing * facing;
    vColour = light * aColour.rgb * mix(_SkinColor.rgb, vec3(1.0), aColour.a) * _Color.rgb;
    vColour = mix(vColour, _EffectColor.rgb, _EffectColor.a * _EffectColorScale);
}
fragment
in vec2 vUv;
in vec3 vColour;
void main() { oColour = vec4(texture(_MainTex, vUv).rgb * vColour, 1.0); }
