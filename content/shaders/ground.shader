// The field under everything. What stands on it needs no depth from it, so it neither tests nor writes any.
queue 1900
texture _MainTex white
colour _TintColor 1 1 1 1

pass Base
depth Always
depthwrite Off
vertex
out vec2 vUv;
out vec4 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv * _MainTexTiling.xy + _MainTexTiling.zw;
    vColour = aColour * _TintColor;
}
fragment
in vec2 vUv;
in vec4 vColour;
void main() { oColour = vec4(texture(_MainTex, vUv).rgb * vColour.rgb, 1.0); }
