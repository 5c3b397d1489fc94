texture _MainTex white
// Red runs along x, green along y, blue through the slices.
volume _Lut3dTex

pass Grade
include parts/screen
void main() {
    vec4 picture = PICTURE;
    vec3 size = vec3(textureSize(_Lut3dTex, 0));
    oColour = vec4(texture(_Lut3dTex, (picture.rgb * (size - 1.0) + 0.5) / size).rgb, picture.a);
}
