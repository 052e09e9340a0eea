/**
 * What a phone's web view gives the pages it shows, for the web view that is a frame: `webView.postMessage` reaches the
 * phone app, and the phone app's scripts run here. It also lets the page feel the phone: a locked screen, a lost network.
 */
(function () {
  const app = window.parent
  if (app === window) return
  let online = true
  let visible = true

  window.webView = { postMessage: message => app.postMessage({ post: message.data, from: location.pathname }, '*') }

  // A browser shows no dialogs of a frame of another origin.
  window.alert = text => app.postMessage({ alert: String(text) }, '*')

  // The phone opens what isn't for a browser, such as a number to call.
  addEventListener('click', event => {
    const link = event.target.closest?.('a[href]')
    if (!link || event.defaultPrevented || !/^(tel|sms|mailto):$/.test(link.protocol)) return
    event.preventDefault()
    app.postMessage({ address: link.href }, '*')
  })

  addEventListener('message', ({ source, data }) => {
    if (source !== app || !data) return
    if (data.script) {
      let result
      try {
        result = (0, eval)(data.script)
      } catch {
        // Nobody hears of failures in a page, as on a phone.
      }
      if (data.evaluation) app.postMessage({ evaluation: data.evaluation, result: JSON.stringify(result) }, '*')
    }
    if (data.online !== undefined && data.online !== online) {
      online = data.online
      dispatchEvent(new Event(online ? 'online' : 'offline'))
    }
    if (data.visible !== undefined && data.visible !== visible) {
      visible = data.visible
      document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))
    }
  })

  const define = (object, name, get) => Object.defineProperty(object, name, { configurable: true, get })
  define(navigator, 'onLine', () => online)
  define(document, 'visibilityState', () => (visible ? 'visible' : 'hidden'))
  define(document, 'hidden', () => !visible)

  const { fetch } = window
  window.fetch = (...request) => (online ? fetch(...request) : Promise.reject(new TypeError('Failed to fetch')))
  const { send } = XMLHttpRequest.prototype
  XMLHttpRequest.prototype.send = function (body) {
    if (online) return send.call(this, body)
    setTimeout(() => this.dispatchEvent(new ProgressEvent('error')))
  }

  app.postMessage({ opened: location.pathname }, '*')
})()
