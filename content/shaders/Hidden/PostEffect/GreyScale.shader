texture _MainTex white
float _MixWeight 0

pass Grey
include parts/screen
include parts/luma
void main() {
    vec4 picture = PICTURE;
    oColour = vec4(mix(picture.rgb, vec3(Luma(picture.rgb)), _MixWeight), picture.a);
}
