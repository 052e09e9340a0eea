// Runs in the page before everything else and makes the browser look like WeCom's: its name, and what its client answers.
{
  const userAgent = `${navigator.userAgent} wxwork/4.1.36 MicroMessenger/7.0.1`
  Object.defineProperty(navigator, 'userAgent', { get: () => userAgent })

  /** The contact whose chat is open beside the page, as chosen on the authorisation page. */
  const contact = document.cookie.match(/(?:^|; )wecomContact=([^;]*)/)?.[1]

  const answers = {
    checkJsApi: ({ jsApiList }) => ({ checkResult: Object.fromEntries([...jsApiList].map(name => [name, true])) }),
    getContext: () => ({ entry: contact ? 'single_chat_tools' : 'normal' }),
    getCurExternalContact: () => contact && { userId: contact },
  }

  window.WeixinJSBridge = {
    on() {},
    invoke(name, args, callback) {
      const answer = answers[name] ? answers[name](args) : {}
      // Journeys read here what the app asked the client to do.
      WeixinJSBridge.asked.push({ name, args })
      setTimeout(() => callback?.({ err_msg: `${name}:${answer ? 'ok' : 'fail'}`, ...answer }))
    },
    asked: [],
  }
}
