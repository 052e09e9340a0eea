import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { Id, ManagerRole, Reply } from '@/core/wire'
import type { Backend } from './backend'
import { Refusal } from './replies'
import { rolesOf, sees } from './roles'
import type { Customer, Staff } from './salon/records'
import type { Salon } from './salon/salon'
import type { Session } from './sessions'

/** A query value; a key given several times arrives as one text with commas. */
type Query = Record<string, string | undefined>

export interface Call<Body = Record<string, unknown>> {
  /** What stands in the path where the endpoint has `:name`. */
  params: Record<string, string>
  query: Query
  /** As the client sent it: every field may be missing or wrong. */
  body: Partial<Body>
  request: FastifyRequest
}

export interface StaffCall<Body = Record<string, unknown>> extends Call<Body> {
  salon: Salon
  /** Who calls, and what she works as. */
  me: Staff
  role: ManagerRole
  session: Session
  /** The customers she may see; whatever she asks for, it's taken from these. */
  customers: () => Customer[]
  /** One of them; refuses when it is none of hers. */
  customer: (id: unknown) => Customer
}

type Answer<Body, Given> = (call: Given & { body: Partial<Body> }) => Reply | Promise<Reply>

export type Api = ReturnType<typeof createApi>
/** The endpoints of one area of the server. */
export type Routes = (api: Api, backend: Backend) => void

/**
 * The two ways to add an endpoint: for anyone, or for signed-in staff. Both take it written as the web app's calls are,
 * `GET /user/{merchantId}/user/:id`, so that one search finds both ends.
 */
export function createApi(app: FastifyInstance, { sessions }: Backend) {
  function add(endpoint: string, answer: (request: FastifyRequest) => Reply | Promise<Reply>) {
    const [method, path] = endpoint.split(' ')
    app.route({
      method,
      url: `/api${path.replaceAll('{merchantId}', ':merchantId')}`,
      handler: async request => answer(request),
    })
  }

  function anyone<Body = Record<string, unknown>>(endpoint: string, answer: Answer<Body, Call<Body>>) {
    add(endpoint, request => answer(readCall<Body>(request)))
  }

  function staff<Body = Record<string, unknown>>(endpoint: string, answer: Answer<Body, StaffCall<Body>>) {
    add(endpoint, async request => {
      const call = readCall<Body>(request)
      const session = sessions.byAccessToken(request.headers.authorization?.replace(/^Bearer /, ''))
      const { salon, staff: me } = session
      const { merchantId } = call.params
      if (merchantId !== undefined && Number(merchantId) !== salon.id) {
        throw new Refusal('AUTHORITY_FAIL', '您没有该商户的权限', { status: 403 })
      }

      // What she asks to be counts only when she is it: a beautician who asks as head office still gets her own.
      const roles = rolesOf(me)
      const asked = call.query.dataRole ?? (call.body as { dataRole?: unknown }).dataRole
      const role = roles.find(each => each === asked) ?? roles[0]

      const customers = () => salon.customers.where(customer => sees(me, role, customer))
      const customer = (id: unknown) => {
        const found = salon.customers.get(Number(id) as Id)
        if (found && sees(me, role, found)) return found
        throw new Refusal('AUTHORITY_FAIL', '没有找到该顾客，或您没有查看权限')
      }
      const reply = await answer({ ...call, salon, me, role, session, customers, customer })
      return { ...reply, metaTs: reply.metaTs ?? salon.metadata.news() }
    })
  }

  return { anyone, staff }
}

function readCall<Body>(request: FastifyRequest): Call<Body> {
  const query = Object.entries(request.query as Record<string, string | string[]>)
  const isRecord = typeof request.body === 'object' && request.body !== null
  return {
    params: request.params as Record<string, string>,
    query: Object.fromEntries(query.map(([name, value]) => [name, String(value)])),
    body: (isRecord ? request.body : {}) as Partial<Body>,
    request,
  }
}

/** The ids in a text like "3,5". */
export const ids = (text: string | undefined): Id[] => (text ?? '').split(',').filter(Boolean).map(Number)
