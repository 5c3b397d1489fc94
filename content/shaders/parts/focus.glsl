include parts/screen
include parts/depth
// How blurred a point is that lies so far beyond a limit.
float Beyond(float share, vec4 limit) { return share > 0.0 ? min(pow(share, limit.y) * limit.z, 1.0) : 0.0; }
float FarBlur() { return Beyond(DepthShare(vUv) - _DepthFarParam.x, _DepthFarParam); }
float NearBlur() { return Beyond(_DepthNearParam.x - DepthShare(vUv), _DepthNearParam); }
