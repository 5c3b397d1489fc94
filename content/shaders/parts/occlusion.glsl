// How much light reaches each point, from SAMPLES points in the half ball above it. Normals come from neighbouring depths.
include parts/depth
vec3 Seen(vec2 uv) { return vec3((uv * 2.0 - 1.0) * _FarCorner.xy, _FarCorner.z) * (EyeDepth(uv) / _FarCorner.z); }
// Towards the neighbour that lies on the same surface.
vec3 Tangent(vec3 here, vec2 stride) {
    vec3 ahead = Seen(vUv + stride) - here, behind = here - Seen(vUv - stride);
    return abs(ahead.z) < abs(behind.z) ? ahead : behind;
}
void main() {
    vec2 texel = 2.0 / vec2(textureSize(_CameraDepthTexture, 0));
    vec3 here = Seen(vUv);
    vec3 normal = normalize(cross(Tangent(here, vec2(0.0, texel.y)), Tangent(here, vec2(texel.x, 0.0))));
    vec3 mirror = normalize(texture(_RandomTexture, vUv * _NoiseScale.xy).xyz * 2.0 - 1.0);
    float hidden = 0.0;
    for (int i = 0; i < SAMPLES; ++i) {
        float share = (float(i) + 0.5) / float(SAMPLES), up = 1.0 - 2.0 * fract(float(i) * 0.7549), turn = float(i) * 2.4;
        vec3 way = reflect(vec3(sqrt(1.0 - up * up) * vec2(cos(turn), sin(turn)), up), mirror);
        way = way * sign(dot(way, normal)) + normal * 0.3;
        vec3 probe = here + way * _Params.x * mix(0.3, 1.0, share);
        float before = probe.z - EyeDepth(probe.xy / probe.z * _FarCorner.z / _FarCorner.xy * 0.5 + 0.5);
        if (before > _Params.y) hidden += pow(max(1.0 - before / (_Params.x * 4.0), 0.0), _Params.z);
    }
    float faded = clamp((DepthShare(vUv) - _FadeParams.x) / max(_FadeParams.y - _FadeParams.x, 1e-5), 0.0, 1.0);
    oColour = vec4(1.0 - hidden / float(SAMPLES) * _Params.w * pow(1.0 - faded, _FadeParams.z));
}
