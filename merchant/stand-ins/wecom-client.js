// Runs before all other scripts and imitates WeCom's browser: its user agent and the interface of its client.
{
  const userAgent = `${navigator.userAgent} wxwork/4.1.36`
  Object.defineProperty(navigator, 'userAgent', { get: () => userAgent })

  /** Returns the window of the simulated client around the page, if there is one. */
  function findClient() {
    try {
      return window.parent.answerWecomCall && window.parent
    } catch {
      // The parent is a page of another origin.
      return undefined
    }
  }
  const client = findClient()

  /** Without a client around the page, end-to-end tests choose the open chat with this cookie. */
  const contact = document.cookie.match(/(?:^|; )wecomContact=([^;]*)/)?.[1]
  const answers = client ? {} : {
    getContext: () => ({ entry: contact ? 'single_chat_tools' : 'normal' }),
    getCurExternalContact: () => (contact ? { userId: contact } : { isRefused: true }),
  }

  // A code of the mini program arrives as a page's path.
  answers.scanQRCode = () => {
    const text = prompt('The scanned code (see /_/codes)')
    if (!text) return { isCancelled: true }
    return text.startsWith('pagesD/') ? { result: '', path: text } : { result: text }
  }

  let signed
  const whenSigned = new Promise(resolve => (signed = resolve))

  window.wx = {
    config: () => signed(),
    ready: callback => void whenSigned.then(callback),
    error() {},
    agentConfig: ({ success }) => setTimeout(() => success?.({ errMsg: 'agentConfig:ok' })),
    checkJsApi({ jsApiList, success }) {
      const checkResult = Object.fromEntries(jsApiList.map(name => [name, true]))
      setTimeout(() => success?.({ errMsg: 'checkJsApi:ok', checkResult }))
    },
    async invoke(name, args, callback) {
      // End-to-end tests read here which calls the app has made.
      window.wecomAsked.push({ name, args })
      const { isRefused, isCancelled, ...answer } = await (answers[name]?.() ?? client?.answerWecomCall(name, args)) ?? {}
      callback?.({ err_msg: `${name}:${isRefused ? 'fail' : isCancelled ? 'cancel' : 'ok'}`, ...answer })
    },
  }
  window.wecomAsked = []
}
