import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import type { ChangeEvent } from '@/core/changes'
import type { Permission } from '@/core/records/permissions'
import type { ManagerRole } from '@/core/records/staff'
import { isRecord } from '@/core/json'
import type { Id, Reply } from '@/core/wire'
import { answerOnce } from './answer-once'
import type { Backend } from './backend'
import { clientOf } from './http'
import { Refusal } from './replies'
import { largestBody, readBody, type BodyOf, type Description } from './request-body'
import type { Customer, Staff } from './salon/records'
import type { Salon } from './salon/salon'
import { scopeFilter } from './scope'
import { serialize } from './serialize'
import { findsCustomer, opensCustomer, refuseUnless, rolesOf, seesCustomer, type Search } from './sign-in/roles'
import type { Session } from './sign-in/sessions'

declare module 'fastify' {
  interface FastifyContextConfig {
    /** Description of the request's body, which tests read. */
    body?: Description
  }
}

type Fields = Record<string, unknown>

/**
 * Names of the query parameters that a call of the web app can send. If the call sends a single value instead of a record, the value is
 * part of the path, and any name is allowed.
 */
type NamesOf<Sent> = Sent extends object ? (keyof Sent extends never ? string : keyof Sent) : never

export interface ParsedRequest<Sent = Fields, Body = Partial<Sent>> {
  /** Values of the parameters in the endpoint's path, such as `:name`. `id` is the value of `:id` as a number. */
  params: Record<string, string>
  id: Id
  /** Query parameters as texts. Lists are joined with commas. */
  query: { [Name in NamesOf<Sent>]?: string }
  /** The described fields of the request's body. Their types are right, but any of them can be missing. */
  body: Body
  request: FastifyRequest
}

export interface StaffCall<Sent = Fields, Body = Partial<Sent>> extends ParsedRequest<Sent, Body> {
  salon: Salon
  /** The signed-in employee. `role` is the role in which the employee makes the call. */
  me: Staff
  role: ManagerRole
  session: Session
  /** Returns the customers whom the employee may see, limited to the shops, departments and employees in `scope`. */
  customers: (scope?: Search) => Customer[]
  /** Returns a customer by id. Refuses the request if the employee may not see the customer. */
  customer: (id: unknown) => Customer
  /** Like `customer`, but shop owners who may book customers of other shops also get those customers. */
  customerOfAnyShop: (id: unknown) => Customer
  /**
   * Notifies the screens of these shops and of head office that records of a type have changed, so that they load the records again.
   */
  announceChange: (type: ChangeEvent, shops: Id | undefined | Iterable<Id | undefined>, id?: Id) => void
}

/** Type of what a call of the web app, such as `typeof getBill`, sends to the server. */
type SentOf<Given> = Given extends (sent: infer Sent, path?: never) => unknown ? Exclude<Sent, void> : Given
type ContentOf<Given> = Given extends (sent: never, path?: never) => Promise<Reply<infer Content>> ? Content : unknown

type Answer<Given, Content> = (call: Given) => Reply<Content> | Promise<Reply<Content>>

/** Adds an endpoint that anyone can call, even without signing in. `answer` only gets the request's body if `body` describes it. */
interface ForAnyone {
  <Given = Fields>(endpoint: string, answer: Answer<ParsedRequest<SentOf<Given>, object>, ContentOf<Given>>): void
  <Given = Fields>(endpoint: string, body: BodyOf<SentOf<Given>>, answer: Answer<ParsedRequest<SentOf<Given>>, ContentOf<Given>>): void
}
interface ForStaff {
  <Given = Fields>(endpoint: string, answer: Answer<StaffCall<SentOf<Given>, object>, ContentOf<Given>>): void
  <Given = Fields>(endpoint: string, body: BodyOf<SentOf<Given>>, answer: Answer<StaffCall<SentOf<Given>>, ContentOf<Given>>): void
}

type AnyAnswer = (call: never) => Reply | Promise<Reply>
type Given = [answer: AnyAnswer] | [body: Description, answer: AnyAnswer]
const readArguments = (given: Given) =>
  (given.length === 1 ? [given[0], undefined] : [given[1], given[0]]) as [Answer<unknown, unknown>, Description | undefined]

type Api = ReturnType<typeof createApi>
export type Routes = (api: Api, backend: Backend) => void

/**
 * Returns the functions that add endpoints to the server, for anyone or for signed-in employees. An endpoint is written as in the web
 * app's call and takes that call's type, so that the compiler compares both ends and a search finds them together:
 *
 *     forStaff<typeof getBillDetail>('GET /cashier/{merchantId}/bill/:id', ({ id }) => ok(…))
 *
 * Rules for every endpoint that changes something:
 *
 * - Describe the request's body: `forStaff<typeof saveNote>('POST /note', noteChange, ({ body }) => …)`. Wrong types and unusual lengths
 *   are then refused, and all other fields are left out. Without a description, `body` is empty.
 * - Check everything that can be refused first, then change: a refused request has changed nothing. Repeated requests need no attention
 *   (see `answerOnce`).
 * - Call `announceChange` if other employees' screens show the records.
 */
