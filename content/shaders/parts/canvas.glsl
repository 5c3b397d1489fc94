// The head of a surface that can be painted: its three layers lie on the second texture coordinates.
texture _MainTex white
colour _Color 1 1 1 1
texture _DecalMainTex clear
texture _DecalBumpMap clear
texture _DecalSpecTex clear
global vector _LightDirection
global colour _LightColour
global colour _AmbientColour
global vector _CameraPosition

pass Base
vertex
out vec2 vUv, vUv2;
out vec3 vNormal, vToEye;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv * _MainTexTiling.xy + _MainTexTiling.zw;
    vUv2 = aUv2;
    vNormal = mat3(_Object) * aNormal;
    vToEye = _CameraPosition.xyz - (_Object * vec4(aPosition, 1.0)).xyz;
}
fragment
in vec2 vUv, vUv2;
in vec3 vNormal, vToEye;
// How a normal map leans the surface; not at all where it is clear.
vec2 LeanOf(vec4 normalMap) { return normalMap.xy * 2.0 - normalMap.a; }
vec4 Lit(vec3 colour, vec2 lean, vec3 gloss) {
    vec3 normal = normalize(vNormal);
    vec3 right = normalize(cross(normal, abs(normal.z) < 0.99 ? vec3(0.0, 0.0, 1.0) : vec3(0.0, -1.0, 0.0)));
    normal = normalize(normal + right * lean.x + cross(right, normal) * lean.y);
    float facing = dot(normal, -_LightDirection.xyz) * 0.5 + 0.5;
    float shine = pow(max(dot(normal, normalize(normalize(vToEye) - _LightDirection.xyz)), 0.0), 24.0);
    return vec4(colour * (_AmbientColour.rgb + _LightColour.rgb * facing * facing) + gloss * shine * _LightColour.rgb, 1.0);
}
