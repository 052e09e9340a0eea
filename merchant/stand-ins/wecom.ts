import { readFileSync } from 'node:fs'
import type { Backend } from '../backend'
import { demoPeople, lanxin, type DemoPerson } from '../demo/people'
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
 * A stand-in for WeCom: its authorisation page, on which the user is chosen, and the app in its browser. It has its own origin, so
 * that its stored data doesn't mix with the app in an ordinary browser.
 */
export function createWecomStandIn({ accounts, salons, wecom }: Backend, origins: Origins, web?: WebFiles) {
  const app = createWebServer()

  /** Accepts only addresses of this server, since the code must not reach other pages. */
  function readOwnAddress(text = '') {
    const address = URL.canParse(text) ? new URL(text) : undefined
    if (address && Object.values(origins).includes(address.origin)) return address
    throw new Refusal('INVALID_PARAMS', 'redirect_uri must lead to a page of this server.', { status: 400 })
  }

  /** Some contacts of a user, those that are linked to a customer first. */
  function listContacts({ name, mobile }: Pick<DemoPerson, 'name' | 'mobile'>) {
    const [{ staff }] = accounts.find(mobile).posts
    const contacts = salons.get(lanxin)!.contacts.where(({ qyrUserId }) => qyrUserId === staff.id)
    const linked = contacts.filter(({ qyrCustomerId }) => qyrCustomerId)
    const options = [...linked.slice(-6), ...contacts.filter(each => !linked.includes(each)).slice(0, 3)].map(contact =>
      `<option value="${escape(contact.weComCustomerId)}">${escape(contact.weComCustomerName)}${contact.qyrCustomerId ? '' : ' (no customer yet)'}</option>`)
    return `<optgroup label="${escape(name)}">${options.join('')}</optgroup>`
  }

  app.get('/start', (_, reply) => reply.type('text/html').send(startPage))

  app.get<{ Querystring: Choice }>('/connect/oauth2/authorize', ({ query }, reply) => {
    const back = readOwnAddress(query.redirect_uri)
    const people = demoPeople.map(({ mobile, name, title }) => `
      <button name="mobile" value="${mobile}"><span>${escape(name)}</span><small>${escape(title)}</small></button>`)
    return reply.type('text/html').send(plainPage('WeCom', `<main><form action="/connect/oauth2/confirm">
      <h1>Who are you in WeCom?</h1>
      <p>The app opens signed in as this person.</p>
      <input type="hidden" name="redirect_uri" value="${escape(back)}">
      <label>Open a chat with one of the user's contacts:
        <select name="contact"><option value="">None</option>${demoPeople.map(listContacts).join('')}</select></label>
      ${people.join('')}
    </form></main>`))
  })

  app.get<{ Querystring: Choice }>('/connect/oauth2/confirm', ({ query }, reply) => {
    const back = readOwnAddress(query.redirect_uri)
    back.searchParams.set('code', wecom.grantCode(accounts.find(query.mobile)))
    back.searchParams.set('state', 'STATE')
    const contact = encodeURIComponent(query.contact ?? '')
    return reply.header('set-cookie', `wecomContact=${contact}; Path=/; SameSite=Lax`).redirect(back.href)
  })

  app.get('/settings.js', (_, reply) => sendSettings(reply, origins))

  app.get('/', async (_, reply) => {
    if (!web) return reply.callNotFound()
    const page = (await web.page()).replace('<head>', () => `<head><script>${client}</script>`)
    return reply.type('text/html').header('cache-control', 'no-cache').send(page)
  })
  app.get<{ Params: { '*': string } }>('/*', (request, reply) =>
    web ? web.send(request.params['*'], request, reply) : reply.callNotFound())
  return app
}
