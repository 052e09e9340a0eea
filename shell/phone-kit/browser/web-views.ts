import type { Files, WebView, WebViews } from '../phone'
import type { Hardware } from './hardware'

type Message = { post?: unknown; from?: string; opened?: string; file?: string; ready?: true }

/**
 * Frames as web views. Installed pages have an origin of their own, where a worker serves the phone's files; outside
 * pages are shown as they are, and no script of the app reaches them.
 */
export function createWebViews(hardware: Hardware, files: Files) {
  const { webViewOrigin } = hardware
  const frames = new Map<HTMLIFrameElement, (message: Message) => void>()
  let visible = true

  async function serveFile(path: string, port: MessagePort) {
    port.postMessage(await files.readBytes(`_www${path}`).catch(() => undefined))
  }

  const ready = new Promise<void>(resolve => {
    const host = document.createElement('iframe')
    host.hidden = true
    host.src = `${webViewOrigin}/files.html`
    document.body.append(host)
    window.addEventListener('message', ({ source, origin, data, ports }: MessageEvent<Message>) => {
      if (origin !== webViewOrigin) return
      if (source === host.contentWindow) {
        if (data.ready) resolve()
        if (data.file) void serveFile(data.file, ports[0]!)
      }
      for (const [frame, heard] of frames) if (source === frame.contentWindow) heard(data)
    })
  })

  const tell = (frame: HTMLIFrameElement, message: object) => frame.contentWindow?.postMessage(message, webViewOrigin)
  const feel = (frame: HTMLIFrameElement) => tell(frame, { online: hardware.state.online, visible })

  function open(place: HTMLElement, { onPost }: Parameters<WebViews['open']>[1] = {}): WebView {
    const frame = document.createElement('iframe')
    frame.allow = 'autoplay; clipboard-write; fullscreen'
    frame.style.cssText = 'display:block;width:100%;height:100%;border:0;background:#fff'
    place.append(frame)
    let shown = ''
    frames.set(frame, ({ post, from, opened }) => {
      if (opened) feel(frame)
      if (post !== undefined) onPost?.([post], from ?? '')
    })
    const run = (script: string) => tell(frame, { script })
    const noted = async (what: string) => {
      hardware.tell(`Web view: ${what}`)
      return { code: 0 }
    }
    return {
      id: `${frames.size}`,
      run,
      show(address) {
        if (address === shown) return
        shown = address
        if (!address.startsWith('/')) frame.src = address
        else void ready.then(() => shown === address && (frame.src = webViewOrigin + address))
      },
      close() {
        frames.delete(frame)
        frame.remove()
      },
      extension: {
        init: async () => ({ code: 0 }),
        evaluate: async script => run(script),
        onPageData: () => {},
        setUserAgent: userAgent => noted(`user agent ${userAgent}`),
        reload: async () => run('location.reload()'),
        setPrompt: () => noted('prompts set'),
        setSwipeBack: on => noted(`swipe back ${on ? 'on' : 'off'}`),
        setSettings: () => noted('settings changed'),
      },
    }
  }

  return {
    open,
    clearCache: async () => {},
    /** The pages notice a locked screen and a lost network. */
    feel(isVisible: boolean) {
      visible = isVisible
      frames.forEach((_, frame) => feel(frame))
    },
  }
}
