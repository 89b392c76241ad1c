/** State of the live preview of an interpreter's commands. */
export class LivePreviewInfo {
  /** Timer that stops the frame loop after the time for animations. */
  timeout?: ReturnType<typeof setTimeout>;
  /** Whether the requested command has been reached. The commands then pause until a click. */
  waiting = false;
  /** Number of commands since the preview last paused to draw a frame. */
  executedCommands = 0;
}
