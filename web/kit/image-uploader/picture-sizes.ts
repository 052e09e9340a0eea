/**
 * Maximum width and height of uploaded pictures in pixels. Larger ones are scaled down. The phone app limits the pictures that it returns
 * in `shell/web-requests/picture-files.ts`.
 */
export const longestSides = {
  portrait: 1024,
  chat: 1440,
  drawing: 1920,
  /** All other pictures, such as those of service logs. */
  usual: 1920,
}
