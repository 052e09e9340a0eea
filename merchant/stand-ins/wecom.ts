import { readFileSync } from 'node:fs'
import type { Account } from '../accounts'
import type { Backend } from '../backend'
import { createWebServer } from '../http'
import { Refusal } from '../replies'
import { demoPeople, lanxin } from '../salon/people'
import type { Salon } from '../salon/salon'
import { settingsScript, type Origins } from '../settings'
import type { WebFiles } from '../web-files'
import { escape, plainPage } from './page'

const client = readFileSync(new URL('./wecom-client.js', import.meta.url), 'utf8')

/** Begins anew: forgets who was here and opens the app, which then asks WeCom. */
const startPage = plainPage('企业微信', `<script>
  localStorage.clear()
  document.cookie = 'wecomUserId=; path=/; max-age=0'
  location.replace('/?mid=${lanxin}#/')
</script>`)

/** A few customers whose chat can be open beside the app. */
const contacts = (salon: Salon) => salon.customers.where(customer => customer.stage === 'MEMBER').slice(0, 12)

/**
 * WeCom on this machine: its authorisation, which asks who one wants to be, and the app as its browser shows it. It has
 * an origin of its own, so that nothing stored here mixes with the app in an ordinary browser.
 */
export function createWecomStandIn({ accounts, salons, wecom }: Backend, origins: Origins, web?: WebFiles) {
  const app = createWebServer()
  const salon = salons.get(lanxin)!

  app.get('/start', (_, reply) => reply.type('text/html').send(startPage))

  app.get<{ Querystring: { redirect_uri?: string } }>('/connect/oauth2/authorize', ({ query }, reply) => {
    const back = ownAddress(query.redirect_uri)
    const choices = demoPeople.map(({ mobile, name, title }) => `
      <button name="mobile" value="${mobile}"><span>${escape(name)}</span><small>${escape(title)}</small></button>`)
    const chats = contacts(salon).map(customer => `
      <option value="contact-${customer.id}">${escape(customer.name)}</option>`)
    return reply.type('text/html').send(plainPage('企业微信授权', `<main><form action="/connect/oauth2/confirm">
      <h1>你在企业微信里是谁？</h1>
      <p>选择后回到应用。</p>
      <input type="hidden" name="redirect_uri" value="${escape(back)}">
      <label>正在和谁聊天<select name="contact"><option value="">没有打开聊天</option>${chats.join('')}</select></label>
      ${choices.join('')}
    </form></main>`))
  })

  app.get<{ Querystring: { redirect_uri?: string; mobile?: string; contact?: string } }>(
    '/connect/oauth2/confirm',
    ({ query }, reply) => {
      const account: Account = accounts.find(query.mobile)
      const back = ownAddress(query.redirect_uri)
      back.searchParams.set('code', wecom.grantCode(account))
      back.searchParams.set('state', 'STATE')
      const contact = encodeURIComponent(query.contact ?? '')
      return reply.header('set-cookie', `wecomContact=${contact}; Path=/; SameSite=Lax`).redirect(back.href)
    },
  )

  /** A code must not leave for a page that isn't ours. */
  function ownAddress(text = '') {
    const address = URL.canParse(text) ? new URL(text) : undefined
    if (address && Object.values(origins).includes(address.origin)) return address
    throw new Refusal('INVALID_PARAMS', 'redirect_uri must lead to one of this server\'s own pages.', { status: 400 })
  }

  app.get('/settings.js', (_, reply) =>
    reply.type('text/javascript').header('cache-control', 'no-cache').send(settingsScript(origins)))

  app.get('/', (_, reply) => {
    if (!web) return reply.callNotFound()
    const page = web.page().replace(/<head>/, () => `<head><script>${client}</script>`)
    return reply.type('text/html').header('cache-control', 'no-cache').send(page)
  })
  app.get<{ Params: { '*': string } }>('/*', (request, reply) =>
    web ? web.send(request.params['*'], request, reply) : reply.callNotFound())
  return app
}
