// Figures that come and go: torn away from the top down as _Cutoff runs from 0 to 1, with a coloured edge at the tear.
queue Cutout
include parts/figure_values
float _Cutoff 0
colour _EdgeColor 1 1 1 1
int _ZwriteMode 1

pass Base
depthwrite _ZwriteMode
vertex
include parts/figure
out float vLasts;
void main() {
    Shade();
    float ragged = fract(sin(dot(aUv, vec2(12.9898, 78.233))) * 437.585);
    vLasts = clamp(0.9 - aPosition.y * 0.36 + (ragged - 0.5) * 0.16, 0.01, 0.99);
}
fragment
in vec2 vUv;
in vec3 vColour;
in float vLasts;
void main() {
    if (vLasts < _Cutoff) discard;
    bool isEdge = vLasts < _Cutoff + min(_Cutoff, 0.07);
    oColour = vec4(isEdge ? _EdgeColor.rgb : texture(_MainTex, vUv).rgb * vColour, 1.0);
}
