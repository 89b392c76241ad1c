/*
 * Checks how containers hide, sort, update and drop their objects, working through real container
 * objects instead of isolated components. Sorting and removal happen inside `update`, so a test
 * has to call it between a change and the check of its result.
 */
import { describe, expect, it } from "vitest";
import { ContainerDisposeBehavior } from "../engine/platform/enumerations";
import { Object_Base } from "../objects/Object_Base";
import { Object_Container } from "../objects/Object_Container";
import { Object_DomainContainer } from "../objects/Object_DomainContainer";

class Thing extends Object_Base {
  visible = true;
}

describe("Component_Container", () => {
  it("keeps objects hidden that were hidden before their scene", () => {
    const container = new Object_Container();
    const [shown, hidden] = [new Thing(), new Thing()];
    hidden.visible = false;
    container.addObject(shown);
    container.addObject(hidden);
    container.behavior.setVisible(false);
    expect([shown.visible, hidden.visible]).toEqual([false, false]);
    // `hidden` was already invisible when the container was hidden, so `hiddenWithScene` does not
    // contain it and this call leaves it alone.
    container.behavior.setVisible(true);
    expect([shown.visible, hidden.visible]).toEqual([true, false]);
  });

  it.each([
    ["moves the others up", ContainerDisposeBehavior.REMOVE, 2],
    ["keeps the indexes of the others", ContainerDisposeBehavior.NULL, 3],
  ])("removes a disposed object and %s", (_what, behavior, length) => {
    const container = new Object_Container(behavior);
    const things = [new Thing(), new Thing(), new Thing()];
    for (const thing of things) container.addObject(thing);
    things[1].dispose();
    // The loop finds the disposed object at index 1. `REMOVE` splices it out, leaving two entries;
    // `NULL` leaves a gap, so the length stays 3.
    container.update();
    expect(container.subObjects).toHaveLength(length);
    expect(container.subObjects.at(-1)).toBe(things[2]);
  });

  it("updates its objects from the highest to the lowest order, also after a change", () => {
    const container = new Object_Container();
    const updated: string[] = [];
    const [first, second, third] = ["first", "second", "third"].map((name) =>
      Object.assign(new Thing(), { update: () => updated.push(name) }),
    );
    const updateAll = (): string[] => {
      container.update();
      // Empties the log while returning it, so each expectation sees the names from one update
      // only.
      return updated.splice(0);
    };
    container.addObject(first);
    container.addObject(second);
    // Sorting runs only while `needsSort` is set, so this fails if a later change of `order` does
    // not reach that flag.
    second.order = 1;
    expect(updateAll()).toEqual(["second", "first"]);
    first.order = 2;
    expect(updateAll()).toEqual(["first", "second"]);
    third.order = 3;
    container.addObject(third);
    expect(updateAll()).toEqual(["third", "first", "second"]);
  });

  it("updates and disposes the objects of all domains, not only of the current one", () => {
    const container = new Object_DomainContainer();
    const [first, second, third] = [new Thing(), new Thing(), new Thing()];
    container.setObject(first, 0);
    container.setObject(second, 1);
    container.behavior.changeDomain("other");
    container.setObject(third, 0);
    first.dispose();
    container.update();
    // `first` belongs to a domain that is no longer current. Its slot becomes null instead of
    // closing up, so `second` keeps number 1.
    expect(Object.values(container.subObjectsByDomain)).toEqual([[null, second], [third]]);
    container.dispose();
    expect([second.disposed, third.disposed]).toEqual([true, true]);
  });
});
