// Runs before all other scripts and imitates WeCom's browser: its user agent and the answers of its client.
{
  const userAgent = `${navigator.userAgent} wxwork/4.1.36`
  Object.defineProperty(navigator, 'userAgent', { get: () => userAgent })

  /** The contact whose chat is open beside the page, as chosen on the authorisation page. */
  const contact = document.cookie.match(/(?:^|; )wecomContact=([^;]*)/)?.[1]

  const answers = {
    getContext: () => ({ entry: contact ? 'single_chat_tools' : 'normal' }),
    getCurExternalContact: () => contact && { userId: contact },
    // A code of the mini program arrives as a page's path.
    scanQRCode() {
      const text = prompt('The scanned code (see /_/codes)')
      return text && (text.startsWith('pagesD/') ? { result: '', path: text } : { result: text })
    },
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
    invoke(name, args, callback) {
      const answer = answers[name] ? answers[name]() : {}
      // End-to-end tests read here which calls the app has made.
      window.wecomAsked.push({ name, args })
      setTimeout(() => callback?.({ err_msg: `${name}:${answer ? 'ok' : 'fail'}`, ...answer }))
    },
  }
  window.wecomAsked = []
}
