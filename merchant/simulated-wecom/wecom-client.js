// Simulates WeCom's browser: its user agent and the functions of its client. This script runs before all others.
{
  const userAgent = `${navigator.userAgent} wxwork/4.1.36`
  Object.defineProperty(navigator, 'userAgent', { get: () => userAgent })

  /** Returns the window of the simulated client if it contains this page, otherwise `undefined`. */
  function findClient() {
    try {
      return window.parent.answerWecomCall && window.parent
    } catch {
      // The parent page has another origin, so it isn't the simulated client.
      return undefined
    }
  }
  const client = findClient()

  /** Id of the contact whose chat is open. Without the simulated client, end-to-end tests set it with this cookie. */
  const contact = document.cookie.match(/(?:^|; )wecomContact=([^;]*)/)?.[1]
  const answers = client
    ? {}
    : {
        getContext: () => ({ entry: contact ? 'single_chat_tools' : 'normal' }),
        getCurExternalContact: () => (contact ? { userId: contact } : { isRefused: true }),
      }

  // Asks for the text of the scanned code. If it is a code of a mini program, WeCom returns it as the path of a page.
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
      // Calls that the app has made, for end-to-end tests.
      window.wecomAsked.push({ name, args })
      const { isRefused, isCancelled, ...answer } = (await (answers[name]?.() ?? client?.answerWecomCall(name, args))) ?? {}
      callback?.({ err_msg: `${name}:${isRefused ? 'fail' : isCancelled ? 'cancel' : 'ok'}`, ...answer })
    },
  }
  window.wecomAsked = []
}
