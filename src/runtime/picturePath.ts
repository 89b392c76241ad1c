/** Where a picture is found that an object names: custom bitmaps and "data:" addresses lie in no folder. */
export function picturePath(name: string, folder?: string | null): string {
  const isFullPath = name.startsWith("data:") || name.startsWith("$");
  return isFullPath ? name : `${folder || "Graphics/Pictures"}/${name}`;
}
