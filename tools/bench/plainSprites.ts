/**
 * Draws textured, rotated sprites with plain WebGL 2 on a canvas of its own. `createPlainScreen`
 * sets up the program, textures, indices and vertex layout once and leaves them bound, so a frame
 * only has to write and upload vertices. `draw` computes the corners of each sprite in JavaScript.
 * The vertex shader then turns pixels into clip coordinates: x = 1280 becomes 1, and y = 720
 * becomes -1.
 */
const VERTEX = `
attribute vec4 vertex; attribute vec4 color; varying vec2 position; varying float opacity;
void main() {
  position = vertex.zw; opacity = color.a;
  gl_Position = vec4(vertex.x / 640.0 - 1.0, 1.0 - vertex.y / 360.0, 0.0, 1.0);
}`;
const FRAGMENT = `
precision mediump float; uniform sampler2D picture; varying vec2 position; varying float opacity;
void main() { gl_FragColor = texture2D(picture, position); gl_FragColor.a *= opacity; }`;

export interface PlainSprite {
  /**
   * Index in the `pictures` that `createPlainScreen` received.
   */
  picture: number;
  /**
   * Left edge before the rotation, in pixels. The sprite turns around its centre.
   */
  x: number;
  y: number;
  width: number;
  height: number;
  angle: number;
  /**
   * From 0 to 255, because it is stored in a single byte.
   */
  opacity: number;
}

/**
 * Draws sprites with as little work as possible, as a reference for the engine: one buffer, one shader program, and one
 * draw call for all consecutive sprites with the same picture.
 */
export function createPlainScreen(pictures: HTMLCanvasElement[]): {
  draw(sprites: PlainSprite[]): void;
  finish(): void;
} {
  const canvas = document.createElement("canvas");
  canvas.width = 1280;
  canvas.height = 720;
  document.body.append(canvas);
  const gl = canvas.getContext("webgl2", { alpha: false, antialias: false, depth: false })!;
  const program = gl.createProgram()!;
  for (const [kind, source] of [
    [gl.VERTEX_SHADER, VERTEX],
    [gl.FRAGMENT_SHADER, FRAGMENT],
  ] as const) {
    const shader = gl.createShader(kind)!;
    gl.shaderSource(shader, source);
    gl.compileShader(shader);
    gl.attachShader(program, shader);
  }
  // Locations take effect only when the program is linked, and must match the 0 and 1 of
  // `vertexAttribPointer` below.
  gl.bindAttribLocation(program, 0, "vertex");
  gl.bindAttribLocation(program, 1, "color");
  gl.linkProgram(program);
  gl.useProgram(program);
  const textures = pictures.map((picture) => {
    const texture = gl.createTexture();
    gl.bindTexture(gl.TEXTURE_2D, texture);
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, picture);
    // The default filter needs mipmaps. Without them, the texture would be sampled as black.
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR);
    return texture;
  });
  // Room for 8192 sprites with 4 corners of 5 words. The highest corner number, 32767, fits into
  // the 16-bit indices.
  const floats = new Float32Array(8192 * 20);
  // Shares the memory of `floats`, so that the fifth word of a corner can hold four color bytes.
  const words = new Uint32Array(floats.buffer);
  const indices = Uint16Array.from(
    { length: 8192 * 6 },
    (_, i) => Math.floor(i / 6) * 4 + [0, 1, 3, 2, 0, 3][i % 6],
  );
  gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, gl.createBuffer());
  gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, indices, gl.STATIC_DRAW);
  gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer());
  gl.vertexAttribPointer(0, 4, gl.FLOAT, false, 20, 0);
  gl.vertexAttribPointer(1, 4, gl.UNSIGNED_BYTE, true, 20, 16);
  gl.enableVertexAttribArray(0);
  gl.enableVertexAttribArray(1);
  gl.enable(gl.BLEND);
  gl.blendFunc(gl.SRC_ALPHA, gl.ONE_MINUS_SRC_ALPHA);
  const pixel = new Uint8Array(4);

  function writeVertices(offset: number, { x, y, width, height, angle, opacity }: PlainSprite): void {
    const sine = Math.sin((angle * Math.PI) / 180);
    const cosine = Math.cos((angle * Math.PI) / 180);
    // On little-endian processors the highest byte comes last in memory, where the shader reads
    // `color.a`. An opacity of 128 arrives there as 128 / 255, about 0.5.
    const color = (opacity << 24) >>> 0;
    for (let corner = 0; corner < 4; corner++) {
      const u = corner & 1;
      const v = corner >> 1;
      const across = (u - 0.5) * width;
      const down = (v - 0.5) * height;
      const word = offset + corner * 5;
      floats[word] = x + width / 2 + across * cosine - down * sine;
      floats[word + 1] = y + height / 2 + across * sine + down * cosine;
      floats[word + 2] = u;
      floats[word + 3] = v;
      words[word + 4] = color;
    }
  }

  return {
    draw(sprites) {
      for (const [index, sprite] of sprites.entries()) writeVertices(index * 20, sprite);
      gl.clear(gl.COLOR_BUFFER_BIT);
      gl.bufferData(gl.ARRAY_BUFFER, floats, gl.STREAM_DRAW, 0, sprites.length * 20);
      // Keeps the order of the sprites, so later ones cover earlier ones. Pictures 0, 0, 1 give
      // two calls: 12 indices from byte 0, then 6 from byte 24, as a sprite has 6 indices of 2
      // bytes.
      for (let from = 0, to = 0; from < sprites.length; from = to) {
        while (to < sprites.length && sprites[to].picture === sprites[from].picture) to++;
        gl.bindTexture(gl.TEXTURE_2D, textures[sprites[from].picture]);
        gl.drawElements(gl.TRIANGLES, (to - from) * 6, gl.UNSIGNED_SHORT, from * 12);
      }
    },
    // Reading a pixel makes the script wait until the GPU has drawn everything before it.
    finish: () => gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel),
  };
}
