/** Returns the resource path of a picture. Custom bitmaps ("$…") and data URLs are in no folder. */
export function picturePath(name: string, folder?: string | null): string {
  const isFullPath = name.startsWith("data:") || name.startsWith("$");
  return isFullPath ? name : `${folder || "Graphics/Pictures"}/${name}`;
}
