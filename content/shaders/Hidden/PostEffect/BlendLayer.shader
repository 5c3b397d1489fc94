include parts/glow_values
// The layers as they are, unblurred.
texture _MaskTex clear

include parts/blur
include parts/glow_add

pass Multiply
include parts/screen
include parts/glow
void main() {
    vec4 glow = Glow();
    oColour = PICTURE * vec4(1.0 - glow.a + glow.rgb, 1.0);
}

pass Blend
include parts/screen
include parts/glow
void main() {
    vec4 glow = Glow() * (1.0 - texture(_MaskTex, vUv).a);  // a halo: the layers themselves stay sharp
    oColour = PICTURE * (1.0 - min(glow.a, 1.0)) + glow;
}
