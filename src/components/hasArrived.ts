interface Loading {
  loaded: boolean;
  error?: unknown;
}

/** Whether a picture has loaded without an error. `loaded` is also true after a failure. */
export function hasArrived(picture: Loading | null | undefined): boolean {
  return picture?.loaded === true && !picture.error;
}
