/**
 * Runs in each page of a web view. Defines `webView.postMessage`, which sends data to the phone app, and runs the phone app's scripts.
 * Also simulates a locked screen and a lost network.
 */
;(function () {
  const app = window.parent
  if (app === window) return
  let online = true
  let visible = true

  window.webView = { postMessage: message => app.postMessage({ post: message.data, from: location.pathname }, '*') }

  // Shows alerts in the phone app, because browsers block dialogs of frames from another origin.
  window.alert = text => app.postMessage({ alert: String(text) }, '*')

  // Links such as phone numbers are opened by the phone.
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
        // Script errors aren't reported, as on a real phone.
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
