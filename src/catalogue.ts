/*
 * Collects the classes and tables of the program under fixed names and puts them into the
 * namespaces `gs`, `vn` and `ui`. Four tables hold the entries, `registerClasses` hands them over,
 * and the module declaration gives the namespaces matching types. The key of an entry is the name
 * that saved data contains, so it has to stay when a class is renamed: keep the old key first and
 * add the new one after it, as with `Animator` and `Component_Animator`. The tables read the
 * classes while this module loads, so an imported module must not import this one in turn.
 */
import { Component_Animation } from "./animation/Component_Animation";
import { animationClasses } from "./animation/Component_AnimationKinds";
import { Component_Animator } from "./animation/Component_Animator";
import { FieldAnimationMethod } from "./animation/Component_FieldAnimation";
import { Component_IntervalTimer } from "./animation/Component_IntervalTimer";
import { AnimationLoopType } from "./animation/Component_PathAnimation";
import { Component_Timer } from "./animation/Component_Timer";
import { Component } from "./components/Component";
import { Component_Container } from "./components/Component_Container";
import { Component_DomainContainer } from "./components/Component_DomainContainer";
import { Component_EventEmitter } from "./components/Component_EventEmitter";
import { Component_ImageMap } from "./components/Component_ImageMap";
import { Component_Quad } from "./components/Component_Quad";
import { Component_Sprite } from "./components/Component_Sprite";
import { Component_TilingPlane } from "./components/Component_TilingPlane";
import { Component_TilingSprite } from "./components/Component_TilingSprite";
import { Component_Viewport } from "./components/Component_Viewport";
import { Component_Visual } from "./components/Component_Visual";
import { Audio } from "./engine/audio/Audio";
import { AudioBuffer } from "./engine/audio/AudioBuffer";
import { AudioBufferReference } from "./engine/audio/AudioBufferReference";
import { AudioBufferStream } from "./engine/audio/AudioBufferStream";
import { Bitmap } from "./engine/graphics/Bitmap";
import { BlurEffect } from "./engine/graphics/BlurEffect";
import { CircularDistortionEffect } from "./engine/graphics/CircularDistortionEffect";
import { EffectCollection } from "./engine/graphics/EffectCollection";
import { Font } from "./engine/graphics/Font";
import { Frame } from "./engine/graphics/Frame";
import { GraphicEffect } from "./engine/graphics/GraphicEffect";
import { Live2DModel } from "./engine/graphics/Live2DModel";
import { Live2DObject } from "./engine/graphics/Live2DObject";
import { AutotileExpander } from "./engine/graphics/legacy/AutotileExpander";
import { Graphics_Canvas } from "./engine/graphics/legacy/Graphics_Canvas";
import { Plane } from "./engine/graphics/legacy/Plane";
import { Tilemap } from "./engine/graphics/legacy/Tilemap";
import { TilesetConfiguration } from "./engine/graphics/legacy/TilesetConfiguration";
import { Window } from "./engine/graphics/legacy/Window";
import { Mask } from "./engine/graphics/Mask";
import { MotionBlur } from "./engine/graphics/MotionBlur";
import { PixelateEffect } from "./engine/graphics/PixelateEffect";
import { Quad } from "./engine/graphics/Quad";
import { Sprite } from "./engine/graphics/Sprite";
import { ThreePartImage } from "./engine/graphics/ThreePartImage";
import { TilingPlane } from "./engine/graphics/TilingPlane";
import { TilingSprite } from "./engine/graphics/TilingSprite";
import { Video } from "./engine/graphics/Video";
import { Viewport } from "./engine/graphics/Viewport";
import { WobbleEffect } from "./engine/graphics/WobbleEffect";
import { Color } from "./engine/platform/Color";
import { Easing } from "./engine/platform/Easing";
import { AnimationTypes } from "./engine/platform/enumerations";
import { Point } from "./engine/platform/Point";
import { Rect } from "./engine/platform/Rect";
import { Tone } from "./engine/platform/Tone";
import { Component_CallSceneInterpreter } from "./interpreter/Component_CallSceneInterpreter";
import { Component_CommandInterpreter } from "./interpreter/Component_CommandInterpreter";
import { Component_CommonEventBehavior } from "./interpreter/Component_CommonEventBehavior";
import { DataOptimizer } from "./interpreter/DataOptimizer";
import { LivePreviewInfo } from "./interpreter/LivePreviewInfo";
import { register, registerUnsaved } from "./namespaces";
import { Object_Animation } from "./objects/Object_Animation";
import { Object_Background } from "./objects/Object_Background";
import { Object_Base } from "./objects/Object_Base";
import { Object_Character } from "./objects/Object_Character";
import { Object_CommonEvent } from "./objects/Object_CommonEvent";
import { Object_Container } from "./objects/Object_Container";
import { Object_DomainContainer } from "./objects/Object_DomainContainer";
import { Object_Hotspot } from "./objects/Object_Hotspot";
import { Object_ImageMap } from "./objects/Object_ImageMap";
import { Object_ImageMapHotspot } from "./objects/Object_ImageMapHotspot";
import { Object_IntervalTimer } from "./objects/Object_IntervalTimer";
import { Object_Layout } from "./objects/Object_Layout";
import { Object_Live2DCharacter } from "./objects/Object_Live2DCharacter";
import { Object_MessageArea } from "./objects/Object_MessageArea";
import { Object_Picture } from "./objects/Object_Picture";
import { Object_Scene } from "./objects/Object_Scene";
import { Object_Text } from "./objects/Object_Text";
import { Object_Timer } from "./objects/Object_Timer";
import { Object_Video } from "./objects/Object_Video";
import { Object_Viewport } from "./objects/Object_Viewport";
import { Object_Visual } from "./objects/Object_Visual";
import { AudioManager } from "./runtime/AudioManager";
import { Formula } from "./runtime/Formula";
import { GameTemp } from "./runtime/GameTemp";
import { InterpreterContext } from "./runtime/InterpreterContext";
import { ResourceLoader } from "./runtime/ResourceLoader";
import { ResourceManager } from "./runtime/ResourceManager";
import { ResourceManagerContext } from "./runtime/ResourceManagerContext";
import { VariableStore } from "./runtime/VariableStore";
import { Component_CharacterBehavior } from "./scenes/Component_CharacterBehavior";
import { Component_GameSceneBehavior } from "./scenes/Component_GameSceneBehavior";
import { Component_LayoutSceneBehavior } from "./scenes/Component_LayoutSceneBehavior";
import { Component_Live2D } from "./scenes/Component_Live2D";
import { Component_SceneBehavior } from "./scenes/Component_SceneBehavior";
import { Component_WebStartBehavior } from "./scenes/Component_WebStartBehavior";
import { Component_MessageBehavior, MessageMode } from "./text/Component_MessageBehavior";
import { Component_MessageTextRenderer } from "./text/Component_MessageTextRenderer";
import { Component_TextRenderer } from "./text/Component_TextRenderer";
import { RendererTextLine } from "./text/RendererTextLine";
import { RendererToken } from "./text/RendererToken";
import { Component_ActionHandler } from "./ui/behaviours/Component_ActionHandler";
import { Component_AnimationExecutor } from "./ui/behaviours/Component_AnimationExecutor";
import { Component_AnimationHandler } from "./ui/behaviours/Component_AnimationHandler";
import { Component_BindingHandler } from "./ui/behaviours/Component_BindingHandler";
import { Component_DataGridBehavior } from "./ui/behaviours/Component_DataGridBehavior";
import { Component_Draggable } from "./ui/behaviours/Component_Draggable";
import { Component_FormulaHandler } from "./ui/behaviours/Component_FormulaHandler";
import { Component_Frame } from "./ui/behaviours/Component_Frame";
import { Component_FreeLayoutBehavior } from "./ui/behaviours/Component_FreeLayoutBehavior";
import { Component_GridLayoutBehavior } from "./ui/behaviours/Component_GridLayoutBehavior";
import { Component_Handler } from "./ui/behaviours/Component_Handler";
import { Component_HotspotBehavior, HotspotShape } from "./ui/behaviours/Component_HotspotBehavior";
import { Component_InputHandler } from "./ui/behaviours/Component_InputHandler";
import { Component_LayoutBehavior } from "./ui/behaviours/Component_LayoutBehavior";
import { Component_NumberInput } from "./ui/behaviours/Component_NumberInput";
import { Component_PanelBehavior } from "./ui/behaviours/Component_PanelBehavior";
import { Component_SpreadLayoutBehavior } from "./ui/behaviours/Component_SpreadLayoutBehavior";
import { Component_StackLayoutBehavior } from "./ui/behaviours/Component_StackLayoutBehavior";
import { Component_TextBehavior } from "./ui/behaviours/Component_TextBehavior";
import { Component_TextInput } from "./ui/behaviours/Component_TextInput";
import { Component_ThreePartImage } from "./ui/behaviours/Component_ThreePartImage";
import { Component_UIBehavior } from "./ui/behaviours/Component_UIBehavior";
import { UIConstants } from "./ui/definitions/Constants";
import { Helper } from "./ui/definitions/textInputPages";
import { MessageSettings } from "./ui/framework/MessageSettings";
import { Object_DataGrid } from "./ui/framework/Object_DataGrid";
import { Object_Frame } from "./ui/framework/Object_Frame";
import { Object_FreeLayout } from "./ui/framework/Object_FreeLayout";
import { Object_GridLayout } from "./ui/framework/Object_GridLayout";
import { Object_Hotspot as Control_Hotspot } from "./ui/framework/Object_Hotspot";
import { Object_Image } from "./ui/framework/Object_Image";
import { Object_ImageMap as Control_ImageMap } from "./ui/framework/Object_ImageMap";
import { Object_Message } from "./ui/framework/Object_Message";
import { Object_Panel } from "./ui/framework/Object_Panel";
import { Object_SpreadLayout } from "./ui/framework/Object_SpreadLayout";
import { Object_StackLayout } from "./ui/framework/Object_StackLayout";
import { Object_Text as Control_Text } from "./ui/framework/Object_Text";
import { Object_ThreePartImage } from "./ui/framework/Object_ThreePartImage";
import { Object_UIElement } from "./ui/framework/Object_UIElement";
import { Object_Video as Control_Video } from "./ui/framework/Object_Video";
import { Style } from "./ui/framework/Style";
import { UIElementPoint } from "./ui/framework/UIElementPoint";
import { UIElementRectangle } from "./ui/framework/UIElementRectangle";
import { LayoutManagementMode, UpdateBehavior } from "./ui/values/enumerations";
import { Space } from "./ui/values/Space";

