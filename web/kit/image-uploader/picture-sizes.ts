/**
 * Maximum width and height of uploaded pictures in pixels. Larger ones are scaled down. The phone app limits the pictures that it returns
 * in `shell/web-requests/picture-files.ts`.
 */
export const longestSides = {
  /** Photo of a customer or an employee. */
  portrait: 1024,
  chat: 1440,
  /** Picture on which the user has drawn. */
  drawing: 1920,
  /** All other pictures, such as those of service logs. */
  usual: 1920,
}
