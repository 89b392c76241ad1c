/*
 * Checks the animations frame by frame through `Component_Animator`, on a plain object with fake
 * services instead of a screen. `createHost` builds the object, a test starts animations on it,
 * and `play` updates it and records one value per update. The expected lists therefore fix the
 * timing as well as the end state. The tests share `tempSettings` and `sounds`, which are reset
 * before each test. Other groups cover interruption and callbacks, the names for host pages,
 * sprite sheets, masks and skipping.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { registerClasses } from "../catalogue";
import { Component_Visual } from "../components/Component_Visual";
import type { DisplayObject } from "../components/DisplayObject";
import { EffectCollection } from "../engine/graphics/EffectCollection";
import { CallBack, isNamedHandler } from "../engine/platform/CallBack";
import { Color } from "../engine/platform/Color";
import { Easings } from "../engine/platform/Easings";
import { Point } from "../engine/platform/Point";
import { Rect } from "../engine/platform/Rect";
import { Tone } from "../engine/platform/Tone";
import { gs } from "../namespaces";
import { Object_Base } from "../objects/Object_Base";
import type { AnimationRecord } from "../runtime/records";
import { provide, type Services } from "../services";
import type { Component_Animation } from "./Component_Animation";
import { Component_Animator } from "./Component_Animator";

/**
 * The fake `GameManager` holds this very object, so a test switches skipping on by changing its
 * fields. Replacing the object would not reach the animations.
 */
const tempSettings = { skip: false, skipTime: 5 };
const sounds: string[] = [];

interface Host extends DisplayObject {
  animator: Component_Animator;
}

/** Returns an object of 200 × 100 pixels at (100, 50) on a screen of 1280 × 720. */
function createHost(): Host {
  // The animator stays on the object permanently. Running animations are added beside it, so a
  // component list of length 1 means that nothing is running.
  const animator = new Component_Animator();
  const host = Object.assign(new Object_Base(), {
    animator,
    dstRect: new Rect(100, 50, 200, 100),
    offset: new Point(),
    origin: new Point(),
    anchor: new Point(),
    zoom: new Point(1, 1),
    visible: true,
    opacity: 255,
    angle: 0,
    tone: new Tone(),
    color: new Color(255, 255, 255, 0),
    visual: { scroll: new Point(), update: () => {} },
  });
  host.addComponent(animator);
  return host as unknown as Host;
}

/**
 * Updates an object until all its animations have ended, at most `maximum` times. Returns the result of `read` after
 * each update. Like a layout, updates the object only if it requests this.
 */
function play<Value>(host: Host, read: () => Value, maximum = 100): Value[] {
  const values: Value[] = [];
  // Requests the first update on behalf of the animation. Later ones depend on the animation
  // itself.
  host.needsUpdate = true;
  // The limit is needed for endless animations. The request is cleared before each update, so an
  // animation that forgets to ask for its next frame stops the loop early and yields too few
  // values.
  while (host.components.length > 1 && values.length < maximum && host.needsUpdate) {
    host.needsUpdate = false;
    host.update();
    values.push(read());
  }
  return values;
}

beforeEach(() => {
  Object.assign(tempSettings, { skip: false, skipTime: 5 });
  // Empties the array in place, because the fake `playSound` keeps adding to the same one.
  sounds.length = 0;
  provide({
    GameManager: { tempSettings } as Services["GameManager"],
    Graphics: { viewport: { rect: new Rect(0, 0, 1280, 720) } } as Services["Graphics"],
    ResourceManager: { getBitmap: (path: string) => path } as unknown as Services["ResourceManager"],
    AudioManager: {
      playSound: ({ name }: { name: string }) => sounds.push(name),
    } as unknown as Services["AudioManager"],
  });
});

