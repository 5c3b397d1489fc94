// The head of a pass of the fog, which goes on to say how thick it is at a point.
depth Always
depthwrite Off
cull Off
vertex
out vec2 vUv;
out vec3 vRay;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv;
    vRay = transpose(_FrustumCornersWS)[int(aPosition.z)].xyz;
}
fragment
in vec2 vUv;
in vec3 vRay;
include parts/depth
float ByDistance(vec3 way) { return 1.0 - exp(-_GlobalDensity * max(length(way) - 1.0 / _StartDistance.x, 0.0)); }
float ByHeight(float height) { return exp(-max(height - _Y.x, 0.0) * _Y.y); }
float Thickness(vec3 way);  // from the camera to the point
void main() {
    float thickness = clamp(Thickness(vRay * (EyeDepth(vUv) / _CameraPlanes.y)), 0.0, 1.0);
    oColour = mix(texture(_MainTex, vUv), _FogColor, thickness);
}
