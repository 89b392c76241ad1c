/** When a layout updates a control: only when something changed, or on every pass. */
export const UpdateBehavior = { NORMAL: 0, CONTINUOUS: 1 } as const;

/** When a layout makes its children: as it is built, or not before it is seen. */
export const LayoutManagementMode = {
  NORMAL: 0,
  JUST_IN_TIME: 1,

  /** Anything but "just_in_time" is the normal mode. */
  fromString(name: unknown): number {
    return name === "just_in_time" ? LayoutManagementMode.JUST_IN_TIME : LayoutManagementMode.NORMAL;
  },
} as const;

/** Positions of the view states in a control's flags; styles select by them. */
export const ViewState = { NORMAL: 0, HOVER: 1, SELECTED: 2, ENABLED: 3, FOCUSED: 4 } as const;

export type ViewStateNumber = (typeof ViewState)[keyof typeof ViewState];

/** Which of its view states a control is in, by their numbers. */
export type ViewStates = [boolean, boolean, boolean, boolean, boolean];

/** The states that a control begins with: normal and enabled. */
export const initialViewStates = (): ViewStates => [true, false, false, true, false];

/** Places along one axis of a layout. */
export const LayoutAlignment = { START: 0, CENTER: 1, END: 2 } as const;
