texture _MainTex white
// Its rows are the rays to the far plane's corners: top left, top right, bottom right, bottom left.
matrix _FrustumCornersWS
vector _CameraWS 0 0 0 0
// One over the distance at which it starts.
vector _StartDistance 1 0 0 0
// The height above which it thins, and one over the height in which it does.
vector _Y 0 1 0 0
float _GlobalDensity 0
colour _FogColor 0.5 0.5 0.5 1

pass AbsoluteYAndDistance
include parts/fog
float Thickness(vec3 way) { return ByDistance(way) * ByHeight(_CameraWS.y + way.y); }

pass AbsoluteY
include parts/fog
float Thickness(vec3 way) { return (1.0 - exp(-_GlobalDensity * 100.0)) * ByHeight(_CameraWS.y + way.y); }

pass Distance
include parts/fog
float Thickness(vec3 way) { return ByDistance(way); }

pass RelativeYAndDistance
include parts/fog
float Thickness(vec3 way) { return ByDistance(way) * ByHeight(way.y); }