// Classes and tables that saved games, layouts and documents refer to by name, grouped by topic. If a class has two
// names here, new saved games use the second name.

const gsClasses = {
  // platform, runtime
  Color,
  Easing,
  GameTemp,
  Point,
  Rect,
  Tone,
  VariableStore,
  // graphics
  Bitmap,
  BlurEffect,
  CircularDistortionEffect,
  EffectCollection,
  Font,
  Frame,
  GraphicEffect,
  Live2DModel,
  Live2DObject,
  Mask,
  MotionBlur,
  PixelateEffect,
  Quad,
  Sprite,
  ThreePartImage,
  TilingPlane,
  TilingSprite,
  Video,
  Viewport,
  WobbleEffect,
  AutotileExpander,
  Plane,
  Tilemap,
  TilesetConfiguration,
  Window,
  // audio
  Audio,
  AudioBuffer,
  AudioBufferReference,
  AudioBufferStream,
  // components
  Component_ImageMap,
  Component_Quad,
  Component_Sprite,
  Component_TilingPlane,
  Component_TilingSprite,
  Component_Viewport,
  Component_Visual,
  Component,
  Component_Container,
  Component_DomainContainer,
  EventEmitter: Component_EventEmitter,
  Component_EventEmitter,
  // objects
  Object_Animation,
  Object_CommonEvent,
  Object_Container,
  Object_DomainContainer,
  Object_Hotspot,
  Object_ImageMap,
  Object_ImageMapHotspot,
  Object_IntervalTimer,
  Object_Layout,
  Object_MessageArea,
  Object_Picture,
  Object_Text,
  Object_Timer,
  Object_Video,
  Object_Viewport,
  Object_Visual,
  Object_Base,
  // animation
  AnimationLoopType,
  AnimationTypes,
  FieldAnimationMethod,
  ...animationClasses,
  Component_IntervalTimer,
  Component_Timer,
  Component_Animation,
  Animator: Component_Animator,
  Component_Animator,
  // text
  Component_MessageTextRenderer,
  Component_TextRenderer,
  RendererTextLine,
  RendererToken,
  // interpreter
  Component_CommandInterpreter,
  Component_CommonEventBehavior,
  InterpreterContext,
  // scenes
  Component_LayoutSceneBehavior,
  Component_Live2D,
  Component_SceneBehavior,
  Component_WebStartBehavior,
  // ui
  Component_Frame,
  Component_FreeLayoutBehavior,
  Component_GridLayoutBehavior,
  Component_HotspotBehavior,
  Component_InputHandler,
  Component_LayoutBehavior,
  Component_NumberInput,
  Component_PanelBehavior,
  Component_SpreadLayoutBehavior,
  Component_StackLayoutBehavior,
  Component_TextBehavior,
  Component_TextInput,
  Component_ThreePartImage,
  HotspotShape,
};

