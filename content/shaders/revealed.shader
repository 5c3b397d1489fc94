// What stands only inside the world's sphere (EnvObjEdgeAnimation), with a coloured edge where that cuts it.
queue Cutout
texture _MainTex white
colour _Color 1 1 1 1
float _EdgeWidth 0.15
global vector _GlobalSphereCtPos
global float _GlobalSphereRadius

pass Base
vertex
out vec2 vUv;
out vec3 vFromCentre;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv * _MainTexTiling.xy + _MainTexTiling.zw;
    vFromCentre = (_Object * vec4(aPosition, 1.0)).xyz - _GlobalSphereCtPos.xyz;
}
fragment
in vec2 vUv;
in vec3 vFromCentre;
void main() {
    float inside = _GlobalSphereRadius - length(vFromCentre);
    if (inside < 0.0) discard;
    oColour = vec4(inside < _EdgeWidth ? _Color.rgb : texture(_MainTex, vUv).rgb, 1.0);
}
