include parts/screen
vec4 Detail(vec2 bend) {
    vec4 detail = texture(_DetailTex, vUv * _DetailParams.xy + _DetailParams.zw * _Time + bend);
    float weight = min(texture(_MaskTex, vUv).r * _MaskAdjust, 1.0) * _DetailColor.a;
    return detail * vec4(_DetailColor.rgb * 2.0, 1.0) * weight;
}
