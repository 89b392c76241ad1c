import { initialViewStates, type ViewStates } from "../values/enumerations";

/** List item with its view states, such as hovered or selected. */
interface DataWrapper {
  data: unknown;
  viewData: ViewStates;
}

/** List of a data grid. Also stores the view states of the items that have been shown. */
export class DataSource {
  source: unknown[] = [];
  /** Length of the list at the time when it was set. */
  length = 0;
  private wrappers: (DataWrapper | undefined)[] = [];

  constructor(source: unknown[] = []) {
    this.set(source);
  }

  set(source: unknown[]): void {
    this.source = source;
    this.length = source.length;
    this.wrappers = [];
  }

  itemAt(index: number): DataWrapper {
    this.wrappers[index] ??= { data: this.source[index], viewData: initialViewStates() };
    return this.wrappers[index];
  }

  setItemAt(index: number, data: unknown): void {
    this.source[index] = data;
    const wrapper = this.wrappers[index];
    if (wrapper) wrapper.data = data;
  }
}