/**
 * Entries that are reached through `gs` like the ones above but are handed to `registerUnsaved`
 * instead of `register`. An entry whose objects have to be part of a saved game belongs in
 * `gsClasses`. Both tables fill the same namespace, so a key may stand in just one of them; at
 * present they share none. `UIConstants` and `DesktopUIConstants` are two names for one and the
 * same value, so a change made through one name is visible through the other.
 */
const gsUnsaved = {
  AudioManager,
  DataOptimizer,
  Graphics_Canvas,
  LivePreviewInfo,
  ResourceLoader,
  ResourceManager,
  ResourceManagerContext,
  UIConstants,
  DesktopUIConstants: UIConstants,
};

/**
 * Entries of the namespace `vn`. `Component_Live2D` stands in `gsClasses` too, and both names lead
 * to the same class, so an `instanceof` test gives the same answer whichever name was used to
 * create the object. Keep both entries, because data may contain either name. Like the other
 * tables, this one mixes classes with values such as `MessageMode`, so code that goes through a
 * namespace has to check that an entry is a function before it calls `new`, as the test of the
 * catalogue does.
 */
const vnClasses = {
  // objects
  Object_Background,
  Object_Character,
  Object_Live2DCharacter,
  Object_Scene,
  // text
  Component_MessageBehavior,
  MessageMode,
  // interpreter
  Component_CallSceneInterpreter,
  // scenes
  Component_CharacterBehavior,
  Component_GameSceneBehavior,
  Component_Live2D,
};

