import type { Backend } from '../backend'
import { createWebServer } from '../http'
import { ok } from '../replies'
import { demoPeople } from '../salon/people'
import { anyBrowser } from '../sessions'
import { settingsScript, type Origins } from '../settings'
import type { WebFiles } from '../web-files'
import { escape, plainPage } from './page'

const body = `
<style>
  body { padding: 0; display: flex; height: 100vh } nav { width: 260px; padding: 24px 16px; box-sizing: border-box }
  iframe { flex: 1; border: 0; background: #fff }
  @media (max-width: 700px) { body { flex-direction: column } nav { width: auto; padding: 8px 16px 0 } nav p { display: none } }
</style>
<nav>
  <h1>门店后台</h1>
  <p>应用在右边的框里，由本页登录。</p>
  ${demoPeople.map(({ mobile, name, title }) => `
    <button data-mobile="${mobile}"><span>${escape(name)}</span><small>${escape(title)}</small></button>`).join('')}
</nav>
<iframe title="Quorvia"></iframe>
<script>
  const frame = document.querySelector('iframe')
  let timer
  async function open(mobile) {
    const { content } = await (await fetch('/session/' + mobile, { method: 'POST' })).json()
    const message = {
      type: 'QYR_AUTH',
      token: content.jwt.access_token,
      authority: encodeURIComponent(JSON.stringify(content.authority)),
      userId: content.userId,
    }
    frame.src = '/app/?mid=' + content.merchantId + '&visit=' + Date.now() + '#/'
    clearInterval(timer)
    // The app listens for a few seconds, from a moment this page cannot know.
    let times = 0
    timer = setInterval(() => {
      if (++times > 40) clearInterval(timer)
      frame.contentWindow.postMessage(message, location.origin)
    }, 250)
  }
  document.querySelector('nav').addEventListener('click', event => {
    const button = event.target.closest('button')
    if (button) open(button.dataset.mobile)
  })
</script>`

/** A page of another system that holds the app in a frame and signs it in, on an origin of its own. */
export function createParentPage({ accounts, sessions }: Backend, origins: Origins, web?: WebFiles) {
  const app = createWebServer()

  app.get('/', (_, reply) => reply.type('text/html').send(plainPage('门店后台', body)))

  app.post<{ Params: { mobile: string } }>('/session/:mobile', ({ params }) => {
    const account = accounts.find(params.mobile)
    return ok(sessions.open({ account, ...account.posts[0], device: anyBrowser }))
  })

  app.get('/app/settings.js', (_, reply) =>
    reply.type('text/javascript').header('cache-control', 'no-cache').send(settingsScript(origins)))
  app.get<{ Params: { '*': string } }>('/app/*', (request, reply) =>
    web ? web.send(request.params['*'] || 'index.html', request, reply) : reply.callNotFound())
  return app
}
