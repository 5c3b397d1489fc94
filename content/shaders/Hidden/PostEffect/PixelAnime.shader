texture _MainTex white
texture _DetailTex clear
texture _MaskTex white
texture _VectorTex clear
// Tiling and offset of each.
vector _DetailTexTfm 1 1 0 0
vector _MaskTexTfm 1 1 0 0
vector _VectorTexTfm 1 1 0 0
colour _DetailColor 0.5 0.5 0.5 1
// The vectors' speed, how fast they sway, and their scale.
vector _VectorTexParam 0 0 0 0
// The weight of it all, and how much the vectors bend the mask.
vector _MixWeight 1 0 0 0
vector _SpeedDetailMask 0 0 0 0
global float _Time

pass Overlay
include parts/screen
vec2 Place(vec4 tiling, vec2 speed) { return vUv * tiling.xy + tiling.zw + speed * _Time; }
void main() {
    vec4 vectors = texture(_VectorTex, Place(_VectorTexTfm, _VectorTexParam.xy));
    vec2 bend = (vectors.xy * 2.0 - vectors.a) * _VectorTexParam.w * 0.1 * (0.75 + 0.25 * cos(_Time * _VectorTexParam.z));
    float weight = _MixWeight.x * texture(_MaskTex, Place(_MaskTexTfm, _SpeedDetailMask.zw) + bend * _MixWeight.y).r;
    vec4 detail = texture(_DetailTex, Place(_DetailTexTfm, _SpeedDetailMask.xy) + bend);
    detail *= vec4(_DetailColor.rgb * 2.0, 1.0) * _DetailColor.a * weight;
    oColour = texture(_MainTex, vUv + bend * weight) * (1.0 - detail.a) + detail;
}
