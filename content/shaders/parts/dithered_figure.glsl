// A figure that fades by leaving out pixels, by the alpha of _Color: nothing is blended, and no order has to be kept. The
// shader goes on to say at which alpha a pixel appears.
queue Cutout
include parts/figure_values

pass Base
vertex
include parts/figure
void main() { Shade(); }
fragment
in vec2 vUv;
in vec3 vColour;
float AppearsAt(vec2 pixel);
void main() {
    if (_Color.a < AppearsAt(gl_FragCoord.xy)) discard;
    oColour = vec4(texture(_MainTex, vUv).rgb * vColour, 1.0);
}
