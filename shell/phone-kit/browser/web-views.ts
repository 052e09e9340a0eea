import type { WebView, WebViews } from '../phone'
import type { Hardware } from './hardware'

interface Message {
  post?: unknown
  from?: string
  opened?: string
  alert?: string
  /** Of a link that another of the phone's apps opens. */
  address?: string
  /** Which evaluation has ended, and its result as JSON. */
  evaluation?: number
  result?: string
}

/**
 * Frames as web views. Installed pages have an origin of their own, where the phone serves its files; outside pages are
 * shown as they are, and no script of the app reaches them.
 */
export function createWebViews(hardware: Hardware, alert: (text: string) => void) {
  const { webViewOrigin } = hardware
  const frames = new Map<HTMLIFrameElement, (message: Message) => void>()
  let visible = true

  window.addEventListener('message', ({ source, origin, data }: MessageEvent<Message>) => {
    if (origin !== webViewOrigin) return
    for (const [frame, heard] of frames) if (source === frame.contentWindow) heard(data)
  })

  const tell = (frame: HTMLIFrameElement, message: object) => frame.contentWindow?.postMessage(message, webViewOrigin)
  const feel = (frame: HTMLIFrameElement) => tell(frame, { online: hardware.state.online, visible })

  function open(place: HTMLElement, { onPost }: Parameters<WebViews['open']>[1] = {}): WebView {
    const frame = document.createElement('iframe')
    frame.allow = 'autoplay; clipboard-write; fullscreen'
    frame.style.cssText = 'display:block;width:100%;height:100%;border:0;background:#fff'
    place.append(frame)
    let shown = ''
    let heardData: ((data: unknown) => void) | undefined
    const evaluations: ((result: unknown) => void)[] = []
    frames.set(frame, ({ post, from, opened, alert: text, address, evaluation, result }) => {
      if (opened) feel(frame)
      if (address) hardware.tell(`Opens ${address}`)
      if (text !== undefined) alert(text)
      if (evaluation) evaluations[evaluation - 1]?.(result && JSON.parse(result))
      if (post === undefined) return
      onPost?.([post], from ?? '')
      heardData?.(post)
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
        hardware.tell(`Shows ${address}`)
        if (!address.startsWith('/')) frame.src = address
        else void hardware.filesAreServed.then(() => shown === address && (frame.src = webViewOrigin + address))
      },
      close() {
        frames.delete(frame)
        frame.remove()
      },
      extension: {
        init: async () => ({ code: 0 }),
        evaluate: script =>
          new Promise(resolve => tell(frame, { script, evaluation: evaluations.push(resolve) })),
        onPageData: listener => void (heardData = listener),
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
    /** Shows another file of the package that a page belongs to. */
    openBeside: (file: string) => frames.forEach((_, frame) => tell(frame, { script: `location.href = ${JSON.stringify(file)}` })),
    /** The pages notice a locked screen and a lost network. */
    feel(isVisible: boolean) {
      visible = isVisible
      frames.forEach((_, frame) => feel(frame))
    },
  }
}
