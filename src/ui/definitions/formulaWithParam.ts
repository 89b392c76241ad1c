import { type Formula, formula } from "../../runtime/Formula";
import type { Object_UIElement } from "../framework/Object_UIElement";

/** Formula of a template that works with what its maker gives among the parameters, such as another formula. */
export function formulaWithParam<Params, Given, Value = unknown>(
  choose: (params: Params) => Given,
  run: (control: Object_UIElement, given: Given, self: Formula, value: Value) => unknown,
): Formula {
  return formula<unknown, Value>(
    (control, _d, value, self) => run(control, self.data as Given, self, value),
    choose,
  );
}
