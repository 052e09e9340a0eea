import type { FastifyInstance } from 'fastify'
import { ok } from './replies'

const kept = 200
/** Largest size of a report in bytes. It is limited because anyone can send reports, and the latest ones are kept in memory. */
const largestReport = 100 * 1024

/** Adds the endpoint that receives error reports of the web app, and keeps the latest 200. Tests read them at `/_/reports`. */
export function addReports(app: FastifyInstance) {
  const reports: unknown[] = []

  app.post('/monitor', { bodyLimit: largestReport }, ({ body }, reply) => {
    reports.push(body)
    if (reports.length > kept) reports.shift()
    return reply.code(204).send()
  })
  app.get('/_/reports', () => ok(reports))
}
