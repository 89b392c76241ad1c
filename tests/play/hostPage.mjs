// Example of a module that a host page adds to the game. It defines a text code, three commands, a screen with its
// controller, and a WebGL drawing.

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
  if (command.id === "page.Count") command.execute = addToNumber;
  if (command.id === "page.Save") command.execute = this.commandOpenSaveMenu;
  if (command.id === "page.MovePicture") command.execute = movePicture;
};

/** Adds `params.by` to a number variable, by running a built-in command. */
function addToNumber() {
  const params = { source: 0, sourceValue: this.params.by, target: 0, operation: 1 };
  params.targetVariable = { index: 60, scope: 1 };
  this.interpreter.commandChangeNumberVariables.call({ ...this, params });
}

/**
 * Creates a picture and moves it to `params.target`. The command runs again in every frame until the image has loaded.
 */
function movePicture() {
  const { interpreter, params } = this;
  this.picture ??= interpreter.createPicture(params.graphic, params);
  if (this.picture) {
    interpreter.moveObject(this.picture, params.target, params);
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

const createButton = (text, y, action) => ({
  type: "ui.Text",
  text,
  frame: [500, y],
  sizeToFit: true,
  target: "counter",
  action,
});

/** Text control that always shows the current value of the number variable. */
const valueText = {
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
    createButton("Tambah", 200, { name: "add", params: 5 }),
    valueText,
    createButton("Kembali", 400, { name: "goBack" }),
  ],
};

/** A red triangle in a corner of the screen, drawn with WebGL above everything else. */
class CornerTriangle extends gs.GraphicObject {
  gl = globalThis.$gl;

  constructor() {
    super();
    // Set `z` here. A class field `z` would replace the engine's accessor, and the triangle would stay beneath the
    // scene.
    this.z = 1e6;
    this.createGpuObjects();
    // A phone may delete all GPU objects while another app is open. Create them again afterwards.
    this.gl.canvas.addEventListener("webglcontextrestored", () => this.createGpuObjects());
  }

  createGpuObjects() {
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

/** Shows a message in the current scene, even if the scene is a menu, which normally shows no messages. */
globalThis.showGreeting = () => {
  const speaker = new gs.Component_CommandInterpreter();
  const event = new gs.Object_Base();
  event.commands = [{ id: "gs.ShowMessage", params: { message: "Halo!" }, indent: 0 }];
  event.addComponent(speaker);
  SceneManager.scene.addObject(event);
  speaker.start();
  return speaker;
};

/** Invisible object over the upper half of the screen. It gets all taps there, so that no other object reacts. */
const cover = Object.assign(new gs.Object_Visual(), { rIndex: 1e6 });
cover.dstRect.set(0, 0, 1280, 360);
globalThis.coverScreen = () => {
  const claimPress = ({ press }) => press.want(cover, { area: cover.dstRect });
  gs.GlobalEventManager.on("press", claimPress, null, cover);
};
globalThis.uncoverScreen = () => gs.GlobalEventManager.offByOwner("press", cover);

globalThis.openCounter = () => {
  new CornerTriangle();
  SceneManager.switchTo(new gs.Object_Layout("counterLayout"));
};
