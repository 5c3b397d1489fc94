texture _MainTex white
texture _AverageTex white
// The middle grey, and the brightest that a colour may get.
vector _ExposureParam 0.45 1 0 0

pass Unused
include parts/screen
void main() { oColour = PICTURE; }

pass Expose
include parts/screen
include parts/luma
void main() {
    vec4 picture = PICTURE;
    float exposure = _ExposureParam.x / max(Luma(texelFetch(_AverageTex, ivec2(0), 0).rgb), 0.01);
    oColour = vec4(min(picture.rgb * exposure, _ExposureParam.y), picture.a);
}
