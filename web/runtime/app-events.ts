export interface ShowOptions {
  /** Query parameters of the code or link that opened the app. */
  query: Record<string, string>
  scene?: number
}

type Handler<Input> = (input: Input) => void

const shown = new Set<Handler<ShowOptions>>()
const hidden = new Set<Handler<void>>()
const resized = new Set<Handler<{ width: number; height: number }>>()

function addListener<Input>(handlers: Set<Handler<Input>>, handler: Handler<Input>) {
  handlers.add(handler)
  return () => handlers.delete(handler)
}

/** Calls a function when the app starts and whenever it returns to the foreground. */
export const onAppShow = (handler: Handler<ShowOptions>) => addListener(shown, handler)
export const onAppHide = (handler: Handler<void>) => addListener(hidden, handler)
export const onAppResize = (handler: Handler<{ width: number; height: number }>) => addListener(resized, handler)

/**
 * Returns the query parameters in the hash of the current address. The parameter `scene` is also returned as a number, if it is one: for
 * "#/page?id=3&scene=7", returns `{ query: { id: '3', scene: '7' }, scene: 7 }`.
 */
export function readShowOptions(): ShowOptions {
  const query = Object.fromEntries(new URLSearchParams(location.hash.split('?').pop()))
  return { query, scene: Number(query.scene) || undefined }
}

/** Starts to call the listeners of `onAppShow`, `onAppHide` and `onAppResize`. Calls those of `onAppShow` at once, with `opened`. */
export function watchApp(opened: ShowOptions) {
  const show = (options = readShowOptions()) => shown.forEach(handler => handler(options))
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'visible') show()
    else hidden.forEach(handler => handler())
  })
  window.addEventListener('resize', () => {
    const size = { width: window.innerWidth, height: window.innerHeight }
    resized.forEach(handler => handler(size))
  })
  show(opened)
}
