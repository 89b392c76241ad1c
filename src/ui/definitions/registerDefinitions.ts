/*
 * Connects the tables of layout and template functions to the manager's registries. Each table
 * entry becomes a computed property, which calls its function with the shared screen size when the
 * name is first read and then keeps the resulting descriptor. The styles and the input keys are
 * created during the registration instead. The tables are constants below the functions that use
 * them, so `registerDefinitions` can only run after this module has been evaluated completely.
 */
import { defineComputed } from "../../engine/platform/records";
import type { UIDescriptor } from "../framework/descriptors";
import type { UIManager } from "../framework/UIManager";
import { createDefaultDataFields } from "./DataSources";
import { inputKeys } from "./inputKeys";
import { Layout_CGGallery } from "./Layout_CGGallery";
import { Layout_CGGalleryEntry } from "./Layout_CGGalleryEntry";
import { Layout_Game } from "./Layout_Game";
import { Layout_LanguageMenu } from "./Layout_LanguageMenu";
import { Layout_LoadMenu } from "./Layout_LoadMenu";
import { Layout_SaveMenu } from "./Layout_SaveMenu";
import { Layout_SettingsAudio } from "./Layout_SettingsAudio";
import { Layout_SettingsGeneral } from "./Layout_SettingsGeneral";
import { Layout_SettingsMenu } from "./Layout_SettingsMenu";
import { Layout_SettingsMessage } from "./Layout_SettingsMessage";
import { Layout_Title } from "./Layout_Title";
import { Layout_WebStart } from "./Layout_WebStart";
import type { ScreenSize } from "./ScreenSize";
import { builtInStyles } from "./Styles";
import { Template_BackButton } from "./Template_BackButton";
import { Template_Button } from "./Template_Button";
import { Template_ChoiceBox } from "./Template_ChoiceBox";
import { Template_ConfirmationButton } from "./Template_ConfirmationButton";
import { Template_ConfirmationDialog } from "./Template_ConfirmationDialog";
import { Template_CustomGameMessage } from "./Template_CustomGameMessage";
import { Template_DataScrollView } from "./Template_DataScrollView";
import { Template_FreeChoiceBox } from "./Template_FreeChoiceBox";
import { Template_GameMessage } from "./Template_GameMessage";
import { Template_GameMessageNVL } from "./Template_GameMessageNVL";
import { Template_InputNumberBox } from "./Template_InputNumberBox";
import { Template_InputTextBox } from "./Template_InputTextBox";
import { Template_MessageBacklog } from "./Template_MessageBacklog";
import { Template_MessageBacklogBox } from "./Template_MessageBacklogBox";
import { Template_MessageBox } from "./Template_MessageBox";
import { Template_MessageBoxMenu } from "./Template_MessageBoxMenu";
import { Template_MessageBoxNVL } from "./Template_MessageBoxNVL";
import { Template_MessageMenu } from "./Template_MessageMenu";
import { Template_MessageOptionButton } from "./Template_MessageOptionButton";
import { Template_OptionButton } from "./Template_OptionButton";
import { Template_OptionButtonSet } from "./Template_OptionButtonSet";
import { Template_SaveGameSlot } from "./Template_SaveGameSlot";
import { Template_ScrollBar } from "./Template_ScrollBar";
import { Template_SelectableWindow } from "./Template_SelectableWindow";
import { Template_SettingsMenuSlider } from "./Template_SettingsMenuSlider";
import { Template_SettingsOptionSet } from "./Template_SettingsOptionSet";
import { Template_SettingsStepSlider } from "./Template_SettingsStepSlider";
import { Template_Slider } from "./Template_Slider";
import { Template_StepSlider } from "./Template_StepSlider";
import { Template_TitledWindow } from "./Template_TitledWindow";
import { Template_VerticalScrollView } from "./Template_VerticalScrollView";
import { Template_Window } from "./Template_Window";

/** Registers the built-in styles, data fields, layouts and templates. Call it once, before `manager.setup`. */
export function registerDefinitions(manager: UIManager, screen: ScreenSize): void {
  manager.registerStyles(builtInStyles());
  // Stores the function itself without calling it, so no data fields are created at this point.
  manager.dataSources.default = createDefaultDataFields;
  // After this call the layout names exist, but no layout function has run. An error inside such a
  // function therefore appears at the first read of its name, not during the registration.
  defineLazily(manager.layouts, layouts, screen);
  // The functions receive the `screen` object at their first use, not a copy made now. A change to
  // its fields before that use is visible to them, but a later change does not run them again.
  defineLazily(manager.customTypes, templates, screen);
  // The keys come after the templates, so an entry with the same name would replace a template.
  // `inputKeys()` runs right here, unlike the template functions.
  Object.assign(manager.customTypes, inputKeys());
}

