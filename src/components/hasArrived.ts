interface Loading {
  loaded: boolean;
  error?: unknown;
}

/** Whether a picture itself is there; one that did not come counts as loaded too, and may still come. */
export function hasArrived(picture: Loading | null | undefined): boolean {
  return picture?.loaded === true && !picture.error;
}
