/*
 * Serves a page that lists the demo people beside a frame with the app. A click on a person
 * requests a session from this server, loads the app for that person's merchant and passes the
 * token, permissions and user id to the frame with `postMessage`. The app is served under `/app/`
 * of the same server, so the page can address the message to its own origin.
 */
import type { Backend } from '../backend'
import { demoPeople } from '../demo/people'
import { clientOf, createWebServer } from '../http'
import { ok } from '../replies'
import { sendSettings, type Origins } from '../settings'
import { anyBrowser } from '../sign-in/sessions'
import type { WebFiles } from '../web-files'
import { escape, plainPage } from './page'

const people = demoPeople.map(
  ({ mobile, name, title }) => `
  <button data-mobile="${mobile}"><span>${escape(name)}</span><small>${escape(title)}</small></button>`,
)

/**
 * The changing `visit` makes the frame load again even if the same person is clicked twice, as a
 * change after `#` alone wouldn't. Clearing the old timer stops the messages for the previous
 * person. With one message per 250 ms and a stop once the count passes 40, sending ends after
 * about ten seconds.
 */
const page = plainPage(
  'A system that hosts the app',
  `
<style>
  body { display: flex; height: 100vh; padding: 0 }
  nav { box-sizing: border-box; width: 280px; padding: 24px 16px }
  iframe { flex: 1; border: 0; background: #fff }
  @media (max-width: 700px) {
    body { flex-direction: column }
    nav { width: auto; padding: 8px 16px 0 }
    nav p { display: none }
  }
</style>
<nav>
  <h1>Another system</h1>
  <p>It holds the app in a frame and signs it in.</p>
  ${people.join('')}
</nav>
<iframe title="Quorvia"></iframe>
<script>
  const frame = document.querySelector('iframe')
  let timer

  async function openApp(mobile) {
    const response = await fetch('/session/' + mobile, { method: 'POST' })
    const { jwt, authority, userId, merchantId } = (await response.json()).content
    const permissions = encodeURIComponent(JSON.stringify(authority))
    const message = { type: 'QYR_AUTH', token: jwt.access_token, authority: permissions, userId }
    frame.src = '/app/index.html?mid=' + merchantId + '&visit=' + Date.now() + '#/'

    // Sends the message repeatedly, because the app only listens for a few seconds after its start.
    let times = 0
    clearInterval(timer)
    timer = setInterval(() => {
      if (++times > 40) clearInterval(timer)
      frame.contentWindow.postMessage(message, location.origin)
    }, 250)
  }

  document.querySelector('nav').addEventListener('click', event => {
    const button = event.target.closest('button')
    if (button) openApp(button.dataset.mobile)
  })
</script>`,
)

/** Creates the server for a simulated other system, whose page contains the app in a frame and signs the user in. */
export function createParentPage({ accounts, sessions }: Backend, origins: Origins, web?: WebFiles) {
  const app = createWebServer()

  app.get('/', (_, reply) => reply.type('text/html').send(page))

  app.post<{ Params: { mobile: string } }>('/session/:mobile', request => {
    const account = accounts.find(request.params.mobile)
    return ok(sessions.open({ account, ...account.posts[0], device: anyBrowser, clients: new Set([clientOf(request)]) }))
  })

  // Fastify prefers this exact path to the wildcard below, so the settings are made here rather
  // than looked up among the web files.
  app.get('/app/settings.js', (_, reply) => sendSettings(reply, origins))
  // The wildcard holds the path after `/app/`, so `/app/index.html` asks for `index.html`. Without
  // web files the frame gets a "not found" reply, while the page and its sessions still work.
  app.get<{ Params: { '*': string } }>('/app/*', (request, reply) =>
    web ? web.send(request.params['*'], request, reply) : reply.callNotFound(),
  )
  return app
}
