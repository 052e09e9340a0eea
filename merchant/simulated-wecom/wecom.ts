import { readFileSync } from 'node:fs'
import type { FastifyReply } from 'fastify'
import type { Backend } from '../backend'
import { demoPeople, lanxin } from '../demo/people'
import { createWebServer } from '../http'
import { Refusal } from '../replies'
import { sendSettings, type Origins } from '../settings'
import type { WebFiles } from '../web-files'
import { demoGroup } from '../wecom-tools/groups'
import { escape, plainPage } from './page'

/** Returns the content of a file in this folder. The file is read at each request, so that changes are visible after reloading the page. */
const readPart = (file: string) => readFileSync(new URL(file, import.meta.url), 'utf8')

/** Page that deletes the stored sign-in and opens the app, which then asks WeCom who the user is. */
const startPage = plainPage(
  'WeCom',
  `<script>
  localStorage.clear()
  document.cookie = 'wecomUserId=; path=/; max-age=0'
  location.replace('/?mid=${lanxin}#/')
</script>`,
)

interface Choice {
  redirect_uri?: string
  mobile?: string
}

/**
 * Creates a server that simulates WeCom: a client with chats and the app beside them (`/client`), the page on which the user is chosen,
 * and the app as in WeCom's browser. It has its own origin, so that its stored data doesn't mix with that of the app in an ordinary
 * browser.
 */
export function createWecomStandIn({ accounts, wecom }: Backend, origins: Origins, web?: WebFiles) {
  const app = createWebServer()

  /**
   * Returns the address to which the browser is sent with the authorisation code. Refuses addresses of other servers, which must not get
   * the code.
   */
  function readOwnAddress(text = ''): URL {
    const address = URL.canParse(text) ? new URL(text) : undefined
    if (address && Object.values(origins).includes(address.origin)) return address
    throw new Refusal('INVALID_PARAMS', 'redirect_uri must lead to a page of this server.', { status: 400 })
  }

  /**
   * Returns an employee's chats with contacts and with a group. `isListed` is set for the few chats that the simulated WeCom client shows.
   */
  function listChats(mobile: string) {
    const [{ staff, salon }] = accounts.find(mobile).posts
    const shown = { linked: 5, unlinked: 4, deleted: 2 }
    const contacts = salon.contacts
      .where(({ qyrUserId }) => qyrUserId === staff.id)
      .reverse()
      .map(contact => {
        const state = contact.hasDeletedEmployee ? 'deleted' : contact.qyrCustomerId ? 'linked' : 'unlinked'
        const customer = salon.customers.get(contact.qyrCustomerId!)?.name
        return {
          id: contact.weComCustomerId,
          name: contact.weComCustomerName,
          state: `${customer ? `linked to ${customer}` : 'not linked'}${contact.hasDeletedEmployee ? ', has deleted you' : ''}`,
          isListed: shown[state]-- > 0,
        }
      })
    return [...contacts, { ...demoGroup, state: 'group', kind: 'group', isListed: true }]
  }

  /** Stores in a cookie which employee uses the client, so that the page that grants the authorisation code doesn't ask. */
  const rememberUser = (reply: FastifyReply, mobile = '') => reply.header('set-cookie', `user=${mobile}; Path=/connect`)

  function redirectWithCode(back: URL, mobile: string, reply: FastifyReply) {
    back.searchParams.set('code', wecom.grantCode(accounts.find(mobile)))
    back.searchParams.set('state', 'STATE')
    return reply.redirect(back.href)
  }

  app.get('/start', (_, reply) => rememberUser(reply).type('text/html').send(startPage))

  app.get<{ Querystring: Choice }>('/connect/oauth2/authorize', ({ query, headers }, reply) => {
    const back = readOwnAddress(query.redirect_uri)
    const [, user] = headers.cookie?.match(/\buser=(\d+)/) ?? []
    if (user) return redirectWithCode(back, user, reply)
    const people = demoPeople.map(
      ({ mobile, name, title }) => `
      <button name="mobile" value="${mobile}"><span>${escape(name)}</span><small>${escape(title)}</small></button>`,
    )
    return reply.type('text/html').send(
      plainPage(
        'WeCom',
        `<main><form action="/connect/oauth2/confirm">
      <h1>Who are you in WeCom?</h1>
      <p>The app opens signed in as this person.</p>
      <input type="hidden" name="redirect_uri" value="${escape(back)}">
      ${people.join('')}
    </form></main>`,
      ),
    )
  })

  app.get<{ Querystring: Choice }>('/connect/oauth2/confirm', ({ query }, reply) =>
    redirectWithCode(readOwnAddress(query.redirect_uri), query.mobile ?? '', reply),
  )

  app.get('/client', (_, reply) => reply.type('text/html').send(readPart('client-window.html')))
  app.get('/client/window.js', (_, reply) => reply.type('text/javascript').send(readPart('client-window.js')))
  app.get('/client/people', () => ({
    pictures: origins.main,
    people: demoPeople.map(({ name, title, mobile }) => ({ name, title, mobile })),
  }))
  app.get<{ Params: { mobile: string } }>('/client/chats/:mobile', ({ params: { mobile } }, reply) =>
    rememberUser(reply, mobile).send({ merchantId: accounts.find(mobile).posts[0].salon.id, chats: listChats(mobile) }),
  )

  // The settings contain no `frame`, so that the app doesn't wait for the page of another system to sign the user in.
  app.get('/settings.js', (_, reply) => sendSettings(reply, { ...origins, frame: '' }))

  app.get('/', async (_, reply) => {
    if (!web) return reply.callNotFound()
    const page = (await web.page()).replace('<head>', () => `<head><script>${readPart('wecom-client.js')}</script>`)
    return reply.type('text/html').header('cache-control', 'no-cache').send(page)
  })
  app.get<{ Params: { '*': string } }>('/*', (request, reply) =>
    web ? web.send(request.params['*'], request, reply) : reply.callNotFound(),
  )
  return app
}
