// What the mask camera sees of a thing that glows: its colour, unlit.
texture _MainTex white
colour _Color 1 1 1 1

pass Base
vertex
out vec2 vUv;
out vec4 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv * _MainTexTiling.xy + _MainTexTiling.zw;
    vColour = aColour * _Color;
}
fragment
in vec2 vUv;
in vec4 vColour;
void main() { oColour = vec4(texture(_MainTex, vUv).rgb * vColour.rgb, 1.0); }
