/**
 * Gives the web view's origin the phone's installed files. A frame there takes its worker's lines to the worker here that
 * reads the files, so that neither the app nor the phone's page is busy with them. Resolves when pages can be opened.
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
    }))
}
