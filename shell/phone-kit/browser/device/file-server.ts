/**
 * Lets web views open the installed files. A hidden frame at the web views' origin connects the service worker there with
 * a worker that reads the files, so that the main thread stays free. Resolves when pages can be opened; never if the frame can't be loaded.
 */
export function serveFiles(webViewOrigin: string) {
  const reader = new Worker(new URL('./file-reader.ts', import.meta.url), { type: 'module' })
  const frame = document.createElement('iframe')
  frame.hidden = true
  frame.src = `${webViewOrigin}/files.html`
  document.body.append(frame)
  return new Promise<void>(resolve =>
    addEventListener('message', ({ source, data, ports }) => {
      if (source !== frame.contentWindow) return
      if (data === 'ready') resolve()
      if (data === 'line') reader.postMessage(data, [...ports])
    }),
  )
}
