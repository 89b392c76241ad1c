/*
 * Builds a window with a column of five entries and connects them to the game state. Skip and log
 * are option buttons that read and write `tempSettings`; save, load and title are plain texts that
 * run actions. Formulas enable or disable four of the entries from access flags in the data
 * fields.
 */
import { type Formula, formula } from "../../runtime/Formula";
import { SceneManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import { confirmExitToTitleAction } from "./confirmation";
import { type DataFields, getDataFields } from "./DataSources";

/**
 * Must equal the id in `Template_MessageBacklogBox`, because the log is looked up and disposed by
 * it.
 */
const BACKLOG = "backlog";

/** Menu next to a message box: skip, log, save, load and title. */
export function Template_MessageBoxMenu(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    id: "msgmenu",
    order: 85000,
    sizeToFit: true,
    controls: [
      { type: "ui.Window", frame: [0, 0, 140, 270], zIndex: 85000 },
      {
        type: "ui.StackLayout",
        frame: [0, 0, 128, 230],
        orientation: "vertical",
        order: 10,
        zIndex: 86000,
        controls: [skipEntry(), logEntry(), saveEntry(), loadEntry(), titleEntry()],
      },
    ],
  };
}

/**
 * Fetches the data fields at each run, so the entry follows the current flags and not those from
 * when the menu was built.
 */
function enabledFormula(isAllowed: (data: DataFields) => boolean): Formula {
  return formula((entry) => {
    entry.ui.enabled = isAllowed(getDataFields());
  });
}

/**
 * Shared base of the save, load and title entries. Callers spread it and add their own id,
 * formulas or actions.
 */
function textEntry(lcId: string, defaultText: string): UIDescriptor {
  return {
    type: "ui.Text",
    style: "regularUIText",
    text: { lcId, defaultText },
    sizeToFit: true,
    margin: [60, 16, 0, 0],
    // Update the entry in every frame, because story commands can enable and disable it at any time.
    updateBehavior: "continuous",
  };
}

function skipEntry(): UIDescriptor {
  return {
    type: "ui.MessageOptionButton",
    margin: [10, 5, 0, 0],
    order: 80001,
    formulas: [enabledFormula(({ settings }) => settings.allowSkip)],
    params: {
      label: { lcId: "3A58B0DB84DB0549FD09EDF6F0FF0730D8DE", defaultText: "Skip" },
      read: formula(() => getDataFields().tempSettings.skip),
      write: formula(() => {
        // Flips the stored flag and ignores the button's `ui.selected`. The diamond then gets its
        // state from `read`.
        getDataFields().tempSettings.skip = !getDataFields().tempSettings.skip;
      }),
    },
  };
}

/** Menu entry that opens or closes the message log. */
function logEntry(): UIDescriptor {
  // Asks for the control itself, so the button also shows the right state if the log was closed by
  // other means.
  const isOpen = (): boolean => Boolean(SceneManager.objectById(BACKLOG));
  // Both action conditions test the stored wish and not `isOpen`. After `action1` has created the
  // log, `isOpen` would be true, while this value stays the same for the whole tap, so just one of
  // the two actions applies.
  const isWanted = formula(() => getDataFields().tempSettings.logOpened === true);
  return {
    type: "ui.MessageOptionButton",
    id: "logButton",
    margin: [10, 10, 0, 0],
    formulas: [enabledFormula(({ tempSettings }) => tempSettings.backlogAccess)],
    params: {
      label: { lcId: "BF92F3296C66164227197FB3BF1E1B09E0D8", defaultText: "Log" },
      read: formula(isOpen),
      write: formula(() => {
        // Runs before the two actions. With the log closed, `isOpen()` is false, `logOpened`
        // becomes true and the log is created; the next tap stores false and disposes it.
        getDataFields().tempSettings.logOpened = !isOpen();
      }),
      action1: {
        condition: { field: isWanted, equalTo: true },
        name: "createControl",
        params: { descriptor: "ui.MessageBacklogBox" },
      },
      action2: { condition: { field: isWanted, equalTo: false }, name: "disposeControl", params: BACKLOG },
    },
  };
}

/**
 * The save game is prepared with its snapshot before the save menu replaces the current layout, so
 * the two actions must keep this order.
 */
function saveEntry(): UIDescriptor {
  return {
    ...textEntry("5316D6C90CB9924AE64A39889235D22D5FEE", "Save"),
    id: "saveButton",
    formulas: [enabledFormula(({ tempSettings }) => tempSettings.saveMenuAccess)],
    actions: [
      { name: "prepareSaveGame", params: { snapshot: true } },
      { name: "switchLayout", params: { name: "saveMenuLayout", savePrevious: true } },
    ],
  };
}

function loadEntry(): UIDescriptor {
  return {
    ...textEntry("9622E9805409534DB8381610238C95564F30", "Load"),
    formulas: [enabledFormula(({ tempSettings }) => tempSettings.loadMenuAccess)],
    action: { name: "switchLayout", params: { name: "loadMenuLayout", savePrevious: true } },
  };
}

/**
 * Has no enabling formula, so unlike the other entries it depends on no access flag.
 */
function titleEntry(): UIDescriptor {
  return {
    ...textEntry("D2632CD54402D8462F597DD75E51050ED0C3", "Title"),
    action: confirmExitToTitleAction(),
  };
}
