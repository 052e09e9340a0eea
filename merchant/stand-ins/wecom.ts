import { readFileSync } from 'node:fs'
import type { Backend } from '../backend'
import { demoPeople, lanxin } from '../demo/people'
import { createWebServer } from '../http'
import { Refusal } from '../replies'
import { sendSettings, type Origins } from '../settings'
import type { WebFiles } from '../web-files'
import { escape, plainPage } from './page'

const client = readFileSync(new URL('./wecom-client.js', import.meta.url), 'utf8')

/** Clears the stored sign-in and opens the app, which then asks WeCom for the user. */
const startPage = plainPage('WeCom', `<script>
  localStorage.clear()
  document.cookie = 'wecomUserId=; path=/; max-age=0'
  location.replace('/?mid=${lanxin}#/')
</script>`)

interface Choice {
  redirect_uri?: string
  mobile?: string
  contact?: string
}

/**
 * WeCom on this machine: its authorisation, which asks who one wants to be, and the app as its browser shows it. It has
 * an origin of its own, so that nothing stored here mixes with the app in an ordinary browser.
 */
export function createWecomStandIn({ accounts, salons, wecom }: Backend, origins: Origins, web?: WebFiles) {
  const app = createWebServer()

  /** A code must not leave for a page that isn't ours. */
  function ownAddress(text = '') {
    const address = URL.canParse(text) ? new URL(text) : undefined
    if (address && Object.values(origins).includes(address.origin)) return address
    throw new Refusal('INVALID_PARAMS', 'redirect_uri must lead to a page of this server.', { status: 400 })
  }

  app.get('/start', (_, reply) => reply.type('text/html').send(startPage))

  app.get<{ Querystring: Choice }>('/connect/oauth2/authorize', ({ query }, reply) => {
    const back = ownAddress(query.redirect_uri)
    const members = salons.get(lanxin)!.customers.where(customer => customer.stage === 'MEMBER')
    const chats = members.slice(0, 12).map(({ id, name }) => `<option value="contact-${id}">${escape(name)}</option>`)
    const people = demoPeople.map(({ mobile, name, title }) => `
      <button name="mobile" value="${mobile}"><span>${escape(name)}</span><small>${escape(title)}</small></button>`)
    return reply.type('text/html').send(plainPage('WeCom', `<main><form action="/connect/oauth2/confirm">
      <h1>Who are you in WeCom?</h1>
      <p>The app opens signed in as this person.</p>
      <input type="hidden" name="redirect_uri" value="${escape(back)}">
      <label>Whose chat is open?
        <select name="contact"><option value="">Nobody's</option>${chats.join('')}</select></label>
      ${people.join('')}
    </form></main>`))
  })

  app.get<{ Querystring: Choice }>('/connect/oauth2/confirm', ({ query }, reply) => {
    const back = ownAddress(query.redirect_uri)
    back.searchParams.set('code', wecom.grantCode(accounts.find(query.mobile)))
    back.searchParams.set('state', 'STATE')
    const contact = encodeURIComponent(query.contact ?? '')
    return reply.header('set-cookie', `wecomContact=${contact}; Path=/; SameSite=Lax`).redirect(back.href)
  })

  app.get('/settings.js', (_, reply) => sendSettings(reply, origins))

  app.get('/', (_, reply) => {
    if (!web) return reply.callNotFound()
    const page = web.page().replace('<head>', () => `<head><script>${client}</script>`)
    return reply.type('text/html').header('cache-control', 'no-cache').send(page)
  })
  app.get<{ Params: { '*': string } }>('/*', (request, reply) =>
    web ? web.send(request.params['*'], request, reply) : reply.callNotFound())
  return app
}
