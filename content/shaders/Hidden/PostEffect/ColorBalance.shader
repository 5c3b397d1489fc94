texture _MainTex white
colour _ColorBalance 0.5 0.5 0.5 1
// 2 where colours are linear, so that a tint is as strong as in gamma space.
float _ColorSpaceAdjust 1

pass Balance
include parts/screen
void main() {
    vec3 factor = _ColorBalance.rgb * 2.0;
    oColour = PICTURE * vec4(factor * mix(vec3(1.0), factor, _ColorSpaceAdjust - 1.0), 1.0);
}
