import type { Formula } from "../../runtime/Formula";
import { formulaValue } from "../../runtime/formulaValue";
import { Component_Handler } from "./Component_Handler";

/** Runs a control's formulas at each update, if their events fire and their conditions are true. */
export class Component_FormulaHandler extends Component_Handler {
  /** Returns the result of a formula, or any other value unchanged. A formula without a result counts as 0. */
  static fieldValue<T = unknown>(object: unknown, value: unknown): T {
    return formulaValue<T>(object, value);
  }

  /** Runs a formula for an object without checking its events and conditions. */
  static executeFormula(object: unknown, formula: Formula): unknown {
    return formula.exec(object);
  }

  override update(): void {
    for (const formula of this.object.formulas ?? []) this.executeFormula(formula);
  }

  executeFormula(formula: Formula): unknown {
    return this.checkObject(formula) ? formula.exec(this.object) : undefined;
  }

  fieldValue<T = unknown>(value: unknown): T {
    return formulaValue<T>(this.object, value);
  }
}