/**
 * Entries of the namespace `ui`. Four keys also exist in `gsClasses` but mean other classes here:
 * `Object_Hotspot`, `Object_ImageMap`, `Object_Text` and `Object_Video` come from the
 * `ui/framework` folder. Their imports are called `Control_...` because two imports in one module
 * cannot have the same name. The key must remain the plain name, since that is what data refers
 * to. Shortening `Object_Text: Control_Text` to `Object_Text` would still compile here, but would
 * put the class from `objects` into `ui`. `Draggable` stands before `Component_Draggable`, so that
 * new saved games use the longer name.
 */
const uiClasses = {
  // values, framework
  Formula,
  LayoutManagementMode,
  Space,
  UpdateBehavior,
  MessageSettings,
  Object_DataGrid,
  Object_Frame,
  Object_FreeLayout,
  Object_GridLayout,
  Object_Image,
  Object_Message,
  Object_Panel,
  Object_SpreadLayout,
  Object_StackLayout,
  Object_ThreePartImage,
  Object_UIElement,
  Style,
  UIElementPoint,
  UIElementRectangle,
  Object_Hotspot: Control_Hotspot,
  Object_ImageMap: Control_ImageMap,
  Object_Text: Control_Text,
  Object_Video: Control_Video,
  // behaviours
  Draggable: Component_Draggable,
  Component_ActionHandler,
  Component_AnimationExecutor,
  Component_AnimationHandler,
  Component_BindingHandler,
  Component_DataGridBehavior,
  Component_Draggable,
  Component_FormulaHandler,
  Component_Handler,
  Component_UIBehavior,
  // functions for host pages
  Helper,
};

/**
 * Adds the three namespaces to the `Namespaces` interface of the other module. The types are
 * derived from the tables, so a new entry is known to the compiler everywhere without a second
 * declaration. This block has no effect at run time: an expression such as `new
 * gs.Object_Picture()` compiles even if `registerClasses` has not run yet, and then fails when it
 * is executed. The path has to lead to the same module from which `register` is imported, or the
 * types would be attached elsewhere.
 */
declare module "./namespaces" {
  interface Namespaces {
    /**
     * Two tables are registered under `gs`, so its type has to combine both; with `gsClasses`
     * alone, `gs.AudioManager` would not compile. If a key stood in both tables, the compiler
     * would report nothing here but give the entry a mix of both types.
     */
    gs: typeof gsClasses & typeof gsUnsaved;
    vn: typeof vnClasses;
    /**
     * `ui.Object_Text` and `gs.Object_Text` thus have different types, and an object of one cannot
     * be assumed to have the members of the other.
     */
    ui: typeof uiClasses;
  }
}

/** Fills the namespaces `gs`, `vn` and `ui`. Call it before you create objects by class name. */
export function registerClasses(): void {
  // The names given here must match the keys of `Namespaces` above, because the types promise
  // these entries under exactly these names. The order matters for a class with entries in two
  // tables: `Component_Live2D` is registered in `gs` first and in `vn` second. A further table
  // needs three changes: the table itself, its type in the declaration above and a call here.
  register("gs", gsClasses);
  // Goes into the same namespace as the call before, so that callers find saved and unsaved
  // classes in one place.
  registerUnsaved("gs", gsUnsaved);
  register("vn", vnClasses);
  // A class that is added to a table for saving should have a constructor that works without
  // arguments and sets finite numbers. The test of the catalogue creates the classes that
  // `canBeSaved` accepts in this way, apart from a short list of exceptions, and expects their
  // plain fields to come back from a save.
  register("ui", uiClasses);
}
