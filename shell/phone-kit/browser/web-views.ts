import type { WebView, WebViews } from '../phone'
import type { Hardware } from './hardware'

interface Message {
  post?: unknown
  from?: string
  opened?: string
  alert?: string
  /** URL of a link that another app opens, such as a phone number. */
  address?: string
  /** Number of the evaluated script that `result` belongs to. */
  evaluation?: number
  result?: string
}

/**
 * Creates web views as frames. Installed pages are served from `webViewOrigin`. The app can't run scripts in pages of other
 * origins.
 */
export function createWebViews(hardware: Hardware, alert: (text: string) => void) {
  const { webViewOrigin } = hardware
  const frames = new Map<HTMLIFrameElement, (message: Message) => void>()
  let visible = true

  window.addEventListener('message', ({ source, origin, data }: MessageEvent<Message>) => {
    if (origin !== webViewOrigin) return
    for (const [frame, handleMessage] of frames) if (source === frame.contentWindow) handleMessage(data)
  })

  const postToFrame = (frame: HTMLIFrameElement, message: object) => frame.contentWindow?.postMessage(message, webViewOrigin)
  const sendPhoneState = (frame: HTMLIFrameElement) => postToFrame(frame, { online: hardware.state.online, visible })

  function open(place: HTMLElement, { onPost }: Parameters<WebViews['open']>[1] = {}): WebView {
    const frame = document.createElement('iframe')
    frame.allow = 'autoplay; clipboard-write; fullscreen'
    frame.style.cssText = 'display:block;width:100%;height:100%;border:0;background:#fff'
    place.append(frame)
    let shown = ''
    /** Address of the previous page while the new one is loading, otherwise empty. */
    let previous = ''
    const load = () => (frame.src = new URL(shown, webViewOrigin).href)
    let onPageData: ((data: unknown) => void) | undefined
    const evaluations: ((result: unknown) => void)[] = []
    frames.set(frame, ({ post, from, opened, alert: text, address, evaluation, result }) => {
      if (opened) {
        sendPhoneState(frame)
        // Safari sometimes ignores a new address while it is still loading the previous page. The address has to be set again then.
        if (opened === previous) load()
        previous = ''
      }
      if (address) hardware.addLogEntry(`Opens ${address}`)
      if (text !== undefined) alert(text)
      if (evaluation) evaluations[evaluation - 1]?.(result && JSON.parse(result))
      if (post === undefined) return
      onPost?.([post], from ?? '')
      onPageData?.(post)
    })
    const run = (script: string) => postToFrame(frame, { script })
    const logAndSucceed = async (what: string) => {
      hardware.addLogEntry(`Web view: ${what}`)
      return { code: 0 }
    }
    return {
      run,
      show(address) {
        if (address === shown) return
        // Only installed pages report that they have opened.
        previous = address.startsWith('/') ? shown : ''
        shown = address
        hardware.addLogEntry(`Shows ${address}`)
        if (!address.startsWith('/')) load()
        else void hardware.filesReady.then(() => shown === address && load())
      },
      close() {
        frames.delete(frame)
        frame.remove()
      },
      extension: {
        init: async () => ({ code: 0 }),
        evaluate: script => new Promise(resolve => postToFrame(frame, { script, evaluation: evaluations.push(resolve) })),
        onPageData: listener => void (onPageData = listener),
        setUserAgent: userAgent => logAndSucceed(`user agent ${userAgent}`),
        reload: async () => run('location.reload()'),
        setPrompt: () => logAndSucceed('prompts set'),
        setSwipeBack: on => logAndSucceed(`swipe back ${on ? 'on' : 'off'}`),
        setSettings: () => logAndSucceed('settings changed'),
      },
    }
  }

  return {
    open,
    clearCache: async () => {},
    /** Opens another file of the shown package, such as its test page. */
    openBeside: (file: string) => frames.forEach((_, frame) => postToFrame(frame, { script: `location.href = ${JSON.stringify(file)}` })),
    setVisible(isVisible: boolean) {
      visible = isVisible
      frames.forEach((_, frame) => sendPhoneState(frame))
    },
  }
}
