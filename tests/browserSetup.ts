import { afterEach, beforeEach, expect, vi } from "vitest";

// An unexpected console error fails the test. A test that expects an error checks it and then clears the mock:
//   expect(console.error).toHaveBeenCalledWith(…); vi.mocked(console.error).mockClear();
beforeEach(() => {
  vi.spyOn(console, "error").mockImplementation(() => {});
});

afterEach(() => {
  const errors = vi.isMockFunction(console.error) ? vi.mocked(console.error).mock.calls : [];
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  expect(errors, "unexpected console errors").toEqual([]);
});
