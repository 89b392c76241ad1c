import { afterEach, beforeEach, expect, vi } from "vitest";

// An unexpected console error fails the test, which tells it. One that is expected is looked at and taken away:
//   expect(console.error).toHaveBeenCalledWith(…); vi.mocked(console.error).mockClear();
beforeEach(() => {
  vi.spyOn(console, "error").mockImplementation(() => {});
});

afterEach(() => {
  const errors = vi.isMockFunction(console.error) ? vi.mocked(console.error).mock.calls : [];
  vi.restoreAllMocks();
  expect(errors, "unexpected console errors").toEqual([]);
});