/**
 * Maps a registry name to the function that creates its descriptor. Because the values are
 * functions, the tables can list every definition without building one.
 */
type Definitions = Record<string, (screen: ScreenSize) => UIDescriptor>;

/** Creates each definition at its first use, so that the title screen appears sooner. */
function defineLazily(
  registry: Record<string, UIDescriptor>,
  definitions: Definitions,
  screen: ScreenSize,
): void {
  // This loop only reads the functions. `name` and `define` are new in each pass, so each callback
  // below keeps its own pair.
  for (const [name, define] of Object.entries(definitions)) {
    defineComputed(registry, name, () => {
      // Replaces the computed entry with the finished descriptor. For example, the first read of
      // `titleLayout` calls `Layout_Title(screen)` and stores the result, which later reads return
      // directly. The assignment must come before the `return`, because reading an entry that is
      // still computed would call this callback again without end.
      registry[name] = define(screen);
      return registry[name];
    });
  }
}

/**
 * Code finds a layout in `manager.layouts` by exactly these names. The pages `settingsGeneral`,
 * `settingsMessage` and `settingsAudio` do not end in `Layout`, although `settingsMenuLayout`
 * does.
 */
const layouts: Definitions = {
  gameLayout: Layout_Game,
  titleLayout: Layout_Title,
  webStartLayout: Layout_WebStart,
  languageMenuLayout: Layout_LanguageMenu,
  settingsMenuLayout: Layout_SettingsMenu,
  settingsGeneral: Layout_SettingsGeneral,
  settingsMessage: Layout_SettingsMessage,
  settingsAudio: Layout_SettingsAudio,
  saveMenuLayout: Layout_SaveMenu,
  loadMenuLayout: Layout_LoadMenu,
  cgGalleryLayout: Layout_CGGallery,
  cgGalleryImageLayout: Layout_CGGalleryEntry,
};

/**
 * Each key is the `type` by which a descriptor asks for the template, such as `ui.ScrollBar` in
 * `scrollView`. `Definitions` accepts any string as a key, so the compiler does not notice a
 * misspelt name here.
 */
const templates: Definitions = {
  "ui.Window": Template_Window,
  "ui.TitledWindow": Template_TitledWindow,
  "ui.SelectableWindow": Template_SelectableWindow,
  "ui.Button": Template_Button,
  "ui.BackButton": Template_BackButton,
  "ui.ConfirmationButton": Template_ConfirmationButton,
  "ui.OptionButton": Template_OptionButton,
  "ui.OptionButtonSet": Template_OptionButtonSet,
  "ui.MessageOptionButton": Template_MessageOptionButton,
  "ui.Slider": Template_Slider,
  "ui.StepSlider": Template_StepSlider,
  "ui.SettingsMenuSlider": Template_SettingsMenuSlider,
  "ui.SettingsOptionSet": Template_SettingsOptionSet,
  "ui.SettingsStepSlider": Template_SettingsStepSlider,
  "ui.ScrollBar": Template_ScrollBar,
  "ui.VerticalScrollView": Template_VerticalScrollView,
  "ui.DataScrollView": Template_DataScrollView,
  "ui.SaveGameSlot": Template_SaveGameSlot,
  "ui.ConfirmationDialog": Template_ConfirmationDialog,
  "ui.GameMessage": Template_GameMessage,
  "ui.GameMessageNVL": Template_GameMessageNVL,
  "ui.CustomGameMessage": Template_CustomGameMessage,
  "ui.MessageBox": Template_MessageBox,
  "ui.MessageBoxNVL": Template_MessageBoxNVL,
  "ui.MessageMenu": Template_MessageMenu,
  "ui.MessageBoxMenu": Template_MessageBoxMenu,
  "ui.MessageBacklogBox": Template_MessageBacklogBox,
  "ui.MessageBacklog": Template_MessageBacklog,
  "ui.ChoiceBox": Template_ChoiceBox,
  "ui.FreeChoiceBox": Template_FreeChoiceBox,
  "ui.InputNumberBox": Template_InputNumberBox,
  "ui.InputTextBox": Template_InputTextBox,
};
