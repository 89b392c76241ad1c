import { initialViewStates, type ViewStates } from "../values/enumerations";

/** One item of a list, and the view states of whichever control shows it. */
interface DataWrapper {
  data: unknown;
  viewData: ViewStates;
}

/** The list behind a data grid. States are kept only for items that have been shown. */
export class DataSource {
  source: unknown[] = [];
  /** As it was when the list was set. */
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
