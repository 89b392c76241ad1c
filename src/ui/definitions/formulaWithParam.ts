import { type Formula, formula } from "../../runtime/Formula";
import type { Object_UIElement } from "../framework/Object_UIElement";

/** Returns a formula. `choose` receives all template parameters, and `run` receives the result of `choose`. */
export function formulaWithParam<Params, Param, Value = unknown>(
  choose: (params: Params) => Param,
  run: (control: Object_UIElement, param: Param, self: Formula, value: Value) => unknown,
): Formula {
  return formula<unknown, Value>(
    (control, _d, value, self) => run(control, self.data as Param, self, value),
    choose,
  );
}
