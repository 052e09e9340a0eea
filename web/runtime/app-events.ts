export interface ShowOptions {
  /** The query the app was opened with, when it was opened by a scanned code or a link. */
  query: Record<string, string>
  scene?: number
}

type Handler<Input> = (input: Input) => void

const shown = new Set<Handler<ShowOptions>>()
const hidden = new Set<Handler<void>>()
const resized = new Set<Handler<{ width: number; height: number }>>()

function listen<Input>(handlers: Set<Handler<Input>>, handler: Handler<Input>) {
  handlers.add(handler)
  return () => handlers.delete(handler)
}

/** Called when the app starts and whenever it comes to the front again. */
export const onAppShow = (handler: Handler<ShowOptions>) => listen(shown, handler)
export const onAppHide = (handler: Handler<void>) => listen(hidden, handler)
export const onAppResize = (handler: Handler<{ width: number; height: number }>) => listen(resized, handler)

function showOptions(): ShowOptions {
  const query = Object.fromEntries(new URLSearchParams(location.hash.split('?').pop()))
  return { query, scene: Number(query.scene) || undefined }
}

/** Begins to report the app's coming and going; called once, when everyone listens. */
export function watchApp() {
  const show = () => shown.forEach(handler => handler(showOptions()))
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'visible') show()
    else hidden.forEach(handler => handler())
  })
  window.addEventListener('resize', () => {
    const size = { width: window.innerWidth, height: window.innerHeight }
    resized.forEach(handler => handler(size))
  })
  show()
}