export function createApi(app: FastifyInstance, { sessions, sockets }: Backend) {
  /** Adds a route below `/api`. `body` only limits the request's size: `answer` has to check the content with `parseRequest`. */
  function addRoute(
    endpoint: string,
    body: Description | undefined,
    answer: (request: FastifyRequest, reply: FastifyReply) => Promise<Reply>,
  ) {
    const [method, path] = endpoint.split(' ') as [string, string]
    const url = `/api${path.replaceAll('{merchantId}', ':merchantId')}`
    app.route({ method, url, bodyLimit: largestBody(body), config: { body }, handler: answer })
  }

  const forAnyone: ForAnyone = (endpoint: string, ...given: Given) => {
    const [answer, body] = readArguments(given)
    addRoute(endpoint, body, async request => {
      const call = parseRequest(request, body)
      return answerOnce(app, request, async () => answer(call))
    })
  }

  const forStaffWith =
    (permission?: Permission): ForStaff =>
    (endpoint: string, ...given: Given) => {
      const [answer, body] = readArguments(given)
      addRoute(endpoint, body, async (request, response) => {
        const session = sessions.byAccessToken(readToken(request))
        session.clients.add(clientOf(request))
        const { salon, staff: me } = session
        const role = chooseRole(me, request)
        response.serializer((reply: unknown) => serialize(reply, { me, role }))
        const call = parseRequest(request, body)
        const { merchantId } = call.params
        if (merchantId !== undefined && Number(merchantId) !== salon.id) {
          throw new Refusal('AUTHORITY_FAIL', '您没有该商户的权限', { status: 403 })
        }
        if (permission) refuseUnless(me, permission)
        const findCustomer = (mayUse: typeof seesCustomer) => (id: unknown) => {
          const customer = salon.customers.get(Number(id))
          if (customer && mayUse(me, role, customer)) return customer
          throw new Refusal('AUTHORITY_FAIL', '没有找到该顾客，或您没有查看权限')
        }
        const staffCall: StaffCall = {
          ...call,
          salon,
          me,
          role,
          session,
          customers(scope = {}) {
            const isInScope = scopeFilter(scope)
            return salon.customers.where(customer => findsCustomer(me, role, customer, scope) && isInScope(customer))
          },
          customer: findCustomer(seesCustomer),
          customerOfAnyShop: findCustomer(opensCustomer),
          announceChange(type, shops, id) {
            const shopIds = new Set(typeof shops === 'object' ? shops : [shops])
            for (const shopId of shopIds) sockets.announceChange({ merchantId: salon.id, shopId, userId: me.id, type, id })
          },
        }
        const reply = await answerOnce(me, request, async () => answer(staffCall))
        return { ...reply, metaTs: reply.metaTs ?? salon.metadata.news() }
      })
    }

  return { forAnyone, forStaff: forStaffWith(), forStaffWith }
}

export const withPermission =
  (permission: Permission, routes: Routes): Routes =>
  (api, backend) =>
    routes({ ...api, forStaff: api.forStaffWith(permission) }, backend)

export const readToken = ({ headers }: Pick<FastifyRequest, 'headers'>) => headers.authorization?.replace(/^Bearer /, '')

/**
 * Returns the role for which a request is made: `dataRole`, which the web app adds to each request. If `dataRole` is missing or isn't one
 * of the employee's roles, returns the employee's first role.
 */
function chooseRole(me: Staff, { query, body }: FastifyRequest) {
  const requested = (query as Fields).dataRole ?? (isRecord(body) ? body.dataRole : undefined)
  const roles = rolesOf(me)
  return roles.find(role => role === requested) ?? roles[0]
}

function parseRequest(request: FastifyRequest, body?: Description): ParsedRequest {
  const params = request.params as Record<string, string>
  const query = Object.entries(request.query as Record<string, string | string[]>)
  return {
    params,
    id: Number(params.id),
    query: Object.fromEntries(query.map(([name, value]) => [name, String(value)])),
    body: body ? readBody(request.body, body) : {},
    request,
  }
}

export function parseChoices<Name extends string>(text: string | undefined, known: readonly Name[]): Name[] {
  const names = (text ?? '').split(',').filter(Boolean) as Name[]
  const unknown = names.find(name => !known.includes(name))
  if (unknown) throw new Refusal('INVALID_PARAMS', `不支持的查询条件：${unknown}`)
  return names
}

export const parseIds = (text = ''): Id[] => text.split(',').filter(Boolean).map(Number)
