// The two passes of a step of a blur ladder. "_CustOffset" is in per cent of the image's height.
pass BlurAcross
include parts/screen
include parts/gauss
void main() {
    vec2 size = vec2(textureSize(_MainTex, 0));
    oColour = Gauss(_MainTex, vec2(_CustOffset * 0.01 * size.y / size.x, 0.0));
}

pass BlurAlong
include parts/screen
include parts/gauss
void main() { oColour = Gauss(_MainTex, vec2(0.0, _CustOffset * 0.01)); }
