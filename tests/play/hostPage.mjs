// What the page of another author adds to the game: a text code, a command, a screen with its controller, and a drawing.

const { $, gs, ui, GameManager, SceneManager, Shader } = globalThis;

const renderer = gs.Component_TextRenderer.prototype;
const { createToken } = renderer;
renderer.createToken = function (code, value) {
  return code === "LOUD" ? value.toUpperCase() : createToken.call(this, code, value);
};

const interpreter = gs.Component_CommandInterpreter.prototype;
const { assignCommand } = interpreter;
interpreter.assignCommand = function (command) {
  assignCommand.call(this, command);
  if (command.id === "page.Count") command.execute = count;
  if (command.id === "page.Save") command.execute = this.commandOpenSaveMenu;
  if (command.id === "page.Drop") command.execute = drop;
};

/** A command of the game does the work. */
function count() {
  const params = { source: 0, sourceValue: this.params.by, target: 0, operation: 1 };
  params.targetVariable = { index: 60, scope: 1 };
  this.interpreter.commandChangeNumberVariables.call({ ...this, params });
}

/** Lets a picture fall to its place, as soon as its image has come. The command keeps it on its own record. */
function drop() {
  const { interpreter, params } = this;
  this.picture ??= interpreter.createPicture(params.graphic, params);
  if (this.picture) {
    interpreter.moveObject(this.picture, params.place, params);
  } else {
    interpreter.pointer -= 1;
    interpreter.wait(1);
  }
}

class Counter extends gs.Component {
  add(_control, by) {
    const { variableStore } = GameManager;
    variableStore.numbers[60] += by;
  }

  goBack() {
    GameManager.load(3);
  }
}

const button = (text, y, action) => ({
  type: "ui.Text",
  text,
  frame: [500, y],
  sizeToFit: true,
  target: "counter",
  action,
});

/** Follows the variable by a formula. */
const readout = {
  type: "ui.Text",
  frame: [500, 300],
  sizeToFit: true,
  updateBehavior: "continuous",
  formulas: [
    $((text) => {
      text.text = `Jumlah ${GameManager.variableStore.numbers[60]}`;
    }),
  ],
};

gs.Component_Counter = Counter;
ui.UIManager.controllers.counter = { type: "gs.Component_Counter" };
ui.UIManager.layouts.counterLayout = {
  type: "ui.FreeLayout",
  frame: [0, 0, 1280, 720],
  controller: "counter",
  controls: [
    { type: "ui.Image", image: "bg-generic", frame: [0, 0] },
    button("Tambah", 200, { name: "add", params: 5 }),
    readout,
    button("Kembali", 400, { name: "goBack" }),
  ],
};

/** A red corner of the screen, drawn with WebGL above all else. */
class Ribbon extends gs.GraphicObject {
  gl = globalThis.$gl;

  constructor() {
    super();
    // A class field of that name would hide the engine's, and the ribbon would lie below all else.
    this.z = 1e6;
    this.prepare();
    // A phone takes everything from the GPU while another app is open.
    this.gl.canvas.addEventListener("webglcontextrestored", () => this.prepare());
  }

  prepare() {
    const { gl } = this;
    this.corners = new gs.Buffer(gl.ARRAY_BUFFER, new Float32Array([1, 1, 0.8, 1, 1, 0.8]), 2, 3);
    const program = gl.createProgram();
    this.program = program;
    const shape = "attribute vec2 corner; void main() { gl_Position = vec4(corner, 0, 1); }";
    const color = "void main() { gl_FragColor = vec4(1, 0, 0, 1); }";
    gl.attachShader(program, new Shader(shape, gl.VERTEX_SHADER).id);
    gl.attachShader(program, new Shader(color, gl.FRAGMENT_SHADER).id);
    gl.linkProgram(program);
  }

  draw() {
    const { gl } = this;
    const { renderer } = globalThis.Graphics;
    renderer.render();
    gl.useProgram(this.program);
    gl.scissor(0, 0, gl.drawingBufferWidth, gl.drawingBufferHeight);
    this.corners.bind();
    gl.vertexAttribPointer(0, 2, gl.FLOAT, false, 0, 0);
    gl.drawArrays(gl.TRIANGLES, 0, 3);
    renderer.vertexBuffer.bind();
    renderer.indexBuffer.bind();
  }
}

/** Speaks where the game itself has no message box. */
globalThis.greet = () => {
  const speaker = new gs.Component_CommandInterpreter();
  const event = new gs.Object_Base();
  event.commands = [{ id: "gs.ShowMessage", params: { message: "Halo!" }, indent: 0 }];
  event.addComponent(speaker);
  SceneManager.scene.addObject(event);
  speaker.start();
  return speaker;
};

/** Lies over the upper half of the screen, so that nothing there hears of a tap. */
const cover = Object.assign(new gs.Object_Visual(), { rIndex: 1e6 });
cover.dstRect.set(0, 0, 1280, 360);
globalThis.coverScreen = () => {
  const hold = ({ press }) => press.want(cover, { area: cover.dstRect });
  gs.GlobalEventManager.on("press", hold, null, cover);
};
globalThis.uncoverScreen = () => gs.GlobalEventManager.offByOwner("press", cover);

globalThis.openCounter = () => {
  new Ribbon();
  SceneManager.switchTo(new gs.Object_Layout("counterLayout"));
};
