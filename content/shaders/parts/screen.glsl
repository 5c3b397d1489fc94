// The head of a full-screen pass; its fragment stage goes on below the include.
depth Always
depthwrite Off
cull Off
vertex
out vec2 vUv;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv;
}
fragment
in vec2 vUv;
// The source's own pixel here, unfiltered: for passes that write as many as they read.
#define PICTURE texelFetch(_MainTex, ivec2(vUv * vec2(textureSize(_MainTex, 0))), 0)
