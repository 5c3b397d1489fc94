texture _MainTex white
float _InvGamma 1

pass Gamma
include parts/screen
void main() {
    vec4 picture = PICTURE;
    oColour = vec4(pow(picture.rgb, vec3(_InvGamma)), picture.a);
}
