texture _MainTex white
texture _SubTex clear
texture _DetailTex clear
texture _MaskTex white
texture _VectorTex clear
colour _DetailColor 0.5 0.5 0.5 1
// Tiling and speed.
vector _DetailParams 1 1 0 0
// Speed and scale.
vector _VectorParams 0 0 0.2 0
float _MaskAdjust 1
global float _Time

pass Detail
include parts/detail
void main() { oColour = Detail(vec2(0.0)); }

pass DetailBent
include parts/detail
void main() {
    vec4 vectors = texture(_VectorTex, vUv + _VectorParams.xy * _Time);
    oColour = Detail((vectors.xy * 2.0 - vectors.a) * _VectorParams.z);
}

pass Composite
include parts/screen
void main() {
    vec4 detail = texture(_SubTex, vUv);
    oColour = PICTURE * (1.0 - detail.a) + detail;
}