describe("animations", () => {
  // The paths begin at (0, 0) but the object at (100, 50). Since paths are relative to the
  // object's position, the straight one has to end at (200, 90).
  const [start, end] = [
    { x: 0, y: 0 },
    { x: 100, y: 40 },
  ];
  const straight = [{ pt1: start, pt2: end }];
  const curved = [{ pt1: start, cpt: { x: 100, y: 0 }, pt2: end }];
  const pair = ({ x, y }: { x: number; y: number }) => `${x} ${y}`;
  const position = ({ dstRect }: Host) => pair(dstRect);
  // Each case has a name, a function that starts the animation, one that reads the result, and the
  // values after successive updates. The first update still shows the start value, so n + 1 values
  // mean n frames. In "a move", x goes from 100 to 110 in 4 frames and passes 102.5 and 107.5,
  // which appear as 102 and 107 because positions are rounded down.
  const cases: [string, (host: Host, frames: number) => unknown, (host: Host) => unknown, unknown[]][] = [
    [
      "a fade",
      ({ animator }, frames) => animator.blendTo(155, frames),
      (host) => host.opacity,
      [255, 230, 205, 180, 155],
    ],
    [
      "a change of a property",
      ({ animator }, frames) => animator.change(155, "o.opacity", frames),
      (host) => host.opacity,
      [255, 205, 155],
    ],
    [
      "a move",
      ({ animator }, frames) => animator.moveTo(110, 30, frames),
      position,
      ["100 50", "102 45", "105 40", "107 35", "110 30"],
    ],
    [
      "a vertical move",
      ({ animator }, frames) => animator.moveTo(100, 70, frames),
      position,
      ["100 50", "100 60", "100 70"],
    ],
    [
      "a turn",
      ({ animator }, frames) => animator.rotateTo(-9, frames),
      (host) => host.angle!,
      [0, -3, -6, -9],
    ],
    [
      "a zoom",
      ({ animator }, frames) => animator.zoomTo(2, 5, frames),
      ({ zoom }) => pair(zoom),
      ["1 1", "1.5 3", "2 5"],
    ],
    [
      "a tint",
      ({ animator }, frames) => animator.tintTo(new Tone(-100, 30, 60, 90), frames),
      ({ tone }) => `${tone!.red} ${tone!.green} ${tone!.blue} ${tone!.grey}`,
      ["0 0 0 0", "-34 10 20 30", "-67 20 40 60", "-100 30 60 90"],
    ],
    [
      "a flash",
      ({ animator }, frames) => animator.flash(new Color(), frames),
      (host) => host.color!.alpha,
      [255, 191, 127, 63, 0],
    ],
    [
      "a shake",
      ({ animator }, frames) => animator.shake({ x: 4, y: 2 }, 1, frames),
      ({ offset }) => pair(offset),
      ["0 0", "1 1", "2 1", "3 1", "3 0", "3 -1", "2 -2", "1 -2", "0 -2", "-1 -1", "-2 0", "-3 1", "0 0"],
    ],
    [
      "a straight path",
      ({ animator }, frames) => animator.movePath(straight, 0, frames),
      position,
      ["100 50", "125 60", "150 70", "175 80", "200 90"],
    ],
    [
      "a curved path",
      ({ animator }, frames) => animator.movePath(curved, 0, frames),
      position,
      ["100 50", "175 60", "200 90"],
    ],
  ];

  it.each(cases)(
    "%s takes one update more than its duration, but none with a duration of 0",
    (_, start, read, expected) => {
      const host = createHost();
      // The duration follows from the list: the five values of "a fade" give 4 frames and steps of
      // 25.
      start(host, expected.length - 1);
      expect(play(host, () => read(host))).toEqual(expected);

      // A duration of 0 must reach the final value inside the starting call. No update runs here,
      // and the component must already be gone.
      const instant = createHost();
      start(instant, 0);
      expect(read(instant)).toBe(expected.at(-1));
      expect(instant.components).toEqual([instant.animator]);
    },
  );

  it("movements and rotations by speed last for their duration, or forever with a duration of 0", () => {
    const host = createHost();
    host.animator.rotate(1, 2.5, 3);
    // Direction 1 is negative, so the rotation covers -2.5 × 3 = -7.5 degrees. The final angle is
    // rounded, and `Math.round(-7.5)` is -7.
    expect(play(host, () => host.angle)).toEqual([0, -2.5, -5, -7]);
    const onEnd = vi.fn();
    host.animator.move(-2, 0, 2, null, onEnd);
    expect(onEnd).not.toHaveBeenCalled();
    expect(play(host, () => host.dstRect.x)).toEqual([100, 98, 96]);
    expect(onEnd).toHaveBeenCalledOnce();
    host.animator.move(3, 0, 0);
    // The previous move ended at 96. An endless move already advances in its first update, so 200
    // updates give 96 + 200 × 3 = 696.
    expect(play(host, () => host.dstRect.x, 200).at(-1)).toBe(696);
  });

  it.each(Easings.BY_INDEX.flat())("animations with easing %i/%i end at their exact target", (...easing) => {
    const host = createHost();
    const tone = new Tone(-90, 200, 33, 7);
    host.animator.moveTo(1100, 50, 9, easing);
    // The slide changes `offset` while the move changes `dstRect`, so both run together without
    // replacing each other.
    host.animator.moveIn(0, 0, 0, 9, easing);
    host.animator.zoomTo(2, 3, 9, easing);
    host.animator.tintTo(tone, 9, easing);
    play(host, () => 0);
    const { dstRect, offset, zoom } = host;
    expect([dstRect.x, offset.x, zoom.x, zoom.y, host.tone]).toEqual([1100, 0, 2, 3, tone]);
  });

  it("scrolling an object whose visual cannot scroll does nothing", () => {
    const host = createHost();
    host.visual = undefined;
    host.animator.scrollTo(10, 10, 2);
    // The easing runs for its full 2 frames, because the substitute scroll point starts at 0 and
    // differs from the target. What it writes is lost, and the object's own position must not be
    // touched instead.
    expect(play(host, () => host.dstRect.x)).toEqual([100, 100, 100]);
  });

  it("an image animation shows the list up to its last image", () => {
    const host = createHost();
    host.animator.changeImages(["a", "b", "c", "d"], 6, [10, 0]);
    // The easing is fast at first, so the second update is already past "b". The last image has to
    // hold until the 6 frames are over.
    expect(play(host, () => host.image)).toEqual(["a", "c", "d", "d", "d", "d", "d"]);
  });

  // The zoomed object measures 600 × 200. With the anchor, its left edge is 100 - 400 × 0.1 = 60
  // and its top 50 - 100 × 0.25 = 25. Including the parent at (30, 7), entering from the left
  // starts at -(60 + 600 + 30) = -690, and from the right at 1280 - 60 = 1220. Leaving to the
  // right or the bottom uses the full screen size, 1280 or 720.
  it.each([
    // side, offset when entering, offset after leaving
    [0, [-690, 0], [-690, 0]],
    [1, [0, -232], [0, -232]],
    [2, [1220, 0], [1280, 0]],
    [3, [0, 695], [0, 720]],
  ])(
    "a zoomed object enters from and leaves to a position outside the screen at side %i",
    (side, from, to) => {
      const host = Object.assign(createHost(), { zoom: new Point(3, 2), anchor: new Point(0.1, 0.25) });
      host.parent = { dstRect: new Rect(30, 7, 9, 9) } as unknown as Object_Base;
      const offset = (): number[] => [host.offset.x, host.offset.y];
      host.animator.moveIn(0, 0, side, 2);
      // Checked before any update: `moveIn` must place the object outside at once, or it would be
      // visible at its final position for a frame.
      expect(offset()).toEqual(from);
      play(host, offset);
      expect(offset()).toEqual([0, 0]);
      host.animator.moveOut(side, 2);
      play(host, offset);
      expect(offset()).toEqual(to);
      // The object is still outside after `moveOut`, so an instant entrance has to reset the
      // offset as well.
      host.animator.moveIn(0, 0, side, 0);
      expect(offset()).toEqual([0, 0]);
    },
  );

  it.each([
    [0, [-297, 7]],
    [1, [3, -143]],
  ])("an object that is still entering can leave at side %i and enter again", (side, outside) => {
    const host = createHost();
    // Acts as a second component that shifts the object by (3, 7). The slide must add its own
    // shift to this one: at side 0, -(100 + 200) + 3 = -297 horizontally and 7 vertically.
    const shake = { shift: { x: 3, y: 7 } };
    // This component is not removed, so the list stays longer than 1 and `play` stops at its limit
    // or when no update is requested.
    host.insertComponent(Object.assign(new Component_Visual(), shake), 0);
    const offset = (): number[] => [host.offset.x, host.offset.y];
    host.animator.moveIn(0, 0, side, 10);
    const [lastOffset] = play(host, offset, 5).slice(-1);
    host.animator.moveOut(side, 2);
    // Leaving has to continue from where the unfinished entrance stopped. If the foreign shift
    // were not subtracted from the start, it would count twice and the object would jump.
    expect(play(host, offset, 5)[0]).toEqual(lastOffset);
    const offsetAfterLeaving = offset();
    host.animator.moveIn(0, 0, side, 10);
    expect([offsetAfterLeaving, offset()]).toEqual([outside, outside]);
  });

  it.each(["move", "scroll"] as const)("%s with a speed of 0 lasts for its duration", (name) => {
    const host = createHost();
    host.animator[name](0, 0, 3);
    // Start and target are equal here, yet the animation must not end early as `moveTo` does for
    // an unchanged position. Callers may use it as a delay.
    expect(play(host, () => host.dstRect.x)).toEqual([100, 100, 100, 100]);
  });

  it("starting a fade ends a running one and runs its callback", () => {
    const host = createHost();
    const first = vi.fn();
    const second = vi.fn();
    host.animator.blendTo(0, 10, null, first);
    host.update();
    host.update();
    host.animator.blendTo(255, 2, null, second);
    // The interrupted fade reports its end during the call that replaces it, before the new fade
    // has run a frame.
    expect(first).toHaveBeenCalledExactlyOnceWith(host);
    expect(second).not.toHaveBeenCalled();
    play(host, () => host.opacity);
    expect(host.opacity).toBe(255);
    expect(second).toHaveBeenCalledExactlyOnceWith(host);
  });

  it.each<[string, (host: Host) => unknown]>([
    ["another animation of its kind starts", ({ animator }) => animator.maskTo({}, 5)],
    ["its object is disposed", (host) => host.dispose()],
  ])("an animation's callback runs once when %s", (_, interrupt) => {
    const host = createHost();
    const onEnd = vi.fn();
    // Empty settings leave the mask without an image, which must not prevent the animation from
    // running or ending.
    host.animator.maskOut({}, 5, null, onEnd);
    host.update();
    interrupt(host);
    play(host, () => 0);
    // The check comes after `play`, so a second call from a later update would be noticed too.
    expect(onEnd).toHaveBeenCalledExactlyOnceWith(host);
  });

  it("an animation of a disposed object runs its callback at once", () => {
    const host = createHost();
    const onEnd = vi.fn();
    host.dispose();
    host.animator.show(30, null, onEnd);
    host.animator.moveIn(0, 0, 0, 30, null, onEnd);
    // Neither animation can run on a disposed object. Without the immediate callback, code that
    // waits for the end would wait forever.
    expect(onEnd).toHaveBeenCalledTimes(2);
  });

  it("a new fade replaces one that the previous fade's callback starts, and all callbacks run", () => {
    const host = createHost();
    const [inner, outer] = [vi.fn(), vi.fn()];
    host.animator.blendTo(0, 10, null, () => host.animator.blendTo(50, 10, null, inner));
    host.update();
    host.animator.blendTo(100, 2, null, outer);
    // Starting the last fade ends the first, whose callback starts the fade to 50. That one has to
    // be ended as well, so `inner` has run once while `outer` is still waiting.
    expect([inner, outer].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
    expect(play(host, () => host.opacity).at(-1)).toBe(100);
    expect(outer).toHaveBeenCalledOnce();
  });

  it.each<[string, (host: Host) => unknown]>([
    ["another fade starts", ({ animator }) => animator.blendTo(9, 2)],
    ["the object is disposed", (host) => host.dispose()],
  ])("a sequence of fades that start each other runs its last callback when %s", (_, interrupt) => {
    const host = createHost();
    const onSequenceEnd = vi.fn();
    // Fades to 0 at even steps and to 255 at odd ones, and each callback starts the next step.
    // Ending one fade therefore brings up another, and the interruption has to work through all of
    // them to reach `onSequenceEnd`.
    const blink = (steps: number): unknown =>
      steps ? host.animator.blendTo(steps % 2 ? 255 : 0, 4, null, () => blink(steps - 1)) : onSequenceEnd();
    blink(4);
    host.update();
    interrupt(host);
    expect(onSequenceEnd).toHaveBeenCalledOnce();
  });

  it.each<[string, (host: Host) => unknown]>([
    ["another move starts", ({ animator }) => animator.moveTo(100, 50, 2)],
    ["a path starts", ({ animator }) => animator.movePath(straight, 0, 2)],
    ["the object is disposed", (host) => host.dispose()],
  ])("a movement whose callback always restarts it ends when %s", (_, interrupt) => {
    const host = createHost();
    // Alternates between x = 100 and x = 200, since 300 - 100 = 200 and 300 - 200 = 100. Unlike
    // the sequence above, this chain has no last step, so ending movements until none is left
    // would loop forever.
    const swing = () => host.animator.moveTo(300 - host.dstRect.x, 50, 4, null, swing);
    swing();
    play(host, () => 0, 12);
    expect(host.components).toHaveLength(2);
    interrupt(host);
    // The replacing move or path lasts 2 frames and so needs three updates. A longer run would
    // mean that the swing had survived.
    expect(play(host, () => 0).length).toBeLessThan(5);
  });

  it("two animations whose callbacks restart both run forever", () => {
    const host = createHost();
    // Whichever animation ends first also replaces the other, whose callback calls this function
    // again. The calls must neither recurse without end nor lose one of the two animations.
    const startBoth = () => {
      host.animator.moveTo(300 - host.dstRect.x, 50, 4, null, startBoth);
      host.animator.zoomTo(3 - host.zoom.x, 1, 4, null, startBoth);
    };
    startBoth();
    play(host, () => 0, 12);
    // The animator, one move and one zoom: restarting must not pile up components.
    expect(host.components).toHaveLength(3);
    host.dispose();
  });

  it("a rotation reaches its angle even if the callback of the previous one changes the angle", () => {
    const host = createHost();
    host.animator.rotateTo(45, 9, null, () => Object.assign(host, { angle: 180 }));
    host.animator.rotateTo(90, 2);
    // The callback sets 180 before the new distance is calculated, so that is 90 - 180 = -90. A
    // distance measured earlier, from 0, would end at 270.
    expect(play(host, () => host.angle)).toEqual([180, 135, 90]);
  });

  it("an object can slide in, shake and move at the same time, and a move and a path replace each other", () => {
    const host = createHost();
    const { animator } = host;
    animator.movePath(straight, 1, 5);
    animator.moveIn(0, 0, 2, 10);
    animator.shake({ x: 4, y: 0 }, 4, 6);
    animator.moveTo(300, 60, 4);
    const offsets = play(host, () => host.offset.x);
    // The slide starts at 1280 - 100 = 1180 and loses 118 per frame. The shake adds 0 in the first
    // three updates, since its first swing ends without moving the object, and 4 in the fourth.
    expect(offsets.slice(0, 4)).toEqual([1180, 1062, 944, 826 + 4]);
    expect([host.dstRect.x, host.dstRect.y, host.offset.x]).toEqual([300, 60, 0]);
    animator.movePath(straight, 0, 5);
    // The path starts from where the move ended: 300 + 100 = 400.
    expect(play(host, () => host.dstRect.x).at(-1)).toBe(400);
  });

  it("a path runs forward and backward until it is ended, and repeats its sounds", () => {
    const host = createHost();
    const { animator } = host;
    const effects = [
      { time: 1, sound: { name: "step" } },
      { time: 2, sound: { name: "slip" } },
      { time: 2, sound: { name: "creak" } },
    ];
    animator.movePath(straight, 2, 2, null, effects);
    // A pass of 2 frames takes three updates, and its end point appears again as the start of the
    // next pass.
    expect(play(host, () => host.dstRect.x, 9)).toEqual([100, 150, 200, 200, 150, 100, 100, 150, 200]);
    // Nine updates are three passes. Both sounds with time 2 are due in the same update and must
    // keep their order.
    expect(sounds).toEqual(["step", "slip", "creak", "step", "slip", "creak", "step", "slip", "creak"]);
    animator.movePath([], 0, 0);
    // An empty path does not halt the object at 200. The pass back that is already set up runs to
    // its end, and no further one follows.
    expect(play(host, () => host.dstRect.x)).toEqual([200, 150, 100]);
  });

  it.each<[string, (animator: Component_Animator, power: number, duration: number) => unknown]>([
    ["blur", (animator, power, duration) => animator.blurTo(power, duration)],
    ["pixelate", (animator, size, duration) => animator.pixelateTo(size, size, duration)],
  ])("%s is only enabled while its strength is above 0", (name, change) => {
    const host = createHost();
    const effect = Object.assign(host, { effects: new EffectCollection() }).effects[name as "blur"];
    // The order matters, because each pair starts from the strength that the previous one left: on
    // at once, off at once, on gradually, off gradually.
    const powers: [number, number][] = [
      [1, 0],
      [0, 0],
      [1, 2],
      [0, 2],
    ];
    const isOn = powers.map(([power, duration]) => {
      change(host.animator, power, duration);
      // An instant change leaves nothing to play, so the list is empty and the flag is read
      // directly.
      return play(host, () => effect.enabled).at(-1) ?? effect.enabled;
    });
    expect(isOn).toEqual([true, false, true, false]);
  });

  it("a path of length 0 and a shake without speed do not move the object", () => {
    const host = createHost();
    const point = { x: 5, y: 5 };
    // Both lengths and the speed are 0. Dividing them would give NaN, which would then spread to
    // the object's position.
    host.animator.movePath([{ pt1: point, cpt: point, pt2: point }], 0, 2);
    host.animator.shake({ x: 0, y: 0 }, 0, 2);
    play(host, () => host.dstRect.x);
    expect([host.dstRect.x, host.dstRect.y, host.offset.x]).toEqual([100, 50, 0]);
  });
});

describe("the public names for host pages", () => {
  const range = { x: 1, y: 1 };
  it.each<[string, (animator: Component_Animator) => unknown]>([
    ["moveAnimation", (animator) => animator.moveTo(1, 1, 5)],
    ["pathAnimation", (animator) => animator.movePath([], 0, 5)],
    ["zoomAnimation", (animator) => animator.zoomTo(1, 1, 5)],
    ["blendAnimation", (animator) => animator.blendTo(1, 5)],
    ["blurAnimation", (animator) => animator.blurTo(1, 5)],
    ["pixelateAnimation", (animator) => animator.pixelateTo(1, 1, 5)],
    ["wobbleAnimation", (animator) => animator.wobbleTo(1, 1, 5)],
    ["colorAnimation", (animator) => animator.colorTo(new Color(), 5)],
    ["imageAnimation", (animator) => animator.changeImages([], 5)],
    ["frameAnimation", (animator) => animator.playAnimation({ frameRange: { start: 0, end: 1 } } as never)],
    ["fieldAnimation", (animator) => animator.change(1, "o.opacity", 5)],
    ["shakeAnimation", (animator) => animator.shake(range, 1, 5)],
    ["tintAnimation", (animator) => animator.tintTo(new Tone(9, 0, 0, 0), 5)],
    ["rotateAnimation", (animator) => animator.rotateTo(9, 5)],
    ["maskAnimation", (animator) => animator.maskTo({}, 5)],
    ["l2dAnimation", (animator) => animator.l2dParameterTo("x", 1, 5)],
  ])("`animator.%s` is the animation that the matching method starts", (field, start) => {
    registerClasses();
    const host = createHost();
    host.effects = new EffectCollection();
    // The component is read before the method is called, so the method has to start this instance
    // and not create a new one. The cast only satisfies the compiler.
    const animation = host.animator[field as "moveAnimation"];
    expect(start(host.animator)).toBe(animation);
  });

  it("a host page can wrap the callback of an animation, which still removes the component", () => {
    const host = createHost();
    const onEnd = vi.fn();
    const fade = host.animator.blendTo(0, 2);
    const { callback } = fade;
    // The original callback is what removes the component, so a wrapper has to call it. The final
    // check shows that it really did.
    fade.callback = (...args) => onEnd(callback?.(...args));
    play(host, () => 0);
    expect([onEnd.mock.calls.length, host.components]).toEqual([1, [host.animator]]);
    expect(isNamedHandler(callback)).toBe(true);
  });

  it("callbacks run once for a host page's own animations, and for those started without an object", () => {
    registerClasses();
    class PageAnimation extends gs.Component_Animation {
      override update(): void {
        // Calls its callback in every update without any check of its own, yet `onEnd` may record
        // it only once.
        this.callback?.(this.object, this);
      }
    }
    const onEnd = vi.fn();
    const host = createHost();
    const own = Object.assign(new PageAnimation(), { callback: onEnd });
    const frames = new gs.Component_FrameAnimation().start(onEnd);
    const images = new gs.Component_ImageAnimation();
    // Uses the animator's own handler, so this component is removed at its end. The other two have
    // a plain callback and remain in the list.
    images.start(["a", "b"], 3, null, CallBack("callback", host.animator));
    for (const animation of [own, frames, images]) host.addComponent(animation);
    play(host, () => 0, 12);
    expect([host.components, host.image]).toEqual([[host.animator, own, frames], "b"]);
    host.dispose();
    expect(onEnd.mock.calls.map(([, animation]) => animation)).toEqual([own, frames]);
  });

  it("open and close change the visibility, and the enumerations are available", () => {
    registerClasses();
    const host = createHost();
    host.animator.close();
    expect(host.visible).toBe(false);
    host.animator.open();
    expect(host.visible).toBe(true);
    expect([gs.AnimationLoopType.REVERSE, gs.FieldAnimationMethod.ADD]).toEqual([2, 1]);
  });
});

describe("a frame animation", () => {
  const record = {
    index: "x",
    name: "Caret",
    graphic: { name: "caret" },
    framesX: 6,
    framesY: 2,
    repeat: false,
  };
  /** Plays a sprite sheet of 6 × 2 cells. Returns the index of the visible cell after each update. */
  const cells = (host: Host, settings: object, updates: number): number[] => {
    host.bitmap = { width: 600, height: 200 } as Host["bitmap"];
    host.animator.playAnimation({ ...record, ...settings } as AnimationRecord);
    // Converts the visible part back to a cell index, with cells of 100 × 100 pixels. For x = 200
    // and y = 100, this gives 2 + 1 × 6 = 8.
    const read = (): number => host.srcRect!.x / 100 + (host.srcRect!.y / 100) * 6;
    return play(host, read, updates);
  };

  // In the first case, 10 frames give 11 updates, split 4, 4 and 3 among the cells. In the last,
  // cells 0 and 1 appear once and then 4 and 5 alternate, so only the limit ends it.
  it.each([
    [
      "shows all cells for the same time",
      { frameRange: { start: 6, end: 8 }, duration: 10 },
      [6, 6, 6, 6, 7, 7, 7, 7, 8, 8, 8],
    ],
    ["accepts a range from high to low", { frameRange: { start: 2, end: 1 }, duration: 2 }, [1, 2, 2]],
    [
      "repeats only the cells of the repetition range",
      {
        frameRange: { start: 0, end: 1 },
        duration: 2,
        repeat: true,
        useRepetitionFrameRange: true,
        repetitionFrameRange: { start: 4, end: 5 },
      },
      [0, 1, 4, 5, 4, 5, 4],
    ],
  ])("%s", (_, settings, expected) => {
    const host = createHost();
    host.dstRect.width = 100;
    // Deliberately differs from the cell height of 100, to show that the object takes the size of
    // a cell.
    host.dstRect.height = 50;
    expect(cells(host, settings, expected.length)).toEqual(expected);
    expect([host.dstRect.width, host.dstRect.height]).toEqual([100, 100]);
  });
});

describe("masks", () => {
  const clouds = { graphic: { name: "clouds" }, vague: 45 };

  it("show and hide the object, and are removed afterwards", () => {
    const host = createHost();
    host.animator.maskIn(clouds, 3);
    expect(host.mask).toMatchObject({ type: 1, vague: 45, value: 255, source: "Graphics/Masks/clouds" });
    // The value runs past 0 by the width of the soft edge: from 255 to -45 in 3 frames, 100 per
    // frame.
    expect(play(host, () => host.mask!.value)).toEqual([255, 155, 55, -45]);
    // The mask object itself stays on the host without an image, and the next animation uses it
    // again.
    expect(host.mask?.source).toBeNull();
    host.animator.maskOut(clouds, 3);
    expect(play(host, () => host.mask!.value)).toEqual([-45, 55, 155, 255]);
  });

  it("stay on the object after maskTo", () => {
    const host = createHost();
    host.animator.maskTo({ ...clouds, value: 100 }, 2);
    // The new mask starts at 0, so the first update does not yet show the target of 100.
    expect(play(host, () => host.mask!.value)).toEqual([0, 50, 100]);
    expect(host.mask).toMatchObject({ vague: 45, source: "Graphics/Masks/clouds" });
  });
});

describe("skipping", () => {
  const skip = (host: Host): void => {
    // Iterates over a copy, because a skipped animation can end and remove itself from the list.
    // Components without `skip`, if there are some, are passed over.
    for (const component of [...host.components]) (component as Partial<Component_Animation>).skip?.();
  };

  it("restarts a long animation once, with the skip duration", () => {
    const host = createHost();
    host.animator.blendTo(155, 60);
    for (let frame = 0; frame < 30; frame++) host.update();
    tempSettings.skip = true;
    skip(host);
    const values = play(host, () => {
      skip(host);
      return host.opacity;
    });
    // The fade starts again from 255 and takes 5 frames of 20 each. Skipping again after every
    // update must not restart it, or it would never reach 155.
    expect(values).toEqual([255, 235, 215, 195, 175, 155]);
  });

  it("with a duration of 0 ends rotations at once, and other animations in the next update", () => {
    const host = createHost();
    host.animator.rotate(1, 1, 60);
    host.animator.zoomTo(3, 3, 60);
    host.update();
    Object.assign(tempSettings, { skip: true, skipTime: 0 });
    skip(host);
    // A rotation jumps inside `skip`, to 60 frames × -1 degree. The zoom only changes in the
    // update that follows.
    expect(host.angle).toBe(-60);
    host.update();
    expect(host.zoom.x).toBe(3);
    for (let x = 9; x >= 0; x--) {
      // While skipping with a duration of 0, new movements are instant, so each target is reached
      // without an update.
      host.animator.moveTo(x, 0, 60);
      expect(host.dstRect.x).toBe(x);
    }
    // Each rotation ends at once and its callback starts the next. Reaching the limit of 10 shows
    // that the chain continues from update to update instead of recursing without end in a single
    // call.
    const rotateForever = () => host.animator.rotate(0, 1, 60, null, rotateForever);
    rotateForever();
    expect(play(host, () => host.angle, 10)).toHaveLength(10);
  });
});
