import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { ManagerRole } from '@/core/records/staff'
import type { Id, Reply } from '@/core/wire'
import type { Backend } from './backend'
import { Refusal } from './replies'
import type { Customer, Staff } from './salon/records'
import type { Salon } from './salon/salon'
import { isIn } from './scope'
import { finds, rolesOf, sees, type Search } from './sign-in/roles'
import type { Session } from './sign-in/sessions'

/** A call whose fields nobody has described. */
type Fields = Record<string, unknown>

/** What the web app gives a call: a record, or the one value that goes into the path. */
type NamesOf<Sent> = Sent extends object ? (keyof Sent extends never ? string : keyof Sent) : never

export interface Call<Sent = Fields> {
  /** What stands in the path where the endpoint has `:name`; `id` is the number of `:id`. */
  params: Record<string, string>
  id: Id
  /** The call's fields as texts, lists joined with commas. */
  query: { [Name in NamesOf<Sent>]?: string }
  /** As the client sent it: every field may be missing or wrong. */
  body: Partial<Sent>
  request: FastifyRequest
}

export interface StaffCall<Sent = Fields> extends Call<Sent> {
  salon: Salon
  /** Who calls, and what she works as. */
  me: Staff
  role: ManagerRole
  session: Session
  /** Those of her customers that a list or a figure is about. */
  customers: (scope?: Search) => Customer[]
  /** One of them; refuses when it is none of hers. */
  customer: (id: unknown) => Customer
}

/** A call of the web app, such as `typeof getBill`: both ends are held against the same records. */
type SentOf<Given> = Given extends (sent: infer Sent, path?: never) => unknown ? Exclude<Sent, void> : Given
type ContentOf<Given> = Given extends (sent: never, path?: never) => Promise<Reply<infer Content>> ? Content : unknown

type Answer<Given, Content> = (call: Given) => Reply<Content> | Promise<Reply<Content>>

export type Api = ReturnType<typeof createApi>
/** The endpoints of one area of the server. */
export type Routes = (api: Api, backend: Backend) => void

/**
 * The two ways to add an endpoint: for anyone, or for signed-in staff. Both take it written as the web app's calls are,
 * and that call's type, so that one search finds both ends and the compiler compares them:
 *
 *     forStaff<typeof getBillDetail>('GET /cashier/{merchantId}/bill/:id', ({ id }) => ok(...))
 */
export function createApi(app: FastifyInstance, { sessions }: Backend) {
  function add(endpoint: string, handler: (request: FastifyRequest) => Promise<Reply>) {
    const [method, path] = endpoint.split(' ')
    app.route({ method, url: `/api${path.replaceAll('{merchantId}', ':merchantId')}`, handler })
  }

  function forAnyone<Given = Fields>(endpoint: string, answer: Answer<Call<SentOf<Given>>, ContentOf<Given>>) {
    add(endpoint, async request => answer(readCall<SentOf<Given>>(request)))
  }

  function forStaff<Given = Fields>(endpoint: string, answer: Answer<StaffCall<SentOf<Given>>, ContentOf<Given>>) {
    add(endpoint, async request => {
      const call = readCall<SentOf<Given>>(request)
      const session = sessions.byAccessToken(request.headers.authorization?.replace(/^Bearer /, ''))
      const { salon, staff: me } = session
      const { merchantId } = call.params
      if (merchantId !== undefined && Number(merchantId) !== salon.id) {
        throw new Refusal('AUTHORITY_FAIL', '您没有该商户的权限', { status: 403 })
      }
      const role = chooseRole(me, call)
      const reply = await answer({
        ...call,
        salon,
        me,
        role,
        session,
        customers(scope = {}) {
          const isMeant = isIn(scope)
          return salon.customers.where(customer => finds(me, role, customer, scope) && isMeant(customer))
        },
        customer(id) {
          const customer = salon.customers.get(Number(id))
          if (customer && sees(me, role, customer)) return customer
          throw new Refusal('AUTHORITY_FAIL', '没有找到该顾客，或您没有查看权限')
        },
      })
      return { ...reply, metaTs: reply.metaTs ?? salon.metadata.news() }
    })
  }

  return { forAnyone, forStaff }
}

/** What she asks to be counts only when she is it: a beautician who asks as head office gets her own customers. */
function chooseRole(me: Staff, { query, body }: Call<{ dataRole?: unknown }>) {
  const asked = query.dataRole ?? body.dataRole
  const roles = rolesOf(me)
  return roles.find(role => role === asked) ?? roles[0]
}

function readCall<Sent>(request: FastifyRequest): Call<Sent> {
  const params = request.params as Record<string, string>
  const query = Object.entries(request.query as Record<string, string | string[]>)
  const isRecord = typeof request.body === 'object' && request.body !== null
  return {
    params,
    id: Number(params.id),
    query: Object.fromEntries(query.map(([name, value]) => [name, String(value)])) as Call<Sent>['query'],
    body: (isRecord ? request.body : {}) as Partial<Sent>,
    request,
  }
}

/** What a request chooses by name, as "A,B". A name that isn't known here is refused: it would choose nothing, or everything. */
export function choices<Name extends string>(text: string | undefined, known: readonly Name[]): Name[] {
  const names = (text ?? '').split(',').filter(Boolean) as Name[]
  const unknown = names.find(name => !known.includes(name))
  if (unknown) throw new Refusal('INVALID_PARAMS', `不支持的查询条件：${unknown}`)
  return names
}

/** The ids in a text like "3,5". */
export const ids = (text = ''): Id[] => text.split(',').filter(Boolean).map(Number)
