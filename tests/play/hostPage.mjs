// What the page of another author adds to the game: a text code, a command, and a screen with its controller.

const { gs, ui, GameManager, SceneManager } = globalThis;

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
};

/** A command of the game does the work. */
function count() {
  const params = { source: 0, sourceValue: this.params.by, target: 0, operation: 1 };
  params.targetVariable = { index: 60, scope: 1 };
  this.interpreter.commandChangeNumberVariables.call({ ...this, params });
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

gs.Component_Counter = Counter;
ui.UIManager.controllers.counter = { type: "gs.Component_Counter" };
ui.UIManager.layouts.counterLayout = {
  type: "ui.FreeLayout",
  frame: [0, 0, 1280, 720],
  controller: "counter",
  controls: [button("Tambah", 200, { name: "add", params: 5 }), button("Kembali", 400, { name: "goBack" })],
};

globalThis.openCounter = () => SceneManager.switchTo(new gs.Object_Layout("counterLayout"));
