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
