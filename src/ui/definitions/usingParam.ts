import { type Formula, formula } from "../../runtime/Formula";
import type { Object_UIElement } from "../framework/Object_UIElement";

/** Formula of a template that works with another one, which its maker gives among the parameters. */
export function usingParam<Params, Value = unknown>(
  choose: (params: Params) => Formula | undefined,
  run: (control: Object_UIElement, given: Formula, self: Formula, value: Value) => unknown,
): Formula {
  return formula<unknown, Value>(
    (control, _d, value, self) => run(control, self.data as Formula, self, value),
    choose,
  );
}
