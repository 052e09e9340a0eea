interface Insets {
  top: number
  right: number
  bottom: number
  left: number
}

export interface SystemInfo {
  /** "devtools" stands for a browser on a computer. */
  platform: 'android' | 'ios' | 'devtools'
  runtime: 'web' | 'mp-weixin'
  osName: string
  ua: string
  windowWidth: number
  windowHeight: number
  statusBarHeight: number
  safeAreaInsets: Insets
}

export function getSystemInfo(): SystemInfo {
  const ua = navigator.userAgent
  const touchMac = /Macintosh/.test(ua) && navigator.maxTouchPoints > 1
  const platform = /Android/i.test(ua) ? 'android' : /iPhone|iPad|iPod/.test(ua) || touchMac ? 'ios' : 'devtools'
  return {
    platform,
    runtime: /miniProgram/i.test(ua) ? 'mp-weixin' : 'web',
    osName: platform === 'devtools' ? (/Windows/.test(ua) ? 'windows' : /Mac/.test(ua) ? 'macos' : 'linux') : platform,
    ua,
    // These are getters, because reading a size makes the browser calculate the page's layout.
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

/** Returns how much of each edge of the screen is covered, for example by a camera, in pixels. Only CSS knows these values. */
function readInsets(): Insets {
  if (!probe?.isConnected) {
    probe = document.createElement('div')
    probe.style.cssText =
      'position:fixed;visibility:hidden;pointer-events:none;width:0;height:0;'
      + 'padding:env(safe-area-inset-top) env(safe-area-inset-right) env(safe-area-inset-bottom) env(safe-area-inset-left)'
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
