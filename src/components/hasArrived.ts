interface Loading {
  loaded: boolean;
  error?: unknown;
}

/**
 * Whether a picture has loaded without an error. Checking `loaded` is not enough: it is also true after a failure,
 * although a retry may follow.
 */
export function hasArrived(picture: Loading | null | undefined): boolean {
  return picture?.loaded === true && !picture.error;
}
