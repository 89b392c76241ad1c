/** Adds `Object.hasOwn` and `at`, which browsers on iOS 15.0 to 15.3 do not have. */
export function addPolyfills(): void {
  Object.hasOwn ??= (object: object, name: PropertyKey) =>
    Reflect.getOwnPropertyDescriptor(object, name) !== undefined;
  for (const { prototype } of [Array, String]) {
    (prototype as unknown[]).at ??= function (this: unknown[], index: number) {
      return this[index < 0 ? this.length + index : index];
    };
  }
}
