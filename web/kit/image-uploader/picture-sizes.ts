/**
 * Maximum width and height of uploaded pictures in pixels. Larger pictures are scaled down. For pictures from the phone app,
 * `shell/web-requests/picture-files.ts` has another limit.
 */
export const longestSides = {
  portrait: 1024,
  chat: 1440,
  drawing: 1920,
  /** All other pictures, except for those of service logs, which keep their size. */
  usual: 1920,
}
