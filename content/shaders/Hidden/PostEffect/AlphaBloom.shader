// Everything glows by how solid and how bright it is.
include parts/glow_values
// A turn of the hue, and what is added to the factors of saturation and value.
vector _HsvParam 0 0 0 0
// For each channel: 0 screens the glow over the picture, 1 adds it twice.
vector _BlendAdjustVector 0.5 0.5 0.5 0

include parts/blur
include parts/glow_add

pass AddAdjusted
include parts/screen
include parts/glow
void main() {
    vec4 picture = texture(_MainTex, vUv);
    oColour = vec4(picture.rgb + Glow().rgb * mix(1.0 - picture.rgb, vec3(2.0), _BlendAdjustVector.rgb), picture.a);
}

pass Extract
include parts/screen
include parts/luma
void main() {
    vec4 picture = texture(_MainTex, vUv);
    oColour = picture * picture.a * pow(Luma(picture.rgb), 3.0);
}

pass ExtractShifted
include parts/screen
include parts/luma
void main() {
    vec4 picture = texture(_MainTex, vUv);
    // Hue turns about the axis of the greys; saturation is the distance from it.
    vec3 axis = vec3(0.57735), grey = axis * dot(axis, picture.rgb), tint = picture.rgb - grey;
    float turn = _HsvParam.x * 6.28319;
    tint = tint * cos(turn) + cross(axis, tint) * sin(turn);
    vec3 shifted = (grey + tint * (1.0 + _HsvParam.y)) * (1.0 + _HsvParam.z);
    oColour = vec4(shifted, 1.0) * picture.a * pow(Luma(picture.rgb), 3.0);
}
