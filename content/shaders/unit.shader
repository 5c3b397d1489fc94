// Figures and scenery: paper in one soft light. The light is worked out at the corners, so flat faces stay flat.
queue Opaque
texture _MainTex white
colour _Color 1 1 1 1
global vector _LightDirection
global colour _LightColour
global colour _AmbientColour

pass Base
vertex
out vec2 vUv;
out vec4 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv * _MainTexTiling.xy + _MainTexTiling.zw;
    vec3 normal = normalize(mat3(_Object) * aNormal);
    float facing = dot(normal, -_LightDirection.xyz) * 0.5 + 0.5;
    vec3 light = _AmbientColour.rgb + _LightColour.rgb * facing * facing;
    vColour = vec4(light, 1.0) * aColour * _Color;
}
fragment
in vec2 vUv;
in vec4 vColour;
void main() { oColour = texture(_MainTex, vUv) * vColour; }
