import { describe, expect, it } from "vitest";
import { ContainerDisposeBehavior } from "../engine/platform/enumerations";
import { Object_Base } from "../objects/Object_Base";
import { Object_Container } from "../objects/Object_Container";
import { Object_DomainContainer } from "../objects/Object_DomainContainer";

class Thing extends Object_Base {
  visible = true;
}

describe("Component_Container", () => {
  it("leaves hidden what was hidden before its scene went away", () => {
    const container = new Object_Container();
    const [shown, hidden] = [new Thing(), new Thing()];
    hidden.visible = false;
    container.addObject(shown);
    container.addObject(hidden);
    container.behavior.setVisible(false);
    expect([shown.visible, hidden.visible]).toEqual([false, false]);
    container.behavior.setVisible(true);
    expect([shown.visible, hidden.visible]).toEqual([true, false]);
  });

  it.each([
    ["closes the gap", ContainerDisposeBehavior.REMOVE, 2],
    ["keeps the numbers of the others", ContainerDisposeBehavior.NULL, 3],
  ])("drops a disposed object and %s", (_what, behavior, length) => {
    const container = new Object_Container(behavior);
    const things = [new Thing(), new Thing(), new Thing()];
    for (const thing of things) container.addObject(thing);
    things[1].dispose();
    container.update();
    expect(container.subObjects).toHaveLength(length);
    expect(container.subObjects.at(-1)).toBe(things[2]);
  });

  it("updates and disposes the objects of all domains, not only of the current one", () => {
    const container = new Object_DomainContainer();
    const [here, there] = [new Thing(), new Thing()];
    container.setObject(here, 0);
    container.behavior.changeDomain("other");
    container.setObject(there, 0);
    here.dispose();
    container.update();
    expect(Object.values(container.subObjectsByDomain)).toEqual([[null], [there]]);
    container.dispose();
    expect(there.disposed).toBe(true);
  });
});
