// Runs in the page before everything else and makes the browser look like WeCom's: its name, and what its client answers.
{
  const userAgent = `${navigator.userAgent} wxwork/4.1.36`
  Object.defineProperty(navigator, 'userAgent', { get: () => userAgent })

  /** The contact whose chat is open beside the page, as chosen on the authorisation page. */
  const contact = document.cookie.match(/(?:^|; )wecomContact=([^;]*)/)?.[1]

  const answers = {
    getContext: () => ({ entry: contact ? 'single_chat_tools' : 'normal' }),
    getCurExternalContact: () => contact && { userId: contact },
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
      // Journeys read here what the app asked the client to do.
      window.wecomAsked.push({ name, args })
      setTimeout(() => callback?.({ err_msg: `${name}:${answer ? 'ok' : 'fail'}`, ...answer }))
    },
  }
  window.wecomAsked = []
}
