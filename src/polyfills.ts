/** Gives iPhones with iOS 15.0 to 15.3 the two operations of the language that they lack and the game uses. */
export function addPolyfills(): void {
  Object.hasOwn ??= (object: object, name: PropertyKey) =>
    Reflect.getOwnPropertyDescriptor(object, name) !== undefined;
  for (const { prototype } of [Array, String]) {
    (prototype as unknown[]).at ??= function (this: unknown[], index: number) {
      return this[index < 0 ? this.length + index : index];
    };
  }
}
