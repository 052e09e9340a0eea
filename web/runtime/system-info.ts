export interface Insets {
  top: number
  right: number
  bottom: number
  left: number
}

export interface SystemInfo {
  /** "devtools" is a browser on a desk. */
  platform: 'android' | 'ios' | 'devtools'
  runtime: 'web' | 'mp-weixin'
  osName: string
  ua: string
  windowWidth: number
  windowHeight: number
  statusBarHeight: number
  safeAreaInsets: Insets
}

/** The device as the page finds it, in pixels. */
export function getSystemInfo(): SystemInfo {
  const ua = navigator.userAgent
  const touchMac = /Macintosh/.test(ua) && navigator.maxTouchPoints > 1
  const platform = /Android/i.test(ua) ? 'android' : /iPhone|iPad|iPod/.test(ua) || touchMac ? 'ios' : 'devtools'
  return {
    platform,
    runtime: /miniProgram/i.test(ua) ? 'mp-weixin' : 'web',
    osName: platform === 'devtools' ? (/Windows/.test(ua) ? 'windows' : /Mac/.test(ua) ? 'macos' : 'linux') : platform,
    ua,
    // The measures are taken for those who ask: the browser lays out the whole page for each.
    get windowWidth() {
      return window.innerWidth
    },
    get windowHeight() {
      return window.innerHeight
    },
    get statusBarHeight() {
      return readInsets().top
    },
    get safeAreaInsets() {
      return readInsets()
    },
  }
}

let probe: HTMLElement | undefined

/** Only styles know the safe area, so an invisible element wears it and is asked. */
function readInsets(): Insets {
  if (!probe?.isConnected) {
    probe = document.createElement('div')
    probe.style.cssText =
      'position:fixed;visibility:hidden;pointer-events:none;width:0;height:0;' +
      'padding:env(safe-area-inset-top) env(safe-area-inset-right) env(safe-area-inset-bottom) env(safe-area-inset-left)'
    document.body?.append(probe)
  }
  const style = getComputedStyle(probe)
  const px = (value: string) => parseFloat(value) || 0
  return {
    top: px(style.paddingTop),
    right: px(style.paddingRight),
    bottom: px(style.paddingBottom),
    left: px(style.paddingLeft),
  }
}
