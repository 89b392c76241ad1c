/** Whether a layout updates a control only after a change, or in every frame while the layout is visible. */
export const UpdateBehavior = { NORMAL: 0, CONTINUOUS: 1 } as const;

/** Whether a layout creates its children immediately, or when it is first visible. */
export const LayoutManagementMode = {
  NORMAL: 0,
  JUST_IN_TIME: 1,

  /** Returns `NORMAL` for all names except "just_in_time". */
  fromString(name: unknown): number {
    return name === "just_in_time" ? LayoutManagementMode.JUST_IN_TIME : LayoutManagementMode.NORMAL;
  },
} as const;

/** View states. The numbers are indexes in `ViewStates`, and styles use them as selectors. */
export const ViewState = { NORMAL: 0, HOVER: 1, SELECTED: 2, ENABLED: 3, FOCUSED: 4 } as const;

export type ViewStateNumber = (typeof ViewState)[keyof typeof ViewState];

/** Flags for the view states of a control, indexed by `ViewState`. */
export type ViewStates = [boolean, boolean, boolean, boolean, boolean];

/** Returns the states of a new control: normal and enabled. */
export const initialViewStates = (): ViewStates => [true, false, false, true, false];

/** Alignments of a child on one axis of a layout. */
export const LayoutAlignment = { START: 0, CENTER: 1, END: 2 } as const;
